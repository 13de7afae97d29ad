#include "Pelmora.Truck2.Application/Shop/BurgerShopItem.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Truck2::Application {

BurgerShopItem::BurgerShopItem(std::string itemId, std::string description, TruckWalletCurrency currency,
    std::int64_t price, std::int64_t sourceUnlockLevel, std::string prerequisiteItemId, BurgerShopEffect effect,
    std::int32_t amount)
    : TruckShopItem(
          std::move(itemId), std::move(description), currency, price, sourceUnlockLevel, std::move(prerequisiteItemId)),
      Effect(effect), Amount(amount) {}

std::string BurgerShopItem::CaptureCanonical() const {
    using Platform::EnumName, Platform::ToText;
    const std::string fields[]{ItemId, Description, EnumName(Currency), ToText(Price), ToText(SourceUnlockLevel),
        PrerequisiteItemId, EnumName(Effect), ToText(Amount)};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck2::Application
