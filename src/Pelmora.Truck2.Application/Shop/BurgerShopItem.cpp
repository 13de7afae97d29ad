/*
 * Writes a shop item as one text, its fields in a fixed order with bars between them, so equal
 * items give equal texts.
 */
#include "Pelmora.Truck2.Application/Shop/BurgerShopItem.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Truck2::Application {

std::string BurgerShopItem::CaptureCanonical() const {
    using Platform::EnumName, Platform::ToText;
    const std::string fields[]{ItemId, Description, EnumName(Currency), ToText(Price), ToText(SourceUnlockLevel),
        PrerequisiteItemId, EnumName(Effect), ToText(Amount)};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck2::Application
