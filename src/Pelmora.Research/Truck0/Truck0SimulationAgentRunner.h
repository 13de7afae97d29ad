#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelRow.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

// Lets simulated players play the ramen truck. The same player, run and seed always give the same commands and the same
// outcome.
namespace Pelmora::Research::Truck0SimulationAgentRunner {

// One customer who orders everything, served by a fixed script at the player's pace.
RecordedRun Run(std::string_view agentId, std::uint64_t runSeed);

// A run of the game or of anybody else's making.
SimulatedRun RunOwnershipJourneyFixture(const Truck0::Domain::BaseRamenRunFixture& fixture, std::int32_t level,
    const Truck0SimulationAgentProfile& profile, std::uint64_t runSeed, const ObserveRun& observe = {});

// Runs at the levels of the table under study, as they are or at another pace. Later builds make them again from their
// records. Players who err like a person have none of them, since a record does not tell why they did what they did.
SimulatedRun RunResolvedLevel(const Truck0ResolvedLevelRow& row, std::string_view agentId, std::uint64_t runSeed);
SimulatedRun RunResolvedTimingCandidate(
    const Truck0ResolvedLevelRow& row, std::string_view agentId, std::uint64_t runSeed);
SimulatedRun RunResolvedPhasedTimingCandidate(std::int32_t level,
    const Truck0::Application::Truck0ResolvedTimingProfile& timing, std::string_view agentId, std::uint64_t runSeed);
SimulatedRun RunResolvedCompensatedTimingCandidate(std::int32_t level,
    const Truck0::Application::Truck0ResolvedTimingProfile& timing,
    std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds,
    std::string_view agentId, std::uint64_t runSeed);

}  // namespace Pelmora::Research::Truck0SimulationAgentRunner
