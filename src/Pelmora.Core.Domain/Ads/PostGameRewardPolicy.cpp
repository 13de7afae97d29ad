/*
 * Lists the reward versions and computes a reward in whole coins.
 */
#include "Pelmora.Core.Domain/Ads/PostGameRewardPolicy.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

const TablesOf<PostGameRewardPolicy>& PostGameRewardPolicy::Tables() {
    static const TablesOf<PostGameRewardPolicy> tables{
        {"post-game-reward.full.v1", 100},
        {"post-game-reward.android-half.v1", 50},
    };
    return tables;
}

std::int64_t PostGameRewardPolicy::Coins(std::int64_t totalCoins) const {
    // Multiplies before dividing, so that only the end result is rounded: 50 percent of 75 coins
    // is 3750 / 100 = 37, whereas 75 / 100 would already be 0. Negative totals are refused.
    return Platform::CheckedMultiply(Platform::RequireAtLeast(totalCoins, 0, "totalCoins"), Percent) / 100;
}

}  // namespace Pelmora::Core::Domain
