#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>

#include "Pelmora.Core.Application/Commerce/WalletSnapshot.h"
#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Presentation/Audio/IPelmoraMusicSession.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"
#include "Pelmora.Presentation/Truck/TruckPlayerSource.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Presentation {

// What the game gives to the screen of every truck before it is first shown. A hook that is not set belongs to something
// that this game does not have: the screen then shows no trace of it.
struct TruckScreenHooks {
    TruckPlayerSource Player;
    bool IsPreview = false;  // what the player earns is not kept
    // Makes the run that comes next, for those who want another than the truck's own: it may earn nothing, and then it
    // is not settled but stands still.
    using NextRun = std::unique_ptr<Core::Domain::TruckRun>(
        const Core::Application::TruckProgressState& progress, std::span<const std::string> purchasedItemIds);
    std::function<NextRun> CreateRun;

    // The language of the moment; lives as long as the screen.
    const Core::Application::RuntimeLocalizationService* Localization = nullptr;
    std::shared_ptr<IPelmoraMusicSession> Music;
    std::function<bool()> MusicEnabled;

    std::function<void()> LeaveForHome;
    // Shows a short message to the player, by its text key.
    std::function<void(std::string textKey)> ShowMessage;
    // A page or message of the game lies over the screen: it takes no taps.
    std::function<bool()> PagesBlockInput;
    // Opens the exchange of gems for coins.
    std::function<void()> OpenExchange;

    // The banner of the pause screen; lives as long as the screen.
    IPauseMrecSlot* PauseBanner = nullptr;
    // An ad between a run that has been saved and its settlement on the screen.
    std::function<Platform::Task<>(std::string settlementId, Platform::CancellationToken)> BeforeSettlementAdAsync;
    // An ad that pays coins for a run. `paid` gets the wallet with the coins in it, perhaps long after the task has ended
    // with false: that nothing has been earned yet.
    using RewardPaid = std::function<void(const Core::Application::WalletSnapshot&)>;
    std::function<Platform::Task<bool>(std::string settlementId, RewardPaid paid)> PlaySettlementRewardedAsync;
    // What it pays for a run that earned this much; none while there is no such ad.
    std::function<std::optional<std::int64_t>(std::int64_t totalCoins)> SettlementReward;
};

}  // namespace Pelmora::Presentation
