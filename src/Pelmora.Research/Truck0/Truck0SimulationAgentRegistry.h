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

// Returns the simulated player with this id: a player from All() or ResearchProfiles(), or a player whose id lists all
// abilities as numbers, such as "typical-visible-calibration-r250-c400-…". Throws an ArgumentException for other ids.
Truck0SimulationAgentProfile Require(std::string_view agentId);

// Creates a simulated player with this ability, who uses up to `maximumConcurrentTasks` noodle stations at once. The
// player's id lists all figures: "typical-visible-calibration-r250-c400-…".
Truck0SimulationAgentProfile CreateVisibleCalibrationCandidate(
    const PlayerAbility& ability, std::int32_t lookaheadOrders, std::int32_t maximumConcurrentTasks);
// Creates a simulated player whose results can be compared with those of equally skilled players on other trucks.
Truck0SimulationAgentProfile CreateFromSharedAbility(const SharedVisibleAbilityProfile& ability);

}  // namespace Pelmora::Research::Truck0SimulationAgentRegistry
