/*
 * Writes what happens in a run to the standard output. Follow() prints the events that the run has
 * gained since the last call. PrintAnswers() wraps a ledger in a PrintingLedger, which passes each
 * call on, waits for the answer, prints it and returns it to the caller.
 */
#include "Pelmora.Gallery/RunConsole.h"

#include <iostream>

namespace Pelmora::Gallery {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::Task;

namespace {

// Any status other than the first two is printed as "outdated".
std::string_view NameOf(SaveCommitStatus status) {
    using enum SaveCommitStatus;
    return status == Applied ? "applied" : status == AlreadyApplied ? "applied before" : "outdated";
}

// Stands in for the wrapped ledger. It passes arguments and answers on as they are, with one
// exception: the stars of a settlement.
class PrintingLedger final : public std::enable_shared_from_this<PrintingLedger>, public ITruckLedgerPersistence {
public:
    PrintingLedger(std::shared_ptr<ITruckLedgerPersistence> ledger, std::function<bool()> hasNextLevel)
        : ledger(std::move(ledger)), hasNextLevel(std::move(hasNextLevel)) {}

    const std::string& TruckId() const override { return ledger->TruckId(); }
    // There is nothing to print here, so the task of the wrapped ledger is returned without
    // waiting for it.
    Task<TruckLedgerSnapshot> LoadAsync(CancellationToken token) override {
        return ledger->LoadAsync(std::move(token));
    }

    Task<TruckPurchaseCommit> PurchaseAsync(std::string operationId, std::int64_t expectedRevision, std::string itemId,
        std::string catalogFingerprint, CancellationToken token) override {
        // `itemId` is copied, not moved, because the output below still needs it. The parameters
        // are values, so they outlive the wait.
        auto answer = co_await ledger->PurchaseAsync(
            operationId, expectedRevision, itemId, std::move(catalogFingerprint), std::move(token));
        std::cout << "purchase of " << itemId << ": " << Platform::EnumName(answer.Outcome) << ", "
                  << answer.Snapshot.CoinBalance << " coins left\n";
        co_return answer;
    }
    Task<TruckSettlementCommit> ApplySettlementAsync(std::string operationId, std::int64_t expectedProgressRevision,
        std::int64_t expectedLedgerRevision, std::int32_t stars, std::int64_t totalCoins,
        std::optional<Core::Domain::TravelRunContext> travel, CancellationToken token) override {
        // If there is no next level, saves 0 stars: the player then stays at this level.
        const auto savedStars = hasNextLevel() ? stars : 0;
        auto answer = co_await ledger->ApplySettlementAsync(operationId, expectedProgressRevision,
            expectedLedgerRevision, savedStars, totalCoins, std::move(travel), std::move(token));
        // Prints the stars that were earned, not those that were saved. After a run with 3 stars
        // and no next level, the ledger receives 0, but the line says 3.
        std::cout << "settlement of " << stars << " stars and " << totalCoins << " coins: " << NameOf(answer.Status)
                  << ", now at level " << answer.Progress.State.TruckLevel << " with " << answer.Ledger.CoinBalance
                  << " coins\n";
        co_return answer;
    }

private:
    const std::shared_ptr<ITruckLedgerPersistence> ledger;
    const std::function<bool()> hasNextLevel;
};

}  // namespace

void RunConsole::Follow() {
    // Nothing is printed until Begin() has set a run.
    if (!run) return;
    const auto& events = run->Session().Events();
    // `printed` is also the index of the next event. If it is 3 and the run has 5 events, this
    // prints those at 3 and 4 and leaves it at 5, ready for the next call.
    for (; printed < events.size(); ++printed) {
        const auto& event = events[printed];
        std::cout << event.OccurredAt.Milliseconds << " ms  " << event.Kind << ' ' << event.SubjectId << ' '
                  << event.Data << '\n';
    }
    // The ledger's lines go to the same stream without a flush, so this call also brings them out.
    std::cout << std::flush;
}

std::shared_ptr<ITruckLedgerPersistence> PrintAnswers(
    std::shared_ptr<ITruckLedgerPersistence> ledger, std::function<bool()> hasNextLevel) {
    return std::make_shared<PrintingLedger>(std::move(ledger), std::move(hasNextLevel));
}

}  // namespace Pelmora::Gallery
