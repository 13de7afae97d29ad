/*
 * Writes a shop item as one text with bars between the fields, whose order must stay fixed because
 * the catalog's fingerprint depends on it.
 */
#include "Pelmora.Truck3.Application/Shop/CakeShopItem.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Truck3::Application {

std::string CakeShopItem::CaptureCanonical() const {
    using Platform::EnumName, Platform::ToText;
    const std::string fields[]{ItemId, Description, EnumName(Currency), ToText(Price), ToText(SourceUnlockLevel),
        PrerequisiteItemId, EnumName(Effect), ToText(Amount), ToText(ZIndex), ArtworkPath, SourceEffect};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck3::Application
