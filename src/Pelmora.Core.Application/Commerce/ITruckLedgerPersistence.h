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

// The outcome of a purchase. Refused purchases are recorded, too. Never change the names below: saves contain them.
enum class TruckPurchaseOutcome {
    NotEvaluated = 0,  // the request was based on an old save; nothing is recorded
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

// The ledger's functions for one truck. After a failure, the caller can send a change again with the same operation id:
// it is applied only once.
class ITruckLedgerPersistence {
public:
    virtual ~ITruckLedgerPersistence() = default;

    virtual const std::string& TruckId() const = 0;
    virtual Platform::Task<TruckLedgerSnapshot> LoadAsync(Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<TruckPurchaseCommit> PurchaseAsync(std::string operationId, std::int64_t expectedRevision,
        std::string itemId, std::string catalogFingerprint, Platform::CancellationToken token = {}) = 0;
    // Records a finished run. If `travel` is given, the operation id must be the run's id.
    virtual Platform::Task<TruckSettlementCommit> ApplySettlementAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
        std::int64_t totalCoins, std::optional<Domain::TravelRunContext> travel = {},
        Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
