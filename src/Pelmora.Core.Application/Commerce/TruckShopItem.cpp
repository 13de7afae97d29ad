/*
 * Checks one row of a price list and turns it into a shop item. The base type gets the level from
 * which the item is sold, while SourceUnlockLevel keeps the number as written.
 */
#include "Pelmora.Core.Application/Commerce/TruckShopItem.h"

#include <algorithm>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

// Price lists contain level 0 for items that the shop sells from level 1 on.
TruckShopItem::TruckShopItem(std::string itemId, std::string description, TruckWalletCurrency currency,
    std::int64_t price, std::int64_t sourceUnlockLevel, std::string prerequisiteItemId)
    : TruckShopPurchaseDefinition(std::move(itemId), currency, price, std::max<std::int64_t>(1, sourceUnlockLevel),
          std::move(prerequisiteItemId)),
      Description(std::move(description)), SourceUnlockLevel(sourceUnlockLevel) {
    if (!IsValidItemId(ItemId))
        throw Platform::ArgumentException("Shop item IDs must follow the source e/d naming contract.", "itemId");
    if (Platform::IsBlank(Description))
        throw Platform::ArgumentException("A source description is required.", "description");
    // Tests the written number, because the base type's level is already raised to at least 1: a
    // -3 would look like 1 there.
    if (SourceUnlockLevel < 0) throw Platform::ArgumentOutOfRangeException("sourceUnlockLevel");
    if (!PrerequisiteItemId.empty() && !IsValidItemId(PrerequisiteItemId))
        throw Platform::ArgumentException("Prerequisite item ID is invalid.", "prerequisiteItemId");
}

// Accepts "e4-1" and "d12", but not "f1" or "e4a": after the first letter, only digits and hyphens
// may follow.
bool TruckShopItem::IsValidItemId(std::string_view itemId) {
    return !itemId.empty() && (itemId.front() == 'e' || itemId.front() == 'd') &&
        itemId.find_first_not_of("0123456789-", 1) == std::string_view::npos;
}

}  // namespace Pelmora::Core::Application
