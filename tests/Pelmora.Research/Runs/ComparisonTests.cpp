/*
 * Plays several choices side by side and checks the totals against runs played one at a time. Each
 * row of a Comparison holds a choice and a PlayerRecord; Play adds its runs to the records in
 * parallel, and Format prints each row with averages and margins. The expected records are built
 * with Add from single calls of Play on the truck, so that whole records can be compared.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/Comparison.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

TEST(Comparison, ParallelRunsGiveTheSameTotalsAsSingleRuns) {
    const auto& truck = Trucks::Require("truck1");
    const auto choose = [&](const char* player) {
        return RunChoice{.TruckId = truck.Id(), .Seed = 3, .PlayerId = player};
    };
    Comparison comparison{truck, {{choose("fast")}, {choose("slow")}}};
    double done = 0;
    comparison.Play(5, [&](double share) { done = share; });
    EXPECT_EQ(done, 1);
    PlayerRecord slow;
    // Five runs from seed 3 on are those with seeds 3, 4, 5, 6 and 7.
    for (auto choice = choose("slow"); choice.Seed < 8; ++choice.Seed) slow.Add(truck, truck.Play(choice));
    EXPECT_EQ(comparison.Rows[1].Record, slow);
    EXPECT_GT(comparison.Rows[0].Record.Coins.Sum, slow.Coins.Sum);
}

TEST(Comparison, RamenPlayersRetryALevelOnlyAfterFailing) {
    const auto& truck = Trucks::Require("truck0");
    Comparison comparison{truck, {{{.TruckId = truck.Id(), .Level = 4, .PlayerId = "expert"}}}};
    comparison.Play(3);
    PlayerRecord expected;
    // On this truck, three runs of a level are three persons with the same seed, not one person
    // with three seeds.
    for (const auto* person : {"expert-1", "expert-2", "expert-3"})
        expected.Add(truck, truck.Play({.Level = 4, .PlayerId = person}));
    EXPECT_EQ(comparison.Rows.front().Record, expected);
}

TEST(Comparison, UnchangedBalanceFileGivesTheResultsOfTheGame) {
    for (const auto* truck : Trucks::All())
        for (const std::int32_t level : {1, 12}) {  // at level 1, the ramen truck's customers wait longer
            const RunChoice game{.TruckId = truck->Id(), .Level = level, .PlayerId = "unhurried"};
            auto file = game;
            // The figures travel in Document, so no file with the name below has to exist.
            file.Document = truck->WriteFigures(game);
            file.Balance = "figures.json";
            Comparison comparison{*truck, {{game}, {file}}};
            if (truck->Id() == "truck0") {
                comparison.Rows.push_back({game});
                comparison.Rows.back().Choice.Balance = "game.o13.t15";  // the game's own points
            }
            comparison.Play(20);
            for (const auto& row : comparison.Rows)
                EXPECT_EQ(row.Record, comparison.Rows.front().Record) << truck->Id() << ' ' << row.Choice.Balance;
        }
}

TEST(Comparison, FormatsAveragesWithTheirMargins) {
    const RunChoice choice{.Level = 7, .Owned = "nothing", .PlayerId = "somebody"};
    // Stars, passes and coins hold a sum and a sum of squares. For coins, 500 / 5 is 100, the
    // variance is (50,500 - 50,000) / 4 = 125, and twice the root of 125 / 5 gives ±10.0. The
    // times add up to 200, so 10 of them are 5%.
    const PlayerRecord record{.Runs = 5,
        .Stars = {10, 24},
        .Passes = {4, 4},
        .Coins = {500, 50'500},
        .Served = 30,
        .Left = 2,
        .StillThere = 5,
        .Spoilt = 1,
        .Time = {10, 20, 30, 40, 100}};
    const Comparison comparison{*Trucks::All().front(), {{choice, record, "remark"}}};
    // Skips the heading, which ends at the first newline.
    EXPECT_EQ(comparison.Format().substr(comparison.Format().find('\n') + 1),
        "    7 somebody    nothing     2.00 ±0.89    80% ±60%   100.0 ±10.0      6.0   0.4   1.0    0.2    5%   10%   "
        "15%"
        "   20%   50%  remark\n");
}

TEST(ForEachInParallel, RethrowsTheExceptionOfTheWork) {
    const auto work = [](std::size_t piece) {
        if (piece == 3) throw Platform::TimeoutException("three");
    };
    // The exception must reach the caller with its type. If it left a thread's function, it would
    // end the whole program.
    EXPECT_THROW(ForEachInParallel(10, work), Platform::TimeoutException);
}

}  // namespace Pelmora::Research
