#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"

namespace Pelmora::Core::Domain {

// What the ad after a run pays: a share of the run's coins.
struct PostGameRewardPolicy {
    std::string Id;
    std::int64_t Percent;

    static const TablesOf<PostGameRewardPolicy>& Tables();
    static std::shared_ptr<const PostGameRewardPolicy> Today() { return Tables().Today(); }

    // Rounded down.
    std::int64_t Coins(std::int64_t totalCoins) const;
};

}  // namespace Pelmora::Core::Domain
