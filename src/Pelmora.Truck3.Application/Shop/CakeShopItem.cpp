#include "Pelmora.Truck3.Application/Shop/CakeShopItem.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Truck3::Application {

CakeShopItem::CakeShopItem(std::string itemId, TruckWalletCurrency currency, std::int64_t price,
    std::int64_t sourceUnlockLevel, std::string prerequisiteItemId, CakeShopEffect effect, std::int32_t amount,
    std::int32_t zIndex, std::string description, std::string artworkPath, std::string sourceEffect)
    : TruckShopItem(
          std::move(itemId), std::move(description), currency, price, sourceUnlockLevel, std::move(prerequisiteItemId)),
      Effect(effect), Amount(amount), ZIndex(zIndex), ArtworkPath(std::move(artworkPath)),
      SourceEffect(std::move(sourceEffect)) {}

std::string CakeShopItem::CaptureCanonical() const {
    using Platform::EnumName, Platform::ToText;
    const std::string fields[]{ItemId, Description, EnumName(Currency), ToText(Price), ToText(SourceUnlockLevel),
        PrerequisiteItemId, EnumName(Effect), ToText(Amount), ToText(ZIndex), ArtworkPath, SourceEffect};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck3::Application
