/*
 * Adds order income, collected tips and a star reward into the total of a run. Discarded tips are
 * reported but not added.
 */
#include "Pelmora.Core.Domain/Gameplay/RunSettlement.h"

#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using Platform::CheckedAdd;

// Members are initialized in the order of their declaration, so StarRewardCoins must stay declared
// before TotalCoins, which reads it.
RunSettlement::RunSettlement(std::int32_t orderIncomeCoins, std::int32_t collectedTipCoins, std::int32_t stars,
    std::int32_t unresolvedCustomerCount, std::int32_t discardedPendingTipCoins)
    : OrderIncomeCoins(orderIncomeCoins), CollectedTipCoins(collectedTipCoins), Stars(stars),
      StarRewardCoins(SharedRunScoringPolicy::StarRewardCoins(stars)),
      TotalCoins(CheckedAdd(CheckedAdd(orderIncomeCoins, collectedTipCoins), StarRewardCoins)),
      UnresolvedCustomerCount(unresolvedCustomerCount), DiscardedPendingTipCoins(discardedPendingTipCoins) {}

}  // namespace Pelmora::Core::Domain
