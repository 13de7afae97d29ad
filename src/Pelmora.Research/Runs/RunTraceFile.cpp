/*
 * Converts a recorded run to JSON text and back. Write serializes the single fields as one object,
 * then appends the commands and events by hand to give each its own line. Read parses the text,
 * checks its form and rebuilds the sequence numbers from the positions. It does not judge the
 * schema or protocol version: RunReplay::Play does that when it compares them with a run.
 */
#include "Pelmora.Research/Runs/RunTraceFile.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Pelmora.Research/Runs/ResearchDocument.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research::RunTraceFile {

using Core::Application::CanonicalJson;
using Core::Application::JsonValue;
using Core::Application::StoredFields;
using Platform::InvalidDataException;

namespace {

// Adds a command or an event to the JSON list. Its sequence number is not written: it follows from the position.
void AddLine(std::string& lines, std::int64_t time, const std::string& kind, const std::string& subject,
    const std::string& data) {
    // The first entry gets only a line break, later ones a comma before it. So an empty list stays
    // "[]", and a full one has no comma after its last entry.
    lines += (lines.empty() ? "\n" : ",\n") + CanonicalJson::Serialize(JsonValue::Array({time, kind, subject, data}));
}

// Entry is TraceCommand or TraceEvent: both have a constructor that takes the sequence number, the
// time and three texts in this order.
template <class Entry>
std::vector<Entry> ReadLines(const JsonValue& root, std::string_view name) {
    const auto* lines = root.FindArray(name);
    if (!lines) throw InvalidDataException("Recorded run " + std::string(name) + " must be an array.");
    std::vector<Entry> entries;
    for (const auto& line : lines->Items()) {
        const auto parts = line.Items();
        const auto isText = [](const JsonValue& part) { return part.AsText().has_value(); };
        // The size must be checked first, since the conditions after it read parts[0] and skip one
        // part.
        if (parts.size() != 4 || !parts[0].AsInteger() || !std::ranges::all_of(parts.subspan(1), isText))
            throw InvalidDataException(
                "Recorded run " + std::string(name) + " must each be a time, a kind, a subject and data.");
        const auto text = [&](std::size_t i) { return std::string(*parts[i].AsText()); };
        // The number of entries so far, plus 1, is the sequence number: the first entry gets 1.
        // The constructor also checks the range of the time.
        entries.emplace_back(
            static_cast<std::int64_t>(entries.size()) + 1, *parts[0].AsInteger(), text(1), text(2), text(3));
    }
    return entries;
}

JsonValue WriteChoice(const RunChoice& choice) {
    // The field "balance" holds either a name or the whole text of a file, so a replay does not
    // need that file. ReadChoice tells the two apart. Owned is not written: the item ids already
    // say what the player has.
    auto text = JsonValue::Object({{"truckId", choice.TruckId}, {"level", choice.Level}, {"seed", choice.Seed},
        {"purchasedItemIds", ResearchDocument::List(choice.PurchasedItemIds)}, {"playerId", choice.PlayerId},
        {"balance", choice.Document.empty() ? choice.Balance : choice.Document}});
    // Left out when 0; ReadChoice takes a missing value as 0.
    if (choice.Passed > 0) text.Set("passed", choice.Passed);
    return text;
}

RunChoice ReadChoice(const JsonValue& root) {
    const StoredFields fields(root, "Recorded run");
    RunChoice choice{.TruckId = fields.Text("truckId"),
        .Level = fields.Int32("level"),
        .Passed = root.ReadInteger("passed").value_or(0),
        .Seed = fields.Integer("seed"),
        .PlayerId = fields.Text("playerId"),
        .Balance = fields.Text("balance")};
    if (const auto* items = root.FindArray("purchasedItemIds"))
        for (const auto& item : items->Items()) choice.PurchasedItemIds.emplace_back(item.AsText().value_or(""));
    // Either character marks a document, so the name of a balance must contain neither. "game"
    // stays a name, while a text with a brace moves to Document and Balance becomes "recorded".
    if (choice.Balance.find_first_of("{;") != std::string::npos)  // the text of a balance file, not a name
        choice.Document = std::exchange(choice.Balance, "recorded");
    return choice;
}

}  // namespace

std::string Write(const RecordedRun& recorded) {
    const auto& trace = recorded.Trace;
    const auto& origin = trace.Provenance;
    auto root = JsonValue::Object({
        {"schemaVersion", trace.SchemaVersion},
        {"domainProtocolVersion", trace.DomainProtocolVersion},
        {"fixtureId", origin.ConfigFixtureId},
        {"fixtureFingerprint", origin.ConfigFingerprint},
        {"rngProtocolVersion", origin.RngProtocolVersion},
        {"runSeed", std::to_string(origin.RunSeed)},  // it may be too large for a JSON integer
        {"sessionId", trace.SessionId},
        {"finalAtMs", trace.FinalAtMs},
        {"timeFirst", trace.Order == TraceOrder::TimeFirst},
        {"outcomeCanonical", recorded.OutcomeCanonical},
        {"outcomeHash", recorded.OutcomeHash},
    });
    if (recorded.Choice) root.Set("choice", WriteChoice(*recorded.Choice));
    auto text = CanonicalJson::Serialize(root);
    std::string commands, events;
    for (const auto& command : trace.Commands)
        AddLine(commands, command.IssuedAtMs, command.Kind, command.TargetId, command.Data);
    for (const auto& event : recorded.Events)
        AddLine(events, event.OccurredAtMs, event.Kind, event.SubjectId, event.Data);
    text.pop_back();  // removes the closing brace: the commands and events still follow
    return text + ",\n\"commands\":[" + commands + "],\n\"events\":[" + events + "]}\n";
}

RecordedRun Read(std::string_view text) {
    JsonValue root;
    try {
        root = CanonicalJson::Parse(text);
    } catch (const Platform::JsonException&) {
        throw InvalidDataException("This is no recorded run.", std::current_exception());
    }
    const StoredFields fields(root, "Recorded run");
    const auto* const choice = root.FindObject("choice");
    const auto seed = Platform::ParseInteger<std::uint64_t>(fields.Text("runSeed"));
    // A missing value gets no default, because a replay in the other order can give a different
    // result.
    const auto timeFirst = root.ReadBoolean("timeFirst");
    if (!seed) throw InvalidDataException("Recorded run runSeed must be a whole number.");
    if (!timeFirst) throw InvalidDataException("Recorded run timeFirst must be true or false.");
    // The RunTrace constructor makes its checks here, so commands that are out of time order also
    // make Read throw.
    return {{fields.Int32("schemaVersion"), fields.Text("domainProtocolVersion"),
                {fields.Text("fixtureId"), fields.Text("fixtureFingerprint"), fields.Text("rngProtocolVersion"), *seed},
                fields.Text("sessionId"), fields.Integer("finalAtMs"), ReadLines<TraceCommand>(root, "commands"),
                *timeFirst ? TraceOrder::TimeFirst : TraceOrder::CommandFirst},
        ReadLines<TraceEvent>(root, "events"), fields.Text("outcomeCanonical"), fields.Text("outcomeHash"),
        choice ? std::optional(ReadChoice(*choice)) : std::nullopt};
}

}  // namespace Pelmora::Research::RunTraceFile
