/*
 * Converts the economy part of a save into a LedgerHistory and back. Read parses the stored
 * entries, sorts them by sequence and replays them into an empty history, so the balances come
 * from the entries and the stored totals serve only as a cross-check. WriteLast stores just the
 * newest entry with the new totals, so it has to run once after each added entry. ReadEntry and
 * ToJson must agree on the properties of each kind, because reading accepts neither a missing nor
 * an additional one.
 */
#include "Pelmora.Ledger/Journal/LedgerSaveCodec.h"

#include <algorithm>

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Ledger/Journal/LedgerRules.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Ledger {

using Core::Application::CanonicalJson;
using Core::Application::JsonValue;
using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

// Read accepts only this number, so raising it also means teaching Read to handle saves that hold
// the old one.
constexpr std::int64_t Version = 1;
// These have to equal the enum names of the same kinds, because they are compared with both the
// stored text and the result of EnumName.
constexpr std::string_view Exchange = "gem-to-coin-exchange", PlayerParameters = "debug-player-parameters",
                           AdminAdjustment = "admin-adjustment";
constexpr std::string_view CoinName = "coin", GemName = "gem";

// Only the lengths of these two lists are used: 12 for a normal entry and 8 for an exchange. A
// property added to ReadEntry and ToJson must be added here too, or reading fails on the count.
constexpr std::string_view EntryProperties[] = {"sequence", "kind", "outcome", "currency", "amount", "coinDelta",
    "gemDelta", "truckId", "itemId", "catalogFingerprint", "truckLevel", "reason"};
constexpr std::string_view ExchangeEntryProperties[] = {
    "sequence", "kind", "outcome", "currency", "amount", "coinDelta", "gemDelta", "exchangePolicyFingerprint"};

// The name of the JSON property that only this kind of entry has; empty if there is none.
std::string_view ParametersProperty(std::string_view kind) {
    return kind == PlayerParameters ? "debugParametersJson" : kind == AdminAdjustment ? "adminAdjustmentJson" : "";
}

// Reads the fields of one entry and remembers whether any was missing.
class EntryReader {
public:
    explicit EntryReader(const JsonValue& node) : node(node) {}

    bool IsComplete() const { return complete; }
    std::int64_t Integer(std::string_view name) {
        const auto number = node.ReadInteger(name);
        // Reading goes on after a missing field, so that one test of IsComplete at the end covers
        // them all. The 0 returned in its place never reaches the history, because ReadEntry
        // throws first.
        complete &= number.has_value();
        return number.value_or(0);
    }
    Platform::SharedText Text(std::string_view name) {
        auto text = node.ReadSharedText(name);
        complete &= text.has_value();
        return std::move(text).value_or("");
    }

private:
    // Only a reference, so the node must outlive the reader.
    const JsonValue& node;
    bool complete = true;
};

template <class E>
E Parse(std::string_view name, const char* failure) {
    if (const auto member = Platform::FindEnum<E>(name)) return *member;
    throw InvalidDataException(failure);
}

TruckWalletCurrency ParseCurrency(std::string_view name) {
    if (name == CoinName) return TruckWalletCurrency::Coin;
    if (name == GemName) return TruckWalletCurrency::Gem;
    throw InvalidDataException("Unknown economy ledger currency.");
}

LedgerEntry ReadEntry(const JsonValue& node, const Platform::SharedText& operationId) {
    // Read first because the kind decides which other properties are expected. A missing kind
    // becomes an empty text and takes the path of a normal entry, where the reader notices that it
    // is absent.
    const auto kind = node.ReadText("kind").value_or("");
    const bool isExchange = kind == Exchange;
    const auto parametersName = ParametersProperty(kind);
    const bool hasParameters = !parametersName.empty();
    EntryReader reader(node);
    LedgerEntryFields entry{
        .OperationId = operationId,
        .Sequence = reader.Integer("sequence"),
        .Amount = reader.Integer("amount"),
        .CoinDelta = reader.Integer("coinDelta"),
        .GemDelta = reader.Integer("gemDelta"),
    };
    const auto outcome = reader.Text("outcome"), currency = reader.Text("currency");
    // Stays 0 for an exchange, which has no truck level, and so passes the range check below.
    std::int64_t level = 0;
    if (isExchange) {
        entry.ExchangePolicyFingerprint = reader.Text("exchangePolicyFingerprint");
    } else {
        reader.Text("kind");  // read above; here only to check that it exists
        entry.TruckId = reader.Text("truckId");
        entry.ItemId = reader.Text("itemId");
        entry.CatalogFingerprint = reader.Text("catalogFingerprint");
        level = reader.Integer("truckLevel");
        entry.Reason = reader.Text("reason");
        if (hasParameters) entry.DebugParametersJson = reader.Text(parametersName);
    }
    // The bool adds 1 for the kinds with a parameters property, so the count is 8, 12 or 13. If
    // all expected fields were found and the count matches, there is no room for an unknown one.
    const auto expectedCount =
        isExchange ? std::size(ExchangeEntryProperties) : std::size(EntryProperties) + hasParameters;
    const bool hasExactFields = reader.IsComplete() && node.Members().size() == expectedCount;
    // The level is read as 64 bits and must fit into 32 before the cast below, which would
    // otherwise change its value silently.
    if (!hasExactFields || !std::in_range<std::int32_t>(level))
        throw InvalidDataException((isExchange ? "Exchange ledger entry is missing or has unexpected fields: "
                                               : "Economy ledger entry is missing fields: ") +
            operationId);
    entry.TruckLevel = static_cast<std::int32_t>(level);
    // Names are parsed only after the field check, so that an absent outcome is reported as a
    // missing field and not as an unknown name.
    entry.Kind = Parse<LedgerOperationKind>(kind, "Unknown economy ledger operation kind.");
    entry.Outcome = Parse<TruckPurchaseOutcome>(outcome, "Unknown economy ledger outcome.");
    entry.Currency = ParseCurrency(currency);
    return LedgerEntry(std::move(entry));
}

JsonValue ToJson(const LedgerEntry& entry) {
    auto node = JsonValue::Object({
        {"sequence", entry.Sequence},
        {"kind", Platform::EnumName(entry.Kind)},
        {"outcome", Platform::EnumName(entry.Outcome)},
        {"currency", entry.Currency == TruckWalletCurrency::Coin ? CoinName : GemName},
        {"amount", entry.Amount},
        {"coinDelta", entry.CoinDelta},
        {"gemDelta", entry.GemDelta},
    });
    // An exchange ends here with its 8 properties; adding any of those below would make ReadEntry
    // refuse it.
    if (entry.Kind == LedgerOperationKind::GemToCoinExchange) {
        node.Set("exchangePolicyFingerprint", entry.ExchangePolicyFingerprint);
        return node;
    }
    node.Set("truckId", entry.TruckId);
    node.Set("itemId", entry.ItemId);
    node.Set("catalogFingerprint", entry.CatalogFingerprint);
    node.Set("truckLevel", entry.TruckLevel);
    node.Set("reason", entry.Reason);
    // Set even if the text is empty, because ReadEntry demands the property for these kinds.
    if (const auto parameters = ParametersProperty(Platform::EnumName(entry.Kind)); !parameters.empty())
        node.Set(parameters, entry.DebugParametersJson);
    return node;
}

}  // namespace

LedgerHistory LedgerSaveCodec::Read(
    const Core::Application::SaveGamePayloadDocument& document, const LedgerConfiguration& configuration) {
    LedgerHistory history(configuration);
    const auto* root = document.Find({Root});
    if (!root) return history;
    RequireData(
        CanonicalJson::HasOnlyProperties(*root, {"schemaVersion", "revision", "coinBalance", "gemBalance", "entries"}),
        "Economy ledger must be an exact versioned object.");
    const auto revision = root->ReadInteger("revision"), coins = root->ReadInteger("coinBalance"),
               gems = root->ReadInteger("gemBalance");
    const auto* stored = root->FindObject("entries");
    // The numbers are optionals, and an absent one compares as less than 0 and unequal to Version,
    // so these comparisons also reject missing fields.
    RequireData(root->ReadInteger("schemaVersion") == Version && revision >= 0 && coins >= 0 && gems >= 0 && stored,
        "Economy ledger fields are missing or invalid.");

    std::vector<std::shared_ptr<const LedgerEntry>> entries;
    entries.reserve(stored->Members().size());
    for (const auto& [name, node] : stored->Members()) {
        RequireData(
            Core::Application::Identifiers::IsOperationId(name), "Economy ledger contains an invalid operation ID.");
        entries.push_back(std::make_shared<LedgerEntry>(ReadEntry(node, name)));
    }
    // The members are keyed by operation ID, so their order says nothing about time. The replay
    // needs ledger order, because the rules judge an entry by the ones before it.
    std::ranges::stable_sort(entries, {}, &LedgerEntry::Sequence);
    // A save with revision 3 but only 2 entries is refused here. cmp_equal compares the unsigned
    // size with the signed revision without converting either.
    RequireData(
        std::cmp_equal(entries.size(), *revision), "Economy revision must equal the durable ledger entry count.");
    for (auto& entry : entries) history.Add(std::move(entry), configuration);
    // If the entries change the coins by +100 and -30, the stored coin balance has to be 70.
    RequireData(history.CoinBalance() == coins && history.GemBalance() == gems,
        "Stored balances do not match the replayed economy ledger.");
    return history;
}

// Needs a history with at least one entry. Earlier entries are not written again, so the document
// must already hold them.
void LedgerSaveCodec::WriteLast(Core::Application::SaveGamePayloadDocument& document, const LedgerHistory& history) {
    const auto& entry = history.Entries().Last();
    document.SetInt64({Root}, "schemaVersion", Version);
    document.SetInt64({Root}, "revision", history.Revision());
    document.SetInt64({Root}, "coinBalance", history.CoinBalance());
    document.SetInt64({Root}, "gemBalance", history.GemBalance());
    // The operation ID is stored only as the property name; Read passes that name back to
    // ReadEntry.
    document.Set({Root, "entries"}, entry.OperationId, ToJson(entry));
}

}  // namespace Pelmora::Ledger
