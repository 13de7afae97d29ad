/*
 * Stores the policy for ads between runs as a journal of actions and rebuilds its state by
 * replaying them. Read checks the save node, starts a record from the configuration named in the
 * journal and passes the actions in order to Apply, which hands each to the method for its kind.
 * Round, Reserve, Resolve and Reward build a new action and send it through the same Apply by way
 * of Append, so new and stored actions obey the same rules. Write puts the journal back into the
 * document.
 */
#include "Pelmora.Core.Application/Ads/InterstitialSaveCodec.h"

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Pelmora.Core.Domain/Ads/PostGameRewardPolicy.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

using namespace Platform;
using Configuration = Domain::InterstitialPolicyConfiguration;
using Policy = Domain::InterstitialPolicy;
using Status = Domain::InterstitialTransitionStatus;

namespace {

constexpr std::string_view Root = "interstitialPolicy";
// Used for both the save node and the journal inside it. Read accepts only this exact number in
// both places.
constexpr std::int64_t Version = 1;

constexpr std::string_view JournalFields[] = {"schemaVersion", "policyVersion", "configuration", "actions"};
constexpr std::string_view RoundFields[] = {"kind", "operationId", "sequence", "identity", "truckId", "level", "stars",
    "policy"};  // the last field is only in the first run under a newer version of the ad policy
constexpr std::string_view ReservationFields[] = {"kind", "decisionId", "roundId", "remote", "adFree"};
constexpr std::string_view ResolutionFields[] = {"kind", "proofId", "decisionId", "outcome"};
constexpr std::string_view RewardFields[] = {"kind", "operationId", "sequence", "identity", "truckId", "proofId",
    "parentId", "adapterVersion", "rewardPolicy"};  // old rewards lack the last field and were paid in full

constexpr auto UnknownTable = "Interstitial policy/configuration version is unsupported.";

// An extra field is refused just like a missing one. A new field must therefore be added to its
// list above, and as an optional last name if existing saves lack it.
void RequireFields(const StoredFields& fields, std::span<const std::string_view> names) {
    RequireData(fields.AreExactly(names), "Interstitial receipt has missing or unknown fields.");
}

bool ReadFlag(const StoredFields& fields, std::string_view name) {
    const auto flag = fields.Integer(name);
    RequireData(flag == 0 || flag == 1, "Boolean flag must be 0 or 1.");
    return flag == 1;
}

// Writes the whole table, not just its id, and Read compares all of it with the known table.
// Changing a number under an existing id, or a key here, makes saves that started with that table
// unreadable.
JsonValue ConfigurationJson(const Configuration& table) {
    const auto number = [](auto value) { return static_cast<std::int32_t>(value); };
    return JsonValue::Object({
        {"id", table.Id},
        {"first", number(table.FirstOpportunity)},
        {"failed", number(table.FailedRounds)},
        {"scope", number(table.RoundCountingScope)},
        {"milestone", number(table.MilestoneScope)},
        {"rewarded", number(table.RewardedResetPoint)},
        {"unavailable", number(table.UnavailableCounter)},
        {"failure", number(table.FailedCounter)},
        {"cancelled", number(table.CancelledCounter)},
    });
}

// Whether this run unlocks ads between runs: the player won it on the ramen truck, exactly at FirstTruckMinimumLevel.
bool OpensMilestone(const InterstitialSourceReceipt& source, const Configuration& table) {
    return !source.IsReward && source.Stars > 0 && source.TruckId == "truck0" &&
        source.LevelBefore == table.FirstTruckMinimumLevel;
}

// Calls `actions`, which adds entries to an ad journal. Throws an InvalidDataException if an entry breaks a rule.
void RethrowAsInvalidData(const auto& actions) {
    // An InvalidDataException passes through with its own message. Other exceptions are wrapped,
    // with the original kept as the cause, so callers have one type to handle for bad entries.
    try {
        actions();
    } catch (const InvalidDataException&) {
        throw;
    } catch (const Exception&) {
        throw InvalidDataException("Interstitial receipts are invalid or unsupported.", std::current_exception());
    }
}

}  // namespace

// Starts with an empty journal. Its header keeps the first configuration for good: later changes
// of table are stored in the round actions, so a replay begins from the same state and switches at
// the same runs.
InterstitialSaveRecord::InterstitialSaveRecord(const Tables& tables, const Configuration& first)
    : tables(tables), state(Policy::Start(first)),
      journal(JsonValue::Object({{"schemaVersion", Version}, {"policyVersion", Policy::Version},
          {"configuration", ConfigurationJson(first)}, {"actions", JsonValue::Array()}})) {}

std::string InterstitialSaveRecord::JournalJson() const {
    return CanonicalJson::Serialize(journal);
}

// Runs and rewards share one list of sources. The id of a reward gives null here, just like an
// unknown id.
InterstitialSaveRecord::Source InterstitialSaveRecord::FindRound(std::string_view roundId) const {
    auto source = sources.Find(roundId);
    return source && !source->IsReward ? source : nullptr;
}

Domain::InterstitialEligibility InterstitialSaveRecord::EligibilityOf(const InterstitialSourceReceipt& round) const {
    constexpr bool GameplayAvailable = true;  // always true for a truck with a finished run
    // Uses milestoneOpen as it is now, so a caller that may open the milestone must do that first.
    return {round.TruckId, round.LevelBefore, GameplayAvailable, milestoneOpen};
}

InterstitialSaveRecord::Source InterstitialSaveRecord::AddSource(InterstitialSourceReceipt receipt) {
    // Runs and rewards share one rising sequence. The first number must be at least 1; after 7,
    // both 8 and 12 are accepted, but not 7 again.
    const auto lastSequence = sources.Empty() ? 0 : sources.Last().Sequence;
    auto source = std::make_shared<InterstitialSourceReceipt>(std::move(receipt));
    const bool isValid = source->Sequence > lastSequence && IsSha256Hex(source->Identity);
    const bool isAdded = isValid && sources.Add(source);  // Add fails if the operation id is not new
    RequireData(isAdded, "Source identity or sequence is invalid.");
    return source;
}

// The policy calls take `state` by move, so the next state must be put back before anything reads
// it again. This happens whatever the status is; Apply judges the status afterwards.
Status InterstitialSaveRecord::Take(Domain::InterstitialTransition transition) {
    state = std::move(transition.NextState);
    return transition.Status;
}

// Does not undo anything on failure: the state or the sources may already have changed when it
// throws. Read and Append work on a record of their own, which is lost with the exception.
void InterstitialSaveRecord::Apply(const JsonValue& action) {
    RequireData(action.IsObject(), "Interstitial action must be an object.");
    const auto kind = StoredFields(action, "Interstitial").Text("kind");
    Status status;
    if (kind == "round") status = ApplyRound(action);
    else if (kind == "reserve") status = ApplyReservation(action);
    else if (kind == "resolve") status = ApplyResolution(action);
    else if (kind == "reward") status = ApplyReward(action);
    else throw InvalidDataException("Unknown interstitial journal action.");
    // The result of an ad is recorded even if it comes too late to count.
    RequireData(status == Status::Applied || status == Status::Reserved || status == Status::LateProofIgnored,
        "Interstitial receipt is duplicate, conflicting or orphaned.");
    // Counts the applied actions. Write stores the number, and Read refuses a journal with a
    // different number of actions.
    ++revision;
}

Status InterstitialSaveRecord::ApplyRound(const JsonValue& action) {
    const StoredFields fields(action, "Interstitial");
    const bool isFirstUnderNewPolicy = fields.Has("policy");
    RequireFields(fields, isFirstUnderNewPolicy ? RoundFields : WithoutLast(RoundFields));
    if (isFirstUnderNewPolicy) {
        const auto table = tables.Find(fields.Text("policy"));
        RequireData(table != nullptr, UnknownTable);
        // Switches the table before the run is recorded, so this run is already judged by the new
        // one. A milestone opened under an older table stays open, because the loop below can only
        // set the flag.
        state = Policy::Continue(std::move(state), *table);
        // Ads between runs begin when the player has won a certain level. The new policy may name another level, which
        // the player may have won already.
        for (const auto& source : sources) milestoneOpen |= OpensMilestone(*source, *table);
    }
    InterstitialSourceReceipt round{
        .IsReward = false,
        .OperationId = fields.SharedText("operationId"),
        .Sequence = fields.Integer("sequence"),
        .Identity = fields.SharedText("identity"),
        .TruckId = fields.SharedText("truckId"),
        .LevelBefore = fields.Int32("level"),
        .Stars = fields.Int32("stars"),
    };
    RequireData(round.Stars >= 0 && round.Stars <= 3, "Round stars are outside the actual settlement range.");
    const bool won = round.Stars > 0;
    // Must come before the next statement, which moves `state` away and reads milestoneOpen
    // through EligibilityOf. The run that opens the milestone is thus recorded with it open.
    milestoneOpen |= OpensMilestone(round, state->Configuration());
    const auto status = Take(Policy::RecordRound(std::move(state), {round.OperationId, won, EligibilityOf(round)}));
    // Comes after RecordRound because it moves the receipt away. Rewards do not change
    // latestRound, so a run can still get its reservation after a reward was added.
    latestRound = AddSource(std::move(round));
    return status;
}

Status InterstitialSaveRecord::ApplyReservation(const JsonValue& action) {
    const StoredFields fields(action, "Interstitial");
    RequireFields(fields, ReservationFields);
    const auto round = FindRound(fields.Text("roundId"));
    RequireData(round != nullptr, "Reservation references an unknown completed round.");
    // A run can be reserved only until the next one is recorded: after runs A and B, a reservation
    // for A is refused even if A never had one.
    RequireData(round == latestRound, "Reservation uses an old round.");
    const bool isFirstReservation = reservedRounds.Add(round);
    RequireData(isFirstReservation, "A completed round already has its one reservation.");
    const auto decisionId = fields.Text("decisionId");
    const bool networkAllowsAds = ReadFlag(fields, "remote"), adFree = ReadFlag(fields, "adFree");
    // Asks the policy again instead of relying on the entry, so a reservation is accepted only if
    // the replayed state leads to the same decision.
    const auto status = Take(Policy::TryReserve(std::move(state), decisionId, EligibilityOf(*round), networkAllowsAds));
    // Stricter than the check in Apply, which would also let Applied pass. An entry with `adFree`
    // set to 1 is refused whatever the policy says.
    RequireData(status == Status::Reserved && !adFree, "Stored reservation was not eligible and due.");
    return status;
}

Status InterstitialSaveRecord::ApplyResolution(const JsonValue& action) {
    const StoredFields fields(action, "Interstitial");
    RequireFields(fields, ResolutionFields);
    // The outcome is stored as the number of its enum member, so existing members must keep their
    // numbers.
    return Take(Policy::Resolve(std::move(state),
        {fields.Text("proofId"), fields.Text("decisionId"),
            static_cast<Domain::InterstitialOutcome>(fields.Int32("outcome"))}));
}

Status InterstitialSaveRecord::ApplyReward(const JsonValue& action) {
    const StoredFields fields(action, "Interstitial");
    const bool namesTable = fields.Has("rewardPolicy");
    RequireFields(fields, namesTable ? RewardFields : WithoutLast(RewardFields));
    const VerifiedPostGameRewardProof proof(
        fields.Text("proofId"), fields.Text("parentId"), fields.Text("truckId"), fields.Text("adapterVersion"));
    // The journal's "parentId" is the operation id of the run for which the reward was paid.
    const auto round = FindRound(proof.SettlementOperationId);
    // Each reward belongs to a finished run in the save, and each run has at most one reward.
    RequireData(round && round->TruckId == proof.TruckId, "Verified reward needs its actual atomic round source.");
    // Two separate checks: the same proof cannot pay for two runs, and two different proofs cannot
    // pay for the same run.
    RequireData(!grantedProofs.Contains(proof.ProofId) && !rewardedRounds.Contains(proof.SettlementOperationId),
        "A Rewarded proof or settled round is already granted.");

    const auto operationId = fields.Text("operationId");
    const auto status = Take(Policy::RecordRewarded(
        std::move(state), {proof.ProofId, operationId, Domain::RewardedPolicyEventKind::VerifiedCompletion}));
    // For an entry without "rewardPolicy", the id below is taken from the first table, so the
    // oldest reward table must stay first in Tables().
    const auto reward = AddSource({
        .IsReward = true,
        .OperationId = operationId,
        .Sequence = fields.Integer("sequence"),
        .Identity = fields.Text("identity"),
        .TruckId = proof.TruckId,
        .ProofId = proof.ProofId,
        .ParentId = proof.SettlementOperationId,
        .AdapterVersion = proof.AdapterVersion,
        // Old saves do not name the policy by which a reward was paid: it was always the oldest policy.
        .RewardPolicy =
            namesTable ? fields.SharedText("rewardPolicy") : SharedText(Domain::PostGameRewardPolicy::Tables()[0]->Id),
    });
    // The same receipt goes into both sets: this one is searched by proof id, the other by the id
    // of the run.
    grantedProofs.Add(reward);
    rewardedRounds.Add(reward);
    return status;
}

InterstitialSaveRecord InterstitialSaveCodec::Read(
    const SaveGamePayloadDocument& document, const InterstitialSaveRecord::Tables& tables) {
    // Without a stored node the player starts under the newest table. Otherwise this record is
    // replaced below by one with the table that the journal began with.
    InterstitialSaveRecord record(tables, *tables.Newest());
    const auto* node = document.Find({Root});
    if (!node) return record;

    // A missing revision becomes 0 and fails the next check, which requires a positive number.
    const auto revision = node->ReadInteger("revision").value_or(0);
    const auto journalJson = node->ReadText("journalJson");
    RequireData(
        node->Members().size() == 3 && node->ReadInteger("schemaVersion") == Version && revision > 0 && journalJson,
        "Interstitial policy requires an exact supported versioned object.");
    RethrowAsInvalidData([&] {
        const auto journal = CanonicalJson::ParseObject(*journalJson, "journalJson", "Interstitial journal");
        const StoredFields fields(journal, "Interstitial");
        RequireFields(fields, JournalFields);
        // RequireFields has just made sure that this member exists, so the pointer is not null.
        const auto& configuration = *journal.Find("configuration");
        const auto firstTable = tables.Find(configuration.ReadText("id").value_or(""));
        const bool isKnownVersion =
            fields.Integer("schemaVersion") == Version && fields.Text("policyVersion") == Policy::Version;
        RequireData(isKnownVersion && firstTable && configuration == ConfigurationJson(*firstTable), UnknownTable);
        record = InterstitialSaveRecord(tables, *firstTable);
        const auto* actions = journal.FindArray("actions");
        RequireData(actions, "Interstitial actions must be an array.");
        // Compares an unsigned size with a signed number by value, without converting either. The
        // count is checked before the first action is applied.
        RequireData(std::cmp_equal(actions->Items().size(), revision),
            "Interstitial revision differs from its ordered receipts.");
        // The order matters, because each action is checked against the state left by those before
        // it. A reservation, for example, needs its run to be the latest one applied.
        for (const auto& action : actions->Items()) record.Apply(action);
        // Apply does not touch the journal, so the parsed one is put in place here. Without it,
        // the next Append would start from an empty list and the older actions would be lost on
        // writing.
        record.journal = journal;
    });
    return record;
}

void InterstitialSaveCodec::Write(SaveGamePayloadDocument& document, const InterstitialSaveRecord& record) {
    // A record without actions has revision 0, which Read would refuse, so it must not reach the
    // save.
    if (record.Revision() == 0) throw ArgumentException("A recorded transition is required.", "record");
    document.Set({}, Root,
        JsonValue::Object(
            {{"schemaVersion", Version}, {"revision", record.Revision()}, {"journalJson", record.JournalJson()}}));
}

InterstitialSaveRecord InterstitialSaveCodec::Append(InterstitialSaveRecord record, const JsonValue& action) {
    RethrowAsInvalidData([&] { record.Apply(action); });
    // Added only after Apply has accepted the action, which keeps the length of the journal equal
    // to the revision.
    record.journal.Member("actions").Add(action);
    return record;
}

InterstitialSaveRecord InterstitialSaveCodec::Round(InterstitialSaveRecord record, std::string_view operationId,
    std::int64_t sequence, std::string_view identity, std::string_view truckId, std::int32_t levelBefore,
    std::int32_t stars) {
    auto round = JsonValue::Object({{"kind", "round"}, {"operationId", operationId}, {"sequence", sequence},
        {"identity", identity}, {"truckId", truckId}, {"level", levelBefore}, {"stars", stars}});
    // A run contains the ad policy's id only if the policy has changed since the run before.
    const auto& newest = record.tables.Newest()->Id;
    // ApplyRound takes this field as the sign to switch tables, so it must be set before Append.
    // If the state uses table A and the newest is B, this run carries B; the next run has no such
    // field, as the state then uses B.
    if (record.state->Configuration().Id != newest) round.Set("policy", newest);
    return Append(std::move(record), round);
}

InterstitialSaveRecord InterstitialSaveCodec::Reserve(
    InterstitialSaveRecord record, std::string_view decisionId, std::string_view roundId, bool remoteEnabled) {
    // `adFree` is written as 0, the only value that ApplyReservation accepts.
    return Append(std::move(record),
        JsonValue::Object({{"kind", "reserve"}, {"decisionId", decisionId}, {"roundId", roundId},
            {"remote", remoteEnabled ? 1 : 0}, {"adFree", 0}}));
}

InterstitialSaveRecord InterstitialSaveCodec::Resolve(
    InterstitialSaveRecord record, const Domain::InterstitialShowProof& proof) {
    return Append(std::move(record),
        JsonValue::Object({{"kind", "resolve"}, {"proofId", proof.ProofId}, {"decisionId", proof.DecisionId},
            {"outcome", static_cast<std::int32_t>(proof.Outcome)}}));
}

InterstitialSaveRecord InterstitialSaveCodec::Reward(InterstitialSaveRecord record, std::string_view operationId,
    std::int64_t sequence, std::string_view identity, const VerifiedPostGameRewardProof& proof,
    std::string_view rewardPolicy) {
    // Writes "rewardPolicy" every time, so the form without it occurs only in entries that were
    // stored before.
    return Append(std::move(record),
        JsonValue::Object(
            {{"kind", "reward"}, {"operationId", operationId}, {"sequence", sequence}, {"identity", identity},
                {"truckId", proof.TruckId}, {"proofId", proof.ProofId}, {"parentId", proof.SettlementOperationId},
                {"adapterVersion", proof.AdapterVersion}, {"rewardPolicy", rewardPolicy}}));
}

Domain::InterstitialEligibility InterstitialSaveCodec::Eligibility(
    const InterstitialSaveRecord& record, std::string_view roundId) {
    const auto round = record.FindRound(roundId);
    if (!round) throw InvalidOperationException("The actual completed round needs its atomic source receipt.");
    // The milestone is taken as it stands after all applied actions, not as it was when this run
    // was recorded.
    return record.EligibilityOf(*round);
}

bool InterstitialSaveCodec::HasReservationForRound(const InterstitialSaveRecord& record, std::string_view roundId) {
    // A run stays in this set after its ad has been resolved, so it cannot be reserved a second
    // time.
    return record.reservedRounds.Contains(roundId);
}

}  // namespace Pelmora::Core::Application
