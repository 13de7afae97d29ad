#pragma once

#include <functional>
#include <span>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Truck0.Application/Truck0ContentDescriptor.h"
#include "Pelmora.Truck1.Application/Truck1ContentDescriptor.h"
#include "Pelmora.Truck2.Application/Truck2ContentDescriptor.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Ledger {

using Platform::MainQueue::Await;

// Replaces the server as the source of the date. Returns Today, and throws if Today is none.
struct Calendar final : Core::Application::IDailyRewardDaySource {
    std::optional<Core::Application::DailyRewardDaySnapshot> Today;

    Platform::Task<Core::Application::DailyRewardDaySnapshot> GetSnapshotAsync(Platform::CancellationToken) override {
        if (!Today) throw Platform::TimeoutException("The day did not answer.");
        co_return *Today;
    }
};

// A player's save in memory, and a ledger for it with the first three trucks.
struct LedgerFixture : testing::Test {
    using Status = SaveCommitStatus;
    using Outcome = TruckPurchaseOutcome;
    using Store = Core::Application::MemorySaveStore;

    const std::string InstallId = "local-1";
    const std::string Fingerprint = Options().Trucks[0].Catalog->Fingerprint();

    std::shared_ptr<Store> Save = std::make_shared<Store>();
    EconomyLedger Ledger = Open(Save);

    // Early prices and rewards of the game. The numbers in the tests depend on them.
    static LedgerOptions Options() {
        return {
            .Trucks = {Early(Truck0::Application::Truck0ContentDescriptor::Create(), 0, 3),
                Early(Truck1::Application::Truck1ContentDescriptor::Create(), 2, 2),
                Early(Truck2::Application::Truck2ContentDescriptor::Create(), 1, 2)},
            .ExchangePolicies = {ExchangePolicy(20), ExchangePolicy(50)},
            .Locations = {*Core::Domain::TravelCatalog::Tables()[0]},
            .DailyTasks = {*Core::Domain::DailyRewardTasks::Tables()[0]},
            .FirstGifts = {*Core::Domain::FirstHomeGift::Tables()[0]},
            .AdPolicies = {*Core::Domain::InterstitialPolicyConfiguration::Tables()[0]},
            .AdRewards = {*Core::Domain::PostGameRewardPolicy::Tables()[0],
                *Core::Domain::PostGameRewardPolicy::Tables()[1]},
            .RecordApprovedInterstitialRounds = true,
        };
    }
    // Returns the truck as in an earlier version of the game, with only its first prices and shop tables.
    static Core::Application::TruckContent Early(
        Core::Application::TruckContent truck, std::size_t prices, std::ptrdiff_t tables) {
        truck.Registration.UnlockPrices.resize(prices);
        const auto first = truck.ShopTables.begin();
        return {truck.Registration,
            Core::Domain::TablesOf<Core::Application::ITruckShopPurchaseCatalog>({first, first + tables})};
    }
    static Core::Application::GemToCoinExchangePolicy ExchangePolicy(std::int64_t coinsPerGem) {
        return {"test", coinsPerGem, std::string(64, 'a')};
    }
    // A trusted day, as the server returns it.
    static Core::Application::DailyRewardDaySnapshot Day(
        std::string key = "2026-03-01", std::string timeZone = "Europe/Berlin") {
        return {Core::Application::TrustedTimeState::Fresh,
            Core::Domain::DailyRewardDay(std::move(key), std::move(timeZone)), "test"};
    }
    // Opens another ledger for a save. All ledgers of one store share their cache.
    EconomyLedger Open(std::shared_ptr<Store> store, LedgerOptions options = Options()) const {
        return {
            std::make_shared<Core::Application::SaveGameRepository>(std::move(store)), InstallId, std::move(options)};
    }

    static Core::Application::StoredText TextOf(Store& store) { return Await(store.ReadPrimaryAsync({})); }
    Core::Application::SaveGamePayloadDocument Document() const {
        return Core::Application::SaveGameJsonCodec::Decode(TextOf(*Save)).Envelope->Payload();
    }
    // Replaces the content of the save without a new revision, as if the player had edited the file.
    void Overwrite(Core::Application::SaveGamePayloadDocument document) const {
        const auto revision = Core::Application::SaveGameJsonCodec::Decode(TextOf(*Save)).Envelope->Revision();
        Await(Save->RestorePrimaryAsync(
            Core::Application::SaveGameJsonCodec::Create(revision, InstallId, std::move(document))->FileText(), {}));
    }

    // Gives the player all items of a truck's shop.
    void OwnAll(const Core::Application::ITruckShopPurchaseCatalog& shop, const std::string& operationId) {
        Await(Ledger.SetDebugPurchasedItemsAsync(
            operationId, Load().LedgerRevision, shop.TruckId(), shop.ItemIds(), shop.Fingerprint()));
    }

    // A change to the save file by hand, and the error message of the next operation.
    struct Tampering {
        const char* Message;
        std::function<void(Core::Application::SaveGamePayloadDocument&)> Change;
    };
    static Core::Application::JsonValue& Entry(
        Core::Application::SaveGamePayloadDocument& document, std::string_view operationId) {
        return document.EditObject({"economy", "entries", operationId});
    }
    // Checks that the ledger refuses the save after each of these changes. Restores the save at the end.
    void ExpectRefused(std::span<const Tampering> cases) {
        const auto sound = Document();
        for (const auto& [message, change] : cases) {
            auto document = sound;
            change(document);
            Overwrite(document);
            EXPECT_EQ(Failure([&] { return Ledger.LoadAsync(); }), message);
            EXPECT_EQ(
                Failure([&] { return Ledger.CreditAsync("late", 4, TruckWalletCurrency::Coin, 1, "test"); }), message);
        }
        Overwrite(sound);
    }

    LedgerSnapshot Load() { return Await(Ledger.LoadAsync()); }
    void Give(std::int64_t amount, TruckWalletCurrency currency = TruckWalletCurrency::Coin) {
        const auto revision = Load().LedgerRevision;
        Await(Ledger.CreditAsync("gift." + std::to_string(revision), revision, currency, amount, "test-gift"));
    }
    // Runs a task and returns the message of its exception; empty if the task succeeds.
    template <class Action>
    static std::string Failure(Action action) {
        try {
            (void)Await(action());
            return "";
        } catch (const Platform::Exception& failure) {
            return failure.what();
        }
    }
};

}  // namespace Pelmora::Ledger
