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
// Without a folder, creates a test save. With a folder, changes the save in it as the options say, and prints it. The
// developer's own save can only be changed as "mine", not by its path.
int Save(const CommandLine& line);

}  // namespace Pelmora::Research::Commands
