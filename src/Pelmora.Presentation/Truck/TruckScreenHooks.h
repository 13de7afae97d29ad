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

// The data and functions that each truck's screen gets from the game. If a function is not set, the screen hides the
// feature that needs it.
struct TruckScreenHooks {
    TruckPlayerSource Player;
    bool IsPreview = false;  // earnings are not saved
    using NextRun = std::unique_ptr<Core::Domain::TruckRun>(
        const Core::Application::TruckProgressState& progress, std::span<const std::string> purchasedItemIds);
    // Creates the next run. If this function is not set, TruckDescription::CreateRun does.
    std::function<NextRun> CreateRun;

    // The texts in the player's language. They must outlive the screen.
    const Core::Application::RuntimeLocalizationService* Localization = nullptr;
    std::shared_ptr<IPelmoraMusicSession> Music;
    std::function<bool()> MusicEnabled;

    std::function<void()> LeaveForHome;
    // Shows a short message to the player, by its text key.
    std::function<void(std::string textKey)> ShowMessage;
    // Whether a page or popup of the game covers the screen, which then ignores taps.
    std::function<bool()> PagesBlockInput;
    // Opens the exchange of gems for coins.
    std::function<void()> OpenExchange;

    // The ad banner of the pause dialog. It must outlive the screen.
    IPauseMrecSlot* PauseBanner = nullptr;
    // Shows an ad after a run has been saved, before the settlement page opens.
    std::function<Platform::Task<>(std::string settlementId, Platform::CancellationToken)> BeforeSettlementAdAsync;
    using RewardPaid = std::function<void(const Core::Application::WalletSnapshot&)>;
    // Shows an ad that pays extra coins for a run. Calls `paid` with the new wallet when the coins are saved, perhaps
    // long after the ad. Returns false if they are not saved yet.
    std::function<Platform::Task<bool>(std::string settlementId, RewardPaid paid)> PlaySettlementRewardedAsync;
    // The extra coins that an ad pays for a run with these earnings; none while no ad is available.
    std::function<std::optional<std::int64_t>(std::int64_t totalCoins)> SettlementReward;
};

}  // namespace Pelmora::Presentation
