#pragma once

#include <cstdint>
#include <vector>

namespace Pelmora::Core::Domain {

// The chance that an order contains a certain part, in thousandths. It depends on the tier of the player's equipment.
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
