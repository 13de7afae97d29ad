#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Research/Simulation/PlayerStrategy.h"
#include "Pelmora.Research/Simulation/SharedVisibleAbilityProfile.h"

namespace Pelmora::Research {

// A simulated player of the ramen truck.
struct Truck0SimulationAgentProfile {
    std::string AgentId;
    std::string Version;  // of their behaviour
    PlayerAbility Ability;
    std::int32_t LookaheadOrders = 1;         // for how many orders they cook noodles at once
    std::int32_t MaximumConcurrentTasks = 1;  // on how many stations
    bool RandomizeEquivalentChoices = false;  // do whatever is possible, not the best of it
    bool VisibleDemandOnly = false;           // cook only for customers who wait already
    std::string RandomStreamKey{};            // players with the same one have the same luck; empty for the id
    PlayerStrategy Strategy{};

    const std::string& StreamKey() const { return RandomStreamKey.empty() ? AgentId : RandomStreamKey; }
    // The same player going about it differently.
    Truck0SimulationAgentProfile With(const PlayerStrategy& strategy) const;

    // So far only tests use these two.
    std::string CaptureCanonical() const;
    std::string Fingerprint() const;
};

}  // namespace Pelmora::Research
