#pragma once

#include <span>
#include <string>

#include "Pelmora.Research/Runs/ITruckResearch.h"

// What developers do with players on the command line. Each gets the words behind its name and gives the exit code.
namespace Pelmora::Research::PlayerCommands {

// Makes a research player who is at a level with all that the shop has offered until then.
int Prepare(const ITruckResearch& truck, std::span<const std::string> words);
// Shows how far the player of a folder is, and changes it. The save of the game needs a word of its own, so that nobody
// hits it by mistake.
int Set(const ITruckResearch& truck, std::span<const std::string> words);

}  // namespace Pelmora::Research::PlayerCommands
