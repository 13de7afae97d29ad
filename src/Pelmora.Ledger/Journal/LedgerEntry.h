#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "Pelmora.Ledger/LedgerSnapshot.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Ledger {

// The kinds of ledger entries. Never change a name or a number: old saves depend on them.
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
    std::int64_t Sequence = 0;  // position of the entry in the ledger, from 1
    LedgerOperationKind Kind = LedgerOperationKind::Credit;
    TruckPurchaseOutcome Outcome = TruckPurchaseOutcome::Applied;
    TruckWalletCurrency Currency = TruckWalletCurrency::Coin;
    // The price or reward. If Kind is DebugOwnershipSnapshot or DebugPlayerParameters: a mask with one bit for each
    // item or truck that the player owns.
    std::int64_t Amount = 0;
    std::int64_t CoinDelta = 0;
    std::int64_t GemDelta = 0;
    Platform::SharedText TruckId = {};
    Platform::SharedText ItemId = {};
    Platform::SharedText CatalogFingerprint = {};  // hash of the price table, or of DebugParametersJson if that is set
    std::int32_t TruckLevel = 0;  // level of the truck at a purchase; otherwise 0
    Platform::SharedText Reason = {};
    Platform::SharedText ExchangePolicyFingerprint = {};
    Platform::SharedText DebugParametersJson = {};  // the values that a development tool or player support has set

    void SetDelta(std::int64_t delta) { (Currency == TruckWalletCurrency::Coin ? CoinDelta : GemDelta) = delta; }
    bool operator==(const LedgerEntryFields&) const = default;
};

// Returns the truck id to store in a credit: empty for the ramen truck, as in old saves.
inline std::string TruckIdInCredit(std::string_view truckId) {
    return truckId == "truck0" ? "" : std::string(truckId);
}

// One recorded operation. Fields that are not listed keep their default:
//     LedgerEntry({.OperationId = id, .Kind = LedgerOperationKind::Credit, .Amount = 5, .CoinDelta = 5, ...})
struct LedgerEntry : LedgerEntryFields {
    // A hash of the entry's fields. Other journals in the save use it to refer to exactly this entry.
    Platform::SharedText SourceIdentity;

    explicit LedgerEntry(LedgerEntryFields fields);

    // The truck that the entry belongs to. An entry without a truck id belongs to the ramen truck.
    std::string_view SourceTruck() const { return TruckId.empty() ? "truck0" : std::string_view(TruckId); }
    bool IsApplied() const { return Outcome == TruckPurchaseOutcome::Applied; }
    // Whether the entry adds `delta` to the balance of its currency, and nothing to the other balance.
    bool ChangesBalanceBy(std::int64_t delta) const {
        const bool isCoin = Currency == TruckWalletCurrency::Coin;
        return CoinDelta == (isCoin ? delta : 0) && GemDelta == (isCoin ? 0 : delta);
    }
};

}  // namespace Pelmora::Ledger
