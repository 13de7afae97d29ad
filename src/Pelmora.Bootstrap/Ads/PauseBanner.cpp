#include "Pelmora.Bootstrap/Ads/PauseBanner.h"

#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/Cancellation.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

namespace {

constexpr double RetrySeconds = 30;
constexpr std::chrono::seconds LongestLoad{15};

}  // namespace

bool PauseBanner::HasBanner() {
    wasAsked = true;
    if (!isDialogOpen)
        hasBanner = permission->Allows(AdFormat::PauseBanner) && Platform::Phone::RealTime() >= nextTryAt;
    isDialogOpen = true;
    if (hasBanner && card.empty() && !isLoading && Platform::Phone::HasFocus()) {
        isLoading = true;
        Platform::Forget(LoadAsync(), "pause banner");
    }
    return hasBanner;
}

void PauseBanner::ReportVisible(const Platform::Rect& slot) {
    isVisible = Platform::Phone::HasFocus();
    if (card.empty() || !isVisible || !permission->Allows(AdFormat::PauseBanner)) return;
    const auto current = ServiceScreens::Current();
    current->ShowBanner(card, slot);
    screens = current;
}

Platform::Task<> PauseBanner::LoadAsync() {
    const Platform::CancellationSource limit;
    limit.CancelAfter(LongestLoad);
    try {
        auto loaded = co_await Platform::WithCancellation(load(), limit.Token());
        if (isDialogOpen) card = std::move(loaded);
    } catch (...) {
        Platform::LogFailure("pause banner", std::current_exception());
        hasBanner = false;  // the dialog must not leave an empty space
        nextTryAt = Platform::Phone::RealTime() + RetrySeconds;
    }
    isLoading = false;
}

void PauseBanner::Hide() {
    if (const auto shown = std::exchange(screens, {}).lock()) shown->HideBanner();
}

void PauseBanner::Tick() {
    if (!isVisible || !permission->Allows(AdFormat::PauseBanner)) Hide();
    if (!wasAsked && isDialogOpen) {
        isDialogOpen = false;
        card.clear();
        // Asks for new ad terms while the dialog is closed, so that an open banner does not flicker.
        permission->RefreshIfStale();
    }
    wasAsked = isVisible = false;
}

}  // namespace Pelmora::Bootstrap
