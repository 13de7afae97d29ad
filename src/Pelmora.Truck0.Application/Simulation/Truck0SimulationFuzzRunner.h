#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Truck0.Application/Debugging/Truck0DebugTrace.h"

namespace Pelmora::Truck0::Application {

struct Truck0SimulationFuzzResult {
    Truck0RecordedTrace RecordedTrace;
    std::int32_t AcceptedCommands;
    std::int32_t RejectedCommands;
};

struct Truck0SimulationFuzzSummary {
    std::array<std::int64_t, 4> RunsByStars{};
    std::string OutcomeHash;  // over all runs: the same on every build that plays alike
};

// Plays random runs that a seed makes repeatable, and checks that none breaks a rule that holds for every run. What
// does not hold fails with an InvalidOperationException.
class Truck0SimulationFuzzRunner {
public:
    // A small fixed run with commands at random, most of them senseless.
    static Truck0SimulationFuzzResult Run(std::uint64_t runSeed);
    // A run of the game at any level with any purchases, played well or carelessly.
    static Truck0SimulationFuzzResult RunAnyLevel(std::uint64_t runSeed);
    // As RunAnyLevel, but in the level's run of Truck0ResolvedLevelTable, which every build can make again from its id.
    static Truck0SimulationFuzzResult RunResolvedLevel(std::int32_t level, std::uint64_t runSeed);

    // The first two for each of the seeds.
    static Truck0SimulationFuzzSummary RunSeeds(std::uint64_t firstSeed, std::uint64_t count);
};

}  // namespace Pelmora::Truck0::Application
