#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Research/Runs/ITruckResearch.h"
#include "Pelmora.Research/Runs/Parallel.h"

namespace Pelmora::Research {

struct PlayedRun {
    RecordedRun Recorded;
    Core::Domain::RunSettlement Settlement;
};

struct RandomPlaySummary {
    std::array<std::int64_t, 4> RunsByStars{};
    std::string OutcomeHash;  // over all runs: the same on every build that plays alike
};

// Plays random runs of a truck that a seed makes repeatable, well or carelessly, and checks that none breaks a rule
// that holds for every run. What does not hold fails with an InvalidOperationException.
namespace RandomPlay {

// Somebody who now and then presses anything, as fast as a hand can or slowly, plays the run to its end.
PlayedRun Play(const ITruckResearch& truck, const BeginRun& begin, Core::Domain::IRandomSource& random);
RecordedRun PlayLevel(const ITruckResearch& truck, std::int32_t level, std::uint64_t seed);
// At any level with any purchases, one run for each seed, on all cores.
RandomPlaySummary PlaySeeds(
    const ITruckResearch& truck, std::uint64_t firstSeed, std::uint64_t count, const Progress& progress = {});

// What holds for the history of every finished run of any truck.
void CheckHistory(const RecordedRun& recorded);

}  // namespace RandomPlay
}  // namespace Pelmora::Research
