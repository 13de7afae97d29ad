#pragma once

#include <span>

#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research::Trucks {

// All trucks that research can play, the ramen truck first.
std::span<const ITruckResearch* const> All();
// The run of a record of whichever truck, at its beginning. An unknown one fails with an InvalidOperationException.
std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace);

}  // namespace Pelmora::Research::Trucks
