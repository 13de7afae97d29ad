#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/IRunKernelRules.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

// Random numbers from 0 to `bound` - 1, in two variants. Never change the variant that a truck uses: its recorded runs
// would replay differently.
namespace Pelmora::Core::Domain::OrderRandomSampler {

// The Modulo functions always take exactly one number from the stream. Small results are slightly more likely.
std::uint64_t Modulo(IRunRuleContext& context, std::string_view streamId, std::uint64_t bound);
std::int32_t ModuloIndex(IRunRuleContext& context, std::string_view streamId, std::int32_t count);
std::int32_t ModuloPermille(IRunRuleContext& context, std::string_view streamId);
// Returns true with a chance of `permille` in 1000.
bool ModuloChance(IRandomSource& random, std::int32_t permille);

// The Rejection functions make all results equally likely. Very rarely, they take several numbers from `random`.
std::uint64_t Rejection(IRandomSource& random, std::uint64_t bound);
std::int32_t RejectionIndex(IRandomSource& random, std::int32_t count);
std::int32_t RejectionPermille(IRandomSource& random);

}  // namespace Pelmora::Core::Domain::OrderRandomSampler
