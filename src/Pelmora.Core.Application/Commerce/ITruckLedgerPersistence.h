#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Commerce/TruckLedgerSnapshot.h"
#include "Pelmora.Core.Application/Persistence/SaveCommitResult.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"
#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// What came of the request. Refusals are recorded too and cost nothing. The names are those of saves.
enum class TruckPurchaseOutcome {
    NotEvaluated = 0,  // of stale requests; never recorded
    Applied = 1,
    InsufficientFunds = 2,
    LockedByLevel = 3,
    PrerequisiteMissing = 4,
    AlreadyPurchased = 5,
};
constexpr auto EnumMembers(TruckPurchaseOutcome) {
    using enum TruckPurchaseOutcome;
    return std::array{Platform::EnumMember{Applied, "applied"},
        Platform::EnumMember{InsufficientFunds, "insufficient-funds"},
        Platform::EnumMember{LockedByLevel, "locked-by-level"},
        Platform::EnumMember{PrerequisiteMissing, "prerequisite-missing"},
        Platform::EnumMember{AlreadyPurchased, "already-purchased"}};
}

struct TruckPurchaseCommit {
    SaveCommitStatus Status;
    TruckPurchaseOutcome Outcome;
    TruckLedgerSnapshot Snapshot;
};

struct TruckSettlementCommit {
    SaveCommitStatus Status;
    TruckProgressSnapshot Progress;
    TruckLedgerSnapshot Ledger;
};

// A truck's way to the one ledger of the game. Changes carry an id of their own and the revision that they are based
// on; sent again after a failure, an id is never applied twice.
class ITruckLedgerPersistence {
public:
    virtual ~ITruckLedgerPersistence() = default;

    virtual const std::string& TruckId() const = 0;
    virtual Platform::Task<TruckLedgerSnapshot> LoadAsync(Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<TruckPurchaseCommit> PurchaseAsync(std::string operationId, std::int64_t expectedRevision,
        std::string itemId, std::string catalogFingerprint, Platform::CancellationToken token = {}) = 0;
    // A run that took place somewhere is settled under its own id.
    virtual Platform::Task<TruckSettlementCommit> ApplySettlementAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
        std::int64_t totalCoins, std::optional<Domain::TravelRunContext> place = {},
        Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
