#include "Pelmora.Research/Runs/Purchases.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

std::vector<std::string> PurchasesAt(const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level) {
    std::vector<std::string> items;
    for (const auto& itemId : catalog.ItemIds())
        if (catalog.RequirePurchase(itemId).AvailableAtLevel <= level) items.push_back(itemId);
    return items;
}

std::vector<std::string> ReadPurchases(
    std::string_view word, const Core::Application::ITruckShopPurchaseCatalog& catalog, std::int32_t level) {
    if (word == "nothing") return {};
    if (word == "offered") return PurchasesAt(catalog, level);
    const auto ids = Platform::Split(word, ',');
    return {ids.begin(), ids.end()};
}

std::vector<std::string> PurchaseAtRandom(
    const Core::Application::ITruckShopPurchaseCatalog& catalog, Core::Domain::IRandomSource& random) {
    using Core::Domain::OrderRandomSampler::RejectionIndex;
    const auto percent = 10 * (1 + RejectionIndex(random, 10));
    std::vector<std::string> owned;
    for (const auto& itemId : catalog.ItemIds()) {
        const auto& needed = catalog.RequirePurchase(itemId).PrerequisiteItemId;
        const bool isForSale = needed.empty() || std::ranges::find(owned, needed) != owned.end();
        if (isForSale && RejectionIndex(random, 100) < percent) owned.push_back(itemId);
    }
    return owned;
}

}  // namespace Pelmora::Research
