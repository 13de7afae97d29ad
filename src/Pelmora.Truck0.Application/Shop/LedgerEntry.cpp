/*
 * Gives a ledger entry an identity made from its own contents: its fields are written as canonical
 * JSON and hashed with SHA-256. Entries with equal fields therefore get equal identities.
 */
#include "Pelmora.Truck0.Application/Shop/LedgerEntry.h"

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Truck0::Application {

namespace {

// Renaming a key, or adding or dropping one, changes the identity of existing entries.
std::string Identify(const LedgerEntryFields& entry) {
    using Core::Application::JsonValue;
    // Enums go in as numbers, so their values must stay as they are.
    const auto number = [](auto member) { return static_cast<std::int32_t>(member); };
    return Platform::Sha256Hex(Core::Application::CanonicalJson::Serialize(JsonValue::Object({
        {"amount", entry.Amount},
        {"catalog", entry.CatalogFingerprint},
        {"coinDelta", entry.CoinDelta},
        {"currency", number(entry.Currency)},
        {"exchangePolicy", entry.ExchangePolicyFingerprint},
        {"gemDelta", entry.GemDelta},
        {"id", entry.OperationId},
        {"itemId", entry.ItemId},
        {"kind", number(entry.Kind)},
        {"outcome", number(entry.Outcome)},
        {"reason", entry.Reason},
        {"sequence", entry.Sequence},
        {"truckId", entry.TruckId},
        {"truckLevel", entry.TruckLevel},
    })));
}

}  // namespace

// The base is initialised first, so Identify reads the fields after they have been moved in.
LedgerEntry::LedgerEntry(LedgerEntryFields fields) : LedgerEntryFields(std::move(fields)), SourceIdentity(Identify(*this)) {}

}  // namespace Pelmora::Truck0::Application
