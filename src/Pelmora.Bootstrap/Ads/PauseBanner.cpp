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
    wasAsked = true;  // tells Tick() that the dialog is still open
    // The dialog gets its banner when it opens. A later banner would change the dialog's size.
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
        hasBanner = false;  // so the dialog leaves no empty space for a banner
        nextTryAt = Platform::Phone::RealTime() + RetrySeconds;
    }
    isLoading = false;
}

void PauseBanner::Hide() {
    if (const auto shown = std::exchange(screens, {}).lock()) shown->HideBanner();
}

void PauseBanner::Tick() {
    if (!isVisible || !permission->Allows(AdFormat::PauseBanner)) Hide();
    // An open pause dialog calls HasBanner() in every frame. Without a call, the dialog must have closed.
    const bool hasJustClosed = isDialogOpen && !wasAsked;
    if (hasJustClosed) {
        isDialogOpen = false;
        card.clear();
        // The refresh waits until the pause dialog is closed, because a failed refresh would hide the dialog's banner.
        permission->RefreshIfStale();
    }
    wasAsked = isVisible = false;
}

}  // namespace Pelmora::Bootstrap
