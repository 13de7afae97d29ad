#include "Pelmora.Bootstrap/Ads/PauseBanner.h"

#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

namespace {

constexpr double RetrySeconds = 30;

}  // namespace

bool PauseBanner::HasBanner() {
    isOpen = true;
    if (!hasBanner) hasBanner = permission->Allows(AdFormat::PauseBanner) && Platform::Phone::RealTime() >= nextTryAt;
    return *hasBanner;
}

void PauseBanner::ReportVisible(const Platform::Rect& slot) {
    isVisible = true;
    if (shown == slot || !Platform::Phone::HasFocus() || !permission->Allows(AdFormat::PauseBanner)) return;
    Hide();
    shown = slot;
    network.Show(slot, [this] {
        // The dialog closes the gap.
        hasBanner = false;
        shown.reset();
        nextTryAt = Platform::Phone::RealTime() + RetrySeconds;
    });
}

void PauseBanner::Tick() {
    if (!isVisible || !Platform::Phone::HasFocus() || !permission->Allows(AdFormat::PauseBanner)) Hide();
    // A new permission is asked for when nobody sees the banner come and go.
    if (!isOpen && std::exchange(hasBanner, std::nullopt)) permission->RefreshIfStale();
    isOpen = isVisible = false;
}

void PauseBanner::Hide() {
    if (std::exchange(shown, std::nullopt)) network.Hide();
}

}  // namespace Pelmora::Bootstrap
