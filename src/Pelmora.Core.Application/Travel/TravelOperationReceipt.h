#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "Platform.Base/EnumNames.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Application {

// Saves contain the numbers of these two enums, so they must never change.
enum class TravelOperationKind { UnlockLocation, Visit, RoundCompleted, DebugOwnershipSnapshot, UnlockAndVisit };
enum class TravelCommitOutcome {
    Applied,
    AlreadyUnlocked,
    AlreadyHere,
    InsufficientFunds,
    PrerequisiteMissing,
    LocationLocked,
};

constexpr auto EnumMembers(TravelOperationKind) {
    using enum TravelOperationKind;
    return std::array{Platform::EnumMember{UnlockLocation, "UnlockLocation"}, Platform::EnumMember{Visit, "Visit"},
        Platform::EnumMember{RoundCompleted, "RoundCompleted"},
        Platform::EnumMember{DebugOwnershipSnapshot, "DebugOwnershipSnapshot"},
        Platform::EnumMember{UnlockAndVisit, "UnlockAndVisit"}};
}

constexpr auto EnumMembers(TravelCommitOutcome) {
    using enum TravelCommitOutcome;
    return std::array{Platform::EnumMember{Applied, "Applied"},
        Platform::EnumMember{AlreadyUnlocked, "AlreadyUnlocked"}, Platform::EnumMember{AlreadyHere, "AlreadyHere"},
        Platform::EnumMember{InsufficientFunds, "InsufficientFunds"},
        Platform::EnumMember{PrerequisiteMissing, "PrerequisiteMissing"},
        Platform::EnumMember{LocationLocked, "LocationLocked"}};
}

struct TravelOperationFields {
    Platform::SharedText OperationId;
    TravelOperationKind Kind;
    Platform::SharedText TruckId = {};  // empty if no truck is involved
    std::optional<std::int32_t> LocationIndex = std::nullopt;
    std::int64_t PriorVisitDays = 0;  // days at the location before the completed run; each run counts as one day
    std::int64_t ResultVisitDays = 0;
    TravelCommitOutcome Outcome = TravelCommitOutcome::Applied;
    // Number and hash of the ledger entry with the same operation id, such as a payment; 0 and empty if there is none.
    std::int64_t SourceSequence = 0;
    Platform::SharedText SourceIdentity = {};
    std::int64_t ObservedLedgerRevision = 0;
    std::int32_t SettlementStars = -1;  // stars of a completed run, 0 to 3; otherwise -1
    // The unlocked locations, if a development tool has changed them: bit 2 is 1 if location 2 is unlocked.
    std::optional<std::int32_t> UnlockedLocationsMask = std::nullopt;
};

// One entry of the travel journal in the save. Name only the fields that matter:
//     TravelOperationReceipt({.OperationId = id, .Kind = TravelOperationKind::Visit, .TruckId = "truck0", ...})
struct TravelOperationReceipt : TravelOperationFields {
    explicit TravelOperationReceipt(TravelOperationFields fields);
};

}  // namespace Pelmora::Core::Application
