/*
 * Checks that DailyRewardSourceCapture ties an operation id to the day on which it was first asked
 * for. The test moves the shared Calendar from day to day and asks again with the same ids, so the
 * order of the steps matters.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Core::Application {

using Platform::MainQueue::Await;

namespace {

// A day source that returns Today, or throws if Today is empty.
struct Calendar final : IDailyRewardDaySource {
    std::string Today;

    Platform::Task<DailyRewardDaySnapshot> GetSnapshotAsync(Platform::CancellationToken) override {
        if (Today.empty()) throw Platform::TimeoutException("The day did not answer.");
        co_return DailyRewardDaySnapshot{
            TrustedTimeState::Fresh, Domain::DailyRewardDay(Today, "Europe/Berlin"), "calendar"};
    }
};

}  // namespace

TEST(DailyRewardSourceCaptureTests, EventsSavedADayLateDoNotCount) {
    const auto calendar = std::make_shared<Calendar>();
    const auto capture = std::make_shared<DailyRewardSourceCapture>(calendar);
    const auto get = [&](const char* id) { return Await(capture->GetContextAsync(id)); };

    EXPECT_FALSE(get("early"));  // the day is unknown at the first attempt, so the operation never counts
    calendar->Today = "2026-03-01";
    // The failed first attempt is remembered under this id, so knowing the day now doesn't help.
    EXPECT_FALSE(get("early"));
    EXPECT_TRUE(get("run")->CanRecord());
    EXPECT_TRUE(get("run")->CanRecord());

    calendar->Today = "2026-03-02";
    // The context still exists and keeps its original day, but that day is over, so the event
    // can't be recorded any more.
    EXPECT_FALSE(get("run")->CanRecord());
    EXPECT_EQ(get("run")->OriginalDay.Day->Key, "2026-03-01");
    EXPECT_TRUE(get("next")->CanRecord());

    calendar->Today.clear();
    // "next" belongs to the current day, but while the day source fails this can't be confirmed.
    // The failure turns into a refusal and isn't thrown to the caller.
    EXPECT_FALSE(get("next")->CanRecord());
    EXPECT_THROW(get("  "), Platform::ArgumentException);
    const Platform::CancellationSource source;
    source.Cancel();
    EXPECT_THROW(Await(capture->GetContextAsync("late", source.Token())), Platform::OperationCanceledException);
}

}  // namespace Pelmora::Core::Application
