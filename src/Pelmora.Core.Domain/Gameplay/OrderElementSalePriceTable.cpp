/*
 * Checks a list of prices once, at construction, and then answers lookups by element and tier. An
 * entry checks its own fields; the table adds the checks that need its maximum or the whole list.
 */
#include "Pelmora.Core.Domain/Gameplay/OrderElementSalePriceTable.h"

#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

using Platform::ArgumentException;
using Platform::ArgumentOutOfRangeException;
using Platform::RequireAtLeast;

OrderElementSalePriceTable::Entry::Entry(std::string elementId, std::int32_t tier, std::int32_t coins)
    : ElementId(std::move(elementId)), Tier(tier), Coins(coins) {
    // Reads the member, because the parameter `elementId` has already been moved from.
    if (Platform::IsBlank(ElementId)) throw ArgumentException("An element ID is required.", "elementId");
    RequireAtLeast(tier, 0, "tier");
    RequireAtLeast(coins, 0, "coins");
}

OrderElementSalePriceTable::OrderElementSalePriceTable(const std::vector<Entry>& entries, std::int32_t maximumCoins) {
    RequireAtLeast(maximumCoins, 0, "maximumCoins");
    for (const auto& entry : entries) {
        const auto name = entry.ElementId + "/" + std::to_string(entry.Tier);
        RequirePrice(entry.Coins, maximumCoins, name);
        // The outer [] creates the element's inner map at its first tier. emplace doesn't
        // overwrite, so a second entry for the same element and tier gives false and throws, even
        // if both prices agree.
        if (!coinsByElementAndTier[entry.ElementId].emplace(entry.Tier, entry.Coins).second)
            throw ArgumentException("Duplicate order sale price tier: " + name, "entries");
    }
    if (entries.empty()) throw ArgumentException("At least one order sale price is required.", "entries");
}

void OrderElementSalePriceTable::RequirePrice(std::int32_t price, std::int32_t maximum, std::string_view parameter) {
    RequireAtLeast(price, 0, parameter);
    if (price > maximum)
        throw ArgumentOutOfRangeException(std::string(parameter), "An order sale price exceeds this table's maximum.");
}

// The tier must match exactly: with prices for tiers 0 and 1, asking for tier 2 throws instead of
// falling back to 1.
std::int32_t OrderElementSalePriceTable::Price(std::string_view elementId, std::int32_t tier) const {
    if (const auto element = coinsByElementAndTier.find(elementId); element != coinsByElementAndTier.end())
        if (const auto price = element->second.find(tier); price != element->second.end()) return price->second;
    throw Platform::KeyNotFoundException(
        "No order sale price for " + std::string(elementId) + "/" + std::to_string(tier) + ".");
}

}  // namespace Pelmora::Core::Domain
