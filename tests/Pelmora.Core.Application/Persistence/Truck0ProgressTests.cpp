/*
 * Checks the progress service of truck0 on a save in memory: the first test writes settlements and
 * a debug level, the second loads stored progress that is damaged in different ways. Each write
 * names an operation id and the progress revision it expects, and each applied write raises that
 * revision by one.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/MemorySave.h"
#include "Pelmora.Core.Application/Persistence/Truck0ProgressPersistenceService.h"

namespace Pelmora::Core::Application {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;
using enum SaveCommitStatus;

TEST(Truck0Progress, ASettlementCountsOnce) {
    const MemorySave save;
    const Truck0ProgressPersistenceService service(save.Repository, "abc");
    // Without a save the progress revision is 0, so expecting 1 is stale. Nothing is written, and
    // the same id can be applied next.
    EXPECT_EQ(Await(service.ApplySettlementAsync("truck0.settlement.1", 1, 1)).Status, StaleExpectedRevision);
    const auto applied = Await(service.ApplySettlementAsync("truck0.settlement.1", 0, 1));
    EXPECT_EQ(applied.Status, Applied);
    EXPECT_EQ(applied.Snapshot.State, Truck0ProgressState(2, 0, 0));
    // The id is recognized before the revision is compared: 0 is outdated by now, but the answer
    // is AlreadyApplied. The different star count has no effect either.
    const auto replayed = Await(service.ApplySettlementAsync("truck0.settlement.1", 0, 0));
    EXPECT_EQ(replayed.Status, AlreadyApplied);
    EXPECT_EQ(replayed.Snapshot.State, Truck0ProgressState(2, 0, 0));
    EXPECT_EQ(Await(service.SetDebugLevelAsync("debug.1", 1, 99)).Snapshot.State, Truck0ProgressState(99, 0, 0));

    EXPECT_NE(MessageOf(service.ApplySettlementAsync("truck0.settlement.2", 2, 4)), "");
    EXPECT_EQ(MessageOf(service.ApplySettlementAsync("Settlement", 2, 1)),
        "Settlement operation IDs must contain 1-128 lowercase ASCII ID characters.");
}

TEST(Truck0Progress, IsReadStrictly) {
    const auto progress = [](const std::string& version, const std::string& level, const std::string& operationId) {
        return R"({"trucks":{"truck0":{"progress":{"schemaVersion":)" + version + R"(,"revision":2,"truckLevel":)" +
               level + R"(,"endlessRunIndex":0,"attemptIndex":1,"lastSettlementOperationId":")" + operationId +
               R"("}}}})";
    };
    // 4294967296 is 2^32 and does not fit into 32 bits, so the field itself is invalid. 100 can be
    // read but lies above the highest level, 99, so it fails the later check of the values.
    const std::pair<std::string, std::string_view> cases[] = {
        {progress("1", "5", "a"), ""},
        {R"({"trucks":7})", "SaveGame payload path 'trucks' must be an object."},
        {R"({"trucks":{"truck0":7}})", "SaveGame payload path 'trucks.truck0' must be an object."},
        {R"({"trucks":{"truck0":{"progress":7}}})", "Truck 0 progress must be an exact versioned object."},
        {progress("2", "5", "a"), "Truck 0 progress schema version is unsupported."},
        {progress("1", "4294967296", "a"), "Truck 0 progress fields are missing or invalid."},
        {progress("1", "100", "a"), "Truck 0 progress values violate their invariants."},
        {progress("1", "5", "A"), "Truck 0 progress operation metadata is inconsistent."},
    };
    for (const auto& [payload, message] : cases) {
        const MemorySave save(payload);
        EXPECT_EQ(MessageOf(Truck0ProgressPersistenceService(save.Repository, "abc").LoadAsync()), message) << payload;
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
