/*
 * Opens the service popups in the current world and presses their controls as a player would. Each
 * test starts a task, lets frames pass until a control shows, presses it or cancels, and then
 * looks at the task's result. The tasks are not awaited, because they end only after a press or a
 * cancellation that the test itself makes.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Support/WorldStage.h"

namespace Pelmora::Bootstrap {
namespace {

class ServiceScreensTests : public testing::Test, public Presentation::WorldStage {
protected:
    // Members are initialised before this body runs, so screens is already set.
    ServiceScreensTests() : WorldStage(Platform::World::Current()) { screens->Observe = Observer(); }
    // The current world outlives a single test, so it is cleared for the next one.
    ~ServiceScreensTests() override { Platform::World::Current().Clear(); }

    std::shared_ptr<ServiceScreens> screens = ServiceScreens::Current();
};

TEST_F(ServiceScreensTests, ReturnsTheChosenAccountOrNone) {
    auto chosen = screens->ChooseAccountAsync({});
    ASSERT_TRUE(WaitFor("services.signIn.player.2"));
    Wait(0.3);  // until the popup has finished opening
    ASSERT_TRUE(Press("services.signIn.player.2"));
    Pass();
    EXPECT_FALSE(Press("services.signIn.player.1") && chosen.IsDone()) << "the first choice counts";
    ASSERT_TRUE(WaitUntil([&] { return chosen.IsDone(); }));
    ASSERT_EQ(chosen.Result(), "player-2");
    EXPECT_EQ(ServiceScreens::NameOf(*chosen.Result()), "Player 2");

    auto declined = screens->ChooseAccountAsync({});
    ASSERT_TRUE(WaitFor("services.signIn.close"));
    Wait(0.3);
    ASSERT_TRUE(Press("services.signIn.close"));
    ASSERT_TRUE(WaitUntil([&] { return declined.IsDone(); }));
    // Closing the popup ends the task normally, with an empty result.
    EXPECT_EQ(declined.Result(), std::nullopt);
}

TEST_F(ServiceScreensTests, AnAdCardCanBeClosedAfterItsCountdown) {
    int displayed = 0, watched = 0;
    const auto card = screens->ShowCardAsync({"woodland", 200, [&] { ++displayed; }, [&] { ++watched; }}, {});
    // Asked for while the card is still open, so this popup has to wait. Its close control shows
    // only after the card is closed.
    const auto next = screens->AskToRecommendAsync({});
    Pass();
    EXPECT_FALSE(Shows("services.card.close"));
    ASSERT_TRUE(WaitFor("services.card.close"));
    EXPECT_EQ(displayed, 1);
    EXPECT_EQ(watched, 1);
    ASSERT_TRUE(Press("services.card.close"));
    ASSERT_TRUE(WaitFor("services.thanks.close")) << "one after the other";
    EXPECT_TRUE(card.IsDone());
    Wait(0.3);
    ASSERT_TRUE(Press("services.thanks.close"));
    Pass();
    EXPECT_TRUE(next.IsDone());
    EXPECT_FALSE(Shows("services.thanks.close"));
}

TEST_F(ServiceScreensTests, CancellingTheTaskClosesTheAdCard) {
    const Platform::CancellationSource source;
    const auto card = screens->ShowCardAsync({"woodland", 60'000, {}, {}}, source.Token());
    ASSERT_TRUE(WaitFor("services.card.headline"));
    source.Cancel();
    // One pass after the cancellation is enough for the card to vanish and its task to end.
    Pass();
    EXPECT_FALSE(Shows("services.card.headline"));
    EXPECT_TRUE(card.IsDone());
}

}  // namespace
}  // namespace Pelmora::Bootstrap
