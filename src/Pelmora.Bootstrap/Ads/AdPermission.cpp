#include "Pelmora.Bootstrap/Ads/AdPermission.h"

#include "Platform.Base/Log.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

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
    return consentAsked && switches.contains(SwitchOf(format)) && sources.HasConsent();
}

void AdPermission::Refresh() {
    if (std::exchange(refreshing, true)) return;
    nextRefreshAt = Platform::Phone::RealTime() + FreshSeconds;
    consentAsked = false;
    switches.clear();
    Platform::Forget(AskForConsentAsync(shared_from_this()), "ads");
    Platform::Forget(FetchSwitchesAsync(shared_from_this()), "ads");
}

void AdPermission::RefreshIfStale() {
    if (Platform::Phone::RealTime() >= nextRefreshAt) Refresh();
}

Task<> AdPermission::AskForConsentAsync(Self self) {
    try {
        co_await self->sources.AskForConsent();
    } catch (...) {
        // An earlier consent may still hold.
        Platform::LogFailure("consent", std::current_exception());
    }
    self->consentAsked = true;
}

Task<> AdPermission::FetchSwitchesAsync(Self self) {
    try {
        self->switches = co_await self->sources.FetchSwitches();
    } catch (...) {
        Platform::LogFailure("remote switches", std::current_exception());
    }
    self->refreshing = false;
}

void AdPermission::OpenPrivacyOptions() {
    if (HasPrivacyOptions()) Platform::Forget(ShowPrivacyOptionsAsync(shared_from_this()), "privacy options");
}

Task<> AdPermission::ShowPrivacyOptionsAsync(Self self) {
    self->switches.clear();
    try {
        co_await self->sources.ShowPrivacyOptions();
    } catch (...) {
        Platform::LogFailure("privacy options", std::current_exception());
    }
    self->Refresh();
}

}  // namespace Pelmora::Bootstrap
