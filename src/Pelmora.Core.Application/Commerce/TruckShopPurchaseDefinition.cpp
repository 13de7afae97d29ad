/*
 * Checks the terms of a shop item when it is built, so a blank id, a price of zero or less, or a
 * level outside 1 to 99 ends in an exception instead of an object.
 */
#include "Pelmora.Core.Application/Commerce/TruckShopPurchaseDefinition.h"

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

TruckShopPurchaseDefinition::TruckShopPurchaseDefinition(std::string itemId, TruckWalletCurrency currency,
    std::int64_t price, std::int64_t availableAtLevel, std::string prerequisiteItemId)
    : ItemId(std::move(itemId)), Currency(currency), Price(price), AvailableAtLevel(availableAtLevel),
      PrerequisiteItemId(std::move(prerequisiteItemId)) {
    // Reads the member, because the parameter itemId has already been moved from.
    if (Platform::IsBlank(ItemId)) throw Platform::ArgumentException("Item ID is required.", "itemId");
    if (Price <= 0) throw Platform::ArgumentOutOfRangeException("price");
    if (AvailableAtLevel < 1 || AvailableAtLevel > 99) throw Platform::ArgumentOutOfRangeException("availableAtLevel");
}

}  // namespace Pelmora::Core::Application
