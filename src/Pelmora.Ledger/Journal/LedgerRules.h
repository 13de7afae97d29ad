#pragma once

#include "Pelmora.Ledger/Journal/LedgerHistory.h"

namespace Pelmora::Ledger {

// The rules for ledger entries. The game checks new entries by the same rules as loaded ones, so that it never writes a
// save that it cannot load.
namespace LedgerRules {

// Throws an InvalidDataException if the entry is not possible after the entries in `before`.
void Check(const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration);
bool ChangesOwnership(const LedgerEntry& entry, const LedgerOwnership& before);
void ApplyOwnershipMutation(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration);

// The shop table that was valid when the entry was recorded.
const LedgerConfiguration::Catalog& CatalogOf(const LedgerEntry& entry, const LedgerConfiguration& configuration);

// Functions that throw if an entry is invalid, one for each kind of entry. The file in Transactions/ that records a
// kind also defines the function for it.
using KindRule = void(const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration);
KindRule CheckCredit, CheckShopPurchase, CheckTruckUnlock, CheckTravelLocationUnlock;
KindRule CheckGemToCoinExchange, CheckAdminAdjustment;
KindRule CheckDebugAdjustment, CheckDebugOwnershipSnapshot, CheckDebugPlayerParameters;

// Functions that change the player's trucks and items as a ledger entry says. Only development tools write such
// entries.
using OwnershipRule = void(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration);
OwnershipRule ApplyDebugOwnershipSnapshot, ApplyDebugPlayerParameters;

}  // namespace LedgerRules

// Values of LedgerEntry::Reason. Saves contain them: never change one.
namespace LedgerReasons {

inline constexpr std::string_view Settlement = "run-settlement";
inline constexpr std::string_view AdRound = "run-settlement-interstitial";  // run that counts for ads
inline constexpr std::string_view TravelRound = "run-settlement-travel-v1";  // run with a travel receipt
inline constexpr std::string_view TravelAdRound = "run-settlement-ad-travel-v1";  // counts for ads, has travel receipt
// A reward that was paid without proof of a watched ad, by an old game version or by development tools.
inline constexpr std::string_view RewardedMatch = "rewarded-match";
inline constexpr std::string_view VerifiedAdReward = "verified-post-game-reward";
// For the coins that a player gets after the first run, LedgerEntry::Reason is this text and then FirstHomeGift::Id.
inline constexpr std::string_view FirstHomeGiftStart = "first-home-gift.claim.";
inline constexpr std::string_view TravelUnlock = "travel.location.unlock";
inline constexpr std::string_view TruckUnlock = "truck-unlock";

constexpr bool IsAdRound(std::string_view reason) {
    return reason == AdRound || reason == TravelAdRound;
}
constexpr bool IsTravelRound(std::string_view reason) {
    return reason == TravelRound || reason == TravelAdRound;
}
constexpr bool IsSettlement(std::string_view reason) {
    return reason == Settlement || IsAdRound(reason) || IsTravelRound(reason);
}

}  // namespace LedgerReasons

}  // namespace Pelmora::Ledger
