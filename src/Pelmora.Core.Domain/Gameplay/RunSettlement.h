#pragma once

#include <cstdint>

namespace Pelmora::Core::Domain {

// What a finished run of any truck earned.
struct RunSettlement {
    std::int32_t OrderIncomeCoins;
    std::int32_t CollectedTipCoins;
    std::int32_t Stars;  // 0 to 3
    std::int32_t StarRewardCoins;
    std::int32_t TotalCoins;  // also what a rewarded ad is counted from
    std::int32_t UnresolvedCustomerCount;
    std::int32_t DiscardedPendingTipCoins;  // left in the jar, and lost

    RunSettlement(std::int32_t orderIncomeCoins, std::int32_t collectedTipCoins, std::int32_t stars,
        std::int32_t unresolvedCustomerCount, std::int32_t discardedPendingTipCoins);

    bool AdvancesLevel() const { return Stars > 0; }
};

}  // namespace Pelmora::Core::Domain
