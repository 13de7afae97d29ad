/*
 * Checks shop items and their effects as they are built, and writes them as canonical text. Both
 * constructors throw on a value outside its range, so later code can rely on the ranges of a newly
 * built object. The text of an item contains the texts of its effects.
 */
#include "Pelmora.Truck0.Application/Shop/Truck0ShopItem.h"

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

Truck0ShopEffect::Truck0ShopEffect(Truck0ShopEffectKind kind, std::string targetId, std::int32_t amount)
    : Kind(kind), TargetId(std::move(targetId)), Amount(amount) {
    using enum Truck0ShopEffectKind;
    const bool changesCustomers = Kind == CustomerPatienceMillisecondsDelta || Kind == CustomerArrivalRatePercentDelta;
    // Customer effects must be at least 1, and an arrival bonus at most 100. Other kinds may be 0,
    // as for e0-0, which unlocks a bowl with the amount 0.
    if (Amount < (changesCustomers ? 1 : 0) || (Kind == CustomerArrivalRatePercentDelta && Amount > 100))
        throw Platform::ArgumentOutOfRangeException("amount");
}

std::string Truck0ShopEffect::CaptureCanonical() const {
    // An example is "SetBowlTier:bowl1:1".
    return Platform::EnumName(Kind) + ":" + TargetId + ":" + Platform::ToText(Amount);
}

Truck0ShopItem::Truck0ShopItem(std::string itemId, std::string description, TruckWalletCurrency currency,
    std::int64_t price, std::int64_t sourceUnlockLevel, std::string prerequisiteItemId,
    std::vector<Truck0ShopEffect> effects, std::optional<std::int32_t> decorationZIndex)
    : TruckShopItem(
          std::move(itemId), std::move(description), currency, price, sourceUnlockLevel, std::move(prerequisiteItemId)),
      Effects(std::move(effects)), DecorationZIndex(decorationZIndex) {
    if (!IsDecoration() && DecorationZIndex)
        throw Platform::ArgumentException("Equipment cannot define decoration z-index.", "decorationZIndex");
    // A missing layer is refused as well, so a decoration always has one when it is built.
    if (IsDecoration() && (!DecorationZIndex || *DecorationZIndex < -1 || *DecorationZIndex > 1))
        throw Platform::ArgumentException("Decorations require z-index -1, 0, or 1.", "decorationZIndex");
}

std::string Truck0ShopItem::CaptureCanonical() const {
    // The position of a field gives it its meaning, so the order must not change. A missing layer
    // is written as "none" to keep it apart from layer 0.
    std::vector<std::string> fields{ItemId, Description, Platform::EnumName(Currency), Platform::ToText(Price),
        Platform::ToText(SourceUnlockLevel), Platform::ToText(AvailableAtLevel),
        IsDecoration() ? "Decoration" : "Equipment", DecorationZIndex ? Platform::ToText(*DecorationZIndex) : "none",
        PrerequisiteItemId};
    for (const auto& effect : Effects) fields.push_back(effect.CaptureCanonical());
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck0::Application
