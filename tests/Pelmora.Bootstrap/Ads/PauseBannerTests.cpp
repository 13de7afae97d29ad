/*
 * Checks when ads are allowed, when the pause dialog's banner is fetched and drawn, and which
 * cards a player is offered. The banner gets its card from LoadCard, so a test decides the outcome
 * with isOnline and counts the fetches in loads. Nothing may appear before Refresh has brought the
 * network's terms. After that, each Frame ticks the banner, reports the slot if there is one and
 * lets the stage pass, and Width reads what was drawn.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Ads/FleetCards.h"
#include "Pelmora.Bootstrap/Ads/PauseBanner.h"
#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"
#include "Pelmora.Presentation/Support/WorldStage.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/CompletionSource.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::Rect;
using Platform::Task;

class PauseBannerTests : public testing::Test, public Presentation::WorldStage {
protected:
    PauseBannerTests() : WorldStage(Platform::World::Current()) {
        Platform::SetLogSink([](auto...) {});
        ServiceScreens::Current()->Observe = Observer();
    }
    // This body runs before the members are destroyed, so the world is cleared while the banner
    // and the permission still exist.
    ~PauseBannerTests() override {
        Platform::World::Current().Clear();
        Platform::SetLogSink({});
    }

    void Refresh() { Platform::MainQueue::Await(permission->RefreshAsync()); }
    void SwitchOff(const char* format) { Platform::MainQueue::Await(store->MakeTrouble("ads.off", format)); }
    // Counts the attempt before it can fail, so loads includes failed tries. The exception is
    // thrown inside a coroutine and so ends up in the task.
    Task<std::string> LoadCard() {
        ++loads;
        if (!isOnline) throw Platform::TimeoutException("offline");
        co_return "woodland";
    }
    // Two frames without the pause dialog. Then the banner knows that the dialog is closed.
    void CloseDialog() {
        banner->Tick();
        banner->Tick();
    }
    // Draws a frame with the pause dialog open. Returns whether the dialog leaves space for a banner.
    bool Frame(const Rect& slot = {10, 10, 300, 250}) {
        // The tick comes first, so HasBanner answers for this frame. A frame without ReportVisible
        // is how the banner notices a closed dialog, which is why CloseDialog only ticks.
        banner->Tick();
        const bool hasBanner = banner->HasBanner();
        if (hasBanner) banner->ReportVisible(slot);
        Pass();
        return hasBanner;
    }
    // A card that is not on the stage counts as width 0, so a test can check for its absence with
    // a plain number.
    float Width() const {
        const auto* card = Find("Services/cards/woodland-banner");
        return card ? card->Rect.Width : 0;
    }

    // The order of these members matters: the store needs the folder, the permission needs the
    // store, and the banner needs the permission.
    const Platform::TemporaryPath folder;
    const std::shared_ptr<Platform::ServiceStore> store = std::make_shared<Platform::ServiceStore>(folder, "phone");
    bool isOnline = true;
    int loads = 0;
    std::shared_ptr<AdPermission> permission =
        std::make_shared<AdPermission>(Platform::AdNetwork(store, Platform::AdUnits()));
    std::shared_ptr<PauseBanner> banner = std::make_shared<PauseBanner>(permission, [this] { return LoadCard(); });
};

TEST_F(PauseBannerTests, AdsAppearOnlyIfPlayerAndAdNetworkAllowThem) {
    using enum AdFormat;
    EXPECT_FALSE(permission->Allows(Rewarded));
    SwitchOff("ads_interstitial_enabled");
    Refresh();
    EXPECT_TRUE(permission->Allows(Rewarded));
    EXPECT_FALSE(permission->Allows(Interstitial));
    Platform::MainQueue::Await(permission->AnswerAsync(false));
    EXPECT_FALSE(permission->Allows(Rewarded)) << "and the player's consent";
}

TEST_F(PauseBannerTests, ConsentIsSentAgainUntilTheNetworkAnswers) {
    Refresh();
    const std::filesystem::path services = folder, away = services.string() + "-away";
    // With the folder renamed, the services cannot be reached: the answer stays undelivered, and
    // Refresh gets no terms.
    std::filesystem::rename(services, away);
    const auto answer = permission->AnswerAsync(false);
    Refresh();
    EXPECT_FALSE(permission->Terms());
    std::filesystem::rename(away, services);
    // The unfinished answer has to arrive although the test no longer holds the objects that began
    // it. The check below reads the consent through a new AdNetwork on the same store.
    banner.reset(), permission.reset();  // another player takes over
    Platform::MainQueue::Await(answer);
    EXPECT_EQ(
        Platform::MainQueue::Await(Platform::AdNetwork(store, Platform::AdUnits()).FetchTermsAsync()).WantsAds, false);
}

TEST_F(PauseBannerTests, AppearsAndDisappearsWithTheDialog) {
    EXPECT_FALSE(Frame());
    Refresh();
    EXPECT_FALSE(Frame()) << "an open dialog does not change";
    CloseDialog();
    EXPECT_TRUE(Frame());
    // The width is read after a second frame with the dialog open. It follows the slot reported
    // last: first 300, then 600.
    Frame();
    EXPECT_EQ(Width(), 300);
    Frame({20, 10, 600, 500});
    EXPECT_EQ(Width(), 600) << "the window has changed";
    CloseDialog();
    Pass();
    EXPECT_EQ(Width(), 0);
}

TEST_F(PauseBannerTests, IsLoadedAndShownOnlyWhileTheWindowHasFocus) {
    Refresh();
    Platform::World::Current().Focus(false);
    // Space is reserved without focus, but the card is not fetched, so loads stays 0.
    EXPECT_TRUE(Frame());
    Frame();
    EXPECT_EQ(loads, 0);
    Platform::World::Current().Focus(true);
    Frame();
    Frame();
    EXPECT_EQ(Width(), 300);
    Platform::World::Current().Focus(false);
    Frame();
    Frame();
    EXPECT_EQ(Width(), 0);
    Platform::World::Current().Focus(true);
    // One frame is enough this time, because the card was kept while the focus was away. That is
    // why loads is still 1.
    Frame();
    EXPECT_EQ(Width(), 300);
    EXPECT_EQ(loads, 1);
}

TEST_F(PauseBannerTests, AFailedBannerLeavesNoEmptySpace) {
    Refresh();
    isOnline = false;
    // The failed load is already known when this frame asks for space, so the dialog never shows a
    // gap.
    EXPECT_FALSE(Frame());
    isOnline = true;
    CloseDialog();
    EXPECT_FALSE(Frame()) << "the next try is half a minute away";
}

TEST_F(PauseBannerTests, AdvertisesNoDecorationsToAPlayerWhoOwnsThemAll) {
    TruckPlayerSave save(Fleet::Require("truck0"));
    save.BuyEverything();
    const auto cards =
        std::make_shared<FleetCards>(save.Player->Ledger, Platform::AdNetwork(store, Platform::AdUnits()));
    EXPECT_EQ(Platform::MainQueue::Await(cards->NextAsync()), "ice-cream-summer");
    EXPECT_EQ(Platform::MainQueue::Await(cards->NextAsync()), "burger-picnic") << "after skipping shop-decorations";
}

}  // namespace
}  // namespace Pelmora::Bootstrap
