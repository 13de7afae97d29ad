#pragma once

#include "Pelmora.Research/CommandLine.h"

// The commands of tools/runs. Each returns the program's exit code.
namespace Pelmora::Research::Commands {

int Compare(const CommandLine& line);
int Items(const CommandLine& line);
int Show(const CommandLine& line);
int Record(const CommandLine& line);
int Replay(const CommandLine& line);
int Career(const CommandLine& line);
int WriteFigures(const CommandLine& line);
int Fuzz(const CommandLine& line);
// Creates a test save or, if `line` names a folder, changes the save in it. Prints the result. For the developer's own
// save, `line` must say "mine" instead of the path.
int Save(const CommandLine& line);

}  // namespace Pelmora::Research::Commands
