#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Research/Runs/Parallel.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

struct RandomPlaySummary {
    std::array<std::int64_t, 4> RunsByStars{};
    std::string OutcomeHash;  // over all runs: the same on every build that plays alike
};

// Lets anybody play a truck at any level with any purchases, one run for each seed, on all cores, and checks that none
// breaks a rule that holds for every run. What does not hold fails with an InvalidOperationException.
RandomPlaySummary PlayAtRandom(
    const TruckResearch& truck, std::int64_t firstSeed, std::int64_t count, const Progress& progress = {});

}  // namespace Pelmora::Research
