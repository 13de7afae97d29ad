#include "Pelmora.Research/Runs/ItemValue.h"

#include <algorithm>
#include <set>

#include "Pelmora.Research/Runs/Career.h"
#include "Pelmora.Research/Runs/Players.h"

namespace Pelmora::Research {

namespace {

constexpr std::int64_t FirstWithoutTutorial = 2;

// What somebody owns who could buy this item next.
std::vector<std::string> OwnedBefore(const Core::Application::ITruckShopPurchaseCatalog& shop,
    const std::string& itemId, const std::vector<std::string>& usual) {
    std::set<std::string_view> owned(usual.begin(), usual.end()), later{itemId};
    const auto needed = [&](std::string_view id) -> std::string_view {
        return shop.RequirePurchase(id).PrerequisiteItemId;
    };
    for (auto id = needed(itemId); !id.empty(); id = needed(id)) owned.insert(id);
    std::vector<std::string> items;
    for (const auto& id : shop.ItemIds())
        if (later.contains(needed(id))) later.insert(id);
        else if (id != itemId && owned.contains(id)) items.push_back(id);
    return items;
}

}  // namespace

std::vector<ItemValue> FindItemValues(
    const TruckResearch& truck, const RunChoice& who, std::int64_t runs, const Progress& progress) {
    const auto& shop = *truck.OpenStudy(who).Shop;  // all tables last as long as the program
    std::vector<ItemValue> values;
    std::int64_t last = 1;
    for (const auto& id : shop.ItemIds())
        last = std::max(last, values.emplace_back(shop.RequirePurchase(id)).Terms.AvailableAtLevel);
    auto arrivals = FindArrivals(truck, who, static_cast<std::int32_t>(last));
    while (arrivals.back().Runs.empty()) arrivals.pop_back();

    const auto play = [&](std::size_t place) {
        auto& [terms, coins, passes] = values[place];
        auto without = who;
        without.Level = static_cast<std::int32_t>(std::max(terms.AvailableAtLevel, FirstWithoutTutorial));
        const auto& come = arrivals[std::min(static_cast<std::size_t>(without.Level), arrivals.size()) - 1];
        without.PurchasedItemIds = OwnedBefore(shop, terms.ItemId, come.UsualItemIds);
        auto with = without;
        with.PurchasedItemIds.push_back(terms.ItemId);
        for (std::int64_t run = 1; run <= runs; ++run) {
            without.Seed = with.Seed = run;
            const auto player = Players::Require(truck, Players::Number(who.PlayerId, run));
            const auto before = player(truck.Begin(without), {}).Earned();
            const auto now = player(truck.Begin(with), {}).Earned();
            coins.Add(now.TotalCoins - before.TotalCoins);
            passes.Add(now.AdvancesLevel() - before.AdvancesLevel());
        }
    };
    ForEachInParallel(values.size(), play, progress);
    return values;
}

}  // namespace Pelmora::Research
