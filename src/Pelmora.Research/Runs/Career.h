#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// One run of a career, and what was bought after it.
struct CareerRun {
    std::int32_t Level;
    std::int32_t Stars;
    std::int32_t EarnedCoins;
    std::vector<std::string> BoughtItemIds;
    std::int64_t CoinsLeft;
};

// Lets somebody play a truck from its first level on, run after run, and spend the money in its shop as soon as
// something can be bought. All goes through a ledger like the game's, whose save is forgotten afterwards.
std::vector<CareerRun> PlayCareer(
    const TruckResearch& truck, const std::string& playerId, std::int64_t runs, std::int64_t seed);

}  // namespace Pelmora::Research
