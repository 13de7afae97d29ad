#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"

namespace Pelmora::Core::Domain {

// The player's reward for watching an ad after a run: a percentage of the run's coins.
struct PostGameRewardPolicy {
    std::string Id;
    std::int64_t Percent;

    static const TablesOf<PostGameRewardPolicy>& Tables();
    static std::shared_ptr<const PostGameRewardPolicy> Newest() { return Tables().Newest(); }

    // The reward after a run that earned `totalCoins`, rounded down.
    std::int64_t Coins(std::int64_t totalCoins) const;
};

}  // namespace Pelmora::Core::Domain
