/*
 * Gives each entry its identity at construction: the fields are written as compact JSON and hashed
 * with SHA-256. Field names, their alphabetical order and the enum numbers all shape the hash, so
 * changing one breaks references already stored in saves.
 */
#include "Pelmora.Ledger/Journal/LedgerEntry.h"

#include <type_traits>

#include "Pelmora.Core.Application/Serialization/JsonWriter.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Ledger {

namespace {

// Returns the hash of the entry's JSON text. Writes this text directly, because a JsonValue would be too slow.
std::string Identify(const LedgerEntryFields& entry) {
    constexpr int DepthInObject = 1;
    std::string text;
    text.reserve(512);
    // The first call finds `text` empty and opens the object; later calls put a comma. Enums are
    // written as numbers, so a shop purchase gives "kind":3.
    const auto add = [&](std::string_view name, const auto& value) {
        text.append(text.empty() ? "{\"" : ",\"").append(name).append("\":");
        if constexpr (std::is_enum_v<std::remove_cvref_t<decltype(value)>>)
            text += std::to_string(static_cast<std::int32_t>(value));
        else if constexpr (std::is_integral_v<std::remove_cvref_t<decltype(value)>>) text += std::to_string(value);
        else Core::Application::JsonWriter(text).Write(value, DepthInObject);
    };
    add("amount", entry.Amount);
    // DebugParametersJson is not written itself; when it is set, this fingerprint is its hash.
    add("catalog", entry.CatalogFingerprint);
    add("coinDelta", entry.CoinDelta);
    add("currency", entry.Currency);
    add("exchangePolicy", entry.ExchangePolicyFingerprint);
    add("gemDelta", entry.GemDelta);
    add("id", entry.OperationId);
    add("itemId", entry.ItemId);
    add("kind", entry.Kind);
    add("outcome", entry.Outcome);
    add("reason", entry.Reason);
    add("sequence", entry.Sequence);
    add("truckId", entry.TruckId);
    add("truckLevel", entry.TruckLevel);
    return Platform::Sha256Hex(text + "}");
}

}  // namespace

// The base is initialised before SourceIdentity, so Identify already sees the moved fields.
LedgerEntry::LedgerEntry(LedgerEntryFields fields)
    : LedgerEntryFields(std::move(fields)), SourceIdentity(Identify(*this)) {}

}  // namespace Pelmora::Ledger
