/*
 * Connects the pages to the ad services of the player. Each frame, Tick runs the banner, keeps the
 * ad permission fresh and starts a wallet refresh when a rewarded ad has paid out. The question
 * about ads runs as an operation of the pages, and Tick can end its wait for the terms through
 * leftSettings. Equip hands the truck screens callbacks for the ads around a settlement. In a game
 * without ads, Tick and Equip do nothing.
 */
#include "Pelmora.Bootstrap/Pages/AdsArea.h"

#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

AdsArea::AdsArea(std::shared_ptr<PagesContext> context) : PageArea(std::move(context)), ads(pages->Player->Ads) {
    if (ads) ads->Permission->RefreshIfStale();
}

void AdsArea::Tick() {
    if (!ads) return;
    ads->Banner->Tick();
    // Refreshes the ad permission when the player returns to the window: ads may have been switched on or off online.
    const bool hasFocus = Platform::Phone::HasFocus();
    // True only in the frame in which focus returns. hadFocus starts as true, so the first frame
    // does not count as a return.
    const bool isBack = hasFocus && !hadFocus;
    hadFocus = hasFocus;
    if (isBack) Platform::Forget(ads->Permission->RefreshAsync(), "ads");
    const auto& terms = ads->Permission->Terms();
    // The terms are already there in this case, so AskForConsentAsync skips the wait that
    // leftSettings would cut short outside the settings page.
    if (terms && !terms->WantsAds && pages->IsArrivalQuiet()) AskForConsent();

    const auto gates = pages->Gates();
    // Cancels the question about ads if it is still loading: it must not appear on another page or over a popup.
    const bool hasLeftSettings = !gates.SettingsOpen || gates.IsModalOpen();
    if (hasLeftSettings) leftSettings.Complete();
    const bool canReadWallet = gates.HostReady && !gates.IsBusy() && !gates.WalletUnknown;
    if (!canReadWallet) return;
    const auto paidRevision = ads->PostGame->TakePaidRevision();
    // With a paid revision of 12, a wallet at 11 is read again, but a wallet already at 12 is not.
    if (paidRevision > pages->Wallet.LedgerRevision)
        pages->StartOperation([this] { return pages->Area<WalletArea>().RefreshAsync(); });
}

void AdsArea::AskForConsent() {
    pages->StartOperation([this] { return AskForConsentAsync(); });
}

Platform::Task<> AdsArea::AskForConsentAsync() {
    // Tick completes the old source in each frame spent outside the settings, so without a new one
    // the wait below would end at once.
    leftSettings = {};
    if (!ads->Permission->Terms()) {
        const bool hasLeftSettings =
            co_await Platform::FirstOf(ads->Permission->RefreshAsync(), leftSettings.Task()) == 1;
        if (hasLeftSettings) co_return;
    }
    const auto terms = ads->Permission->Terms();
    if (!terms) co_return pages->ShowToast("globalPages.serviceUnavailable");
    const auto wantsAds = co_await ServiceScreens::Current()->AskForAdsAsync(terms->WantsAds, pages->Lifetime());
    // Without an answer, nothing is sent and the earlier choice stays.
    if (wantsAds) Platform::Forget(ads->Permission->AnswerAsync(*wantsAds), "ads");
}

void AdsArea::Equip(Presentation::TruckScreenHooks& hooks) {
    if (!ads) return;
    hooks.PauseBanner = ads->Banner.get();
    // The callbacks hold their own shared pointer to the ads, not `this`, so they still work after
    // this area is gone.
    hooks.BeforeSettlementAdAsync = [ads = ads](std::string settlementId, Platform::CancellationToken token) {
        return ads->PostGame->BeforeSettlementAsync(std::move(settlementId), std::move(token));
    };
    // The truck's id is copied when the screen is equipped, so a later change of the current truck
    // does not affect the reward.
    hooks.PlaySettlementRewardedAsync = [ads = ads, truckId = pages->Profile.CurrentTruckId](
                                            std::string settlementId, auto paid) {
        return ads->PostGame->RequestRewardedAsync(truckId, std::move(settlementId), std::move(paid));
    };
    hooks.SettlementReward = [ads = ads](std::int64_t totalCoins) -> std::optional<std::int64_t> {
        if (!ads->Permission->Allows(AdFormat::Rewarded)) return std::nullopt;
        return Core::Domain::PostGameRewardPolicy::Newest()->Coins(totalCoins);
    };
}

}  // namespace Pelmora::Bootstrap
