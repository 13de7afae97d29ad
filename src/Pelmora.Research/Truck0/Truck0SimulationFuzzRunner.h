#pragma once

#include <cstdint>

#include "Pelmora.Research/Runs/RunTrace.h"

namespace Pelmora::Research {

struct Truck0SimulationFuzzResult {
    RecordedRun RecordedTrace;
    std::int32_t AcceptedCommands;
    std::int32_t RejectedCommands;
};

// Plays a small fixed run with commands at random, most of them senseless, and checks its history.
class Truck0SimulationFuzzRunner {
public:
    static Truck0SimulationFuzzResult Run(std::uint64_t runSeed);
};

}  // namespace Pelmora::Research
