#pragma once

#include <cstdint>

#include "Pelmora.Research/Runs/RunTrace.h"

// Small runs that each show one thing.
namespace Pelmora::Research::Truck0DebugTraceFactory {

RunTrace CreateBaseRamenTrace(std::uint64_t runSeed);
RunTrace CreateDynamicArrivalTrace(std::uint64_t runSeed);
RunTrace CreateFullOrderTeaTrace(std::uint64_t runSeed);
// With the slower tea cups of older runs.
RunTrace CreateFullOrderTeaTracePreBR100526ForReplay(std::uint64_t runSeed);
RunTrace CreateRecipeTipSettlementTrace(std::uint64_t runSeed);

}  // namespace Pelmora::Research::Truck0DebugTraceFactory
