#include <gtest/gtest.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/CompletionSource.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Ads/PauseBanner.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::Rect;
using Platform::Task;

class PauseBannerTests : public testing::Test {
protected:
    PauseBannerTests() {
        Platform::SetLogSink([](auto...) {});
    }
    ~PauseBannerTests() override {
        Platform::SetLogSink({});
        Platform::Phone::SetFocus(true);
    }

    Task<AdPermission::Switches> FetchSwitches() {
        if (!isOnline) throw Platform::TimeoutException("offline");
        return switches.Task();
    }
    void Allow() {
        permission->Refresh();
        consent.Complete();
        switches.Complete(AdPermission::Switches{"ads_pause_mrec_enabled", "ads_rewarded_enabled"});
        Platform::MainQueue::Drain();
    }
    // A frame in which the dialog is open; gives whether it has room for a banner.
    bool Frame(const Rect& slot = {10, 10, 300, 250}) {
        banner.Tick();
        if (!banner.HasBanner()) return false;
        banner.ReportVisible(slot);
        return true;
    }

    bool isOnline = true, hasConsent = true;
    Platform::CompletionSource<> consent;
    Platform::CompletionSource<AdPermission::Switches> switches;
    std::shared_ptr<AdPermission> permission = std::make_shared<AdPermission>(AdPermission::Sources{
        .AskForConsent = [this] { return consent.Task(); },
        .HasConsent = [this] { return hasConsent; },
        .HasPrivacyOptions = [] { return true; },
        .ShowPrivacyOptions = []() -> Task<> { co_return; },
        .FetchSwitches = [this] { return FetchSwitches(); },
    });

    std::optional<Rect> shown;
    std::function<void()> fail;
    PauseBanner banner{permission,
        {.Show =
                [this](const Rect& area, auto failed) {
                    shown = area;
                    fail = std::move(failed);
                },
            .Hide = [this] { shown.reset(); }}};
};

TEST_F(PauseBannerTests, AdsNeedConsentAndTheirSwitch) {
    using enum AdFormat;
    permission->Refresh();
    consent.Complete();
    Platform::MainQueue::Drain();
    EXPECT_FALSE(permission->Allows(Rewarded)) << "the switches are not known yet";
    switches.Complete(AdPermission::Switches{"ads_rewarded_enabled"});
    Platform::MainQueue::Drain();
    EXPECT_TRUE(permission->Allows(Rewarded));
    EXPECT_FALSE(permission->Allows(Interstitial));
    hasConsent = false;
    EXPECT_FALSE(permission->Allows(Rewarded));
    hasConsent = true;
    isOnline = false;
    permission->Refresh();
    Platform::MainQueue::Drain();
    EXPECT_FALSE(permission->Allows(Rewarded));
}

TEST_F(PauseBannerTests, ComesAndGoesWithTheDialog) {
    EXPECT_FALSE(Frame());
    Allow();
    EXPECT_FALSE(Frame()) << "an open dialog does not change";
    banner.Tick();
    banner.Tick();
    EXPECT_TRUE(Frame());
    EXPECT_EQ(shown, (Rect{10, 10, 300, 250}));
    Frame({20, 10, 600, 500});
    EXPECT_EQ(shown, (Rect{20, 10, 600, 500})) << "the window has changed";
    Platform::Phone::SetFocus(false);
    EXPECT_TRUE(Frame());
    EXPECT_FALSE(shown);
    Platform::Phone::SetFocus(true);
    Frame();
    EXPECT_TRUE(shown);
    banner.Tick();
    banner.Tick();
    EXPECT_FALSE(shown);
}

TEST_F(PauseBannerTests, AFailedBannerLeavesNoGap) {
    Allow();
    EXPECT_TRUE(Frame());
    fail();
    EXPECT_FALSE(Frame());
    banner.Tick();
    banner.Tick();
    EXPECT_FALSE(Frame()) << "the next try is half a minute away";
}

}  // namespace
}  // namespace Pelmora::Bootstrap
