/*
 * Turns random 64-bit numbers into an interval in milliseconds. SampleMilliseconds() adds up one
 * negative logarithm per shape step, scales the average of these by the mean, then rounds and
 * clamps it. Each step takes one number from the random source, so another shape also shifts all
 * later draws from that source.
 */
#include "Pelmora.Truck0.Domain/Gameplay/DeterministicErlangIntervalSampler.h"

#include <algorithm>
#include <bit>

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck0::Domain::DeterministicErlangIntervalSampler {

using Platform::ArgumentOutOfRangeException;
using Platform::CheckedAdd;
using Platform::CheckedMultiply;
using Platform::RequireRange;

std::int64_t SampleMilliseconds(Core::Domain::IRandomSource& random, std::int32_t shape, std::int64_t meanMilliseconds,
    std::int64_t minimumMilliseconds, std::int64_t maximumMilliseconds) {
    RequireRange(shape, 1, 16, "shape");
    RequireRange(meanMilliseconds, 1, Core::Domain::RunProtocol::DurationMilliseconds, "meanMilliseconds");
    if (minimumMilliseconds < 1 || maximumMilliseconds < minimumMilliseconds)
        throw ArgumentOutOfRangeException("minimumMilliseconds");

    std::uint64_t sum = 0;
    // Zero has no logarithm, so a draw of 0 counts as 1.
    for (std::int32_t i = 0; i < shape; ++i)
        sum = CheckedAdd(sum, NegativeNaturalLogQ32(std::max<std::uint64_t>(random.NextUInt64(), 1)));
    const auto scaled =
        CheckedMultiply(static_cast<std::uint64_t>(meanMilliseconds), sum) / static_cast<std::uint64_t>(shape);
    // Adding half before the division rounds to the nearest millisecond: 2.5 becomes 3.
    const auto milliseconds = static_cast<std::int64_t>(CheckedAdd(scaled, OneQ32 / 2) / OneQ32);
    return std::clamp(milliseconds, minimumMilliseconds, maximumMilliseconds);
}

std::uint64_t NegativeNaturalLogQ32(std::uint64_t sample) {
    // Computes -ln(sample / 2^64). The sample is split into its leading zeros and a mantissa from 1 to 2:
    // sample / 2^64 = mantissa / 2^(zeros + 1). So the result is (zeros + 1) * ln(2) - ln(mantissa).
    // ln(mantissa) = 2 * (z + z^3/3 + z^5/5 + ...), with z = (mantissa - 1) / (mantissa + 1).
    const auto zeros = static_cast<std::uint64_t>(std::countl_zero(sample));
    // For a sample of 2^63, zeros is 0 and the mantissa is exactly OneQ32, so z is 0 and the
    // result is Ln2Q32.
    const auto mantissa = (sample << zeros) >> 31;  // from 1 to 2, as a fixed-point number: OneQ32 is 1
    const auto z = (mantissa - OneQ32) * OneQ32 / (mantissa + OneQ32);
    const auto zSquared = MultiplyQ32(z, z);
    auto term = z;
    auto sum = z;
    // z stays below 1/3, so each power is less than a ninth of the one before and few terms are
    // enough.
    for (std::uint64_t k = 3; k <= 19; k += 2) {
        term = MultiplyQ32(term, zSquared);
        sum += term / k;
    }
    const auto exponentPart = (zeros + 1) * Ln2Q32;
    // For samples near 2^64 the two parts almost cancel; without the check, a rounding error could
    // wrap the unsigned difference to a huge value.
    return exponentPart > 2 * sum ? exponentPart - 2 * sum : 0;
}

std::uint64_t MultiplyQ32(std::uint64_t left, std::uint64_t right) {
    return CheckedMultiply(left, right) >> 32;
}

}  // namespace Pelmora::Truck0::Domain::DeterministicErlangIntervalSampler
