#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/IRunKernelRules.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

// Random numbers below a bound. Replays depend on which form a truck uses.
namespace Pelmora::Core::Domain::OrderRandomSampler {

// Always take one value of the run's stream, slightly in favour of small results.
std::uint64_t Modulo(IRunRuleContext& context, std::string_view streamId, std::uint64_t bound);
std::int32_t ModuloIndex(IRunRuleContext& context, std::string_view streamId, std::int32_t count);
std::int32_t ModuloPermille(IRunRuleContext& context, std::string_view streamId);
// Whether something comes true whose chance is so many in a thousand.
bool ModuloChance(IRandomSource& random, std::int32_t permille);

// Exactly even; very rarely take more than one value.
std::uint64_t Rejection(IRandomSource& random, std::uint64_t bound);
std::int32_t RejectionIndex(IRandomSource& random, std::int32_t count);
std::int32_t RejectionPermille(IRandomSource& random);

}  // namespace Pelmora::Core::Domain::OrderRandomSampler
