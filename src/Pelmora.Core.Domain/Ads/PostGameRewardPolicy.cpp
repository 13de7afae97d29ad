#include "Pelmora.Core.Domain/Ads/PostGameRewardPolicy.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

constinit const PostGameRewardPolicy PostGameRewardPolicy::FullV1{"post-game-reward.full.v1", false};
constinit const PostGameRewardPolicy PostGameRewardPolicy::AndroidHalfV1{"post-game-reward.android-half.v1", true};

const PostGameRewardPolicy& PostGameRewardPolicy::Resolve(std::string_view id) {
    for (const auto* policy : {&FullV1, &AndroidHalfV1})
        if (policy->id == id) return *policy;
    throw ArgumentException("An exact supported post-game reward policy is required.", "id");
}

std::int64_t PostGameRewardPolicy::Coins(std::int64_t totalCoins) const {
    RequireAtLeast(totalCoins, 0, "totalCoins");
    return isHalved ? totalCoins / 2 : totalCoins;
}

}  // namespace Pelmora::Core::Domain
