/*
 * Covers progress per truck and the profile that records which truck is selected. The state rules
 * are tested directly, the services on a save in memory that starts empty or with stored JSON. A
 * write carries an operation id and the revision it expects: a known id is a replay, and a new id
 * with an old revision is stale. Progress and profile each count their own revision, apart from
 * the revision of the whole save.
 */
#include <limits>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/MemorySave.h"
#include "Pelmora.Core.Application/Persistence/TruckPlayerProfilePersistenceService.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Core.Domain/Trucks/TwoTrucks.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Core::Application {
namespace {

using Platform::MainQueue::Await;
using enum SaveCommitStatus;

// Returns the content of a save in which truck1 has this progress. `endlessRun` is the number of runs at level 99,
// `attempt` the number of runs in a row without a star, and `operation` the operation id of the latest run.
std::string Progress(
    const std::string& revision, int level, int endlessRun, int attempt, const std::string& operation) {
    // The revision is inserted as text so that a case can store a number such as 2.0, which must
    // be refused.
    return R"({"trucks":{"truck1":{"progress":{"schemaVersion":1,"revision":)" + revision +
        ",\"truckLevel\":" + std::to_string(level) + ",\"endlessRunIndex\":" + std::to_string(endlessRun) +
        ",\"attemptIndex\":" + std::to_string(attempt) + ",\"lastSettlementOperationId\":\"" + operation + "\"}}}}";
}

TEST(TruckProgressState, OneStarIsEnoughForTheNextLevel) {
    using State = TruckProgressState;  // arguments: level, runs at level 99, runs in a row without a star
    // A star at level 98 leads to 99 and clears the failed runs, but the count of runs at level 99
    // stays 0 because this run was still played at 98. From then on the level stays and that count
    // rises, as from 7 to 8 below.
    EXPECT_EQ(State(98, 0, 2).ApplyRunResult(1), State(99, 0, 0));
    EXPECT_EQ(State(99, 7, 4).ApplyRunResult(3), State(99, 8, 0));
    EXPECT_EQ(State(99, 7, 4).ApplyRunResult(0), State(99, 7, 5));
    EXPECT_EQ(State(40, 0, 2).ApplyRunResult(0), State(40, 0, 3));
    EXPECT_THROW(State().ApplyRunResult(4), Platform::ArgumentOutOfRangeException);
    EXPECT_THROW(State().ApplyRunResult(-1), Platform::ArgumentOutOfRangeException);
    // The count of failed runs is already the largest int64, so one more must throw instead of
    // wrapping to a negative number.
    EXPECT_THROW(State(5, 0, std::numeric_limits<std::int64_t>::max()).ApplyRunResult(0), Platform::OverflowException);
    // Runs at level 99 can only be counted once that level is reached.
    EXPECT_THROW(State(98, 1, 0), Platform::ArgumentException);
}

// Each case has a save, the error message of the service for one truck, and that of the service for all trucks.
TEST(TruckProgress, RefusesDamagedStoredValues) {
    constexpr std::string_view fields = "Truck progress fields are missing or invalid: truck1",
                               operation = "Truck progress operation metadata is invalid: truck1",
                               broken = "Truck progress violates its invariants: truck1",
                               shape = "Truck progress must be an exact versioned object: truck1",
                               noTrucks = "SaveGame payload path 'trucks' must be an object.";
    // The two services do not check alike. The id "A b" is accepted when truck1 is loaded alone
    // but refused with the whole profile, and an attempt of -1 is an invalid field for one and a
    // broken invariant for the other. Both refuse an empty id at revision 2 and an id at revision
    // 0: an id belongs to progress that has been written at least once.
    const std::tuple<std::string, std::string_view, std::string_view> cases[] = {
        {R"({"trucks":5})", noTrucks, noTrucks},
        {Progress("2", 5, 0, 1, "a.b"), "", ""},
        {Progress("2", 5, 0, 1, "A b"), "", operation},
        {Progress("2", 5, 0, 1, ""), operation, operation},
        {Progress("0", 5, 0, 1, "a"), operation, operation},
        {Progress("2", 50, 5, 1, "a"), "Truck progress invariants are invalid: truck1", broken},
        {Progress("2", 5, 0, -1, "a"), fields, broken},
        {Progress("2", 100, 0, 1, "a"), fields, fields},
        {Progress("2.0", 5, 0, 1, "a"), fields, fields},
        {R"({"trucks":{"truck1":{"progress":{"schemaVersion":1,"revision":2}}}})", fields, shape},
        {R"({"trucks":{"truck1":{"progress":7}}})", fields, shape},
    };
    const auto registry = std::make_shared<const Domain::TruckRegistry>(Domain::TwoTrucks());
    for (const auto& [payload, ofTruck, ofProfile] : cases) {
        const MemorySave save(payload);
        EXPECT_EQ(
            MessageOf(std::make_shared<TruckProgressPersistenceService>(save.Repository, "abc", "truck1")->LoadAsync()),
            ofTruck)
            << payload;
        EXPECT_EQ(
            MessageOf(
                std::make_shared<TruckPlayerProfilePersistenceService>(save.Repository, "abc", registry)->LoadAsync()),
            ofProfile)
            << payload;
    }
}

TEST(TruckProgress, RecordsEachFinishedRunOnce) {
    const MemorySave save(Progress("2", 5, 0, 1, "a.b"));
    const auto service = std::make_shared<TruckProgressPersistenceService>(save.Repository, "abc", "truck1");
    // The stored revision is 2, so this run is applied: one star moves level 5 to 6, clears the
    // failed run and makes the revision 3.
    const auto settled = Await(service->ApplySettlementAsync("a.c", 2, 1));
    EXPECT_EQ(settled.Status, Applied);
    EXPECT_EQ(settled.Snapshot.State, TruckProgressState(6, 0, 0));
    // Loads again to show that the new state is in the save and not just in the returned snapshot.
    EXPECT_EQ(Await(service->LoadAsync()).State, settled.Snapshot.State);
    EXPECT_EQ(Await(service->ApplySettlementAsync("a.c", 3, 1)).Status, AlreadyApplied);
    // The id is new, but the revision is 3 since the first settlement, so a write that expects 2
    // is refused.
    EXPECT_EQ(Await(service->ApplySettlementAsync("a.d", 2, 1)).Status, StaleExpectedRevision);
    EXPECT_EQ(MessageOf(service->ApplySettlementAsync("A", 3, 1)),
        "Settlement operation IDs must contain 1-128 lowercase ASCII ID characters.");
    // The revision -1 and the 4 stars are both invalid; the failure must name the revision.
    EXPECT_EQ(
        Platform::FailureOf([&] { Await(service->ApplySettlementAsync("a.d", -1, 4)); }), "expectedProgressRevision")
        << "checked before the stars";
}

TEST(TruckProgress, ReportsDamagedRamenTruckProgress) {
    const auto progress = [](const std::string& version, const std::string& level, const std::string& operationId) {
        return R"({"trucks":{"truck0":{"progress":{"schemaVersion":)" + version + R"(,"revision":2,"truckLevel":)" +
            level + R"(,"endlessRunIndex":0,"attemptIndex":1,"lastSettlementOperationId":")" + operationId + R"("}}}})";
    };
    // For truck0 this service has to report the same messages as the service made for that truck
    // alone. Unlike for truck1, a malformed operation id is refused here even when only the one
    // truck is loaded.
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
        EXPECT_EQ(
            MessageOf(std::make_shared<TruckProgressPersistenceService>(save.Repository, "abc", "truck0")->LoadAsync()),
            message)
            << payload;
    }
}

TEST(TruckProgress, DevelopmentToolsCanSetTheLevel) {
    const MemorySave save;
    const auto service = std::make_shared<TruckProgressPersistenceService>(save.Repository, "abc", "truck1");
    const auto applied = Await(service->SetDebugLevelAsync("debug.1", 0, 40));
    EXPECT_EQ(applied.Status, Applied);
    // There was no save before, so this write creates the first one, and its revision is 0. The
    // progress inside already has revision 1.
    EXPECT_EQ(applied.Snapshot.SaveGameRevision, 0);
    EXPECT_EQ(save.Payload(),
        R"({"trucks":{"truck1":{"progress":{"attemptIndex":0,"endlessRunIndex":0,)"
        R"("lastSettlementOperationId":"debug.1","revision":1,"schemaVersion":1,"truckLevel":40}}}})");
    // The same id with the same level is a harmless repeat, even though revision 0 is outdated.
    // With another level it throws, because one id would then stand for two different changes.
    EXPECT_EQ(Await(service->SetDebugLevelAsync("debug.1", 0, 40)).Status, AlreadyApplied);
    EXPECT_EQ(MessageOf(service->SetDebugLevelAsync("debug.1", 0, 41)),
        "Debug level replay does not match the durable progress state.");
    EXPECT_EQ(Await(service->SetDebugLevelAsync("debug.2", 0, 41)).Status, StaleExpectedRevision);
    EXPECT_EQ(Await(service->LoadAsync()).State, TruckProgressState(40, 0, 0));
    // "Debug 3" is no valid operation id. With this id in the save, the game could not load the player's trucks.
    EXPECT_NE(MessageOf(service->SetDebugLevelAsync("Debug 3", 1, 41)), "");
    EXPECT_EQ(MessageOf(service->SetDebugLevelAsync(" ", 1, 41)), "Operation ID is required.");
    EXPECT_EQ(
        Platform::FailureOf([&] { Await(service->SetDebugLevelAsync("debug.3", -1, 0)); }), "expectedProgressRevision")
        << "checked before the level";
}

TEST(TruckProfile, RecordsEveryTruckSelection) {
    const MemorySave save;
    const auto registry = std::make_shared<const Domain::TruckRegistry>(Domain::TwoTrucks());
    const auto service = std::make_shared<TruckPlayerProfilePersistenceService>(save.Repository, "abc", registry);
    const auto first = Await(service->LoadAsync());
    EXPECT_EQ(first.CurrentTruckId, registry->InitiallyOwnedTruckIds().front());
    EXPECT_EQ(first.ProgressByTruck.size(), registry->Trucks().size());
    // -1 says that there is no save yet, since the first save has revision 0. Loading does not
    // create one.
    EXPECT_EQ(first.SaveGameRevision, -1);

    const std::vector<std::string> owned{"truck0", "truck1"};
    const auto selected = Await(service->SelectAsync("truck.select.1", 0, "truck1", owned));
    EXPECT_EQ(selected.Status, Applied);
    EXPECT_EQ(selected.Snapshot.CurrentTruckId, "truck1");
    // The first selection also stores starting progress for the selected truck: level 1, revision
    // 0 and an empty operation id, because no run is recorded yet. truck0 is not selected and gets
    // no entry.
    EXPECT_EQ(save.Payload(),
        R"({"truckProfile":{"currentTruckId":"truck1","revision":1,"schemaVersion":1,)"
        R"("selectionEntries":{"truck.select.1":{"sequence":1,"truckId":"truck1"}}},)"
        R"("trucks":{"truck1":{"progress":{"attemptIndex":0,"endlessRunIndex":0,)"
        R"("lastSettlementOperationId":"","revision":0,"schemaVersion":1,"truckLevel":1}}}})");
    EXPECT_EQ(Await(service->SelectAsync("truck.select.2", 1, "truck0", owned)).Snapshot.ProfileRevision, 2);
    // truck0 was selected in between. The replay reports the current truck and does not switch
    // back to truck1.
    const auto replayed = Await(service->SelectAsync("truck.select.1", 0, "truck1", owned));
    EXPECT_EQ(replayed.Status, AlreadyApplied);
    EXPECT_EQ(replayed.Snapshot.CurrentTruckId, "truck0");
    EXPECT_EQ(Await(service->SelectAsync("truck.select.3", 1, "truck1", owned)).Status, StaleExpectedRevision);

    EXPECT_EQ(MessageOf(service->SelectAsync("truck.select.1", 2, "truck0", owned)),
        "Truck selection replay does not match its durable entry.");
    EXPECT_EQ(MessageOf(service->SelectAsync("truck.select.4", 2, "truck1", {"truck0"})),
        "An unowned truck cannot become the current truck.");
    // truck9 is not among the owned trucks either, but the message must say that it is unknown.
    EXPECT_EQ(MessageOf(service->SelectAsync("truck.select.4", 2, "truck9", owned)), "Unknown truck ID: truck9");
    EXPECT_EQ(MessageOf(service->SelectAsync("Truck", 2, "truck1", owned)),
        "Operation IDs must contain 1-128 lowercase ASCII ID characters.");
}

TEST(TruckProfile, RefusesDamagedStoredValues) {
    // Each text starts with the value of the revision and goes on with the other members. Entries
    // are ordered by sequence, not by id: in the second case "b" is the first selection and "a"
    // the latest, so truck0 is current. Sequences 1 and 3 leave a gap, and revision 3 does not fit
    // a single entry. Without entries any known truck may be current.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {R"(0,"currentTruckId":"truck1","selectionEntries":{})", ""},
        {R"(2,"currentTruckId":"truck0","selectionEntries":{"b":{"sequence":1,"truckId":"truck1"},"a":{"sequence":2,"truckId":"truck0"}})",
            ""},
        {R"(2,"currentTruckId":"truck0","selectionEntries":{"b":{"sequence":1,"truckId":"truck1"},"a":{"sequence":3,"truckId":"truck0"}})",
            "Truck selection sequences must be contiguous."},
        {R"(3,"currentTruckId":"truck0","selectionEntries":{"a":{"sequence":1,"truckId":"truck0"}})",
            "Truck profile revision must equal its entry count."},
        {R"(1,"currentTruckId":"truck1","selectionEntries":{"a":{"sequence":1,"truckId":"truck0"}})",
            "Current truck must match the latest selection entry."},
        {R"(1,"currentTruckId":"truck1","selectionEntries":{"A":{"sequence":1,"truckId":"truck1"}})",
            "Truck profile contains an invalid operation ID."},
        {R"(1,"currentTruckId":"truck1","selectionEntries":{"a":{"sequence":1}})",
            "Truck selection entry is missing fields: a"},
        {R"(1,"currentTruckId":"truck1","selectionEntries":{"a":{"sequence":1,"truckId":"truck9"}})",
            "Truck selection references an unknown truck."},
        {R"(0,"currentTruckId":"truck9","selectionEntries":{})", "Truck profile selects an unknown truck."},
        {R"(0,"currentTruckId":"truck1","selectionEntries":[])", "Truck profile must be an exact versioned object."},
    };
    const auto registry = std::make_shared<const Domain::TruckRegistry>(Domain::TwoTrucks());
    for (const auto& [fields, message] : cases) {
        // The opening part ends right after the colon of "revision", where the text of the case
        // continues.
        const MemorySave save(R"({"truckProfile":{"schemaVersion":1,"revision":)" + std::string(fields) + "}}");
        EXPECT_EQ(
            MessageOf(
                std::make_shared<TruckPlayerProfilePersistenceService>(save.Repository, "abc", registry)->LoadAsync()),
            message)
            << fields;
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
