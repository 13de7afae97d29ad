#include <gtest/gtest.h>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"
#include "Pelmora.Integrations/Services/TrustedDaySource.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Integrations {
namespace {

using Platform::MainQueue::Await;

TEST(TrustedDayValidity, EndsBeforeMidnightAndSoonInAnyCase) {
    constexpr std::int64_t Now = 1'000'000'000, Day = 86'400'000;
    const struct {
        std::int64_t Rest, RoundTrip, Valid;
    } cases[] = {{1'500, 499, 1}, {1'500, 500, 0}, {Day, 10'000, 49'000}, {Day, 10'001, 0}, {30'000, 500, 28'500},
        {2 * Day, 0, 59'000}, {2 * Day + 1, 0, 0}, {0, 0, 0}, {Day, -1, 0}};
    for (const auto& [rest, roundTrip, valid] : cases)
        EXPECT_EQ(TrustedDaySource::Validity({"p", "2026-03-01", "Etc/UTC", Now, Now + rest}, roundTrip), valid)
            << rest << " " << roundTrip;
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
