#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::TravelRunContext;
using Platform::CancellationToken;
using Platform::Task;

namespace {

// The day that an operation counts for; none without trusted days.
Task<std::optional<DailyRewardSourceContext>> DayOf(
    std::optional<DailyRewardSourceCapture> days, std::string operationId, CancellationToken token) {
    if (!days) co_return std::nullopt;
    co_return co_await days->GetContextAsync(std::move(operationId), std::move(token));
}

}  // namespace

TruckLedgerAdapter::TruckLedgerAdapter(
    std::shared_ptr<EconomyLedger> ledger, std::string truckId, std::shared_ptr<IDailyRewardDaySource> days)
    : ledger(std::move(ledger)), truckId(std::move(truckId)) {
    if (days) this->days.emplace(std::move(days));
}

void TruckLedgerAdapter::SetTravelRunContext(const TravelRunContext& run) {
    if (run.TruckId != truckId) throw Platform::ArgumentException("A matching truck Travel run is required.", "source");
    const auto [known, isNew] = travelRuns.emplace(run.RunId, run);
    if (!isNew && !known->second.Matches(run))
        throw Platform::InvalidOperationException("A settlement identity cannot change its Travel payload.");
}

Task<TruckLedgerSnapshot> TruckLedgerAdapter::LoadAsync(CancellationToken token) {
    const auto id = truckId;
    const auto all = co_await ledger->LoadAsync(std::move(token));
    co_return all.ForTruck(id);
}

Task<TruckPurchaseCommit> TruckLedgerAdapter::PurchaseAsync(std::string operationId, std::int64_t expectedRevision,
    std::string itemId, std::string catalogFingerprint, CancellationToken token) {
    const auto shared = ledger;
    const auto id = truckId;
    const auto day = co_await DayOf(days, operationId, token);
    const auto commit =
        co_await shared->PurchaseAsync(operationId, expectedRevision, id, itemId, catalogFingerprint, day, token);
    co_return TruckPurchaseCommit{commit.Status, commit.Outcome, commit.Snapshot.ForTruck(id)};
}

Task<TruckSettlementCommit> TruckLedgerAdapter::ApplySettlementAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
    std::int64_t totalCoins, CancellationToken token) {
    std::optional<TravelRunContext> place;
    if (const auto run = travelRuns.find(operationId); run != travelRuns.end()) place = run->second;
    else if (!travelRuns.empty())
        throw Platform::InvalidOperationException("Capture this run's Travel context before settlement.");
    const auto shared = ledger;
    const auto id = truckId;
    const auto day = co_await DayOf(days, operationId, token);
    const auto commit = co_await shared->ApplySettlementAsync(
        operationId, expectedProgressRevision, expectedLedgerRevision, id, stars, totalCoins, day, place, token);
    co_return TruckSettlementCommit{commit.Status, commit.Progress, commit.Ledger.ForTruck(id)};
}

Task<TruckCreditCommit> TruckLedgerAdapter::CreditRewardAsync(
    std::string operationId, std::int64_t expectedRevision, std::int64_t amount, CancellationToken token) {
    const auto id = truckId;
    const auto commit =
        co_await ledger->CreditRewardAsync(std::move(operationId), expectedRevision, id, amount, std::move(token));
    co_return TruckCreditCommit{commit.Status, commit.Snapshot.ForTruck(id)};
}

}  // namespace Pelmora::Ledger
