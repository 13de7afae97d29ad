#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/MemorySave.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttempt.h"

namespace Pelmora::Core::Application {
namespace {

using Platform::MainQueue::Await;
using enum NativeReviewOutcome;

std::string PlayerAtLevel(int level) {
    return R"({"trucks":{"truck0":{"progress":{"schemaVersion":1,"revision":11,"truckLevel":)" + std::to_string(level) +
        R"(,"endlessRunIndex":0,"attemptIndex":0,"lastSettlementOperationId":"run-11"}}}})";
}

struct ReviewService final : INativeReviewService {
    bool IsThere = true, Asks = true;
    int Questions = 0;
    std::function<void()> WhileLooking = [] {}, WhileAsking = [] {};

    Platform::Task<bool> IsAvailableAsync(Platform::CancellationToken) override {
        WhileLooking();
        co_return IsThere;
    }
    Platform::Task<bool> RequestAsync() override {
        WhileAsking();
        Questions += Asks;
        co_return Asks;
    }
};

class NativeReviewAttemptTests : public testing::Test {
protected:
    NativeReviewOutcome Attempt() { return Await(AttemptNativeReviewAsync(store, service, player.Token())); }
    std::int64_t Revision() const { return Await(save.Repository->LoadAsync()).Envelope->Revision(); }

    MemorySave save{PlayerAtLevel(12)};
    NativeReviewAttemptPersistenceService store{save.Repository, "abc"};
    std::shared_ptr<ReviewService> service = std::make_shared<ReviewService>();
    Platform::CancellationSource player;
};

TEST_F(NativeReviewAttemptTests, AsksOnceInALife) {
    service->WhileAsking = [&] { EXPECT_EQ(Revision(), 6) << "the save and its backup know before the player does"; };
    EXPECT_EQ(Attempt(), RequestAttempted);
    EXPECT_EQ(Attempt(), AlreadyReserved);
    EXPECT_EQ(service->Questions, 1);
    EXPECT_EQ(Revision(), 7);
}

TEST_F(NativeReviewAttemptTests, IsStoredInAFormThatStays) {
    const auto checksum = [&](std::int64_t revision) {
        return SaveGameJsonCodec::Create(revision, "abc", save.Payload())->Checksum();
    };
    service->WhileAsking = [&] {
        EXPECT_EQ(checksum(7), "d2aac659baf8a0b92c9404a1f108cf1a1a7d2aaec53706edd1f29c2d3f3e15eb");
    };
    Attempt();
    EXPECT_EQ(checksum(8), "baa853086d9918841aca1b3241c3ef2221c9971059c920f76ea56de70ad5f963");
}

TEST_F(NativeReviewAttemptTests, WaitsForTheRightMomentAndWritesNothingBefore) {
    const MemorySave beginner(PlayerAtLevel(11));
    EXPECT_EQ(Await(AttemptNativeReviewAsync({beginner.Repository, "abc"}, service, {})), NotEligible);
    service->IsThere = false;
    EXPECT_EQ(Attempt(), Unavailable);
    service->IsThere = true;
    // The player taps while the phone thinks.
    service->WhileLooking = [&] { player.Cancel(); };
    EXPECT_THROW(Attempt(), Platform::OperationCanceledException);
    EXPECT_EQ(Revision(), 4);
    EXPECT_EQ(service->Questions, 0);
}

TEST_F(NativeReviewAttemptTests, AQuestionThatBeganIsNeverRepeated) {
    service->Asks = false;
    EXPECT_EQ(Attempt(), NotAsked);
    service->Asks = true;
    EXPECT_EQ(Attempt(), AlreadyReserved);
}

TEST_F(NativeReviewAttemptTests, AChangedProgressIsJudgedAnew) {
    auto known = Await(store.LoadAsync()).Progress;
    known.ProgressRevision = 10;
    EXPECT_FALSE(Await(store.ClaimAsync(known)));
    EXPECT_EQ(Revision(), 4);
}

TEST_F(NativeReviewAttemptTests, ADamagedRecordIsRefused) {
    const std::string fields = "Native review attempt fields or version are invalid.",
                      state = "Native review attempt state and revision are inconsistent.";
    const std::pair<std::string_view, std::string> cases[] = {
        {R"("revision":1,"state":"requestAttempted","milestoneLevel":12)", state},
        {R"("revision":0,"state":"none","milestoneLevel":12)", state},
        {R"("revision":1,"state":"reserved","milestoneLevel":11)", fields},
        {R"("revision":1,"state":"reserved","milestoneLevel":12,"more":1)", fields},
    };
    for (const auto& [members, message] : cases) {
        const MemorySave damaged(
            R"({"nativeReviewAttempt":{"schemaVersion":1,"truckId":"truck0","progressRevision":3,)" +
            std::string(members) + "}}");
        EXPECT_EQ(MessageOf(NativeReviewAttemptPersistenceService(damaged.Repository, "abc").LoadAsync()), message)
            << members;
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
