/*
 * Checks when the game may ask for a review and what it stores about it. An attempt looks at the
 * stored record and the progress of the player, asks the service whether a dialog is available,
 * and then requests it. The tests compare the outcome with the revision of the save, which starts
 * at 4, and with the number of questions asked.
 */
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
        // Adds 1 or 0, so a request without a dialog is not counted as a question.
        Questions += Asks;
        co_return Asks;
    }
};

class NativeReviewAttemptTests : public testing::Test {
protected:
    static std::shared_ptr<NativeReviewAttemptPersistenceService> Open(const MemorySave& save) {
        return std::make_shared<NativeReviewAttemptPersistenceService>(save.Repository, "abc");
    }
    NativeReviewOutcome Attempt() { return Await(AttemptNativeReviewAsync(store, service, player.Token())); }
    std::int64_t Revision() const { return Await(save.Repository->LoadAsync()).Envelope->Revision(); }

    // Must be declared before `store`, whose initializer uses it: members are initialized in the
    // order of their declaration.
    MemorySave save{PlayerAtLevel(12)};
    const std::shared_ptr<NativeReviewAttemptPersistenceService> store = Open(save);
    std::shared_ptr<ReviewService> service = std::make_shared<ReviewService>();
    Platform::CancellationSource player;
};

TEST_F(NativeReviewAttemptTests, AsksEachPlayerOnlyOnce) {
    // Reads the save in the middle of the request: the revision is still 4, so nothing has been
    // committed by then. The finished attempt raises it to 6, and the second attempt adds nothing.
    service->WhileAsking = [&] { EXPECT_EQ(Revision(), 4) << "nobody has seen it yet"; };
    EXPECT_EQ(Attempt(), RequestAttempted);
    EXPECT_EQ(Attempt(), AlreadyReserved);
    EXPECT_EQ(service->Questions, 1);
    EXPECT_EQ(Revision(), 6) << "the backup knows it, too";
}

TEST_F(NativeReviewAttemptTests, StoredFormatNeverChanges) {
    Attempt();
    // The checksum covers the whole payload, so another name, value or member in the stored record
    // changes it. Revision 8 is just a fixed input for the hash, not the revision of this save.
    EXPECT_EQ(SaveGameJsonCodec::Create(8, "abc", save.Payload())->Checksum(),
        "baa853086d9918841aca1b3241c3ef2221c9971059c920f76ea56de70ad5f963");
}

TEST_F(NativeReviewAttemptTests, WritesNothingIfThePlayerCannotBeAsked) {
    // Level 11 is one below the level that the fixture's player has, and it is not enough.
    const MemorySave beginner(PlayerAtLevel(11));
    EXPECT_EQ(Await(AttemptNativeReviewAsync(Open(beginner), service, {})), NotEligible);
    service->IsThere = false;
    EXPECT_EQ(Attempt(), Unavailable);
    service->IsThere = true;
    // The player taps while the phone still checks whether it can show the review dialog. The game then must not ask.
    service->WhileLooking = [&] { player.Cancel(); };
    // The service still answers that a dialog is available, so the attempt has to notice the
    // cancellation after that answer and before it asks or writes.
    EXPECT_THROW(Attempt(), Platform::OperationCanceledException);
    EXPECT_EQ(Revision(), 4);
    EXPECT_EQ(service->Questions, 0);
}

TEST_F(NativeReviewAttemptTests, AsksAgainIfThePhoneShowedNoDialog) {
    service->Asks = false;
    EXPECT_EQ(Attempt(), NotAsked);
    service->Asks = true;
    EXPECT_EQ(Attempt(), RequestAttempted);
}

TEST_F(NativeReviewAttemptTests, DoesNotAskAgainIfAnOldVersionMayHaveAsked) {
    // This save holds no truck progress, yet the outcome is AlreadyReserved and not NotEligible:
    // an existing reservation decides by itself.
    const MemorySave old(
        R"({"nativeReviewAttempt":{"schemaVersion":1,"revision":1,"state":"reserved","truckId":"truck0",)"
        R"("milestoneLevel":12,"progressRevision":11}})");
    EXPECT_EQ(Await(AttemptNativeReviewAsync(Open(old), service, {})), AlreadyReserved);
}

TEST_F(NativeReviewAttemptTests, RefusesDamagedRecords) {
    const std::string fields = "Native review attempt fields or version are invalid.",
                      state = "Native review attempt state and revision are inconsistent.";
    // The first two records have valid fields that contradict each other. The last two already
    // fail as fields: a milestone level of 11 and a member that does not belong there.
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
        EXPECT_EQ(MessageOf(Open(damaged)->LoadAsync()), message) << members;
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
