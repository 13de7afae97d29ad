#include <gtest/gtest.h>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"
#include "Pelmora.Integrations/Services/TrustedDaySource.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/Text.h"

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
    ~TrustedDayTests() override {
        Platform::SetLogSink({});
        std::filesystem::remove_all(folder);
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("pelmora-services-" + Platform::NewGuid());
    const std::shared_ptr<Platform::OnlineServices> services =
        std::make_shared<Platform::OnlineServices>(std::make_shared<Platform::ServiceStore>(folder, "phone"));
    TrustedDaySource days{services};
};

TEST_F(TrustedDayTests, IsRememberedWhileItCannotHaveChanged) {
    EXPECT_FALSE(days.CachedSnapshot().IsFresh());
    const auto today = Await(days.GetSnapshotAsync({}));
    ASSERT_TRUE(today.IsFresh());
    Await(services->Store->MakeTrouble("days.offline"));
    EXPECT_EQ(Await(days.GetSnapshotAsync({})).Day, today.Day) << "without asking";
    days.Forget();
    EXPECT_FALSE(days.CachedSnapshot().IsFresh()) << "the player was away";
    EXPECT_FALSE(Await(days.GetSnapshotAsync({})).IsFresh());
    Await(services->Store->MakeTrouble("days.offline", ""));
    EXPECT_TRUE(Await(days.GetSnapshotAsync({})).IsFresh());
    Await(services->Accounts.SignInAsync("fox"));
    EXPECT_FALSE(days.CachedSnapshot().IsFresh()) << "somebody else plays";
}

TEST_F(TrustedDayTests, NobodyWaitsLongForIt) {
    struct Silence final : Core::Application::IDailyRewardDaySource {
        Platform::CompletionSource<Core::Application::DailyRewardDaySnapshot> Never;
        Platform::Task<Core::Application::DailyRewardDaySnapshot> GetSnapshotAsync(
            Platform::CancellationToken) override {
            return Never.Task();
        }
    };
    Core::Application::DailyRewardSourceCapture capture(std::make_shared<Silence>());
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(Await(capture.GetContextAsync("run")), std::nullopt);
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
}

}  // namespace
}  // namespace Pelmora::Integrations
