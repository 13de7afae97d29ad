/*
 * Shows one full-screen ad at a time and reports how it went. ShowAsync creates the ad and waits,
 * first for the end of loading and then for closing, while the listener from Follow receives the
 * ad's events. Both work on a shared Showing: the listener changes its session and completes its
 * Loaded and Closed sources, and ShowAsync reads the result after each wait.
 */
#include "Pelmora.Bootstrap/Ads/FullscreenAds.h"

#include "Pelmora.Core.Application/Ads/RewardedAdSession.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicPlayer.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

using Core::Domain::InterstitialOutcome;
using Platform::CancellationToken;
using Platform::Task;
using enum Core::Application::RewardedAdSessionState;

namespace {

// A player who asked for a rewarded ad waits up to 15 s for it. An interstitial, which nobody
// asked for, may hold up the game for only 1 s.
constexpr std::chrono::seconds LongestLoad{15}, LongestLoadUnasked{1};
constexpr std::chrono::minutes LongestShow{5};

// Waits for `end`, `limit` or a cancellation, whichever comes first.
Task<> Until(Task<> end, Task<> limit, CancellationToken token) {
    // A cancellation ends the wait like the other two. The caller cannot tell which one came first
    // and must look at the state of the ad.
    try {
        co_await Platform::WithCancellation(Platform::FirstOf(std::move(end), std::move(limit)), std::move(token));
    } catch (const Platform::OperationCanceledException&) {
    }
}

}  // namespace

struct FullscreenAds::Showing {
    explicit Showing(FullscreenAds::Events events) : Events(std::move(events)) {}

    Core::Application::RewardedAdSession Session;
    FullscreenAds::Events Events;
    std::unique_ptr<IFullscreenAd> Ad;
    // Loaded means that loading is over, even if it failed or the ad was not allowed to start.
    Platform::CompletionSource<> Loaded, Closed;
    bool WasAskedToShow = false, WasDisplayed = false;
    std::shared_ptr<void> Silence;  // the music is silent until this is reset

    // Whether the game has begun to show the ad, and the ad has not failed.
    bool HasStarted() const { return Session.State() != Ready && Session.State() != Failed; }
    void LogFailure(AdFormat format) const {
        const std::string problem = WasAskedToShow
            ? " could not be shown."
            : " did not start before loading ended or the request was cancelled.";
        Platform::Log(Platform::LogLevel::Warning, "ad", Platform::EnumName(format) + problem);
    }
};

Task<InterstitialOutcome> FullscreenAds::ShowAsync(AdFormat format, Events events, CancellationToken token) {
    if (!CanShow(format)) co_return InterstitialOutcome::Unavailable;
    const auto showing = std::make_shared<Showing>(std::move(events));
    // Held until this coroutine ends, so a second ad waits here for its turn.
    const auto turn = co_await screen.Enter();
    // Ads are kept only for a late reward, so those that have received it can go.
    std::erase_if(unrewarded, [](const auto& one) { return one->Session.IsRewarded(); });

    const bool isAskedFor = format == AdFormat::Rewarded;
    showing->Ad = network.Create(format);
    showing->Ad->Load(Follow(format, showing));  // the listener shows the ad as soon as it is loaded
    co_await Until(showing->Loaded.Task(), network.Wait(isAskedFor ? LongestLoad : LongestLoadUnasked), token);
    // True after a failure, a timeout, a cancellation or a refusal in the Loaded handler.
    // Returning releases `showing`, so an ad that loads too late is not shown.
    if (!showing->HasStarted()) {
        showing->LogFailure(format);
        co_return InterstitialOutcome::Unavailable;
    }
    co_await Until(showing->Closed.Task(), network.Wait(LongestShow), token);
    // The wait may also have ended by the time limit or a cancellation, with the ad still on the
    // screen.
    showing->Ad->Hide();
    showing->Silence.reset();
    showing->Session.OnClosed();

    // Keeps a closed ad whose reward may still come.
    if (isAskedFor && showing->Session.State() == ClosedAwaitingReward) unrewarded.push_back(showing);
    // Comes before the check for cancellation: an ad that was displayed counts as shown, even if
    // it was cancelled afterwards.
    if (showing->WasDisplayed) co_return InterstitialOutcome::Shown;
    if (token.IsCancellationRequested()) co_return InterstitialOutcome::Cancelled;
    showing->LogFailure(format);
    co_return InterstitialOutcome::Failed;
}

// Returns a listener that updates `showing`. Once `showing` is destroyed, the listener ignores all events.
IFullscreenAd::Listener FullscreenAds::Follow(AdFormat format, const std::shared_ptr<Showing>& showing) {
    // The pointer is weak because `showing` owns the ad, and the ad receives this listener. A
    // shared pointer could keep both alive forever.
    const auto when = [weak = std::weak_ptr(showing)](auto react) {
        return [weak, react] {
            if (const auto ad = weak.lock()) react(*ad);
        };
    };
    return {
        .Loaded = when([this, format](Showing& ad) {
            // Asks again, because the permission may have changed while the ad was loading.
            if (network.MayShow(format) && ad.Session.BeginShow()) {
                ad.WasAskedToShow = true;
                ad.Silence = Presentation::PelmoraMusicPlayer::GetShared().SuspendForFullscreenAd();
                ad.Ad->Show();
            }
            // Completed even if the ad was not started, so that ShowAsync does not wait for the
            // whole time limit.
            ad.Loaded.Complete();
        }),
        .Displayed = when([](Showing& ad) {
            if (!ad.HasStarted() || ad.WasDisplayed) return;
            ad.WasDisplayed = true;
            if (ad.Events.Displayed) ad.Events.Displayed();
        }),
        .Rewarded = when([](Showing& ad) {
            // Empties the callback before calling it, so the reward is given at most once.
            if (ad.Session.OnRewarded() && ad.Events.Rewarded) std::exchange(ad.Events.Rewarded, nullptr)();
        }),
        .Closed = when([](Showing& ad) {
            if (!ad.HasStarted()) return;
            ad.Session.OnClosed();
            ad.Closed.Complete();
        }),
        .Failed = when([](Showing& ad) {
            // A failure can come while loading or while showing, so it ends both waits.
            ad.Session.OnFailed();
            ad.Loaded.Complete();
            ad.Closed.Complete();
        }),
    };
}

}  // namespace Pelmora::Bootstrap
