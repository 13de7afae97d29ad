#include "Pelmora.Bootstrap/Ads/FleetCards.h"

#include <algorithm>
#include <vector>

#include "Pelmora.Bootstrap/Fleet.h"

namespace Pelmora::Bootstrap {

std::string FleetCards::Choose(const Ledger::LedgerSnapshot& wallet, const Core::Domain::TravelProgressState& travel,
    std::string_view currentTruckId, std::size_t ad) {
    // A truck that cannot be driven yet is no news.
    const auto lacksTruck = [&](std::string_view id) {
        return Fleet::Require(id).CreateScreen &&
            std::ranges::find(wallet.OwnedTruckIds, id) == wallet.OwnedTruckIds.end();
    };
    const auto lacksDecoration = [&] {
        const auto& owned = wallet.PurchasedItemIdsForTruck(currentTruckId);
        return std::ranges::any_of(Fleet::Require(currentTruckId).Content.Catalog->ItemIds(),
            [&](const auto& item) { return item.starts_with('d') && std::ranges::find(owned, item) == owned.end(); });
    };
    const std::pair<std::string, bool> cards[] = {
        {"ice-cream-summer", lacksTruck("truck1")},
        {"country-fields", !travel.IsLocationUnlocked(0)},
        {"shop-decorations", lacksDecoration()},
        {"burger-picnic", lacksTruck("truck2")},
        {"woodland", !travel.IsLocationUnlocked(1)},
        {"ramen-night", false},
    };
    std::vector<std::string> news, all;
    for (const auto& [card, isNew] : cards) {
        all.push_back(card);
        if (isNew) news.push_back(card);
    }
    const auto& shown = news.empty() ? all : news;
    return shown[ad % shown.size()];
}

}  // namespace Pelmora::Bootstrap
