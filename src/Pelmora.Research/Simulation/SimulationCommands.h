#pragma once

#include "Pelmora.Research/CommandLine.h"
#include "Pelmora.Research/Runs/ITruckResearch.h"

// What developers do with simulated players on the command line. A player's id tells which truck they play.
namespace Pelmora::Research::SimulationCommands {

using CommandLine::Words;

// Shows side by side how players fare.
int Compare(const ITruckResearch& truck, Words words);
// Writes down one run of a player.
int Play(const ITruckResearch& truck, Words words);
// Lets somebody play the first levels by rote.
int PlayEarlyLevels(const ITruckResearch& truck, Words words);

}  // namespace Pelmora::Research::SimulationCommands
