#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Ledger {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::Task;

namespace {

TruckLedgerSnapshot Project(const LedgerSnapshot& all, const std::string& truckId) {
    return {truckId, all.LedgerRevision, all.CoinBalance, all.GemBalance, all.PurchasedItemIdsForTruck(truckId),
        all.OwnedTruckIds, all.SaveGameRevision};
}

// The ledger's answer in the words of one truck.
Task<TruckPurchaseCommit> Translate(
    Task<LedgerCommitResult> answer, std::string truckId) {
    const auto commit = co_await answer;
    co_return TruckPurchaseCommit{commit.Status, commit.Outcome, Project(commit.Snapshot, truckId)};
}

}  // namespace

void TruckLedgerAdapter::SetTravelRunContext(const Core::Domain::TravelRunContext& run) {
    if (run.TruckId != truckId) throw Platform::ArgumentException("A matching truck Travel run is required.", "source");
    const auto [known, isNew] = travelRuns.emplace(run.RunId, run);
    if (!isNew && !known->second.Matches(run))
        throw Platform::InvalidOperationException("A settlement identity cannot change its Travel payload.");
}

Task<TruckLedgerSnapshot> TruckLedgerAdapter::LoadAsync(CancellationToken token) {
    const auto id = truckId;
    const auto all = co_await ledger->LoadAsync(std::move(token));
    co_return Project(all, id);
}

Task<TruckPurchaseCommit> TruckLedgerAdapter::PurchaseAsync(std::string operationId, std::int64_t expectedRevision,
    std::string itemId, std::string catalogFingerprint, CancellationToken token) {
    return Translate(ledger->PurchaseForTruckAsync(std::move(operationId), expectedRevision, truckId, std::move(itemId),
        std::move(catalogFingerprint), std::move(token)), truckId);
}

Task<TruckSettlementCommit> TruckLedgerAdapter::ApplySettlementAsync(std::string operationId,
    std::int64_t expectedProgressRevision, std::int64_t expectedLedgerRevision, std::int32_t stars,
    std::int64_t totalCoins, CancellationToken token) {
    const auto id = truckId;
    std::optional<Core::Domain::TravelRunContext> place;
    if (const auto run = travelRuns.find(operationId); run != travelRuns.end()) place = run->second;
    else if (!travelRuns.empty())
        throw Platform::InvalidOperationException("Capture this run's Travel context before settlement.");
    const auto commit = co_await (id == "truck0"
            ? ledger->ApplySettlementWithDailySourceAsync(std::move(operationId), expectedProgressRevision,
                  expectedLedgerRevision, stars, totalCoins, {}, std::move(token), std::move(place))
            : ledger->ApplySettlementForTruckWithDailySourceAsync(std::move(operationId), id, expectedProgressRevision,
                  expectedLedgerRevision, stars, totalCoins, {}, std::move(token), std::move(place)));
    co_return TruckSettlementCommit{commit.Status, commit.Progress, Project(commit.Ledger, id)};
}

Task<TruckCreditCommit> TruckLedgerAdapter::CreditRewardAsync(
    std::string operationId, std::int64_t expectedRevision, std::int64_t amount, CancellationToken token) {
    const auto commit = co_await Translate(
        ledger->CreditRewardForTruckAsync(std::move(operationId), expectedRevision, truckId, amount, std::move(token)),
        truckId);
    co_return TruckCreditCommit{commit.Status, commit.Snapshot};
}

}  // namespace Pelmora::Ledger
