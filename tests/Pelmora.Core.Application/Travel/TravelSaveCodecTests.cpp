/*
 * Checks how travel progress is kept in a save as a journal of operation receipts. Append adds one
 * receipt to a TravelSaveRecord and Restore replays a whole list; Write stores the record in the
 * "travel" node and Read builds it again. Each receipt is judged against the state left by those
 * before it, so the order, day counts and revisions in the sample journals must agree. The helpers
 * build receipts of the different kinds, and several tests start from the shared Journey.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Core.Application/Travel/TravelSaveCodec.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Core::Application {

using Platform::FailureOf;

namespace {

using Codec = TravelSaveCodec;
using Kind = TravelOperationKind;
using Outcome = TravelCommitOutcome;
using Receipts = std::vector<TravelOperationReceipt>;

// The first table of locations. The expected numbers in these tests depend on it.
const auto Catalog = Domain::TravelCatalog::Tables()[0];
// Read looks up a save's catalogFingerprint among these tables, so a save made with another
// catalog is refused.
const Domain::TablesOf<Domain::TravelCatalog> Tables{*Catalog};
// A SHA-256 hash in hexadecimal has 64 digits, so this has the right form. It must be defined
// before Journey, whose receipts copy it during start-up.
const std::string Identity(64, 'a');

// A visiting truck turns the receipt into UnlockAndVisit, and an empty text leaves it a plain
// unlock. The sequence also serves as the observed ledger revision, so later receipts in a journal
// must not use a lower one.
TravelOperationReceipt Unlock(const char* id, std::int32_t location, std::int64_t sequence,
    Outcome outcome = Outcome::Applied, const char* visitingTruck = "") {
    return TravelOperationReceipt({.OperationId = id,
        .Kind = *visitingTruck ? Kind::UnlockAndVisit : Kind::UnlockLocation,
        .TruckId = visitingTruck,
        .LocationIndex = location,
        .Outcome = outcome,
        .SourceSequence = sequence,
        .SourceIdentity = Identity,
        .ObservedLedgerRevision = sequence});
}

// A visit has no source, so the sequence and identity keep their defaults. Its revision may equal
// that of the receipt before it but may not be lower.
TravelOperationReceipt Visit(const char* id, const char* truck, std::int32_t location, std::int64_t revision,
    Outcome outcome = Outcome::Applied) {
    return TravelOperationReceipt({.OperationId = id,
        .Kind = Kind::Visit,
        .TruckId = truck,
        .LocationIndex = location,
        .Outcome = outcome,
        .ObservedLedgerRevision = revision});
}

// A completed round adds exactly one day. priorDays must be the count that the journal has reached
// at this point, or the receipt is refused as stale.
TravelOperationReceipt Round(const char* id, const char* truck, std::int64_t priorDays, std::int64_t sequence) {
    return TravelOperationReceipt({.OperationId = id,
        .Kind = Kind::RoundCompleted,
        .TruckId = truck,
        .LocationIndex = 0,
        .PriorVisitDays = priorDays,
        .ResultVisitDays = priorDays + 1,
        .SourceSequence = sequence,
        .SourceIdentity = Identity,
        .ObservedLedgerRevision = sequence,
        .SettlementStars = 3});
}

// Bit n of the mask stands for location n, so mask 2 means location 1 alone.
TravelOperationReceipt DebugSnapshot(const char* id, std::int32_t mask, std::int64_t sequence) {
    return TravelOperationReceipt({.OperationId = id,
        .Kind = Kind::DebugOwnershipSnapshot,
        .SourceSequence = sequence,
        .SourceIdentity = Identity,
        .ObservedLedgerRevision = sequence,
        .UnlockedLocationsMask = mask});
}

// Goes through the canonical text and parses it again, so that the tests read what a stored save
// would contain and not the document in memory.
SaveGamePayloadDocument Saved(const TravelSaveRecord& record) {
    auto document = SaveGamePayloadDocument::Empty();
    Codec::Write(document, record);
    return SaveGamePayloadDocument::Parse(document.ToCanonicalJson());
}

// Both lookups are dereferenced unchecked, so the truck must already have a record at location 0.
std::int64_t DaysAtFirstLocation(const TravelSaveRecord& record, const char* truck) {
    return record.State()->FindTruck(truck)->FindLocation(0)->TotalVisitDays;
}

// The visit gives location 0 its first day, run-1 raises it from 1 to 2 and run-2 from 2 to 3.
// "too-dear", "again" and "locked" were rejected and change no progress, but they stay in the
// journal. "unlock-1" opens location 1 and moves truck1 there.
const Receipts Journey{Unlock("too-dear", 0, 1, Outcome::InsufficientFunds), Unlock("unlock", 0, 2),
    Visit("visit", "truck0", 0, 2), Round("run-1", "truck0", 1, 3),
    Visit("again", "truck0", 0, 3, Outcome::AlreadyHere), Visit("locked", "truck0", 1, 3, Outcome::LocationLocked),
    Unlock("unlock-1", 1, 4, Outcome::Applied, "truck1"), Round("run-2", "truck0", 2, 5)};

}  // namespace

TEST(TravelSaveCodec, ReadsTheJournalThatItWrote) {
    TravelSaveRecord record = Codec::Read(SaveGamePayloadDocument::Empty(), Tables);
    EXPECT_EQ(record.Revision(), 0);
    EXPECT_TRUE(record.State()->SharedLocationDays());
    // A record without operations refuses to be written, so a save that has no travel progress
    // does not gain a node.
    EXPECT_EQ(FailureOf([&] { Saved(record); }), "An empty old save needs no Travel node.");
    for (const auto& receipt : Journey) record = Codec::Append(record, receipt);

    const auto document = Saved(record);
    const auto read = Codec::Read(document, Tables);
    // The revision counts all eight receipts, including the three rejected ones.
    EXPECT_EQ(read.Revision(), 8);
    EXPECT_EQ(DaysAtFirstLocation(read, "truck0"), 3);
    EXPECT_EQ(read.State()->GetCurrentLocationIndex("truck1"), 1);
    EXPECT_EQ(read.FindOperation("again")->Outcome, Outcome::AlreadyHere);
    EXPECT_EQ(Saved(read).ToCanonicalJson(), document.ToCanonicalJson());
    // Replaying the list at once must give the same text as appending the receipts one by one.
    EXPECT_EQ(Saved(Codec::Restore(Catalog, Journey)).ToCanonicalJson(), document.ToCanonicalJson());
}

TEST(TravelSaveCodec, KeepsTheFormatOfExistingSaves) {
    // This text is the format on disk. A renamed member or a renumbered enum value would make
    // existing saves unreadable, so a failure here calls for a new schema version and not for a
    // new expected text. The journal is itself JSON inside a string, and settlementStars is -1
    // where there was no settlement.
    EXPECT_EQ(Saved(Codec::Restore(Catalog, {Visit("v", "truck0", 1, 7, Outcome::LocationLocked)})).ToCanonicalJson(),
        R"({"travel":{"catalogFingerprint":"a86cdd76b43b965aaea8bef94d9f56e819e9ea8e0ed6eacb423827be742bbfbc",)"
        R"("legacyOperationCount":0,"operationsJson":"[{\"kind\":1,\"locationIndex\":1,\"observedLedgerRevision\":7,)"
        R"(\"operationId\":\"v\",\"outcome\":5,\"priorVisitDays\":0,\"resultVisitDays\":0,\"settlementStars\":-1,)"
        R"(\"sourceIdentity\":\"\",\"sourceSequence\":0,\"truckId\":\"truck0\"}]",)"
        R"("policyVersion":"travel.progress.v3-shared-location-days","revision":1,"schemaVersion":3}})");
}

TEST(TravelSaveCodec, CountsDaysPerTruckInOldJournals) {
    // A save from an older game, in which each truck counted its own days. Both trucks have played at location 0.
    const Receipts old{Unlock("unlock", 0, 1), Visit("v0", "truck0", 0, 1), Round("r0", "truck0", 1, 2),
        Round("r1", "truck0", 2, 3), Visit("v1", "truck1", 0, 3), Round("r2", "truck1", 1, 4)};
    // The last argument says how many receipts at the start follow the old rule, here all six.
    // Under that rule r2 may begin at 1 day for truck1 although truck0 has already reached 3.
    auto document = Saved(Codec::Restore(Catalog, old, old.size()));
    auto& node = document.EditObject({"travel"});
    // Turns the document into a version 2 save, which has no legacyOperationCount. Read must then
    // treat the whole journal as old.
    node.Set("schemaVersion", 2);
    node.Set("policyVersion", "travel.progress.v2-auto-visit");
    node.Remove("legacyOperationCount");

    auto record = Codec::Read(document, Tables);
    EXPECT_EQ(record.LegacyOperationCount(), 6);
    // truck1 has 2 days of its own, one from v1 and one from r2. The shared count starts from the
    // 3 days of truck0, the higher of the two.
    EXPECT_EQ(DaysAtFirstLocation(record, "truck1"), 2);
    EXPECT_EQ(record.State()->GetLocationProgress("truck1", 0)->TotalVisitDays, 3) << "shared from now on";
    // The first round under the new rule therefore goes from 3 to 4, even for truck1.
    record = Codec::Append(record, Round("r3", "truck1", 3, 5));
    const auto read = Codec::Read(Saved(record), Tables);
    // The boundary stays at 6 although the journal now has seven receipts. If it moved, r3 would
    // be judged by the old rule.
    EXPECT_EQ(read.LegacyOperationCount(), 6);
    EXPECT_EQ(DaysAtFirstLocation(read, "truck1"), 4);
    // Without the boundary r2 is judged by the shared count, which is 3 and not 1.
    EXPECT_EQ(
        FailureOf([&] { Codec::Restore(Catalog, old); }), "Travel completed-round receipt is stale or inconsistent.");
}

TEST(TravelSaveCodec, RefusesReceiptsThatBreakTheRules) {
    const auto record = Codec::Restore(Catalog, Journey);
    // Journey ends at ledger revision 5 with both locations unlocked and truck0 at location 0 with
    // 3 days. So a visit at revision 4 goes back in time, an applied visit to location 0 changes
    // nothing, and a round that starts from 2 days is stale.
    const std::vector<std::pair<TravelOperationReceipt, const char*>> cases{
        {Visit("run-1", "truck0", 1, 5), "Travel operation IDs must be unique."},
        {Visit("new", "truck0", 1, 4), "Travel sources cannot roll back their observed economy history."},
        {Visit("new", "truck0", 0, 5), "Travel visit conflicts with its original state."},
        {Unlock("new", 0, 6), "Travel unlock was already recorded."},
        {Unlock("new", 0, 6, Outcome::InsufficientFunds), "Invalid rejected Travel unlock receipt."},
        {Unlock("new", 0, 6, Outcome::AlreadyHere), "Invalid rejected Travel unlock receipt."},
        {Unlock("new", 9, 6), "Unknown location index: 9"},
        {Round("new", "truck0", 2, 6), "Travel completed-round receipt is stale or inconsistent."},
    };
    for (const auto& [receipt, message] : cases) EXPECT_EQ(FailureOf([&] { Codec::Append(record, receipt); }), message);
    EXPECT_EQ(FailureOf([&] { Codec::Restore(Catalog, {Unlock("new", 0, 1, Outcome::AlreadyUnlocked)}); }),
        "Already-unlocked receipt has no prior unlock.");

    // The mask replaces the set of unlocked locations and does not add to it: locations 0 and 1
    // become location 1 alone.
    const auto debug = Codec::Append(record, DebugSnapshot("debug", 2, 6));
    EXPECT_EQ(debug.State()->UnlockedLocationIndices(), std::vector<std::int32_t>{1});
    EXPECT_EQ(record.State()->UnlockedLocationIndices().size(), 2u) << "the earlier record stays as it was";
    EXPECT_EQ(Codec::Read(Saved(debug), Tables).FindOperation("debug")->UnlockedLocationsMask, 2);
}

TEST(TravelSaveCodec, RefusesDamagedSaves) {
    const auto document = Saved(Codec::Restore(Catalog, Journey));
    // Each call damages its own copy, so exactly one member differs from a valid save.
    const auto failure = [&](const char* member, JsonValue value) {
        auto damaged = document;
        damaged.EditObject({"travel"}).Set(member, value);
        return FailureOf([&] { Codec::Read(damaged, Tables); });
    };
    const std::string unsupported = "Travel requires an exact supported catalog and schema.";
    EXPECT_EQ(failure("revision", 0), unsupported);
    EXPECT_EQ(failure("schemaVersion", 2), unsupported);
    EXPECT_EQ(failure("catalogFingerprint", Identity), unsupported);
    EXPECT_EQ(failure("extra", 1), unsupported);
    // The journal has eight receipts. Revision 2 is allowed in itself but does not match them,
    // while 0 above is refused outright.
    EXPECT_EQ(failure("revision", 2), "Travel revision must equal its operation count.");
    EXPECT_EQ(failure("legacyOperationCount", 9), "Invalid Travel legacy journal boundary.");
    EXPECT_EQ(failure("operationsJson", "{}"), "Travel operations must be an array.");
    EXPECT_EQ(failure("operationsJson", "[1"), "Travel operation journal is invalid.");

    // Opens the journal inside its string, changes one member of one receipt and stores the text
    // again. The outer node stays valid, so the failure comes from the receipt.
    const auto operation = [&](const char* member, JsonValue value) {
        const std::string text(*document.Find({"travel", "operationsJson"})->AsText());
        auto operations = CanonicalJson::Parse(text);
        operations.Item(2).Set(member, std::move(value));
        return failure("operationsJson", CanonicalJson::Serialize(operations));
    };
    EXPECT_EQ(operation("extra", 1), "Travel operation has missing or unknown fields.");
    EXPECT_EQ(operation("kind", 3), "Travel operation has missing or unknown fields.");
    EXPECT_EQ(operation("kind", "1"), "Travel kind must be an integer.");
    EXPECT_EQ(operation("truckId", 5), "Travel truckId must be a string.");
    EXPECT_EQ(operation("locationIndex", -2), "Invalid Travel location index.");
    // The low 32 bits of 2^32 are zero. Narrowing the number without a range check would turn it
    // into outcome 0.
    EXPECT_EQ(operation("outcome", std::int64_t{1} << 32), "Travel operation journal is invalid.");
    EXPECT_EQ(operation("truckId", "Truck 0"), "Travel operation journal is invalid.");
}

TEST(TravelOperationReceipt, RefusesContradictoryFields) {
    // Applies one change to otherwise valid fields. The first check, which changes nothing and
    // expects "none", shows that the starting point is accepted.
    const auto failure = [](auto change) {
        TravelOperationFields fields{.OperationId = "id", .Kind = Kind::Visit};
        change(fields);
        return FailureOf([&] { TravelOperationReceipt{fields}; });
    };
    EXPECT_EQ(failure([](auto&) {}), "none");
    EXPECT_EQ(failure([](auto& fields) { fields.OperationId = "No"; }), "Invalid Travel operation ID.");
    EXPECT_EQ(failure([](auto& fields) { fields.SourceIdentity = Identity; }),
        "A source must have both its sequence and SHA-256 identity.");
    EXPECT_EQ(failure([](auto& fields) { fields.UnlockedLocationsMask = 1; }),
        "Only a Travel debug ownership snapshot has an unlocked-location mask.");
    EXPECT_EQ(
        failure([](auto& fields) { fields.Kind = Kind::DebugOwnershipSnapshot, fields.UnlockedLocationsMask = 1; }),
        "A Travel debug ownership snapshot requires an atomic global source.");
    // Even 0 stars count as a settlement, which a visit cannot have.
    EXPECT_NE(failure([](auto& fields) { fields.SettlementStars = 0; }), "none");
}

}  // namespace Pelmora::Core::Application
