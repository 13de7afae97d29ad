/*
 * Reads, checks, creates and writes the balance of all 99 levels. Parse turns the text into JSON
 * and then into rows, and gives them to the constructor, which checks their numbering and
 * calculates the fingerprint. Parse then compares this with the fingerprint in the file. Describe
 * supplies the values for both the fingerprint and Serialize, in the order of LevelProperties,
 * which ReadLevel demands of a file. CreateDevelopmentV2 needs no file but uses the same
 * constructor.
 */
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"

#include <algorithm>
#include <array>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

namespace {

using Core::Application::CanonicalJson;
using Core::Application::JsonMember;
using Core::Application::JsonValue;
using Platform::InvalidDataException;
using Balance = Truck0RuntimeBalanceConfiguration;

// The first members of the file with the arrival times and the patience for each level. They identify the version that
// was approved for players; Parse refuses files with other values.
const std::array<JsonMember, 8>& Approval() {
    // Serialize writes the members in this order, and Parse demands the order of RootProperties.
    // The two must therefore begin alike, or Parse would refuse what Serialize wrote.
    static const std::array<JsonMember, 8> approval{
        {{"schemaVersion", Balance::SchemaVersion}, {"status", Balance::Status}, {"activationEligible", true},
            {"approvalId", Balance::ApprovalId}, {"releaseApprovalStatus", Balance::ReleaseApprovalStatus},
            {"sourceCandidateFingerprint", Balance::SourceCandidateFingerprint},
            {"sourceAuditEvidenceHash", Balance::SourceAuditEvidenceHash},
            {"shopCatalogFingerprint", Balance::ShopCatalogFingerprint}}};
    return approval;
}

constexpr std::array<std::string_view, 10> RootProperties{"schemaVersion", "status", "activationEligible", "approvalId",
    "releaseApprovalStatus", "sourceCandidateFingerprint", "sourceAuditEvidenceHash", "shopCatalogFingerprint",
    "configurationFingerprint", "levels"};

// Serialize pairs each name with the value at the same index in Describe, so a change here needs
// the same change there and in ReadLevel.
constexpr std::array<std::string_view, 12> LevelProperties{"level", "arrivalModel",
    "baseWaveShortMinimumIntervalMilliseconds", "baseWaveShortMaximumIntervalMilliseconds",
    "baseWaveBudgetMilliseconds", "warmupMeanIntervalMilliseconds", "mainMeanIntervalMilliseconds",
    "finaleMeanIntervalMilliseconds", "patienceMilliseconds", "timeoutPenalty",
    "recipeComponentPatienceBonusMilliseconds", "teaPatienceBonusMilliseconds"};

// Returns the values of a level in the order of LevelProperties.
std::array<std::string, 12> Describe(const Truck0RuntimeBalanceRow& row) {
    using Platform::ToText;
    // These texts go into the fingerprint. Another order, format or number of values changes it,
    // and files with the earlier fingerprint then fail in Parse unless they are read as edited.
    return {ToText(row.Level), std::string(Truck0RuntimeBalanceRow::ArrivalModel),
        ToText(row.BaseWaveShortMinimumIntervalMilliseconds), ToText(row.BaseWaveShortMaximumIntervalMilliseconds),
        ToText(row.BaseWaveBudgetMilliseconds), ToText(row.Timing.WarmupMeanIntervalMilliseconds),
        ToText(row.Timing.MainMeanIntervalMilliseconds), ToText(row.Timing.FinaleMeanIntervalMilliseconds),
        ToText(row.Timing.PatienceMilliseconds), ToText(row.Timing.TimeoutPenalty),
        ToText(row.RecipeComponentPatienceBonusMilliseconds), ToText(row.TeaPatienceBonusMilliseconds)};
}

void RequireProperties(const JsonValue& object, std::span<const std::string_view> names) {
    // Compares names one by one in order, so a repeated name fails just as a missing one does.
    // Callers check first that the value is an object, and can afterwards rely on each name being
    // there.
    if (!std::ranges::equal(object.Members(), names, {}, [](const JsonMember& member) { return member.Name.View(); }))
        throw InvalidDataException("Runtime balance properties are missing, reordered, or unknown.");
}

std::string_view ReadText(const JsonValue& object, std::string_view name) {
    const auto text = object.ReadText(name);
    if (!text || Platform::IsBlank(*text))
        throw InvalidDataException(std::string(name) + " must be a non-empty string.");
    return *text;
}

std::int64_t ReadInteger(const JsonValue& level, std::string_view name) {
    if (const auto value = level.ReadInteger(name)) return *value;
    throw InvalidDataException(std::string(name) + " must be an integer.");
}

std::int32_t ReadInt32(const JsonValue& level, std::string_view name) {
    const auto value = ReadInteger(level, name);
    // Must come before the cast, which would drop the upper bits: 4294967297 would become 1 and
    // pass for a real level.
    if (!std::in_range<std::int32_t>(value)) throw InvalidDataException(std::string(name) + " is outside Int32 range.");
    return static_cast<std::int32_t>(value);
}

Truck0RuntimeBalanceRow ReadLevel(const JsonValue& level) {
    if (!level.IsObject()) throw InvalidDataException("Every runtime balance level must be an object.");
    RequireProperties(level, LevelProperties);
    // A model other than the supported one raises an ArgumentException, unlike the checks of the
    // level's structure above.
    if (ReadText(level, "arrivalModel") != Truck0RuntimeBalanceRow::ArrivalModel)
        throw Platform::ArgumentException("Unsupported runtime arrival model.", "arrivalModel");
    const auto read = [&](std::string_view name) { return ReadInteger(level, name); };
    // The values follow the order of the row's fields. The inner braces build the timing profile,
    // whose constructor refuses intervals, patience and penalties out of range.
    return {ReadInt32(level, "level"), read("baseWaveShortMinimumIntervalMilliseconds"),
        read("baseWaveShortMaximumIntervalMilliseconds"), read("baseWaveBudgetMilliseconds"),
        {read("warmupMeanIntervalMilliseconds"), read("mainMeanIntervalMilliseconds"),
            read("finaleMeanIntervalMilliseconds"), read("patienceMilliseconds"), ReadInt32(level, "timeoutPenalty")},
        read("recipeComponentPatienceBonusMilliseconds"), read("teaPatienceBonusMilliseconds")};
}

JsonValue ReadJson(std::string_view serialized) {
    try {
        return CanonicalJson::Parse(serialized);
    } catch (const Platform::JsonException&) {
        // Callers of Parse thus get the same kind of exception for broken JSON as for wrong
        // contents. The parser's error goes along as the cause; std::current_exception() has it
        // only inside this handler.
        throw InvalidDataException("Runtime balance is not valid strict JSON.", std::current_exception());
    }
}

}  // namespace

Truck0RuntimeBalanceConfiguration::Truck0RuntimeBalanceConfiguration(std::vector<Truck0RuntimeBalanceRow> rows)
    : levels(std::move(rows)) {
    if (levels.size() != 99) throw InvalidDataException("Runtime balance must contain exactly 99 levels.");
    // Index 0 must hold level 1, and so on: RequireLevel and Serialize rely on this.
    // std::cmp_equal compares the signed level with the unsigned index by value, so a negative
    // level cannot match after a conversion.
    for (std::size_t index = 0; index < levels.size(); ++index)
        if (!std::cmp_equal(levels[index].Level, index + 1))
            throw InvalidDataException("Runtime balance levels must be contiguous and ordered Lv.1-99.");

    // Includes the version of the customer flow, which is not a member of the file. If that
    // constant changes, the fingerprint of an unchanged file no longer matches.
    std::string text = Core::Domain::EventData("schema", SchemaVersion, "status", Status, "approval", ApprovalId,
        "release", ReleaseApprovalStatus, "customer-flow", CustomerFlowPolicyVersion, "candidate",
        SourceCandidateFingerprint, "audit", SourceAuditEvidenceHash, "catalog", ShopCatalogFingerprint);
    // The separators keep neighbouring values apart: without them, 1 and 23 would give the same
    // text as 12 and 3.
    for (const auto& row : levels) text += "|" + Platform::Join(Describe(row), ";");
    fingerprint = Platform::Sha256Hex(text);
}

Truck0RuntimeBalanceConfiguration Truck0RuntimeBalanceConfiguration::Parse(
    std::string_view serialized, bool wasEdited) {
    if (Platform::IsBlank(serialized))
        throw Platform::ArgumentException("Runtime balance JSON is required.", "serialized");
    const JsonValue root = ReadJson(serialized);
    if (!root.IsObject()) throw InvalidDataException("Runtime balance root must be an object.");
    RequireProperties(root, RootProperties);
    // Runs after RequireProperties, which has shown that each of these members exists, so the
    // result of Find can be dereferenced.
    for (const auto& [name, value] : Approval()) {
        // Called only for its check: an approval member that should be text but is blank or of
        // another type gets a message of its own before the comparison.
        if (value.AsText()) ReadText(root, name);
        if (*root.Find(name) != value)
            throw InvalidDataException(std::string(name) + " does not match the approved runtime contract.");
    }
    // Required even with `wasEdited`: an edited file may have an outdated fingerprint here, but
    // not a blank one.
    const auto expectedFingerprint = ReadText(root, "configurationFingerprint");
    const JsonValue* levels = root.FindArray("levels");
    if (!levels) throw InvalidDataException("Runtime balance levels must be an array.");

    std::vector<Truck0RuntimeBalanceRow> rows;
    for (const auto& level : levels->Items()) rows.push_back(ReadLevel(level));
    // The fingerprint is calculated from the rows and not from the file's text, so it depends on
    // the values and not on their layout.
    Truck0RuntimeBalanceConfiguration configuration(std::move(rows));
    // `wasEdited` skips only this comparison. The approval members, the 99 levels, the ranges and
    // the rules for patience still apply. The configuration keeps the newly calculated
    // fingerprint, which Serialize then writes.
    if (!wasEdited && expectedFingerprint != configuration.Fingerprint())
        throw InvalidDataException("Runtime balance fingerprint does not match its canonical level data.");
    // After the tutorial, customers are equally patient at all levels. Only decorations make them more patient.
    for (const auto& row : configuration.Levels()) {
        // This rule and the next are checked here and not in the constructor, so they apply to
        // balances from a file.
        if (row.Timing.PatienceMilliseconds != configuration.BasePatienceMilliseconds())
            throw InvalidDataException(
                "Current Truck 0 base patience must be one fixed value for every level (D-159).");
        if (row.RecipeComponentPatienceBonusMilliseconds != 0 || row.TeaPatienceBonusMilliseconds != 0)
            throw InvalidDataException(
                "Current runtime patience permits only level base plus purchased decoration bonuses (D-158).");
    }
    return configuration;
}

// Gives all levels the same intervals and patience; only the penalty can differ. `timeoutPenalty`
// is called once for each level from 1 to 99 and must return 0 to 100, or the timing profile
// throws. The patience must be from 1000 to 120'000.
Truck0RuntimeBalanceConfiguration Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(
    std::int64_t basePatienceMilliseconds, const std::function<std::int32_t(std::int32_t level)>& timeoutPenalty) {
    constexpr std::int64_t Mean = 6500;
    // The waves are derived from the same mean that fills all three phases of the profile, so both
    // describe one pace.
    const auto wave = Core::Domain::ArrivalWave::OfMeanInterval(Mean);
    std::vector<Truck0RuntimeBalanceRow> rows;
    for (std::int32_t level = 1; level <= 99; ++level)
        rows.emplace_back(level, wave.ShortMinimumMilliseconds, wave.ShortMaximumMilliseconds, wave.BudgetMilliseconds,
            Truck0ResolvedTimingProfile(Mean, Mean, Mean, basePatienceMilliseconds, timeoutPenalty(level)));
    return Truck0RuntimeBalanceConfiguration(std::move(rows));
}

const Truck0RuntimeBalanceRow& Truck0RuntimeBalanceConfiguration::RequireLevel(std::int32_t level) const {
    // The range is checked before 1 is subtracted, because level 0 would otherwise become a huge
    // index in the cast. The reference points into this configuration and must not outlive it.
    return levels[static_cast<std::size_t>(Platform::RequireRange(level, 1, 99, "level") - 1)];
}

// Writes the members in the order that Parse demands, with the calculated fingerprint. A balance
// that was read as edited therefore gets a matching fingerprint when it is saved.
std::string Truck0RuntimeBalanceConfiguration::Serialize() const {
    std::string text = "{\n";
    for (const auto& [name, value] : Approval())
        text += "  \"" + std::string(name) + "\": " + CanonicalJson::Serialize(value) + ",\n";
    text += "  \"configurationFingerprint\": \"" + fingerprint + "\",\n  \"levels\": [";
    for (const auto& row : levels) {
        // The constructor has made sure that level 1 comes first and only once, so it alone goes
        // without a comma before it.
        text += row.Level == 1 ? "\n    {" : ",\n    {";
        const auto values = Describe(row);
        for (std::size_t index = 0; index < values.size(); ++index) {
            // The model is the only text among the values; the numbers must stay without quotes,
            // because ReadLevel expects integers. The model is not escaped here, so its name must
            // not contain quotes or backslashes.
            const std::string_view quote = LevelProperties[index] == "arrivalModel" ? "\"" : "";
            text.append(index == 0 ? "\n      \"" : ",\n      \"").append(LevelProperties[index]).append("\": ");
            text.append(quote).append(values[index]).append(quote);
        }
        text += "\n    }";
    }
    return text + "\n  ]\n}\n";
}

}  // namespace Pelmora::Truck0::Application
