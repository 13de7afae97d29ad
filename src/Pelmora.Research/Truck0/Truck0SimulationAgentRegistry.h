#pragma once

#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// The simulated players of the ramen truck. Each has an id that tells all about them, so that a run can be played again
// from the id alone.
namespace Pelmora::Research::Truck0SimulationAgentRegistry {

// From somebody who makes no mistakes to a novice, and one who does anything.
std::span<const Truck0SimulationAgentProfile> All();
// Three of them who do not cook ahead.
std::span<const Truck0SimulationAgentProfile> ResearchProfiles();

// The player with this id, of the above or put together as below. An unknown one fails with an ArgumentException.
Truck0SimulationAgentProfile Require(std::string_view agentId);

// "typical-visible-calibration-r250-c400-…": somebody who is as good as these figures say.
Truck0SimulationAgentProfile CreateVisibleCalibrationCandidate(
    const PlayerAbility& ability, std::int32_t lookaheadOrders, std::int32_t maximumConcurrentTasks);
// That with an ability which players of the ice-cream truck have, too. With() gives the player a strategy.
Truck0SimulationAgentProfile CreateFromSharedAbility(const SharedVisibleAbilityProfile& ability);

}  // namespace Pelmora::Research::Truck0SimulationAgentRegistry
