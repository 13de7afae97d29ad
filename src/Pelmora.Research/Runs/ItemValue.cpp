/*
 * Measures what a shop item is worth by playing the same run twice, without and with it, and
 * adding up the differences. FindItemValues fills one ItemValue per item in parallel;
 * FormatItemValues turns the sums into averages and a payback time. The tallies do not store how
 * many runs they hold, so both functions must be given the same `runs`.
 */
#include "Pelmora.Research/Runs/ItemValue.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Runs/Purchases.h"

namespace Pelmora::Research {

namespace {

// An item that is on offer from level 1 is measured at this level instead.
constexpr std::int64_t FirstWithoutTutorial = 2;

}  // namespace

std::vector<ItemValue> FindItemValues(
    const TruckResearch& truck, const RunChoice& who, std::int64_t runs, const Progress& progress) {
    const auto& shop = truck.OpenStudy(who).Shop;
    std::vector<ItemValue> values;
    // Filled before the threads start, because they keep references into the vector. Terms refers
    // to the catalog's own entry, so the shop must outlive the values.
    for (const auto& id : shop.ItemIds()) values.emplace_back(shop.RequirePurchase(id));

    const auto play = [&](std::size_t index) {
        auto& [terms, coins, passes] = values[index];
        auto run = who;
        run.Level = static_cast<std::int32_t>(std::max(terms.AvailableAtLevel, FirstWithoutTutorial));
        for (run.Seed = 1; run.Seed <= runs; ++run.Seed) {
            run.PlayerId = Players::Number(who.PlayerId, run.Seed);
            // The player owns a random half of the items on offer, but not yet the item whose value is measured. Prices
            // have no influence on the choice, so that the runs stay the same if a price changes.
            constexpr std::int32_t OwnedPercent = 50;
            Core::Domain::SplitMix64RandomSource random(static_cast<std::uint64_t>(run.Seed));
            run.PurchasedItemIds = PurchaseAtRandom(shop, random, OwnedPercent, run.Level, terms.ItemId);
            const auto without = truck.Play(run).Earned();
            // Player, seed and the other items stay the same, so the two runs differ only in this
            // item. 120 coins with it and 100 without add 20; a pass gained adds 1, a pass lost
            // adds -1.
            run.PurchasedItemIds.push_back(terms.ItemId);
            const auto with = truck.Play(run).Earned();
            coins.Add(with.TotalCoins - without.TotalCoins);
            passes.Add(with.AdvancesLevel() - without.AdvancesLevel());
        }
    };
    ForEachInParallel(values.size(), play, progress);
    return values;
}

const char* const ItemValue::Legend = R"(
How much more a run earns and is passed with the item than without it, by people who have come to its level and own half of
what was offered until then. It pays after so many runs that they bring in its price, and never where the difference may be
chance. What harms costs them coins run after run, at any price.
)";

std::string FormatItemValues(const TruckResearch& truck, const std::vector<ItemValue>& values, std::int64_t runs) {
    const auto texts = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    std::string table = "item  level      price      coins a run        passes    pays after\n";
    std::array<char, 200> line{};
    const auto& shop = truck.Shop();
    for (const auto& [terms, coins, passes] : values) {
        const bool isForCoins = terms.Currency == Core::Application::TruckWalletCurrency::Coin;
        const auto more = coins.Average(runs), margin = coins.MarginOfError(runs);
        const auto price = static_cast<double>(terms.Price);
        // The order of the cases matters. Harm is shown for gem items too; otherwise they stay
        // blank, as a price in gems cannot be divided by coins. In the last case `more` is above a
        // margin that is never negative, so it cannot be 0: a price of 500 at 12.5 coins a run
        // gives 40 runs.
        const auto paysAfter = more < -margin ? "harms"
            : !isForCoins                     ? ""
            : more <= margin                  ? "never"
                                              : std::to_string(std::llround(price / more)) + " runs";
        std::snprintf(line.data(), line.size(), "%-5s %5lld %5.0f %-5s %+6.1f ±%4.1f   %+4.0f%% ±%2.0f%%  %10s  ",
            terms.ItemId.c_str(), static_cast<long long>(terms.AvailableAtLevel), price, isForCoins ? "coins" : "gems",
            more, margin, 100 * passes.Average(runs), 100 * passes.MarginOfError(runs), paysAfter.c_str());
        table += line.data() + texts.Resolve(shop.DescriptionKey(shop.CanonicalOwnedItemId(terms.ItemId))) + '\n';
    }
    return table;
}

}  // namespace Pelmora::Research
