#include "Pelmora.Bootstrap/Ads/AdPermission.h"

#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

namespace {

constexpr double FreshSeconds = 60;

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
    return switches.contains(SwitchOf(format));
}

void AdPermission::Refresh() {
    if (std::exchange(refreshing, true)) return;
    nextRefreshAt = Platform::Phone::RealTime() + FreshSeconds;
    switches.clear();
    Platform::Forget(RefreshAsync(), "ads");
}

void AdPermission::RefreshIfStale() {
    if (Platform::Phone::RealTime() >= nextRefreshAt) Refresh();
}

Platform::Task<> AdPermission::RefreshAsync() {
    try {
        switches = co_await fetch();
    } catch (const Platform::Exception&) {
        // Nobody misses the ads.
    }
    refreshing = false;
}

}  // namespace Pelmora::Bootstrap
