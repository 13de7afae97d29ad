/*
 * Records the result of a run as plain values and derives two of them in the constructor. The
 * total comes from order income, collected tips and the star reward; unresolved customers and
 * discarded tips are only reported and do not change it.
 */
#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"

namespace Pelmora::Truck0::Domain {

// What a finished run earned.
struct Truck0SettlementSnapshot {
    std::int32_t OrderIncomeCoins;
    std::int32_t CollectedTipCoins;
    std::int32_t StarRewardCoins;
    // Must stay declared before RewardedMatchCoins: members are initialised in the order of
    // declaration, and that one copies this value.
    std::int32_t TotalCoins;
    std::int32_t RewardedMatchCoins;  // what a rewarded ad can add once more
    std::int32_t UnresolvedCustomerCount;
    std::int32_t DiscardedPendingTipCoins;  // left in the jar, and lost
    bool AdvancesLevel;

    Truck0SettlementSnapshot(std::int32_t orderIncomeCoins, std::int32_t collectedTipCoins,
        std::int32_t starRewardCoins, std::int32_t unresolvedCustomerCount, std::int32_t discardedPendingTipCoins,
        bool advancesLevel)
        : OrderIncomeCoins(orderIncomeCoins), CollectedTipCoins(collectedTipCoins), StarRewardCoins(starRewardCoins),
          TotalCoins(Core::Domain::RunCoinSettlement::TotalCoins(orderIncomeCoins, collectedTipCoins, starRewardCoins)),
          RewardedMatchCoins(TotalCoins), UnresolvedCustomerCount(unresolvedCustomerCount),
          DiscardedPendingTipCoins(discardedPendingTipCoins), AdvancesLevel(advancesLevel) {}
};

}  // namespace Pelmora::Truck0::Domain
