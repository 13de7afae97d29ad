#pragma once

#include <cstdint>
#include <vector>

namespace Pelmora::Core::Domain {

// The chance of an order element, in thousandths, for each tier of what the player owns.
class TieredOrderProbability {
public:
    TieredOrderProbability(std::int32_t firstTier, std::vector<std::int32_t> permilleByTier);

    std::int32_t FirstTier() const { return firstTier; }
    std::int32_t ForTier(std::int32_t tier) const;

private:
    std::int32_t firstTier;
    std::vector<std::int32_t> permilleByTier;
};

}  // namespace Pelmora::Core::Domain
