#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"
#include "Pelmora.Ledger/EconomyLedger.h"

namespace Pelmora::Ledger {

// Gives the shop and the runs of one truck access to the ledger that all trucks share.
class TruckLedgerAdapter final :
    public std::enable_shared_from_this<TruckLedgerAdapter>,
    public Core::Application::ITruckLedgerPersistence {
public:
    // `days` returns the server's date. If null, this truck's runs and purchases never count for the daily tasks.
    TruckLedgerAdapter(std::shared_ptr<EconomyLedger> ledger, std::string truckId,
        std::shared_ptr<Core::Application::IDailyRewardDaySource> days = nullptr);

    const std::string& TruckId() const override { return truckId; }

    Platform::Task<Core::Application::TruckLedgerSnapshot> LoadAsync(Platform::CancellationToken token = {}) override;
    Platform::Task<Core::Application::TruckPurchaseCommit> PurchaseAsync(std::string operationId,
        std::int64_t expectedRevision, std::string itemId, std::string catalogFingerprint,
        Platform::CancellationToken token = {}) override;
    Platform::Task<Core::Application::TruckSettlementCommit> ApplySettlementAsync(std::string operationId,
        std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
        std::int64_t totalCoins, std::optional<Core::Domain::TravelRunContext> travel = {},
        Platform::CancellationToken token = {}) override;

private:
    // Returns the day for which an operation counts in the daily tasks; none if the server's date is unknown.
    Platform::Task<std::optional<Core::Application::DailyRewardSourceContext>> DayOfAsync(
        std::string operationId, Platform::CancellationToken token);

    const std::shared_ptr<EconomyLedger> ledger;
    const std::string truckId;
    // Knows on which day each run or purchase counts for the daily tasks. Null if nothing counts for them.
    const std::shared_ptr<Core::Application::DailyRewardSourceCapture> days;
};

}  // namespace Pelmora::Ledger
