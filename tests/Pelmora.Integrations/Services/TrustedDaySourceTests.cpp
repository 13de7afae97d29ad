#include <gtest/gtest.h>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"
#include "Pelmora.Integrations/Services/DayScript.h"
#include "Pelmora.Integrations/Services/TrustedDaySource.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Integrations {
namespace {

using Platform::MainQueue::Await;

// What the script answers to the player "p".
Core::Application::JsonValue DayAnswer(std::int64_t restMilliseconds) {
    return Core::Application::JsonValue::Object({{"schemaVersion", 1}, {"sourceVersion", "pelmora.daily-day.v1"},
        {"playerId", "p"}, {"environmentId", "7e1c9a52-3b64-4f0d-8a17-5d2e60c4b9f3"}, {"dayKey", "2026-03-01"},
        {"timeZone", "Etc/UTC"}, {"serverUtcMilliseconds", 1'000'000'000},
        {"nextMidnightUtcMilliseconds", 1'000'000'000 + restMilliseconds}});
}

TEST(TrustedDayAnswer, IsRememberedUntilMidnightAtMost) {
    constexpr std::int64_t Day = 86'400'000;
    const struct {
        std::int64_t Rest, RoundTrip, Valid;
    } cases[] = {{1'500, 499, 1}, {1'500, 500, 0}, {Day, 10'000, 49'000}, {Day, 10'001, 0}, {30'000, 500, 28'500},
        {2 * Day, 0, 59'000}, {2 * Day + 1, 0, 0}, {0, 0, 0}, {Day, -1, 0}};
    for (const auto& [rest, roundTrip, valid] : cases)
        EXPECT_EQ(TrustedDaySource::Read(DayAnswer(rest), "p", roundTrip).ValidMilliseconds, valid)
            << rest << " " << roundTrip;
}

TEST(TrustedDayAnswer, CountsOnlyWhole) {
    const auto whole = DayAnswer(86'400'000);
    EXPECT_EQ(TrustedDaySource::Read(whole, "p", 0).Day.Day, Core::Domain::DailyRewardDay("2026-03-01", "Etc/UTC"));
    EXPECT_FALSE(TrustedDaySource::Read(whole, "q", 0).Day.IsFresh()) << "somebody else's day";
    for (const auto& member : whole.Members()) {
        auto damaged = whole;
        damaged.Set(member.Name.Text(), member.Value.AsText() ? Core::Application::JsonValue(2) : "2");
        EXPECT_FALSE(TrustedDaySource::Read(damaged, "p", 0).Day.IsFresh()) << member.Name.Text();
        damaged.Remove(member.Name.Text());
        EXPECT_FALSE(TrustedDaySource::Read(damaged, "p", 0).Day.IsFresh()) << member.Name.Text();
    }
}

class TrustedDayTests : public testing::Test {
protected:
    TrustedDayTests() {
        Platform::SetLogSink([](auto&&...) {});
    }
    ~TrustedDayTests() override { Platform::SetLogSink({}); }

    const Platform::TemporaryPath folder;
    const std::shared_ptr<Platform::OnlineServices> services =
        std::make_shared<Platform::OnlineServices>(std::make_shared<Platform::ServiceStore>(folder, "phone"));
    std::string timeZone = "Etc/UTC";  // of the player's days
    static Platform::Task<std::string> Answer(std::string text) { co_return text; }
    const std::shared_ptr<TrustedDaySource> days =
        std::make_shared<TrustedDaySource>(services, [this] { return Answer(timeZone); });
};

TEST_F(TrustedDayTests, IsRememberedWhileItCannotHaveChanged) {
    EXPECT_FALSE(days->CachedSnapshot().IsFresh());
    const auto today = Await(days->GetSnapshotAsync({}));
    ASSERT_TRUE(today.IsFresh());
    Await(services->Store->MakeTrouble("days.offline"));
    EXPECT_EQ(Await(days->GetSnapshotAsync({})).Day, today.Day) << "without asking";
    timeZone = "Asia/Tokyo";
    days->Forget();
    EXPECT_FALSE(days->CachedSnapshot().IsFresh()) << "the player was away";
    EXPECT_FALSE(Await(days->GetSnapshotAsync({})).IsFresh());
    Await(services->Store->MakeTrouble("days.offline", ""));
    EXPECT_EQ(Await(days->GetSnapshotAsync({})).Day.value().LockedTimeZoneIdentity, "Asia/Tokyo");
    Await(services->Accounts->SignInAsync("fox"));
    EXPECT_FALSE(days->CachedSnapshot().IsFresh()) << "somebody else plays";
}

TEST_F(TrustedDayTests, AScriptThatAnswersBadlySaysWhy) {
    const auto reason = [&](const char* trouble, const std::string& value) {
        Await(services->Store->MakeTrouble(trouble, value));
        EXPECT_FALSE(Await(days->GetSnapshotAsync({})).IsFresh()) << value;
        std::string message;
        try {
            Await(DayScript::CallAsync(services, Core::Application::JsonValue::Object({{"action", "day"}})));
        } catch (const DayScript::DayRequestException& failure) {
            message = failure.what();
        }
        Await(services->Store->MakeTrouble(trouble, ""));
        return message;
    };
    EXPECT_EQ(reason("days.offline", "yes"), "request-http-503");
    EXPECT_EQ(reason("days.answer", '"' + std::string(16'384, 'x') + '"'), "request-http-200") << "far too long";
    EXPECT_EQ(reason("days.answer", "{}"), "") << "an answer, but no day";
}

TEST_F(TrustedDayTests, NobodyWaitsLongForIt) {
    using Core::Application::DailyRewardDaySnapshot;
    struct Slow final : Core::Application::IDailyRewardDaySource {
        explicit Slow(int answers) : Answers(answers) {}
        int Answers;
        Platform::CompletionSource<DailyRewardDaySnapshot> Never;
        Platform::Task<DailyRewardDaySnapshot> GetSnapshotAsync(Platform::CancellationToken) override {
            return Answers-- > 0 ? Late() : Never.Task();
        }
        static Platform::Task<DailyRewardDaySnapshot> Late() {
            co_await Platform::MainQueue::Delay(std::chrono::milliseconds(400));
            co_return DailyRewardDaySnapshot{Core::Application::TrustedTimeState::Fresh,
                Core::Domain::DailyRewardDay("2026-03-01", "Etc/UTC"), "v1"};
        }
    };
    for (const int answers : {0, 1}) {
        const auto capture =
            std::make_shared<Core::Application::DailyRewardSourceCapture>(std::make_shared<Slow>(answers));
        const auto start = std::chrono::steady_clock::now();
        EXPECT_EQ(Await(capture->GetContextAsync("run")).has_value(), answers == 1);
        EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(800)) << answers;
    }
}

}  // namespace
}  // namespace Pelmora::Integrations
