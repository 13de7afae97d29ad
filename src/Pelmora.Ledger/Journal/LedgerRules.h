#pragma once

#include "Pelmora.Ledger/Journal/LedgerHistory.h"

namespace Pelmora::Ledger {

// What the ledger believes. The same rules judge a stored entry when a save is loaded and a new one before it is saved,
// so that nothing is written that could not be read again. Whatever breaks a rule is an InvalidDataException.
namespace LedgerRules {

// Whether the entry can have happened after the ones before.
void Check(const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration);
bool ChangesOwnership(const LedgerEntry& entry, const LedgerOwnership& before);
void ApplyOwnershipMutation(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration);

// The catalog that a purchase or a set of items was recorded with.
const LedgerConfiguration::Catalog& CatalogOf(const LedgerEntry& entry, const LedgerConfiguration& configuration);

// One rule for each kind of entry, in the file of the deed that records it. All that players are given is a credit: a
// new gift needs no rule of its own, unless another journal tells of it, too. Then LedgerChecks compares the two.
using KindRule = void(const LedgerEntry& entry, const LedgerHistory& before, const LedgerConfiguration& configuration);
KindRule CheckCredit, CheckShopPurchase, CheckTruckUnlock, CheckTravelLocationUnlock;
KindRule CheckGemToCoinExchange, CheckAdminAdjustment;
KindRule CheckDebugAdjustment, CheckDebugOwnershipSnapshot, CheckDebugPlayerParameters;

// What the entries of development tools leave the player with.
using OwnershipRule = void(
    const LedgerEntry& entry, LedgerOwnership& ownership, const LedgerConfiguration& configuration);
OwnershipRule ApplyDebugOwnershipSnapshot, ApplyDebugPlayerParameters;

}  // namespace LedgerRules

// Why coins were credited. Other parts of the save refer to some of these reasons.
namespace LedgerReasons {

inline constexpr std::string_view Settlement = "run-settlement";
// Of rounds that count for ads, of rounds with a travel context, and of both.
inline constexpr std::string_view AdRound = "run-settlement-interstitial";
inline constexpr std::string_view TravelRound = "run-settlement-travel-v1";
inline constexpr std::string_view TravelAdRound = "run-settlement-ad-travel-v1";
// Of a round's coins that older games and development tools paid once more.
inline constexpr std::string_view RewardedMatch = "rewarded-match";
inline constexpr std::string_view VerifiedAdReward = "verified-post-game-reward";
// Of the first gift, followed by the name of its table.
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
