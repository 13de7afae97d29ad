#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Truck0.Application/Debugging/Truck0DebugTrace.h"

// Recorded runs as JSON text with a line for each command and each event, to be kept and compared by other builds.
namespace Pelmora::Truck0::Application::Truck0TraceFile {

std::string Write(const Truck0RecordedTrace& recorded);
// A text of another form fails with an exception that tells what is wrong.
Truck0RecordedTrace Read(std::string_view text);

}  // namespace Pelmora::Truck0::Application::Truck0TraceFile
