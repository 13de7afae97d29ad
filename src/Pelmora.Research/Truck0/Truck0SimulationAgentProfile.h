#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Research/Simulation/PlayerStrategy.h"
#include "Pelmora.Research/Simulation/SharedVisibleAbilityProfile.h"

namespace Pelmora::Research {

// A simulated player of the ramen truck.
struct Truck0SimulationAgentProfile {
    std::string AgentId;
    std::string Version;  // version of the player's behaviour
    PlayerAbility Ability;
    std::int32_t LookaheadOrders = 1;  // for how many orders the player cooks noodles at once
    std::int32_t MaximumConcurrentTasks = 1;  // how many noodle stations the player uses at once
    bool RandomizeEquivalentChoices = false;  // whether the player takes a random useful action, not the best
    bool VisibleDemandOnly = false;  // whether the player cooks only for customers who already wait
    // Players with the same key draw the same random numbers. If empty, AgentId is the key.
    std::string RandomStreamKey{};
    PlayerStrategy Strategy{};

    const std::string& StreamKey() const { return RandomStreamKey.empty() ? AgentId : RandomStreamKey; }
    // Returns the same player with another strategy.
    Truck0SimulationAgentProfile With(const PlayerStrategy& strategy) const;

    // CaptureCanonical() returns all settings as a text, Fingerprint() returns the hash of this text. So far only tests
    // use these two functions.
    std::string CaptureCanonical() const;
    std::string Fingerprint() const;
};

}  // namespace Pelmora::Research
