#include "Pelmora.Bootstrap/Ads/AdPermission.h"

#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

namespace {

constexpr double FreshSeconds = 60;
constexpr std::chrono::seconds RetryPause{1};

std::string_view SwitchOf(AdFormat format) {
    switch (format) {
        case AdFormat::PauseBanner: return "ads_pause_mrec_enabled";
        case AdFormat::Rewarded: return "ads_rewarded_enabled";
        case AdFormat::Interstitial: return "ads_interstitial_enabled";
    }
    throw Platform::ArgumentOutOfRangeException("format");
}

}  // namespace

bool AdPermission::Allows(AdFormat format) const {
    return terms && terms->Switches.contains(SwitchOf(format));
}

Platform::Task<> AdPermission::AnswerAsync(bool wantsAds) {
    unsavedAnswer = wantsAds;
    terms.reset();  // no ads until the ad network has saved the answer
    co_await RefreshAsync();
    while (unsavedAnswer) {  // RefreshAsync clears the answer once the ad network has saved it
        co_await Platform::MainQueue::Delay(RetryPause);
        co_await RefreshAsync();
    }
}

Platform::Task<> AdPermission::RefreshAsync() {
    nextRefreshAt = Platform::Phone::RealTime() + FreshSeconds;
    try {
        const auto answer = unsavedAnswer;
        if (answer) co_await network.SaveConsentAsync(*answer);
        auto latest = co_await network.FetchTermsAsync();
        if (unsavedAnswer != answer) co_return;  // the player has changed the answer meanwhile
        unsavedAnswer.reset();
        terms = std::move(latest);
    } catch (const Platform::Exception&) {
        terms.reset();  // without an answer from the ad network, the game shows no ads
    }
}

void AdPermission::RefreshIfStale() {
    if (Platform::Phone::RealTime() >= nextRefreshAt) Platform::Forget(RefreshAsync(), "ads");
}

}  // namespace Pelmora::Bootstrap
