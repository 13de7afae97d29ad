#pragma once

#include <cstdint>

// A run is known by where the player stands: the same level, attempt and endless run is always the same run.
namespace Pelmora::Truck0::Application::Truck0RuntimeRunIdentity {

std::uint64_t CreateSeed(std::uint64_t initialSeed, std::int32_t level, std::int64_t attemptIndex,
    std::int64_t endlessRunIndex);

// Which of the balances for play after the last level an endless run takes, in turn.
std::int32_t PostCapTemplateIndex(std::int64_t endlessRunIndex, std::int32_t templateCount);

}  // namespace Pelmora::Truck0::Application::Truck0RuntimeRunIdentity
