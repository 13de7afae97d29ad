/*
 * Runs the setup of a research player as a chain of saved operations. Each ledger change is given
 * the LedgerRevision from the latest snapshot, so wallet is replaced after each one and the
 * changes cannot run side by side. An exception stops the chain, and nothing here undoes the
 * changes made until then.
 */
#include "Pelmora.Research/Player/ResearchPlayerSetup.h"

#include <algorithm>

#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Ledger::TruckWalletCurrency;

Platform::Task<> SetUpPlayerAsync(ResearchPlayerSetup setup, std::shared_ptr<Ledger::EconomyLedger> ledger,
    std::shared_ptr<const TruckProgressPersistenceService> progress, Platform::CancellationToken token) {
    const std::string reason = "isolated-test-grant";
    // These references stay valid across each co_await because setup is taken by value and so
    // lives as long as the coroutine.
    const auto& truckId = setup.Truck.Registration.TruckId;
    const auto& catalog = *setup.Truck.Catalog;

    auto wallet = co_await ledger->LoadAsync(token);
    wallet = (co_await ledger->CreditAsync(
                  "research.coins", wallet.LedgerRevision, TruckWalletCurrency::Coin, 1'000'000, reason, token))
                 .Snapshot;
    wallet = (co_await ledger->CreditAsync(
                  "research.gems", wallet.LedgerRevision, TruckWalletCurrency::Gem, 1'000, reason, token))
                 .Snapshot;
    if (setup.IsUnlocked && !wallet.OwnsTruck(truckId))
        wallet = (co_await ledger->UnlockTruckAsync("research.unlock", wallet.LedgerRevision, truckId, token)).Snapshot;

    // Buy at level 99, where the shop sells every item; set the wanted level afterwards.
    const auto highest = co_await progress->SetDebugLevelAsync("research.level99", 0, 99, token);
    // ItemIds() lists each item after the one that it requires, so the player can buy them in this order.
    for (const auto& itemId : catalog.ItemIds()) {
        // Walking through the catalog instead of PurchasedItemIds makes the order and any
        // duplicates in that list irrelevant.
        if (std::ranges::find(setup.PurchasedItemIds, itemId) == setup.PurchasedItemIds.end()) continue;
        const auto bought = co_await ledger->PurchaseAsync("research.buy." + itemId, wallet.LedgerRevision, truckId,
            itemId, catalog.Fingerprint(), std::nullopt, token);
        if (bought.Outcome != TruckPurchaseOutcome::Applied)
            throw Platform::InvalidOperationException("Research purchase rejected: " + itemId);
        wallet = bought.Snapshot;
    }
    // The revision dates from the change to level 99, so nothing in between may change the
    // progress.
    if (setup.Level != 99)
        co_await progress->SetDebugLevelAsync(
            "research.selected-level", highest.Snapshot.ProgressRevision, setup.Level, token);
}

}  // namespace Pelmora::Research
