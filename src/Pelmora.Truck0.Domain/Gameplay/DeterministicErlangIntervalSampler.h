#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

// Times between arrivals that scatter as in real life, in whole-number arithmetic so that every computer draws the
// same ones. A Q32 number stands for its 2^32nd part.
namespace Pelmora::Truck0::Domain::DeterministicErlangIntervalSampler {

inline constexpr std::uint64_t OneQ32 = 1ull << 32;
inline constexpr std::uint64_t Ln2Q32 = 2'977'044'472;

std::int64_t SampleMilliseconds(Core::Domain::IRandomSource& random, std::int32_t shape, std::int64_t meanMilliseconds,
    std::int64_t minimumMilliseconds, std::int64_t maximumMilliseconds);

// -ln(sample / 2^64) for a sample of at least 1.
std::uint64_t NegativeNaturalLogQ32(std::uint64_t sample);
std::uint64_t MultiplyQ32(std::uint64_t left, std::uint64_t right);

}  // namespace Pelmora::Truck0::Domain::DeterministicErlangIntervalSampler
