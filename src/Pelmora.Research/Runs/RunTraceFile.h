#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Research/Runs/RunTrace.h"

// Recorded runs as JSON text with a line for each command and each event, to be kept and compared by other builds.
namespace Pelmora::Research::RunTraceFile {

std::string Write(const RecordedRun& recorded);
// A text of another form fails with an exception that tells what is wrong.
RecordedRun Read(std::string_view text);

}  // namespace Pelmora::Research::RunTraceFile
