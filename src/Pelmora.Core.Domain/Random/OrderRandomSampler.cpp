/*
 * Reduces 64-bit random numbers to a small range, either by the plain remainder or by first
 * redrawing the values that would favour some remainders. The index functions and the two that
 * return a permille only convert the results of Modulo and Rejection.
 */
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain::OrderRandomSampler {

namespace {

// A remainder by zero is undefined, so this check must run before any `%`.
void RequireBound(std::uint64_t bound) {
    if (bound == 0) throw Platform::ArgumentOutOfRangeException("bound");
}

// Converts a count to unsigned. A negative count becomes a huge number, for which CheckedCast throws later.
std::uint64_t Widen(std::int32_t count) {
    return static_cast<std::uint64_t>(std::int64_t{count});
}

}  // namespace

std::uint64_t Modulo(IRunRuleContext& context, std::string_view streamId, std::uint64_t bound) {
    RequireBound(bound);
    return context.GetRandomStream(streamId).NextUInt64() % bound;
}

std::int32_t ModuloIndex(IRunRuleContext& context, std::string_view streamId, std::int32_t count) {
    return Platform::CheckedCast<std::int32_t>(Modulo(context, streamId, Widen(count)));
}

std::int32_t ModuloPermille(IRunRuleContext& context, std::string_view streamId) {
    return static_cast<std::int32_t>(Modulo(context, streamId, 1000));
}

bool ModuloChance(IRandomSource& random, std::int32_t permille) {
    // Draws a number whatever the chance is. A chance of 0 is never met and 1000 always is, since
    // the remainder lies between 0 and 999.
    return static_cast<std::int32_t>(random.NextUInt64() % 1000) < permille;
}

std::uint64_t Rejection(IRandomSource& random, std::uint64_t bound) {
    RequireBound(bound);
    // Unsigned 0 - bound wraps to 2^64 - bound, which has the same remainder as 2^64. For a bound
    // of 10 this is 6: the values 0 to 5 are redrawn, and the number of values left is a multiple
    // of 10.
    const auto firstAllowed = (0 - bound) % bound;  // 2^64 % bound
    auto value = random.NextUInt64();
    while (value < firstAllowed) value = random.NextUInt64();
    return value % bound;
}

std::int32_t RejectionIndex(IRandomSource& random, std::int32_t count) {
    return Platform::CheckedCast<std::int32_t>(Rejection(random, Widen(count)));
}

std::int32_t RejectionPermille(IRandomSource& random) {
    return static_cast<std::int32_t>(Rejection(random, 1000));
}

}  // namespace Pelmora::Core::Domain::OrderRandomSampler
