#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"

// Writes and reads recorded runs as JSON, with one line for each command and event. Later builds replay these files.
namespace Pelmora::Research::RunTraceFile {

std::string Write(const RecordedRun& recorded);
// Throws if the text is not a valid recorded run. The message tells what is wrong.
RecordedRun Read(std::string_view text);

}  // namespace Pelmora::Research::RunTraceFile
