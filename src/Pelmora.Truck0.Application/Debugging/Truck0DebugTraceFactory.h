#pragma once

#include <cstdint>

#include "Pelmora.Truck0.Application/Debugging/Truck0DebugTrace.h"

// Small runs that each show one thing.
namespace Pelmora::Truck0::Application::Truck0DebugTraceFactory {

Truck0DebugTrace CreateBaseRamenTrace(std::uint64_t runSeed);
Truck0DebugTrace CreateDynamicArrivalTrace(std::uint64_t runSeed);
Truck0DebugTrace CreateFullOrderTeaTrace(std::uint64_t runSeed);
// With the slower tea cups of older runs.
Truck0DebugTrace CreateFullOrderTeaTracePreBR100526ForReplay(std::uint64_t runSeed);
Truck0DebugTrace CreateRecipeTipSettlementTrace(std::uint64_t runSeed);

}  // namespace Pelmora::Truck0::Application::Truck0DebugTraceFactory
