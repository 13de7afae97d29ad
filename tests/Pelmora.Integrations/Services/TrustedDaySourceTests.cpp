/*
 * Checks how the date sent by the day service is read, remembered, renewed and passed on to daily
 * rewards. The first two tests feed JSON answers straight to TrustedDaySource::Read. The others
 * use a source that asks a lambda for the time zone before it calls the service, while MakeTrouble
 * makes that service fail or shifts its clock. The last test puts a DailyRewardSourceCapture on
 * top of a source that is still waiting for its zone.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"
#include "Pelmora.Integrations/Services/DayRequests.h"
#include "Pelmora.Integrations/Services/TrustedDaySource.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Integrations {
namespace {

using Platform::MainQueue::Await;
using Platform::MainQueue::PumpUntil;

// Returns the service's answer for the player "p". It was sent `restMilliseconds` before midnight.
Core::Application::JsonValue DayAnswer(std::int64_t restMilliseconds) {
    return Core::Application::JsonValue::Object({{"schemaVersion", 1}, {"sourceVersion", "pelmora.daily-day.v1"},
        {"playerId", "p"}, {"environmentId", "7e1c9a52-3b64-4f0d-8a17-5d2e60c4b9f3"}, {"dayKey", "2026-03-01"},
        {"timeZone", "Etc/UTC"}, {"serverUtcMilliseconds", 1'000'000'000},
        {"nextMidnightUtcMilliseconds", 1'000'000'000 + restMilliseconds}});
}

// The validity is the smaller of one minute and the time to midnight, minus the round trip, minus
// one second in reserve: 1,500 - 499 - 1,000 = 1, and 60,000 - 10,000 - 1,000 = 49,000. Other
// inputs give 0 whatever this sum says: a round trip over 10 seconds, a negative one, and a
// midnight more than two days away.
TEST(TrustedDayAnswer, IsValidForAMinuteOrUntilMidnight) {
    constexpr std::int64_t Day = 86'400'000;
    const struct {
        std::int64_t Rest, RoundTrip, Valid;
    } cases[] = {{1'500, 499, 1}, {1'500, 500, 0}, {Day, 10'000, 49'000}, {Day, 10'001, 0}, {30'000, 500, 28'500},
        {2 * Day, 0, 59'000}, {2 * Day + 1, 0, 0}, {0, 0, 0}, {Day, -1, 0}};
    for (const auto& [rest, roundTrip, valid] : cases)
        EXPECT_EQ(TrustedDaySource::Read(DayAnswer(rest), "p", roundTrip).ValidMilliseconds, valid)
            << rest << " " << roundTrip;
}

TEST(TrustedDayAnswer, IsInvalidIfAnyFieldIsDamaged) {
    const auto whole = DayAnswer(86'400'000);
    EXPECT_EQ(TrustedDaySource::Read(whole, "p", 0).Day.Day, Core::Domain::DailyRewardDay("2026-03-01", "Etc/UTC"));
    EXPECT_FALSE(TrustedDaySource::Read(whole, "q", 0).Day.IsFresh()) << "somebody else's day";
    for (const auto& member : whole.Members()) {
        auto damaged = whole;
        // Swaps the type and not just the value: a text becomes the number 2, and a number becomes
        // the text "2". The copy is new for each member, so one field at a time is wrong.
        damaged.Set(member.Name, member.Value.AsText() ? Core::Application::JsonValue(2) : "2");
        EXPECT_FALSE(TrustedDaySource::Read(damaged, "p", 0).Day.IsFresh()) << member.Name;
        damaged.Remove(member.Name);
        EXPECT_FALSE(TrustedDaySource::Read(damaged, "p", 0).Day.IsFresh()) << member.Name;
    }
}

// Members are built in this order and destroyed in reverse: the store needs the folder, and the
// source needs the services. The source's lambda reads timeZone and questions, so both come before
// days.
class TrustedDayTests : public testing::Test {
protected:
    TrustedDayTests() {
        Platform::SetLogSink([](auto&&...) {});
    }
    ~TrustedDayTests() override { Platform::SetLogSink({}); }

    const Platform::TemporaryPath folder;
    const std::shared_ptr<Platform::OnlineServices> services =
        std::make_shared<Platform::OnlineServices>(std::make_shared<Platform::ServiceStore>(folder, "phone"));
    std::string timeZone = "Etc/UTC";  // in which the player's days are counted
    int questions = 0;
    static Platform::Task<std::string> Answer(std::string text) { co_return text; }
    const std::shared_ptr<TrustedDaySource> days = std::make_shared<TrustedDaySource>(services, [this] {
        ++questions;
        return Answer(timeZone);
    });
};

TEST_F(TrustedDayTests, IsRememberedUntilAnotherPlayerSignsIn) {
    EXPECT_FALSE(days->CachedSnapshot().IsFresh());
    const auto today = Await(days->GetSnapshotAsync({}));
    ASSERT_TRUE(today.IsFresh());
    Await(services->Store->MakeTrouble("days.offline"));
    EXPECT_EQ(Await(days->GetSnapshotAsync({})).Day, today.Day) << "without asking";
    // The zone changes before the sign-in, so the final answer can be told apart from the day
    // cached for the first player.
    timeZone = "Asia/Tokyo";
    Await(services->Accounts->SignInAsync("fox"));
    EXPECT_FALSE(days->CachedSnapshot().IsFresh()) << "somebody else plays";
    EXPECT_FALSE(Await(days->GetSnapshotAsync({})).IsFresh());
    Await(services->Store->MakeTrouble("days.offline", ""));
    EXPECT_EQ(Await(days->GetSnapshotAsync({})).Day.value().LockedTimeZoneIdentity, "Asia/Tokyo");
}

TEST_F(TrustedDayTests, AFailedRequestTellsItsReason) {
    const auto reason = [&](const char* trouble, const std::string& value) {
        Await(services->Store->MakeTrouble(trouble, value));
        EXPECT_FALSE(Await(days->GetSnapshotAsync({})).IsFresh()) << value;
        // Stays empty if the direct call doesn't throw. The source turns a failure into a snapshot
        // that isn't fresh, so the reason has to come from DayRequests.
        std::string message;
        try {
            Await(DayRequests::CallAsync(services, Core::Application::JsonValue::Object({{"action", "day"}})));
        } catch (const DayRequests::DayRequestException& failure) {
            message = failure.what();
        }
        Await(services->Store->MakeTrouble(trouble, ""));
        return message;
    };
    // The long answer has 16,386 characters with its quotes and is refused although its status is
    // 200. The last answer passes as a request, and only the source finds that it holds no day.
    EXPECT_EQ(reason("days.offline", "yes"), "request-http-503");
    EXPECT_EQ(reason("days.answer", '"' + std::string(16'384, 'x') + '"'), "request-http-200") << "far too long";
    EXPECT_EQ(reason("days.answer", "{}"), "") << "an answer, but no day";
}

TEST_F(TrustedDayTests, IsRequestedAgainBeforeItExpires) {
    // The server's clock begins 4 seconds before midnight. The date that it sends expires 1 second before midnight.
    constexpr std::int64_t Day = 86'400'000, Rest = 4'000;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    // Milliseconds since midnight UTC. At 10:00:00 this is 36,000,000, so the shift is 86,400,000
    // - 4,000 - 36,000,000 = 50,396,000, which puts the server at 23:59:56.
    const auto time = std::chrono::duration_cast<std::chrono::milliseconds>(now).count() % Day;
    Await(services->Store->MakeTrouble("days.shift", std::to_string(Day - Rest - time)));
    const auto isAnswered = [&](int question) {
        days->Tick();
        return questions == question && days->CachedSnapshot().IsFresh();
    };
    EXPECT_TRUE(PumpUntil([&] { return isAnswered(1); }));
    const auto lock = Await(services->AccountLock.Enter());  // the next request must not need this lock
    EXPECT_TRUE(PumpUntil([&] { return isAnswered(2); }));
}

TEST_F(TrustedDayTests, ALateAnswerCountsOnlyForLaterRunsAndPurchases) {
    // The copy in the lambda shares its state with this object, so Complete below also finishes
    // the task that the source is waiting for.
    const Platform::CompletionSource<std::string> late;
    const auto slow = std::make_shared<TrustedDaySource>(services, [late] { return late.Task(); });
    const auto capture = std::make_shared<Core::Application::DailyRewardSourceCapture>(slow);
    const auto start = std::chrono::steady_clock::now();
    EXPECT_FALSE(Await(capture->GetContextAsync("run")));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(800));
    late.Complete("Etc/UTC");
    EXPECT_TRUE(PumpUntil([&] { return slow->CachedSnapshot().IsFresh(); }));
    EXPECT_TRUE(Await(capture->GetContextAsync("purchase")).value().CanRecord());
    // The capture has already answered for this id without a day, and the day that arrived later
    // must not be filled in.
    EXPECT_FALSE(Await(capture->GetContextAsync("run"))) << "nobody knows on which day it was";
}

}  // namespace
}  // namespace Pelmora::Integrations
