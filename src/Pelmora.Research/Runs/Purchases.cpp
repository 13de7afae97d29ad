/*
 * Selects items of a truck's shop: by level, by id, from a word on the command line or at random.
 * The catalog supplies the level and the prerequisite of each item. ReadPurchases rejects a list
 * that breaks these terms, while PurchaseAtRandom builds one that keeps every prerequisite.
 */
#include "Pelmora.Research/Runs/Purchases.h"

#include <algorithm>
#include <set>

#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Platform::ArgumentException;

std::vector<std::string> PurchasesAt(const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level) {
    std::vector<std::string> items;
    for (const auto& itemId : catalog.ItemIds())
        if (catalog.RequirePurchase(itemId).AvailableAtLevel <= level) items.push_back(itemId);
    return items;
}

std::vector<std::string> DecorationsOf(const Core::Application::ITruckShopPurchaseCatalog& catalog) {
    auto items = catalog.ItemIds();
    // An item counts as a decoration if its id begins with "d". The list is a copy, so the catalog
    // keeps its items.
    std::erase_if(items, [](const std::string& itemId) { return !itemId.starts_with('d'); });
    return items;
}

std::vector<std::string> ReadPurchases(
    std::string_view word, const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level) {
    if (word == "nothing") return {};
    if (word == "offered") return PurchasesAt(catalog, level);
    std::vector<std::string> items;
    for (const auto id : Platform::Split(word, ',')) items.emplace_back(id);
    // Starts after the whole list is read, so a prerequisite may stand behind the item that needs
    // it.
    for (const auto& id : items) {
        // Must come before RequirePurchase, so that an unknown id gets a message that names the
        // shop.
        if (std::ranges::find(catalog.ItemIds(), id) == catalog.ItemIds().end())
            throw ArgumentException("The shop of " + catalog.TruckId() + " has no " + id + ".");
        const auto& terms = catalog.RequirePurchase(id);
        if (terms.AvailableAtLevel > level)
            throw ArgumentException("The shop has " + id + " from level " + std::to_string(terms.AvailableAtLevel) +
                " on, not at level " + std::to_string(level) + ".");
        const auto& needed = terms.PrerequisiteItemId;
        if (!needed.empty() && std::ranges::find(items, needed) == items.end())
            throw ArgumentException("Nobody can buy " + id + " without " + needed + ".");
    }
    return items;
}

std::vector<std::string> PurchaseAtRandom(const Core::Application::ITruckShopPurchaseCatalog& catalog,
    Core::Domain::IRandomSource& random, std::int32_t percent, std::int64_t level, const std::string& nextPurchase) {
    const auto requirementOf = [&](std::string_view id) -> std::string_view {
        return id.empty() ? id : catalog.RequirePurchase(id).PrerequisiteItemId;
    };
    // Holds views, not copies, and so relies on the catalog's texts staying in place during this
    // call.
    std::set<std::string_view> owned;
    // Follows the chain of prerequisites: if C needs B and B needs A, then B and A are owned
    // before the draw, but C is not.
    for (auto id = requirementOf(nextPurchase); !id.empty(); id = requirementOf(id)) owned.insert(id);
    std::vector<std::string> items;
    // Goes through the shop once. An item can therefore only be bought if its prerequisite stands
    // before it or is in the chain above.
    for (const auto& id : catalog.ItemIds()) {
        // Draws for each item before looking at anything else, so the level and the next purchase
        // do not shift the random numbers of later items. At 30 percent, the numbers 0 to 29 out
        // of 0 to 99 buy the item.
        const bool isWanted =
            Core::Domain::OrderRandomSampler::RejectionIndex(random, 100) < percent && id != nextPurchase;
        const bool isOffered = catalog.RequirePurchase(id).AvailableAtLevel <= level;
        const bool ownsRequirement = requirementOf(id).empty() || owned.contains(requirementOf(id));
        if (isWanted && isOffered && ownsRequirement) owned.insert(id);
        // Also adds the items of the chain, even if they were not drawn or are above the level.
        // The result keeps the order of the shop.
        if (owned.contains(id)) items.push_back(id);
    }
    return items;
}

}  // namespace Pelmora::Research
