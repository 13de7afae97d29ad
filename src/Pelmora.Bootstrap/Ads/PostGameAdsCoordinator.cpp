#include "Pelmora.Bootstrap/Ads/PostGameAdsCoordinator.h"

#include "Platform.Base/Log.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Bootstrap {

using Core::Domain::InterstitialOutcome;
using Core::Domain::InterstitialTransitionStatus;
using Platform::CancellationToken;
using Platform::Task;

namespace {

// The version of the ad software that confirms the rewards. It is saved with each reward.
constexpr auto AdapterVersion = "admediation-9.3.2.v1";

// How long a saved reward waits for the player to close the ad. Then the settlement page shows the coins anyway.
constexpr std::chrono::seconds LongestWaitForPlayer{10};

}  // namespace

PostGameAdsCoordinator::PostGameAdsCoordinator(std::shared_ptr<Ledger::EconomyLedger> ledger,
    std::shared_ptr<FullscreenAds> ads, std::shared_ptr<Core::Application::IDailyRewardDaySource> days)
    : ledger(std::move(ledger)), ads(std::move(ads)) {
    if (days) this->days = std::make_shared<Core::Application::DailyRewardSourceCapture>(std::move(days));
}

Task<> PostGameAdsCoordinator::BeforeSettlementAsync(std::string settlementId, CancellationToken token) {
    const auto turn = co_await interstitials.Enter(token);
    const auto decisionId = "am.interstitial." + Platform::Sha256Hex(settlementId);
    if (ads->CanShow(AdFormat::Interstitial) && co_await ReserveAsync(decisionId, settlementId, token))
        co_await ShowInterstitialAsync(decisionId, token);
}

Task<bool> PostGameAdsCoordinator::ReserveAsync(
    std::string decisionId, std::string settlementId, CancellationToken token) {
    constexpr bool RemoteEnabled = true;  // the caller has already checked that the ad network allows ads
    auto answer = co_await ledger->ReserveInterstitialAsync(decisionId, settlementId, RemoteEnabled, token);
    if (answer.Status == InterstitialTransitionStatus::Outstanding) {
        // An earlier ad was interrupted, for example because the game ended. This ad replaces it.
        co_await ledger->AbandonInterruptedInterstitialAsync();
        answer = co_await ledger->ReserveInterstitialAsync(decisionId, settlementId, RemoteEnabled, token);
    }
    co_return answer.HasNewReservation();
}

Task<> PostGameAdsCoordinator::ShowInterstitialAsync(std::string decisionId, CancellationToken token) {
    struct Record {
        std::optional<Task<Ledger::InterstitialLedgerResult>> Saving;  // none until the outcome of the ad is known
    };
    const auto record = std::make_shared<Record>();
    // The save records the ad as soon as it appears. Otherwise a player who closes the game would see it again. An ad
    // that appears after this function has ended changes nothing: its outcome is already saved.
    const auto displayed = [ledger = ledger, weak = std::weak_ptr(record), decisionId] {
        if (const auto alive = weak.lock(); alive && !alive->Saving)
            alive->Saving =
                ledger->ResolveInterstitialAsync({decisionId + ".shown", decisionId, InterstitialOutcome::Shown});
    };
    auto outcome = InterstitialOutcome::Unavailable;
    try {
        if (ads->CanShow(AdFormat::Interstitial))
            outcome = co_await ads->ShowAsync(AdFormat::Interstitial, {.Displayed = displayed}, token);
    } catch (const Platform::OperationCanceledException&) {
        outcome = InterstitialOutcome::Cancelled;
    } catch (...) {
        Platform::LogFailure("ad before settlement", std::current_exception());
        outcome = InterstitialOutcome::Failed;
    }
    if (!record->Saving)
        record->Saving = ledger->ResolveInterstitialAsync({decisionId + ".terminal", decisionId, outcome});
    co_await *record->Saving;
}

Task<bool> PostGameAdsCoordinator::RequestRewardedAsync(
    std::string truckId, std::string settlementId, RewardPaid paid) {
    // The player has already earned this reward. It only has to be saved, without a second ad.
    if (earned.contains(settlementId)) co_return co_await CreditAsync(settlementId);
    if (!ads->CanShow(AdFormat::Rewarded)) co_return false;
    const bool isPlaying = !playing.insert(settlementId).second;
    if (isPlaying) co_return false;

    // The reward is saved while the ad is open, but `paid` must wait until the player has closed the ad.
    const Platform::CompletionSource<> playerIsBack;
    const Reward reward{
        {"am.reward." + Platform::Sha256Hex(truckId + "/" + settlementId), settlementId, truckId, AdapterVersion},
        std::move(paid), playerIsBack.Task()};
    const auto payment = std::make_shared<std::optional<Task<bool>>>();  // none until the reward is earned
    const auto rewarded = [coordinator = weak_from_this(), reward, payment] {
        const auto alive = coordinator.lock();
        if (alive && !*payment) *payment = alive->PayAsync(reward);
    };
    try {
        co_await ads->ShowAsync(AdFormat::Rewarded, {.Rewarded = rewarded});
    } catch (...) {
        Platform::LogFailure("rewarded ad", std::current_exception());
    }
    playing.erase(settlementId);
    playerIsBack.Complete();
    if (!*payment) co_return false;
    co_return co_await **payment;
}

Task<bool> PostGameAdsCoordinator::PayAsync(Reward reward) {
    const auto settlementId = reward.Proof.SettlementOperationId;
    earned.insert_or_assign(settlementId, std::move(reward));
    const bool saved = co_await CreditAsync(settlementId);
    if (!saved) Platform::Forget(RetryAsync(weak_from_this(), settlementId), "rewarded ad");
    co_return saved;
}

Task<> PostGameAdsCoordinator::RetryAsync(std::weak_ptr<PostGameAdsCoordinator> coordinator, std::string settlementId) {
    for (bool saved = false; !saved;) {
        auto self = coordinator.lock();
        if (!self) co_return;  // the game has loaded another player
        const auto delay = self->RetryDelay;
        self.reset();  // the wait must not keep the coordinator alive
        co_await Platform::MainQueue::Delay(delay);
        if ((self = coordinator.lock())) saved = co_await self->CreditAsync(settlementId);
    }
}

Task<bool> PostGameAdsCoordinator::CreditAsync(std::string settlementId) {
    auto turn = co_await crediting.Enter();
    const auto found = earned.find(settlementId);
    if (found == earned.end()) co_return true;  // the reward has been saved meanwhile
    const auto reward = found->second;
    std::optional<Ledger::LedgerSnapshot> wallet;
    try {
        std::optional<Core::Application::DailyRewardSourceContext> day;
        if (days) day = co_await days->GetContextAsync(reward.Proof.ProofId);
        // Tries up to three times, because another transaction may change the ledger after it was loaded.
        for (int attempt = 0; attempt < 3 && !wallet; ++attempt) {
            const auto revision = (co_await ledger->LoadAsync()).LedgerRevision;
            auto answer = co_await ledger->CreditVerifiedPostGameRewardAsync(revision, reward.Proof, day);
            if (answer.Status != Ledger::SaveCommitStatus::StaleExpectedRevision) wallet = std::move(answer.Snapshot);
        }
    } catch (...) {
        Platform::LogFailure("rewarded ad", std::current_exception());
    }
    if (!wallet) co_return false;
    earned.erase(settlementId);
    paidRevision = wallet->LedgerRevision;
    turn.Release();  // the reward is saved, so the window may close now
    co_await Platform::FirstOf(reward.PlayerIsBack, Platform::MainQueue::Delay(LongestWaitForPlayer));
    if (reward.Paid) reward.Paid(wallet->Wallet());
    co_return true;
}

}  // namespace Pelmora::Bootstrap
