/*
 * Writes a shop item as one text, its fields joined by "|" in a fixed order with the effect last,
 * such as UnlockMain:main2:0.
 */
#include "Pelmora.Truck1.Application/Shop/Truck1ShopItem.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Truck1::Application {

std::string Truck1ShopItem::CaptureCanonical() const {
    using Platform::EnumName, Platform::ToText;
    const std::string fields[]{ItemId, Description, EnumName(Currency), ToText(Price), ToText(SourceUnlockLevel),
        ToText(AvailableAtLevel), PrerequisiteItemId,
        EnumName(Effect.Kind) + ":" + Effect.TargetId + ":" + ToText(Effect.Amount)};
    return Platform::Join(fields, "|");
}

}  // namespace Pelmora::Truck1::Application
