#pragma once

#include <string>
#include <vector>

#include "Pelmora.Research/Runs/TruckResearch.h"

// All simulated players, by their ids.
namespace Pelmora::Research::Players {

// Returns the kinds of players that resemble people, from the weakest to the strongest. Each kind has many players:
// "casual-7" is the seventh casual player, and "casual" the first.
const std::vector<std::string>& Usual();
// Adds the number to a kind of player: "casual" becomes "casual-7". Returns any other id unchanged.
std::string Number(const std::string& id, std::int64_t number);
// Returns the kind of a numbered player: "casual" for "casual-7". Returns any other id unchanged.
std::string KindOf(const std::string& id);

// Lets the player with this id play a new run to its end. Throws an ArgumentException if the truck has no such player.
SimulatedRun Play(const TruckResearch& truck, const std::string& id, std::unique_ptr<Core::Domain::TruckRun> run,
    const ObserveRun& observe);

// Returns the help text's list of simulated players. `withOld` adds older models, which exist only for some trucks.
std::string Describe(bool withOld = false);

}  // namespace Pelmora::Research::Players
