#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

// Draws random intervals between customers from an Erlang distribution. Integer arithmetic gives the same result on
// every computer. Q32 numbers are fixed-point: the value times 2^32.
namespace Pelmora::Truck0::Domain::DeterministicErlangIntervalSampler {

inline constexpr std::uint64_t OneQ32 = 1ull << 32;
inline constexpr std::uint64_t Ln2Q32 = 2'977'044'472;

std::int64_t SampleMilliseconds(Core::Domain::IRandomSource& random, std::int32_t shape, std::int64_t meanMilliseconds,
    std::int64_t minimumMilliseconds, std::int64_t maximumMilliseconds);

// Returns -ln(sample / 2^64), multiplied by 2^32. The sample must be at least 1.
std::uint64_t NegativeNaturalLogQ32(std::uint64_t sample);
std::uint64_t MultiplyQ32(std::uint64_t left, std::uint64_t right);

}  // namespace Pelmora::Truck0::Domain::DeterministicErlangIntervalSampler
