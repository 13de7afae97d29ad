/*
 * Calls for one truck are passed to the shared ledger with the truck's id added, and the answers
 * are reduced to that truck with ForTruck. Purchases and settlements first wait for the day of the
 * operation and then hand it to the ledger together with the request.
 */
#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::Task;

// Inside the parentheses of the initializers, the names mean the parameters and not the members. A
// null `days` leaves the member null, and DayOfAsync then answers with no day.
TruckLedgerAdapter::TruckLedgerAdapter(
    std::shared_ptr<EconomyLedger> ledger, std::string truckId, std::shared_ptr<IDailyRewardDaySource> days)
    : ledger(std::move(ledger)), truckId(std::move(truckId)),
      days(days ? std::make_shared<DailyRewardSourceCapture>(std::move(days)) : nullptr) {}

Task<std::optional<DailyRewardSourceContext>> TruckLedgerAdapter::DayOfAsync(
    std::string operationId, CancellationToken token) {
    if (!days) co_return std::nullopt;
    co_return co_await days->GetContextAsync(std::move(operationId), std::move(token));
}

Task<TruckLedgerSnapshot> TruckLedgerAdapter::LoadAsync(CancellationToken token) {
    const auto all = co_await ledger->LoadAsync(std::move(token));
    co_return all.ForTruck(truckId);
}

Task<TruckPurchaseCommit> TruckLedgerAdapter::PurchaseAsync(std::string operationId, std::int64_t expectedRevision,
    std::string itemId, std::string catalogFingerprint, CancellationToken token) {
    // The day is requested with the id that the purchase also uses. The id is needed again below,
    // so it is copied here and not moved.
    const auto day = co_await DayOfAsync(operationId, token);
    const auto commit =
        co_await ledger->PurchaseAsync(operationId, expectedRevision, truckId, itemId, catalogFingerprint, day, token);
    co_return TruckPurchaseCommit{commit.Status, commit.Outcome, commit.Snapshot.ForTruck(truckId)};
}

Task<TruckSettlementCommit> TruckLedgerAdapter::ApplySettlementAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
    std::int64_t totalCoins, std::optional<Core::Domain::TravelRunContext> travel, CancellationToken token) {
    const auto day = co_await DayOfAsync(operationId, token);
    const auto commit = co_await ledger->ApplySettlementAsync(
        operationId, expectedProgressRevision, expectedLedgerRevision, truckId, stars, totalCoins, day, travel, token);
    co_return TruckSettlementCommit{commit.Status, commit.Progress, commit.Ledger.ForTruck(truckId)};
}

}  // namespace Pelmora::Ledger
