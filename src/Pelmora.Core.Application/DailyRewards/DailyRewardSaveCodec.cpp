/*
 * Stores the daily rewards state as JSON text inside a versioned section of the save, and reads it
 * back strictly. Write serializes the state with WriteState and puts the text next to its
 * revision; Read checks that section and passes the text to ReadState, which has DailyRewardPolicy
 * rebuild the state from the stored events and claims. The single-event functions use the same
 * text format for one event alone. Unexpected fields are refused, not ignored.
 */
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSaveCodec.h"

#include <vector>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"

namespace Pelmora::Core::Application {

using namespace Domain;
using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

constexpr std::string_view Root = "dailyRewards";
// Versions the outer section only; the text inside carries DailyRewardState::SchemaVersion.
constexpr std::int64_t Version = 1;
// The three lists must name the same fields that WriteState writes. A field added there but not
// here would make Fields refuse newly written saves.
constexpr std::string_view StateFields[] = {
    "schemaVersion", "policyVersion", "dayKey", "lockedTimeZoneIdentity", "events", "claims"};
constexpr std::string_view EventFields[] = {"dayKey", "lockedTimeZoneIdentity", "id", "kind", "truckId", "won", "stars",
    "previousTruckStars", "currentTruckStars"};
constexpr std::string_view ClaimFields[] = {
    "dayKey", "lockedTimeZoneIdentity", "operationId", "taskId", "rewardGems", "recordedEventCount"};

StoredFields Fields(const JsonValue& object, std::span<const std::string_view> names) {
    RequireData(object.IsObject(), "Daily receipt must be an object.");
    const StoredFields fields(object, "Daily");
    RequireData(fields.AreExactly(names), "Daily receipt has missing or unknown fields.");
    return fields;
}

DailyRewardDay ReadDay(const StoredFields& fields) {
    return {fields.Text("dayKey"), fields.Text("lockedTimeZoneIdentity")};
}

DailyRewardEvent ReadEvent(const JsonValue& object) {
    const auto fields = Fields(object, EventFields);
    const auto won = fields.Integer("won");
    // The flag is stored as a number, and a value such as 2 is refused instead of being read as
    // true.
    RequireData(won == 0 || won == 1, "Daily event won must be 0 or 1.");
    return {ReadDay(fields), fields.Text("id"), static_cast<DailyRewardEventKind>(fields.Int32("kind")),
        fields.Text("truckId"), won == 1, fields.Int32("stars"), fields.Int32("previousTruckStars"),
        fields.Int32("currentTruckStars")};
}

DailyRewardClaim ReadClaim(const JsonValue& object) {
    const auto fields = Fields(object, ClaimFields);
    return {ReadDay(fields), fields.Text("operationId"), static_cast<DailyRewardTaskId>(fields.Int32("taskId")),
        fields.Integer("rewardGems"), fields.Int32("recordedEventCount")};
}

// Record follows from the function passed in, ReadEvent or ReadClaim. The stored order is kept,
// and one bad item throws, so the whole state is refused.
template <class Record>
std::vector<Record> ReadArray(const JsonValue& state, std::string_view name, Record (*read)(const JsonValue&)) {
    const auto* array = state.FindArray(name);
    RequireData(array, "Daily " + std::string(name) + " must be an array.");
    std::vector<Record> records;
    for (const auto& item : array->Items()) records.push_back(read(item));
    return records;
}

std::string WriteState(const DailyRewardState& state) {
    // Kinds and tasks are saved as the numbers of their enum members, so renumbering a member
    // would change what existing saves mean.
    const auto number = [](auto member) { return static_cast<std::int32_t>(member); };
    auto events = JsonValue::Array(), claims = JsonValue::Array();
    for (const auto& event : state.Events())
        events.Add(JsonValue::Object(
            {{"dayKey", event->Day.Key}, {"lockedTimeZoneIdentity", event->Day.LockedTimeZoneIdentity},
                {"id", event->Id}, {"kind", number(event->Kind)}, {"truckId", event->TruckId},
                {"won", event->Won ? 1 : 0}, {"stars", event->Stars}, {"previousTruckStars", event->PreviousTruckStars},
                {"currentTruckStars", event->CurrentTruckStars}}));
    for (const auto& claim : state.Claims())
        claims.Add(JsonValue::Object(
            {{"dayKey", claim->Day.Key}, {"lockedTimeZoneIdentity", claim->Day.LockedTimeZoneIdentity},
                {"operationId", claim->OperationId}, {"taskId", number(claim->TaskId)},
                {"rewardGems", claim->RewardGems}, {"recordedEventCount", claim->RecordedEventCount}}));
    return CanonicalJson::Serialize(
        JsonValue::Object({{"schemaVersion", DailyRewardState::SchemaVersion}, {"policyVersion", state.Terms().Id},
            {"dayKey", state.Day().Key}, {"lockedTimeZoneIdentity", state.Day().LockedTimeZoneIdentity},
            {"events", std::move(events)}, {"claims", std::move(claims)}}));
}

// Restore gets the stored policy version together with the tables. Argument and overflow errors on
// the way become an InvalidDataException with the original as its cause, so callers see unsuitable
// values as bad data.
std::shared_ptr<const DailyRewardState> ReadState(
    std::string_view stateJson, const TablesOf<DailyRewardTasks>& tables) {
    try {
        const auto state = CanonicalJson::ParseObject(stateJson, "json", "Daily reward state");
        const auto fields = Fields(state, StateFields);
        const auto day = ReadDay(fields);
        const auto events = ReadArray(state, "events", ReadEvent);
        const auto claims = ReadArray(state, "claims", ReadClaim);
        return DailyRewardPolicy::Restore(
            fields.Int32("schemaVersion"), fields.Text("policyVersion"), day, events, claims, tables);
    } catch (const Platform::ArgumentException&) {
        throw InvalidDataException("Daily reward receipts are invalid or unsupported.", std::current_exception());
    } catch (const Platform::OverflowException&) {
        throw InvalidDataException("Daily reward receipts are invalid or unsupported.", std::current_exception());
    }
}

}  // namespace

std::string DailyRewardSaveCodec::WriteSingleEvent(const DailyRewardEvent& event) {
    // The event does not depend on the table of daily tasks. With the first table, its text is always the same.
    const auto day = DailyRewardPolicy::Start(event.Day, DailyRewardTasks::Tables()[0]);
    // Wraps the event in a state for its own day, so ReadSingleEvent can use the parser for whole
    // states.
    return WriteState(*DailyRewardPolicy::RecordEvent(day, event).NextState);
}

std::optional<DailyRewardEvent> DailyRewardSaveCodec::ReadSingleEvent(std::string_view stateJson) {
    const auto state = ReadState(stateJson, DailyRewardTasks::Tables());
    // A readable state with another shape, such as two events or one claim, gives no event;
    // damaged text throws in ReadState.
    if (state->Events().Size() != 1 || !state->Claims().Empty()) return std::nullopt;
    return state->Events()[0];
}

DailyRewardSaveRecord DailyRewardSaveCodec::Read(
    const SaveGamePayloadDocument& document, const TablesOf<DailyRewardTasks>& tables) {
    const auto* node = document.Find({Root});
    // A save without this section is no error and gives a default record.
    if (!node) return {};
    const auto revision = node->ReadInteger("revision");
    const auto state = node->ReadText("stateJson");
    // A missing number is an empty optional, which equals no number and compares as less than 0,
    // so these comparisons refuse it as well.
    RequireData(CanonicalJson::HasOnlyProperties(*node, {"schemaVersion", "revision", "stateJson"}) &&
            node->ReadInteger("schemaVersion") == Version && revision > 0 && state,
        "Daily rewards must be an exact supported versioned object.");
    return {ReadState(*state, tables), *revision};
}

void DailyRewardSaveCodec::Write(SaveGamePayloadDocument& document, const DailyRewardSaveRecord& record) {
    // Read refuses a revision below 1, so such a section must never be written.
    if (record.Revision <= 0) throw Platform::ArgumentOutOfRangeException("revision");
    // The state becomes a string inside the section, not nested JSON. It must not be null, because
    // the pointer is dereferenced here.
    document.Set({}, Root,
        JsonValue::Object(
            {{"schemaVersion", Version}, {"revision", record.Revision}, {"stateJson", WriteState(*record.State)}}));
}

}  // namespace Pelmora::Core::Application
