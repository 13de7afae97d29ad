/*
 * Checks the small time-driven models behind loading screens, waiting indicators, toasts,
 * celebrations and purchase thanks. They hold a Clock that moves only when a test sets it, so a
 * state can be checked at the exact millisecond where it changes. Some models work out their state
 * when asked, while ToastQueue and PurchaseConfirmation also need Tick to move on. The random
 * parts take their source from the caller, which makes their results predictable.
 */
#include <cmath>
#include <limits>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Navigation/CelebrationTimeline.h"
#include "Pelmora.Core.Application/Navigation/LoadingIllustrationSelection.h"
#include "Pelmora.Core.Application/Navigation/LoadingProgressPresentation.h"
#include "Pelmora.Core.Application/Navigation/OperationWaitState.h"
#include "Pelmora.Core.Application/Navigation/PurchaseConfirmation.h"
#include "Pelmora.Core.Application/Navigation/ToastQueue.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"

namespace Pelmora::Core::Application {
namespace {

using Platform::ArgumentException;
using Platform::InvalidOperationException;

// A clock that only the test moves.
struct Clock final : Domain::ISessionClock {
    std::int64_t Milliseconds = 0;
    Domain::SessionTime Now() const override { return Domain::SessionTime(Milliseconds); }
};

TEST(LoadingIllustrations, AreOneCustomerAndTwoDifferentDishes) {
    using Keys = std::vector<std::string>;
    // A picker that always says 0 would show one dish twice, so the second dish is drawn from
    // those that are left and becomes "load-f1". The picker also decides the order: the customer
    // comes last here and first in the next case.
    EXPECT_EQ(LoadingIllustrationSelection::Create([](int) { return 0; }), (Keys{"load-f0", "load-f1", "load-c0"}));
    EXPECT_EQ(LoadingIllustrationSelection::Create([](int count) { return count - 1; }),
        (Keys{"load-c5", "load-f11", "load-f10"}));
    // An index equal to the count is one past the end.
    EXPECT_THROW(LoadingIllustrationSelection::Create([](int count) { return count; }), InvalidOperationException);
}

TEST(LoadingProgress, MovesSmoothlyToEachReportAndNeverBack) {
    Clock clock;
    LoadingProgressPresentation bar(clock);
    // A full bar takes 500 ms, so 0.4 takes 200 ms. Short moves take at least 120 ms, which is why
    // the step of 0.01 below isn't finished after 119 ms.
    bar.ReportProgress(0.4);  // takes 200 ms
    clock.Milliseconds = 100;
    EXPECT_DOUBLE_EQ(bar.Value(), 0.2);
    // This is more than the bar shows but less than the 0.4 it is heading for, so it must not pull
    // the target back.
    bar.ReportProgress(0.3);
    bar.ReportProgress(0.5);  // the bar moves from 0.2 to 0.5 in 150 ms
    double last = 0.2;
    for (; clock.Milliseconds < 250; clock.Milliseconds += 10) {
        EXPECT_GE(bar.Value(), last);
        last = bar.Value();
        EXPECT_LE(last, 0.5);
    }
    // The comparison is exact: at the end the bar shows the target itself and not a rounded sum.
    EXPECT_EQ(bar.Value(), 0.5);
    bar.ReportProgress(0.51);
    clock.Milliseconds += 119;
    EXPECT_LT(bar.Value(), 0.51);
    clock.Milliseconds += 1;
    EXPECT_EQ(bar.Value(), 0.51);
    bar.ReportProgress(1);
    bar.SnapToTarget();
    EXPECT_EQ(bar.Value(), 1);
    for (const double wrong : {-0.01, 1.01, std::nan(""), std::numeric_limits<double>::infinity()})
        EXPECT_THROW(bar.ReportProgress(wrong), ArgumentException);
}

TEST(OperationWait, EndsWhenTheOperationShowsASystemDialog) {
    Clock clock;
    OperationWaitState state(clock);
    clock.Milliseconds = 100;
    auto signIn = state.Begin(true);  // the phone will show a system dialog
    clock.Milliseconds = 300;
    auto sync = state.Begin(false);
    clock.Milliseconds = 1000;
    // The time counts from the oldest wait, which began at 100. The system dialog ends that wait,
    // and the one begun at 300 remains, so 700 ms are left.
    EXPECT_EQ(state.ElapsedMilliseconds(), 900);
    state.NativePresentationTookFocus();
    EXPECT_EQ(state.ElapsedMilliseconds(), 700);
    sync.Release();
    // Releasing twice must not end somebody else's wait. The same goes for `signIn`, which is
    // released after the dialog has already ended its wait.
    sync.Release();
    EXPECT_FALSE(state.IsWaiting());
    EXPECT_EQ(state.ElapsedMilliseconds(), 0);
    signIn.Release();
    {
        // The handle ends its wait when it goes out of scope.
        const auto ad = state.Begin(false);
        EXPECT_TRUE(state.IsWaiting());
    }
    EXPECT_FALSE(state.IsWaiting());
}

TEST(Toasts, FollowEachOtherWithoutGaps) {
    Clock clock;
    ToastQueue toast(clock);
    std::string language = "two";
    toast.Enqueue("one");
    toast.Enqueue([&] { return language; }, 4000);
    toast.Enqueue("three");
    struct Step {
        std::int64_t At;
        std::string Content;
        ToastState State;
        double Slide, Opacity;
    };
    // A toast slides in for 300 ms, holds for 3000 ms unless told otherwise, and fades for 200 ms.
    // "one" therefore ends at 3500, and "two" starts there although the next Tick comes at 3600,
    // so it has already slid for 100 ms. "two" holds for 4000 ms, until 7800, and "three" runs
    // from 8000 to 11500.
    const Step steps[] = {
        {0, "one", ToastState::SlidingIn, 0, 1},
        {150, "one", ToastState::SlidingIn, 0.5, 1},
        {300, "one", ToastState::Holding, 1, 1},
        {3299, "one", ToastState::Holding, 1, 1},
        {3400, "one", ToastState::FadingOut, 1, 0.5},
        {3600, "two", ToastState::SlidingIn, 100 / 300.0, 1},
        {7799, "two", ToastState::Holding, 1, 1},
        {11000, "three", ToastState::Holding, 1, 1},
        {11500, "", ToastState::Idle, 0, 0},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.At);
        clock.Milliseconds = step.At;
        toast.Tick();
        EXPECT_EQ(toast.Content(), step.Content);
        EXPECT_EQ(toast.State(), step.State);
        EXPECT_DOUBLE_EQ(toast.SlideProgress(), step.Slide);
        EXPECT_DOUBLE_EQ(toast.Opacity(), step.Opacity);
    }
    clock.Milliseconds = 20000;
    toast.Enqueue("late");
    // An idle queue shows a new toast at once, without waiting for Tick.
    EXPECT_EQ(toast.State(), ToastState::SlidingIn);
    clock.Milliseconds += 1000;
    toast.Tick();
    toast.SlideInAgain();
    clock.Milliseconds += 150;
    toast.Tick();
    // SlideInAgain repeats the movement alone. The state and the remaining time stay as they were.
    EXPECT_EQ(toast.SlideProgress(), 0.5);
    EXPECT_EQ(toast.State(), ToastState::Holding) << "no longer than without";

    EXPECT_THROW(toast.Enqueue("\u3000"), ArgumentException);
    EXPECT_THROW(toast.Enqueue([] { return ""; }), ArgumentException);
    EXPECT_THROW(toast.Enqueue([] { return "x"; }, 0), ArgumentException);
    // "late" is on the screen and doesn't count as pending, and the refused toasts left nothing
    // behind.
    EXPECT_EQ(toast.PendingCount(), 0);
}

TEST(Toasts, SkipATextThatIsAlreadyShownOrWaiting) {
    Clock clock;
    ToastQueue toast(clock);
    for (const char* content : {"no coins", "no coins", "no gems", "no coins", "no gems"}) toast.Enqueue(content);
    EXPECT_EQ(toast.PendingCount(), 1);
    // The first toast holds until 3300. Up to then its text counts as shown; once it fades, the
    // same text may be queued again, even though no Tick came in between.
    clock.Milliseconds = 3299;
    toast.Enqueue("no coins");
    EXPECT_EQ(toast.PendingCount(), 1);
    clock.Milliseconds = 3300;
    toast.Enqueue("no coins");
    EXPECT_EQ(toast.PendingCount(), 2) << "the first one fades";
}

// The same seed and name give the same numbers again, so a test can draw alongside the timeline
// and predict its confetti.
std::unique_ptr<Domain::IRandomSource> CelebrationStream() {
    return Domain::DeterministicRandomStreamFactory().Create(42, "presentation.celebration.v1");
}

TEST(Celebration, PoppersBurstAndConfettiFalls) {
    Clock clock;
    CelebrationTimeline party(clock, CelebrationStream());
    EXPECT_FALSE(party.Sample().IsActive);
    clock.Milliseconds = 5000;
    ASSERT_TRUE(party.TryStart("truck"));
    const auto at = [&](int age) {
        clock.Milliseconds = 5000 + age;
        return party.Sample();
    };
    // Twelve frames share 1000 ms: 83 * 12 / 1000 is just below 1 and gives frame 0, while 84
    // gives frame 1.
    for (const auto& [age, frame] : {std::pair{0, 0}, {83, 0}, {84, 1}, {999, 11}}) {
        EXPECT_TRUE(at(age).PopperVisible);
        EXPECT_EQ(at(age).PopperFrameIndex, frame);
    }
    EXPECT_FALSE(at(1000).PopperVisible);
    clock.Milliseconds = 6000;

    const auto confetti = at(1800).Confetti;
    ASSERT_EQ(confetti.size(), 48u);
    const auto random = CelebrationStream();
    // Keeps the upper 53 bits and divides them by 2^53, which gives a double from 0 up to but not
    // including 1.
    const auto fraction = [&] { return static_cast<double>(random->NextUInt64() >> 11) / 9007199254740992.0; };
    for (int index = 0; const auto& particle : confetti) {
        // The four numbers must be drawn in the order across, up, rotation, spin, as the timeline
        // does. Another order would shift all later particles too.
        const double across = 150 + 2150 * fraction(), up = 1100 + 1350 * fraction();
        const double rotation = -180 + 360 * fraction(), spin = -240 + 480 * fraction();
        EXPECT_EQ(particle.IsLeft, index < 24);
        EXPECT_EQ(particle.ArtworkIndex, index++ % 8);
        // The right side mirrors the left one. At this age the drawn speeds have acted for one
        // second, so they equal the distances, and 1150 is the fall added by gravity.
        EXPECT_NEAR(particle.OffsetX, particle.IsLeft ? across : -across, 1e-9);
        EXPECT_NEAR(particle.OffsetY, 1150 - up, 1e-9);
        EXPECT_NEAR(particle.RotationDegrees, rotation + spin, 1e-9);
    }

    EXPECT_TRUE(at(3799).IsActive);
    EXPECT_FALSE(party.TryStart("again"));
    EXPECT_FALSE(at(3800).IsActive);
    EXPECT_TRUE(at(3800).Confetti.empty());
    EXPECT_TRUE(party.TryStart("again"));
    clock.Milliseconds += 1800;
    // `fraction` has drawn 48 * 4 = 192 numbers so far. This matches the timeline only if the
    // refused TryStart above drew none.
    const double across = 150 + 2150 * fraction();  // the second celebration uses the next random numbers
    EXPECT_NEAR(party.Sample().Confetti[0].OffsetX, across, 1e-9);
}

TEST(Celebration, RefusesInvalidConfetti) {
    Clock clock;
    // Each configuration changes one default. The upward speed of 3000 is wrong because it lies
    // above the default maximum of 2450.
    for (const CelebrationVisualConfiguration& wrong :
        {CelebrationVisualConfiguration{.ParticlesPerSide = 7}, {.ConfettiLifetimeMilliseconds = 20001},
            {.Gravity = std::nan("")}, {.MinUpwardSpeed = 3000}, {.MaxAngularSpeed = -1}})
        EXPECT_THROW(CelebrationTimeline(clock, CelebrationStream(), wrong), ArgumentException);
}

TEST(PurchaseConfirmation, ThanksOnceForEachPurchase) {
    Clock clock;
    PurchaseConfirmation thanks(clock);
    EXPECT_TRUE(thanks.Start("a"));
    clock.Milliseconds = 999;
    EXPECT_FALSE(thanks.Start("a"));
    EXPECT_FALSE(thanks.Tick());
    clock.Milliseconds = 1000;
    // Tick answers true a single time, when the 1000 ms are over, so the caller can act on the end
    // without remembering it.
    EXPECT_TRUE(thanks.Tick());
    EXPECT_FALSE(thanks.Tick());
    // The finished purchase is still remembered, so "a" is ignored and "b" is an error. Clear
    // makes room for the next purchase and also lets "a" start again.
    EXPECT_FALSE(thanks.Start("a"));
    EXPECT_THROW(thanks.Start("b"), InvalidOperationException);
    thanks.Clear();
    EXPECT_TRUE(thanks.Start("a"));
    EXPECT_TRUE(thanks.IsShowing());
}

}  // namespace
}  // namespace Pelmora::Core::Application
