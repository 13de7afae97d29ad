/*
 * Compares InSaves, a fixed list of text lines, with the lines that InGame builds from the game's
 * current ledger options. The comparison runs both ways: a recorded line that the game lacks would
 * leave saves with an unknown table, and a line that is not recorded yet has to be added. The
 * lines are compared as text, so the wording and the order of figures in InGame must stay as they
 * are too. A second test holds the travel catalogs against the newest one.
 */
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"

namespace Pelmora::Bootstrap {
namespace {

// All tables of prices, rewards and rules to which saves may refer. For a new table, add a line. Never change or delete
// the line of a released table.
const std::set<std::string> InSaves{
    "truck0 is owned from the start",
    "truck0 shop 5a4c8b8e0e049a3a3e4d902ce06b0314fa5dc8217902b24d60a11806696dedac",
    "truck0 shop f6c4779a8351debf255d7b0d1547e6e604082951449291ffc149dac30ced060a",
    "truck0 shop d2307916ebe6411db98e4d0e0c425dcea8c7d571e32618a6aef3af808d699164",
    "truck1 price 20000 Coin",
    "truck1 price 40 Gem",
    "truck1 shop a07e80fd59b3036ea339b75236ad11add482f94c973795e240a9a801c8b84cda",
    "truck1 shop 48dcecc50029ab20a0a0340629c7ede61dc0967248d3603f6b7b5a641d99131e",
    "truck2 price 20000 Coin",
    "truck2 shop b26ff15dc9fa1c49c1d85dc96e33f8f01cda3331915fcde353d29aa3c957fa87",
    "truck2 shop 039b0aff6bed7adc51001b92e61909ca1a5ea714fa1ba6be73fc5a1a5bdb27fa",
    "exchange 374ba10b9e8d1fe63d48cf942831a26e094754cea6e35bf65d8a000a955a50ca",
    "exchange 907377e5ae3b9ff01d63f812a89edf369a15b7727ce1a8c91a9a39202ee6c481",
    "places a86cdd76b43b965aaea8bef94d9f56e819e9ea8e0ed6eacb423827be742bbfbc",
    "first gift v1: 800",
    "daily tasks daily-rewards.v1: 1 for 1, 5 for 1, 3 for 1, 10 for 1, 1 for 3",
    "ads interstitial.op5.confirmed.v1: 3 30 1 0 1 0 1 0 0 0 1",
    "reward of an ad post-game-reward.full.v1: 100",
    "reward of an ad post-game-reward.android-half.v1: 50",
};

// Returns a set, so the order in which the options list their tables does not matter. Tables that
// have a fingerprint appear by it, the others with their figures written out.
std::set<std::string> InGame() {
    const auto tables = PlayerServices::LedgerOptionsOfTheGame();
    std::set<std::string> lines;
    for (const auto& truck : tables.Trucks) {
        const auto& [id, prices] = std::tie(truck.Registration.TruckId, truck.Registration.UnlockPrices);
        if (truck.Registration.InitiallyOwned) lines.insert(id + " is owned from the start");
        // Each price gets a line of its own: truck1 has one for 20000 Coin and one for 40 Gem.
        for (const auto& price : prices)
            lines.insert(id + " price " + std::to_string(price.Amount) + " " + Platform::EnumName(price.Currency));
        for (const auto& shop : truck.ShopTables) lines.insert(id + " shop " + shop->Fingerprint());
    }
    for (const auto& rate : tables.ExchangePolicies) lines.insert("exchange " + rate->Fingerprint());
    for (const auto& locations : tables.Locations) lines.insert("places " + locations->Fingerprint());
    for (const auto& gift : tables.FirstGifts)
        lines.insert("first gift " + gift->Id + ": " + std::to_string(gift->Coins));
    for (const auto& tasks : tables.DailyTasks) {
        std::string line;
        // The tasks keep the order of their definitions, so swapping two of them changes the line.
        // Targets 1 and 5 for one gem each begin it with "1 for 1, 5 for 1".
        for (const auto& task : tasks->Definitions)
            line +=
                (line.empty() ? "" : ", ") + std::to_string(task.Target) + " for " + std::to_string(task.RewardGems);
        lines.insert("daily tasks " + tasks->Id + ": " + line);
    }
    for (const auto& reward : tables.AdRewards)
        lines.insert("reward of an ad " + reward->Id + ": " + std::to_string(reward->Percent));
    for (const auto& ads : tables.AdPolicies) {
        std::string line = "ads " + ads->Id + ":";
        // The casts give all figures one type, which a braced list in a loop needs. Their order
        // here is their order in the line: "3 30 1" means 3 rounds per interstitial, level 30 for
        // the first truck and level 1 for the others.
        for (const auto figure :
            {static_cast<int>(ads->RoundsPerInterstitial), ads->FirstTruckMinimumLevel, ads->OtherTruckMinimumLevel,
                static_cast<int>(ads->FirstOpportunity), static_cast<int>(ads->FailedRounds),
                static_cast<int>(ads->RoundCountingScope), static_cast<int>(ads->RewardedResetPoint),
                static_cast<int>(ads->UnavailableCounter), static_cast<int>(ads->FailedCounter),
                static_cast<int>(ads->CancelledCounter), static_cast<int>(ads->MilestoneScope)})
            line += " " + std::to_string(figure);
        lines.insert(line);
    }
    return lines;
}

TEST(TablesTests, TablesUsedInSavesNeverChange) {
    const auto inGame = InGame();
    for (const auto& line : InSaves)
        EXPECT_TRUE(inGame.contains(line))
            << "Saves hold this, and the game no longer knows it: " << line
            << "\nPut the table back as it was, and write your change as the next one. If the table "
               "was never released, delete its line instead.";
    // A changed table is both missing and new. Stopping here keeps the second loop from advising
    // to add the changed line to InSaves.
    if (HasFailure()) return;
    for (const auto& line : inGame)
        EXPECT_TRUE(InSaves.contains(line)) << "From now on saves may hold this. Add it to InSaves, above: " << line;
}

// Looks up each place of each catalog in the newest one by its index and expects the same
// StableId. New places may be added, but an index in use cannot go to another place.
TEST(TablesTests, ALocationNeverChangesItsIndex) {
    const auto& today = *Core::Domain::TravelCatalog::Newest();
    for (const auto& table : Core::Domain::TravelCatalog::Tables())
        for (const auto& place : table->Locations())
            EXPECT_EQ(today.Require(place.LocationIndex).StableId, place.StableId);
}

}  // namespace
}  // namespace Pelmora::Bootstrap
