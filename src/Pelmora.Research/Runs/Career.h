#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// One run of a career, and the items that the player bought after it.
struct CareerRun {
    RunChoice Choice;  // all that is needed to show this run again or play it by hand
    std::int32_t Stars, EarnedCoins;
    std::optional<std::int64_t> AdCoins;  // coins for an ad after the run; none if the player watched none
    std::int64_t EarnedGems;  // gems for the daily tasks if a day ended with this run, else 0
    std::vector<std::string> BoughtItemIds;
    std::int64_t CoinsLeft, GemsLeft;
};

// A career starts at level 1 and ends at the first of these limits.
struct CareerLimits {
    std::int64_t Runs = 1000;
    std::int32_t Level = 99;  // the career ends after one run at this level
    std::int64_t Failures = 10;  // failed runs in a row after which the player gives up
    std::int32_t AdPercent = 0;  // percentage of passed runs after which the player watches an ad for coins
};

// Simulates a player who plays run after run. In the shop, the player picks a random item, saves for it, buys it and
// picks the next one. `who` sets the balance and the kind of player. Each seed gives another player of this kind.
std::vector<CareerRun> PlayCareer(const TruckResearch& truck, const RunChoice& who, const CareerLimits& limits);
// Returns how many runs a player needs to reach level 99 or to give up: the median of 20 careers.
std::size_t FindCareerLength(const TruckResearch& truck, const RunChoice& who);
// Repeats all payments and purchases of a career with the game's own ledger, on a save in memory. Throws an
// InvalidOperationException if the coins or gems in the save differ from those in the career.
void VerifyCareer(const TruckResearch& truck, const std::vector<CareerRun>& career);

// How and when simulated players reach a level.
struct Arrivals {
    static constexpr std::size_t Careers = 20;  // how many players are simulated

    std::vector<std::size_t> Runs;  // how many runs each player needed to reach this level; sorted
    std::vector<std::string> UsualItemIds;  // items that at least half of the players own when they reach the level
};
// Returns when simulated players reach each level from 1 to `level`, and with which items. `who` sets the game balance
// and the kind of player.
std::vector<Arrivals> FindArrivals(const TruckResearch& truck, const RunChoice& who, std::int32_t level);

}  // namespace Pelmora::Research
