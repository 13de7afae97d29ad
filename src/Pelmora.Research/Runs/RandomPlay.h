#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Research/Runs/Parallel.h"
#include "Pelmora.Research/Runs/TruckResearch.h"

namespace Pelmora::Research {

struct RandomPlaySummary {
    std::array<std::int64_t, 4> RunsByStars{};
    std::string OutcomeHash;  // hash over all runs; equal for two builds if all runs are equal
};

// Plays random runs of a truck on all cores, one for each seed: any level, any items, any speed. Throws an
// InvalidOperationException if a run breaks a rule that must always hold.
RandomPlaySummary PlayAtRandom(
    const TruckResearch& truck, std::int64_t firstSeed, std::int64_t count, const Progress& progress = {});

}  // namespace Pelmora::Research
