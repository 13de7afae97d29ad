#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Research/Truck0/Truck0ResolvedLevelRow.h"

namespace Pelmora::Research {

struct Truck0ResolvedLevelProbeResult {
    std::int32_t Level;
    std::uint64_t Seed;
    std::int32_t Spawned;
    std::int32_t TimedOut;
    std::int32_t UnresolvedAtRunEnd;
    std::string FixtureFingerprint;
    std::string OutcomeHash;
};

// Lets the customers of a level come while nobody serves them: what is left is the pressure of the level itself.
class Truck0ResolvedLevelSimulationProbe {
public:
    static Truck0ResolvedLevelProbeResult Run(const Truck0ResolvedLevelRow& row, std::uint64_t seed);
};

}  // namespace Pelmora::Research
