/*
 * Wires up one player's ads so that the pause banner and the full-screen ads after a run share one
 * permission and one source of cards.
 */
#include "Pelmora.Bootstrap/Ads/PlayerAds.h"

#include "Pelmora.Bootstrap/Ads/FleetCards.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

std::shared_ptr<const PlayerAds> PlayerAds::Create(Platform::AdNetwork network,
    std::shared_ptr<Ledger::EconomyLedger> ledger, std::shared_ptr<Core::Application::IDailyRewardDaySource> days) {
    const auto permission = std::make_shared<AdPermission>(network);
    // The result has no field for the cards; the lambdas below keep them alive.
    const auto cards = std::make_shared<FleetCards>(ledger, network);
    // CanShow calls MayShow anew each time, so focus lost while the ledger reserves an
    // interstitial still stops that ad.
    const auto fullscreen = std::make_shared<FullscreenAds>(FullscreenAds::Network{
        // No ads while another window has the keyboard: the player is not looking.
        .MayShow = [permission](AdFormat format) { return permission->Allows(format) && Platform::Phone::HasFocus(); },
        .Create = [cards](AdFormat format) { return cards->CreateAd(format); },
    });
    return std::make_shared<const PlayerAds>(
        PlayerAds{permission, std::make_shared<PauseBanner>(permission, [cards] { return cards->NextAsync(); }),
            std::make_shared<PostGameAdsCoordinator>(std::move(ledger), fullscreen, std::move(days))});
}

}  // namespace Pelmora::Bootstrap
