#pragma once

#include "Pelmora.Research/CommandLine.h"

// What developers do on the command line. Each command gives the exit code.
namespace Pelmora::Research::Commands {

int Compare(const CommandLine& line);
int Items(const CommandLine& line);
int Show(const CommandLine& line);
int Record(const CommandLine& line);
int Replay(const CommandLine& line);
int Career(const CommandLine& line);
int WriteFigures(const CommandLine& line);
int Fuzz(const CommandLine& line);
// Without a folder it makes a player to try things out with. Else it shows how far the player of that folder is, and
// changes what the options say. The save of the game needs a word of its own, so that nobody hits it by mistake.
int Save(const CommandLine& line);

}  // namespace Pelmora::Research::Commands
