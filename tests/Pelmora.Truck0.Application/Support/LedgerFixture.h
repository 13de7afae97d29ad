/*
 * Gives ledger tests a fresh save in memory and a ledger service that writes to it. Tests act
 * through `Ledger` and look at the stored text through `Text`. `Open` can put a further service
 * over the same store, for example to see what a restart would load.
 */
#pragma once

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopLedgerPersistenceService.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Truck0::Application {

using Platform::MainQueue::Await;

// A player's save in memory with the ledger over it.
struct LedgerFixture : testing::Test {
    using Status = Truck0ShopLedgerCommitStatus;
    using Outcome = Truck0ShopLedgerOutcome;
    using Settled = Truck0SettlementLedgerCommitStatus;

    static constexpr std::string_view InstallId = "local-1";
    const std::string Fingerprint{Truck0ShopCatalog::GeneratedCatalogFingerprint};

    // Must stay above Ledger: members are initialized in the order of their declaration, and
    // Ledger is opened over this store.
    std::shared_ptr<Core::Application::MemorySaveStore> Store = std::make_shared<Core::Application::MemorySaveStore>();
    Truck0ShopLedgerPersistenceService Ledger = Open(Store);

    static LedgerOptions Options() {
        return {.PurchaseCatalogs = {Truck0ShopCatalog::CreateV1()}, .RecordApprovedInterstitialRounds = true};
    }
    static Truck0ShopLedgerPersistenceService Open(
        std::shared_ptr<Core::Application::IAtomicSaveStore> store, LedgerOptions options = Options()) {
        return {SaveGameRepositoryOf(std::move(store)), std::string(InstallId), std::move(options)};
    }
    static std::shared_ptr<Core::Application::SaveGameRepository> SaveGameRepositoryOf(
        std::shared_ptr<Core::Application::IAtomicSaveStore> store) {
        return std::make_shared<Core::Application::SaveGameRepository>(std::move(store));
    }
    // The result is dereferenced without a check, so a primary save must exist before this is
    // called.
    std::string Text() { return *Await(Store->ReadPrimaryAsync({})); }

    Truck0ShopLedgerSnapshot Load() { return Await(Ledger.LoadAsync()); }
    // Gives the player coins or gems.
    void Give(std::int64_t amount, Truck0ShopCurrency currency = Truck0ShopCurrency::Coin) {
        // The loaded revision goes into both the gift's ID and the credit call, so gifts at
        // different revisions have different IDs.
        const auto revision = Load().LedgerRevision;
        Await(Ledger.CreditAsync("gift." + std::to_string(revision), revision, currency, amount, "test-gift"));
    }
};

}  // namespace Pelmora::Truck0::Application
