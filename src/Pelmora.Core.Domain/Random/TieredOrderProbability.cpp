/*
 * Keeps one chance per tier in a list whose first element belongs to `firstTier`. The constructor
 * checks the whole table, so a lookup only has to check the tier.
 */
#include "Pelmora.Core.Domain/Random/TieredOrderProbability.h"

#include <algorithm>
#include <limits>

#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

TieredOrderProbability::TieredOrderProbability(std::int32_t first, std::vector<std::int32_t> permilles)
    : firstTier(first), permilleByTier(std::move(permilles)) {
    if (permilleByTier.empty()) throw Platform::ArgumentException("At least one tier is required.", "permilleByTier");
    // Uses 64 bits because the sum may not fit in 32. A first tier of 2 with three chances covers
    // the tiers 2 to 4.
    const auto lastTier = std::int64_t{firstTier} + static_cast<std::int64_t>(permilleByTier.size()) - 1;
    if (lastTier > std::numeric_limits<std::int32_t>::max()) throw Platform::ArgumentOutOfRangeException("firstTier");
    if (std::ranges::any_of(permilleByTier, [](auto permille) { return permille < 0 || permille > 1000; }))
        throw Platform::ArgumentOutOfRangeException("permilleByTier");
}

std::int32_t TieredOrderProbability::ForTier(std::int32_t tier) const {
    // The difference of two 32-bit numbers can overflow, hence 64 bits. With a first tier of 2,
    // tier 4 reads the third chance, while tier 1 gives -1 and throws.
    const auto offset = std::int64_t{tier} - firstTier;
    if (offset < 0 || offset >= static_cast<std::int64_t>(permilleByTier.size()))
        throw Platform::ArgumentOutOfRangeException("tier");
    return permilleByTier[static_cast<std::size_t>(offset)];
}

}  // namespace Pelmora::Core::Domain
