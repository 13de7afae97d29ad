#include "Pelmora.Research/Runs/ItemValue.h"

#include <algorithm>
#include <set>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Research/Runs/Players.h"

namespace Pelmora::Research {

namespace {

constexpr std::int64_t FirstWithoutTutorial = 2;

// One half or another of what somebody can own who could buy this item next. It does not depend on prices: whoever changes
// one sees nothing else change.
std::vector<std::string> OwnHalf(const Core::Application::ITruckShopPurchaseCatalog& shop, const std::string& itemId,
    std::int64_t level, std::int64_t person) {
    const auto needed = [&](std::string_view id) -> std::string_view {
        return shop.RequirePurchase(id).PrerequisiteItemId;
    };
    std::set<std::string_view> owned;
    for (auto id = needed(itemId); !id.empty(); id = needed(id)) owned.insert(id);
    Core::Domain::SplitMix64RandomSource taste(static_cast<std::uint64_t>(person));
    std::vector<std::string> items;
    for (const auto& id : shop.ItemIds()) {
        const bool isLiked = Core::Domain::OrderRandomSampler::ModuloChance(taste, 500);
        const bool isForSale = id != itemId && shop.RequirePurchase(id).AvailableAtLevel <= level &&
            (needed(id).empty() || owned.contains(needed(id)));
        if (isLiked && isForSale) owned.insert(id);
        if (owned.contains(id)) items.push_back(id);
    }
    return items;
}

}  // namespace

std::vector<ItemValue> FindItemValues(
    const TruckResearch& truck, const RunChoice& who, std::int64_t runs, const Progress& progress) {
    const auto& shop = *truck.OpenStudy(who).Shop;  // all tables last as long as the program
    std::vector<ItemValue> values;
    for (const auto& id : shop.ItemIds()) values.emplace_back(shop.RequirePurchase(id));

    const auto play = [&](std::size_t place) {
        auto& [terms, coins, passes] = values[place];
        auto run = who;
        run.Level = static_cast<std::int32_t>(std::max(terms.AvailableAtLevel, FirstWithoutTutorial));
        for (run.Seed = 1; run.Seed <= runs; ++run.Seed) {
            const auto player = Players::Require(truck, Players::Number(who.PlayerId, run.Seed));
            run.PurchasedItemIds = OwnHalf(shop, terms.ItemId, run.Level, run.Seed);
            const auto before = player(truck.Begin(run), {}).Earned();
            run.PurchasedItemIds.push_back(terms.ItemId);
            const auto now = player(truck.Begin(run), {}).Earned();
            coins.Add(now.TotalCoins - before.TotalCoins);
            passes.Add(now.AdvancesLevel() - before.AdvancesLevel());
        }
    };
    ForEachInParallel(values.size(), play, progress);
    return values;
}

}  // namespace Pelmora::Research
