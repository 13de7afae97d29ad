#pragma once

#include <memory>

#include "Pelmora.Bootstrap/Ads/PauseBanner.h"
#include "Pelmora.Bootstrap/Ads/PostGameAdsCoordinator.h"
#include "Platform.Services/AdNetwork.h"

namespace Pelmora::Bootstrap {

// All ads of one player. They exist as long as the player is loaded, even when scenes change.
struct PlayerAds {
    std::shared_ptr<AdPermission> Permission;
    std::shared_ptr<PauseBanner> Banner;
    std::shared_ptr<PostGameAdsCoordinator> PostGame;

    static std::shared_ptr<const PlayerAds> Create(Platform::AdNetwork network,
        std::shared_ptr<Ledger::EconomyLedger> ledger, std::shared_ptr<Core::Application::IDailyRewardDaySource> days);
};

}  // namespace Pelmora::Bootstrap
