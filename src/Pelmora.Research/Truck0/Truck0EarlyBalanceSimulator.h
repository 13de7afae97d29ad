#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Research/Truck0/Truck0EarlyBalanceCandidate.h"

namespace Pelmora::Research {

struct Truck0EarlyBalanceRunResult {
    std::int32_t Stars;
    std::int32_t Spawned;
    std::int32_t Completed;
    std::int32_t TimedOut;
    std::int32_t Unresolved;
    std::int32_t TotalCoins;
    std::int32_t AcceptedCommands;
    std::int32_t RejectedCommands;
    std::string OutcomeHash;
};

// Tries out a balance of the first levels with somebody who does the same round over and over, at the pace and with the
// fumbles of a simulated player: all noodles, tea, a basic ramen from each station. They do not look at the customers.
class Truck0EarlyBalanceSimulator {
public:
    static Truck0EarlyBalanceRunResult Run(
        const Truck0EarlyBalanceCandidate& candidate, std::string_view agentId, std::uint64_t seed);
};

}  // namespace Pelmora::Research
