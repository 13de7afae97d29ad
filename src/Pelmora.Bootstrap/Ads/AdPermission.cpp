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
    answer = wantsAds;
    terms.reset();
    co_await RefreshAsync();
    while (answer) {
        co_await Platform::MainQueue::Delay(RetryPause);
        co_await RefreshAsync();
    }
}

Platform::Task<> AdPermission::RefreshAsync() {
    nextRefreshAt = Platform::Phone::RealTime() + FreshSeconds;
    try {
        const auto saved = answer;
        if (saved) co_await network.SaveConsentAsync(*saved);
        auto latest = co_await network.FetchTermsAsync();
        if (answer != saved) co_return;  // the player has changed the answer meanwhile
        answer.reset();
        terms = std::move(latest);
    } catch (const Platform::Exception&) {
        terms.reset();  // without terms there are no ads; the player gets no message
    }
}

void AdPermission::RefreshIfStale() {
    if (Platform::Phone::RealTime() >= nextRefreshAt) Platform::Forget(RefreshAsync(), "ads");
}

}  // namespace Pelmora::Bootstrap
