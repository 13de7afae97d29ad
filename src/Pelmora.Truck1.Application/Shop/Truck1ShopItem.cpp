#include "Pelmora.Truck1.Application/Shop/Truck1ShopItem.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Truck1::Application {

Truck1ShopItem::Truck1ShopItem(std::string itemId, std::string description, TruckWalletCurrency currency,
    std::int64_t price, std::int64_t sourceUnlockLevel, std::string prerequisiteItemId, Truck1ShopEffect effect)
    : TruckShopItem(
          std::move(itemId), std::move(description), currency, price, sourceUnlockLevel, std::move(prerequisiteItemId)),
      Effect(std::move(effect)) {}

std::string Truck1ShopItem::CaptureCanonical() const {
    using Platform::EnumName, Platform::ToText;
    const std::string fields[]{ItemId, Description, EnumName(Currency), ToText(Price), ToText(SourceUnlockLevel),
        ToText(AvailableAtLevel), PrerequisiteItemId,
        EnumName(Effect.Kind) + ":" + Effect.TargetId + ":" + ToText(Effect.Amount)};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck1::Application
