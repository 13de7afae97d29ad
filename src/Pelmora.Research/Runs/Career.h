#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

// One run of a career, and what was bought after it.
struct CareerRun {
    RunChoice Choice;  // with which the same run can be shown, or played by hand
    std::int32_t Stars, EarnedCoins;
    std::optional<std::int64_t> AdCoins;  // from the ad after it, if one was watched
    std::int64_t EarnedGems;              // for the tasks of the day that ended with it
    std::vector<std::string> BoughtItemIds;
    std::int64_t CoinsLeft, GemsLeft;
};

// Careers begin at a truck's first level and go on, run after run, until one of these is reached. The last level is still
// played once.
struct CareerLimits {
    std::int64_t Runs = 1000;
    std::int32_t Level = 99;
    std::int64_t Failures = 10;  // one after the other: then people give up
    std::int32_t AdPercent = 0;  // of the passed runs after which an ad is watched: there is none after others
};

// Lets somebody play a truck and shop as people do: they take a fancy to something that the shop offers, whatever it is,
// save until they can pay for it, and then look for the next thing. The choice tells who plays with which balance; its
// seed, which of these people.
std::vector<CareerRun> PlayCareer(const TruckResearch& truck, const RunChoice& who, const CareerLimits& limits);
// How many runs it takes the one in the middle until the last level, or until they give up.
std::size_t FindCareerLength(const TruckResearch& truck, const RunChoice& who);
// Lets a ledger like the game's pay and sell all this again, in a save that is forgotten afterwards. Fails with an
// InvalidOperationException when it comes to another result.
void BookCareer(const TruckResearch& truck, const std::vector<CareerRun>& career);

// How people come as far as a level.
struct Arrivals {
    static constexpr std::size_t Careers = 20;

    std::vector<std::size_t> Runs;  // which those needed who did, the quickest first
    std::vector<std::string> UsualItemIds;  // what at least half of them own then
};
// For each level up to this one, which is the last. `who` is as above.
std::vector<Arrivals> FindArrivals(const TruckResearch& truck, const RunChoice& who, std::int32_t level);

}  // namespace Pelmora::Research
