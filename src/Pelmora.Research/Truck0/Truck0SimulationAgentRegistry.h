#pragma once

#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// The simulated players of the ramen truck. An id contains everything about its player, so it is enough to repeat a
// run.
namespace Pelmora::Research::Truck0SimulationAgentRegistry {

// Returns the basic players: from a perfect one to a novice, and one who chooses at random.
std::span<const Truck0SimulationAgentProfile> All();
// Returns the three best of the basic players, changed to cook only for customers who already wait.
std::span<const Truck0SimulationAgentProfile> ResearchProfiles();

// Returns the player with this id, from the lists above or with the figures in the id. Throws an ArgumentException if
// the id is unknown.
Truck0SimulationAgentProfile Require(std::string_view agentId);

// Creates a player with these figures. The id contains them: "typical-visible-calibration-r250-c400-…".
Truck0SimulationAgentProfile CreateVisibleCalibrationCandidate(
    const PlayerAbility& ability, std::int32_t lookaheadOrders, std::int32_t maximumConcurrentTasks);
// Creates a player with an ability that players of other trucks also have.
Truck0SimulationAgentProfile CreateFromSharedAbility(const SharedVisibleAbilityProfile& ability);

}  // namespace Pelmora::Research::Truck0SimulationAgentRegistry
