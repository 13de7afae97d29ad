#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Ledger/LedgerSnapshot.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Ledger {

// What an entry of the ledger records. The names are those of saves; the numbers are part of an entry's identity.
enum class LedgerOperationKind {
    Credit = 0,
    DebugAdjustment = 1,
    DebugOwnershipSnapshot = 2,
    ShopPurchase = 3,
    TruckUnlock = 4,
    GemToCoinExchange = 5,
    TravelLocationUnlock = 6,
    DebugPlayerParameters = 7,
    AdminAdjustment = 8,
};
constexpr auto EnumMembers(LedgerOperationKind) {
    using enum LedgerOperationKind;
    return std::array{Platform::EnumMember{Credit, "credit"}, Platform::EnumMember{ShopPurchase, "shop-purchase"},
        Platform::EnumMember{TruckUnlock, "truck-unlock"},
        Platform::EnumMember{GemToCoinExchange, "gem-to-coin-exchange"},
        Platform::EnumMember{TravelLocationUnlock, "travel-location-unlock"},
        Platform::EnumMember{AdminAdjustment, "admin-adjustment"},
        Platform::EnumMember{DebugAdjustment, "debug-adjustment"},
        Platform::EnumMember{DebugOwnershipSnapshot, "debug-ownership-snapshot"},
        Platform::EnumMember{DebugPlayerParameters, "debug-player-parameters"}};
}

struct LedgerEntryFields {
    Platform::SharedText OperationId;
    std::int64_t Sequence = 0;  // its place in the ledger, from 1
    LedgerOperationKind Kind = LedgerOperationKind::Credit;
    TruckPurchaseOutcome Outcome = TruckPurchaseOutcome::Applied;
    TruckWalletCurrency Currency = TruckWalletCurrency::Coin;
    std::int64_t Amount = 0;  // what was paid, asked or credited; some kinds keep another number here
    std::int64_t CoinDelta = 0;
    std::int64_t GemDelta = 0;
    Platform::SharedText TruckId = {};
    Platform::SharedText ItemId = {};
    Platform::SharedText CatalogFingerprint = {};  // of the table that priced it
    std::int32_t TruckLevel = 0;          // of purchases
    Platform::SharedText Reason = {};
    Platform::SharedText ExchangePolicyFingerprint = {};
    Platform::SharedText DebugParametersJson = {};  // the whole request of developer parameters or of support

    // Sets the delta of the entry's currency.
    void SetDelta(std::int64_t delta) { (Currency == TruckWalletCurrency::Coin ? CoinDelta : GemDelta) = delta; }
    bool operator==(const LedgerEntryFields&) const = default;
};

// The truck that a credit names. The ramen truck came before there were others: its credits name none.
inline std::string CreditedTruckId(std::string_view truckId) {
    return truckId == "truck0" ? "" : std::string(truckId);
}

// One recorded operation. Name the fields that matter:
//     LedgerEntry({.OperationId = id, .Kind = LedgerOperationKind::Credit, .Amount = 5, .CoinDelta = 5, ...})
struct LedgerEntry : LedgerEntryFields {
    // A hash over the fields, under which other journals of the save refer to the entry.
    Platform::SharedText SourceIdentity;

    explicit LedgerEntry(LedgerEntryFields fields);

    // The truck that the entry is about, also where it is not named.
    std::string_view SourceTruck() const { return TruckId.empty() ? "truck0" : std::string_view(TruckId); }
    bool IsApplied() const { return Outcome == TruckPurchaseOutcome::Applied; }
    // Whether the deltas are the given change of the entry's currency and nothing else.
    bool Moves(std::int64_t delta) const {
        const bool isCoin = Currency == TruckWalletCurrency::Coin;
        return CoinDelta == (isCoin ? delta : 0) && GemDelta == (isCoin ? 0 : delta);
    }
};

}  // namespace Pelmora::Ledger
