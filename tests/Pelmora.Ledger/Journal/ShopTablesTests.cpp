#include <set>

#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Ledger/Deeds/PlayerParameterValues.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Truck3.Application/Truck3ContentDescriptor.h"

// Saves name the tables that the trucks' shops sold from, and shops go on to change.
namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTaskStatus;

namespace {

// Also with the truck that is not in the fleet yet.
LedgerOptions OptionsOfAllTrucks() {
    auto options = LedgerFixture::Options();
    options.Trucks.push_back(Truck3::Application::Truck3ContentDescriptor::Create());
    return options;
}

// What a truck may sell after an update: all that it sells today, and one item more.
class LargerTable final : public ITruckShopPurchaseCatalog {
public:
    explicit LargerTable(std::shared_ptr<const ITruckShopPurchaseCatalog> today)
        : known(std::move(today)), fingerprint(Platform::Sha256Hex(known->Fingerprint())), itemIds(known->ItemIds()),
          added("d" + std::to_string(itemIds.size()), TruckWalletCurrency::Gem, 25, 70) {
        itemIds.push_back(added.ItemId);
    }

    const std::string& TruckId() const override { return known->TruckId(); }
    const std::string& Fingerprint() const override { return fingerprint; }
    const std::vector<std::string>& ItemIds() const override { return itemIds; }
    const TruckShopPurchaseDefinition& RequirePurchase(std::string_view itemId) const override {
        return itemId == added.ItemId ? added : known->RequirePurchase(itemId);
    }
    std::string_view CanonicalOwnedItemId(std::string_view itemId) const override {
        return known->CanonicalOwnedItemId(itemId);
    }

private:
    std::shared_ptr<const ITruckShopPurchaseCatalog> known;
    std::string fingerprint;
    std::vector<std::string> itemIds;
    TruckShopPurchaseDefinition added;
};

struct ShopUpdates : LedgerFixture {
    LedgerOptions Game = OptionsOfAllTrucks();
    int Deeds = 0;

    std::string Id() { return "deed." + std::to_string(++Deeds); }
    // Begins the game anew, after an update that gave each shop one item more.
    void Update() {
        for (auto& truck : Game.Trucks) {
            auto tables = truck.ShopTables;
            tables.push_back(std::make_shared<const LargerTable>(truck.Catalog));
            truck = TruckContent(truck.Registration, tables);
            truck.Registration.CatalogItemCount = static_cast<std::int32_t>(truck.Catalog->ItemCount());
        }
        Restart();
    }
    void Restart() {
        Save = std::make_shared<Store>(TextOf(*Save));
        Ledger = Open(Save, Game);
    }
    DailyRewardSourceContext Today() const { return {Day(Date), Day(Date)}; }
    std::string Date = "2026-03-01";

    void GetReady(const TruckContent& truck) {
        Ledger = Open(Save, Game);
        Give(80'000);
        Give(500, TruckWalletCurrency::Gem);
        const auto& truckId = truck.Registration.TruckId;
        if (!truck.Registration.InitiallyOwned) Await(Ledger.UnlockTruckAsync(Id(), 2, truckId));
        const auto progress = std::make_shared<TruckProgressPersistenceService>(
            std::make_shared<SaveGameRepository>(Save), InstallId, truckId);
        Await(progress->SetDebugLevelAsync(Id(), 0, 99));
    }
    void BuyAll(const TruckContent& truck) {
        const auto owned = Load().PurchasedItemIdsForTruck(truck.Registration.TruckId);
        for (const auto& itemId : truck.Catalog->ItemIds())
            if (std::ranges::find(owned, itemId) == owned.end())
                EXPECT_EQ(Await(Ledger.PurchaseAsync(Id(), Load().LedgerRevision, truck.Registration.TruckId, itemId,
                                    truck.Catalog->Fingerprint(), Today()))
                              .Outcome,
                    Outcome::Applied)
                    << itemId;
    }
    TravelCommitOutcome GoToWoodland(const std::string& truckId) {
        const auto travel = Await(Ledger.LoadTravelAsync());
        return Await(Ledger.UnlockTravelLocationAsync(Id(), travel.Revision, travel.Wallet.Revision, 1, truckId))
            .Outcome;
    }
    void Play(const std::string& truckId) {
        const auto progress = std::make_shared<TruckProgressPersistenceService>(
            std::make_shared<SaveGameRepository>(Save), InstallId, truckId);
        const auto run = Await(Ledger.CaptureTravelRunAsync(truckId, Id()));
        EXPECT_EQ(Await(Ledger.ApplySettlementAsync(run.RunId, Await(progress->LoadAsync()).ProgressRevision,
                            Load().LedgerRevision, truckId, 3, 100, Today(), run))
                      .Status,
            Settled::Applied);
    }
    // What development tools write holds whole lists of items.
    void UseTools(const TruckContent& truck) {
        Await(Ledger.SetDebugPurchasedItemsAsync(Id(), Load().LedgerRevision, truck.Registration.TruckId,
            truck.Catalog->ItemIds(), truck.Catalog->Fingerprint()));
        const auto now = Await(Ledger.LoadPlayerParameterModuleAsync());
        auto fields = static_cast<PlayerParameterFields>(now.Values);
        fields.CoinBalance += 5;
        Await(Ledger.ApplyPlayerParameterModuleAsync(Id(), now.SaveGameRevision, PlayerParameterValues(fields)));
    }
    bool HasReward(DailyRewardTaskId task) {
        return Await(Ledger.LoadDailyRewardsAsync(Day(Date))).State->GetTask(task).Status ==
            DailyRewardTaskStatus::Available;
    }
};

}  // namespace

// Whoever changes a shop adds a table, and its fingerprint here. What was sold once stays on the shelf, if need be under
// another name.
TEST(ShopTables, StayAsSavesKnowThem) {
    const std::vector<std::vector<std::string>> known{
        {"5a4c8b8e0e049a3a3e4d902ce06b0314fa5dc8217902b24d60a11806696dedac",
            "f6c4779a8351debf255d7b0d1547e6e604082951449291ffc149dac30ced060a",
            "d2307916ebe6411db98e4d0e0c425dcea8c7d571e32618a6aef3af808d699164"},
        {"a07e80fd59b3036ea339b75236ad11add482f94c973795e240a9a801c8b84cda",
            "48dcecc50029ab20a0a0340629c7ede61dc0967248d3603f6b7b5a641d99131e"},
        {"b26ff15dc9fa1c49c1d85dc96e33f8f01cda3331915fcde353d29aa3c957fa87",
            "039b0aff6bed7adc51001b92e61909ca1a5ea714fa1ba6be73fc5a1a5bdb27fa"},
        {"31a1661b6a28c250d9c8362e23d47bd743db05a64e017bf2ab81b44a8f7092a7"},
    };
    std::vector<std::vector<std::string>> present;
    for (const auto& truck : OptionsOfAllTrucks().Trucks) {
        auto& fingerprints = present.emplace_back();
        for (const auto& table : truck.ShopTables) {
            fingerprints.push_back(table->Fingerprint());
            std::set<std::string_view> kept;
            for (const auto& itemId : table->ItemIds()) kept.insert(truck.Catalog->RequirePurchase(itemId).ItemId);
            EXPECT_EQ(kept.size(), table->ItemIds().size()) << truck.Registration.TruckId;
        }
    }
    EXPECT_EQ(present, known);
}

TEST_F(ShopUpdates, ACareerGoesOnWithMoreToBuy) {
    for (std::size_t i = 0; i < Game.Trucks.size(); ++i)
        for (const bool travelsToday : {true, false}) {
            SCOPED_TRACE(Game.Trucks[i].Registration.TruckId + (travelsToday ? " travels" : " stays"));
            Game = OptionsOfAllTrucks();
            Save = std::make_shared<Store>();
            Date = "2026-03-01";
            const auto& truck = Game.Trucks[i];
            const auto truckId = truck.Registration.TruckId;
            GetReady(truck);
            EXPECT_EQ(GoToWoodland(truckId), TravelCommitOutcome::PrerequisiteMissing);
            BuyAll(truck);
            EXPECT_TRUE(HasReward(DailyRewardTaskId::PermanentTruckStarUpgrade));
            Await(Ledger.ClaimDailyRewardAsync(Day(Date), DailyRewardTaskId::PermanentTruckStarUpgrade));
            UseTools(truck);
            if (travelsToday) EXPECT_EQ(GoToWoodland(truckId), TravelCommitOutcome::Applied);
            Play(truckId);

            // Two updates later, the fifth star takes two items more.
            const auto before = Load();
            for (const auto* date : {"2026-03-02", "2026-03-03"}) {
                Update();
                Date = date;
                EXPECT_EQ(Load().PurchasedItemIdsByTruck, before.PurchasedItemIdsByTruck);
                EXPECT_EQ(Load().StarRating(truck.Registration), 4);
                EXPECT_EQ(GoToWoodland(truckId),
                    travelsToday ? TravelCommitOutcome::AlreadyUnlocked : TravelCommitOutcome::PrerequisiteMissing);
            }
            BuyAll(truck);
            EXPECT_TRUE(HasReward(DailyRewardTaskId::PermanentTruckStarUpgrade));
            EXPECT_EQ(GoToWoodland(truckId),
                travelsToday ? TravelCommitOutcome::AlreadyUnlocked : TravelCommitOutcome::Applied);
            Play(truckId);
            UseTools(truck);
            const auto after = Load();
            Restart();
            EXPECT_EQ(Load().PurchasedItemIdsByTruck, after.PurchasedItemIdsByTruck);
            EXPECT_EQ(Load().StarRating(truck.Registration), 5);
        }
}

}  // namespace Pelmora::Ledger
