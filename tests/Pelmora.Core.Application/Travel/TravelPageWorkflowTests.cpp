/*
 * Drives a TravelPageWorkflow through its phases against a ledger whose answers the test controls.
 * The page must be opened before it can send an unlock or a visit, and the phase after each answer
 * decides what is allowed next. If an answer is lost, the page waits in ResultUnknown until
 * RetryAsync has sent the same request again. The tests share the Ledger with the workflow and
 * change its fields between awaited calls, so the order of the steps matters.
 */
#include <functional>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Travel/TravelPageWorkflow.h"
#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Core::Application {
namespace {

using Platform::InvalidOperationException;
using Platform::IOException;
using Platform::Task;
using Platform::MainQueue::Await;
using enum TravelPagePhase;

// A ledger that answers as the test has set it, and records all requests.
struct Ledger final : ITravelLedger {
    // While this is false, unlocks and visits fail as well as loads, because Answer loads a
    // snapshot for its result.
    bool Works = true;
    // The travel revision placed in each snapshot. The workflow sends it back with its next
    // request, where it is the first number of the recorded text.
    std::int64_t Revision = 4;
    TravelCommitStatus Status = TravelCommitStatus::Applied;
    // Both lists grow together, so Ids[i] belongs to Requests[i].
    std::vector<std::string> Requests, Ids;

    Task<TravelLedgerSnapshot> LoadTravelAsync(Platform::CancellationToken) override {
        if (!Works) throw IOException("away");
        co_return TravelLedgerSnapshot{Domain::TravelTransitionRules::Start(Domain::TravelCatalog::Newest(), true),
            Revision, WalletSnapshot(9, 0, 0, 0)};
    }
    Task<TravelLedgerResult> UnlockTravelLocationAsync(std::string operationId, std::int64_t travelRevision,
        std::int64_t ledgerRevision, std::int32_t location, std::string truckId, Platform::CancellationToken) override {
        // An unlock is recorded as travel revision, ledger revision, location and truck. "4/9
        // unlock 0truck0" is location 0 for truck0.
        return Answer(operationId,
            std::to_string(travelRevision) + "/" + std::to_string(ledgerRevision) + " unlock " +
                std::to_string(location) + truckId);
    }
    Task<TravelLedgerResult> VisitTravelLocationAsync(std::string operationId, std::int64_t travelRevision,
        std::string truckId, std::int32_t location, Platform::CancellationToken) override {
        return Answer(operationId, std::to_string(travelRevision) + " visit " + std::to_string(location) + truckId);
    }
    Task<Domain::TravelRunContext> CaptureTravelRunAsync(
        std::string, std::string, Platform::CancellationToken) override {
        // This is not a coroutine, so the exception leaves the call itself and not an awaited
        // task.
        throw Platform::NotSupportedException("no runs here");
    }

private:
    Task<TravelLedgerResult> Answer(std::string operationId, std::string request) {
        // The request is recorded before the load that may throw. This imitates a request that
        // arrived while its answer was lost.
        Requests.push_back(request);
        Ids.push_back(operationId);
        EXPECT_TRUE(operationId.starts_with("player.travel."));
        co_return TravelLedgerResult{Status, TravelCommitOutcome::Applied, co_await LoadTravelAsync({}), operationId};
    }
};

TEST(TravelPageWorkflowTests, RetrySendsTheSameUnlockAgain) {
    const auto ledger = std::make_shared<Ledger>();
    const auto travel = std::make_shared<TravelPageWorkflow>(ledger);
    EXPECT_THROW(Await(travel->UnlockAsync(0, "truck0", 9)), InvalidOperationException);
    Await(travel->OpenAsync());
    // Location 7 is not in the catalog, so the workflow refuses it without asking the ledger. The
    // two requests counted below confirm that.
    EXPECT_THROW(Await(travel->UnlockAsync(7, "truck0", 9)), Platform::KeyNotFoundException);

    ledger->Works = false;
    EXPECT_THROW(Await(travel->UnlockAsync(0, "truck0", 9)), IOException);
    // The page cannot know whether the unlock was carried out. Closing it or sending something
    // else now would lose track of that request.
    EXPECT_EQ(travel->Phase(), ResultUnknown);
    EXPECT_FALSE(travel->TryClose());
    EXPECT_THROW(Await(travel->VisitAsync("truck0", 1)), InvalidOperationException);
    ledger->Works = true;
    // The ledger has moved on in the meantime, so the repeated request is out of date when it
    // arrives.
    ledger->Revision = 5;
    ledger->Status = TravelCommitStatus::StaleExpectedRevision;
    Await(travel->RetryAsync());
    // The retry still sends revision 4, which was seen when the page was opened, and not the
    // present 5. The 9 is the ledger revision passed to UnlockAsync.
    EXPECT_EQ(ledger->Requests, (std::vector<std::string>{"4/9 unlock 0truck0", "4/9 unlock 0truck0"}));
    // The same ID lets a ledger recognise the repetition instead of carrying out the unlock twice.
    EXPECT_EQ(ledger->Ids[0], ledger->Ids[1]);

    EXPECT_EQ(travel->Phase(), Ready) << "the player may ask anew, with what is known now";
    Await(travel->VisitAsync("truck0", 1));
    // Revision 5 came with the snapshot in the answer to the retry; the page was not opened again.
    EXPECT_EQ(ledger->Requests.back(), "5 visit 1truck0");
    EXPECT_NE(ledger->Ids.back(), ledger->Ids.front());
    EXPECT_THROW(Await(travel->RetryAsync()), InvalidOperationException);
    EXPECT_TRUE(travel->TryClose());
}

TEST(TravelPageWorkflowTests, OnlyAnUnlockWorksWithoutAVisitingTruck) {
    const auto ledger = std::make_shared<Ledger>();
    const auto travel = std::make_shared<TravelPageWorkflow>(ledger);
    Await(travel->OpenAsync());
    // Returns the parameter and message of a refusal, or an empty text. It takes a function rather
    // than a task so that an exception thrown by the call itself is caught too.
    const auto refusal = [](const std::function<Task<>()>& send) -> std::string {
        try {
            Await(send());
        } catch (const Platform::ArgumentException& failure) {
            return failure.Parameter() + ": " + failure.what();
        }
        return "";
    };
    EXPECT_EQ(refusal([&] { return travel->UnlockAsync(0, "Truck 0", 9); }), "truckId: A valid truck ID is required.");
    EXPECT_EQ(refusal([&] { return travel->VisitAsync("", 0); }), "truckId: A valid truck ID is required.");
    // An unlock may leave the truck empty, whereas the visit above needs one. Neither refused call
    // reached the ledger, so this is the single recorded request.
    Await(travel->UnlockAsync(0, "", 9));
    EXPECT_EQ(ledger->Requests, std::vector<std::string>{"4/9 unlock 0"});
}

TEST(TravelPageWorkflowTests, PageCanBeClosedAndReopenedAfterAFailure) {
    const auto ledger = std::make_shared<Ledger>();
    const auto travel = std::make_shared<TravelPageWorkflow>(ledger);
    ledger->Works = false;
    EXPECT_THROW(Await(travel->OpenAsync()), IOException);
    EXPECT_EQ(travel->Phase(), Unavailable);
    EXPECT_TRUE(travel->TryClose());

    ledger->Works = true;
    ledger->Status = TravelCommitStatus::Conflict;
    Await(travel->OpenAsync());
    EXPECT_THROW(Await(travel->OpenAsync()), InvalidOperationException);
    // A conflict does not throw, but it makes the page Unavailable. A stale revision, in contrast,
    // returns it to Ready.
    Await(travel->VisitAsync("truck0", 0));
    EXPECT_EQ(travel->Phase(), Unavailable);
    EXPECT_TRUE(travel->TryClose());
}

}  // namespace
}  // namespace Pelmora::Core::Application
