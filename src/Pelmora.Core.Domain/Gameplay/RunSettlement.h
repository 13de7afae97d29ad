#pragma once

#include <cstdint>

namespace Pelmora::Core::Domain {

// The coins and stars that a finished run has earned.
struct RunSettlement {
    std::int32_t OrderIncomeCoins;
    std::int32_t CollectedTipCoins;
    std::int32_t Stars;  // 0 to 3
    std::int32_t StarRewardCoins;
    std::int32_t TotalCoins;  // the reward for watching an ad is a percentage of these coins
    std::int32_t UnresolvedCustomerCount;
    std::int32_t DiscardedPendingTipCoins;  // tips that were left in the jar and are lost

    RunSettlement(std::int32_t orderIncomeCoins, std::int32_t collectedTipCoins, std::int32_t stars,
        std::int32_t unresolvedCustomerCount, std::int32_t discardedPendingTipCoins);

    bool AdvancesLevel() const { return Stars > 0; }
};

}  // namespace Pelmora::Core::Domain
