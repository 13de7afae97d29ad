/*
 * Plays a career for each truck, with and without travel on the first day, while its shop grows
 * twice, and checks that purchases, travel and star rewards carry over. LargerTable wraps the
 * current catalog and adds one item; Update appends such a table to the truck's list, so the older
 * ones stay there for the save, and then restarts. The helpers share Game, Save, Ledger and Date
 * and act on what these hold at the time of the call, so GetReady has to come first, on an empty
 * save.
 */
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
    // The members are initialized in the order of their declaration, and this constructor needs
    // that order: known takes the pointer before its fingerprint is hashed, and itemIds is filled
    // before its size names the new item. A table of 12 items gets "d12", and a second LargerTable
    // around it gets "d13".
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
    // A hash of the older fingerprint, so the two tables can be told apart, and extending the same
    // table again gives the same value.
    std::string fingerprint;
    std::vector<std::string> itemIds;
    TruckShopPurchaseDefinition added;
};

struct ShopUpdates : LedgerFixture {
    LedgerOptions Game = OptionsOfAllTrucks();
    int Deeds = 0;

    // The ledger takes a known id for a repeat of the earlier operation, so each operation here
    // needs a new one.
    std::string Id() { return "deed." + std::to_string(++Deeds); }
    // Begins the game anew, after an update that gave each shop one item more.
    void Update() {
        for (auto& truck : Game.Trucks) {
            auto tables = truck.ShopTables;
            tables.push_back(std::make_shared<const LargerTable>(truck.Catalog));
            // The element is replaced in place, so the test's reference to Game.Trucks[i] sees the
            // new catalog. BuyAll relies on this after an update.
            truck = TruckContent(truck.Registration, tables);
        }
        Restart();
    }
    void Restart() {
        // Only the text moves to the new store, so state that was not saved is gone after this.
        Save = std::make_shared<Store>(TextOf(*Save));
        Ledger = Open(Save, Game);
    }
    DailyRewardSourceContext Today() const { return {Day(Date), Day(Date)}; }
    std::string Date = "2026-03-01";

    // Expects an empty save. Each of the two gifts raises the ledger revision by one, hence the 2
    // for the unlock, and the progress revision is still 0. Level 99 keeps level locks from
    // refusing what BuyAll buys.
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
    // Buys in the order of the table, so an item must come after those it needs. Owned items are
    // skipped because they would give AlreadyPurchased instead of Applied. The revision is loaded
    // again for each purchase, since the one before has raised it.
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
            Status::Applied);
    }
    // What development tools write holds whole lists of items.
    void UseTools(const TruckContent& truck) {
        // This writes the save, so the module is loaded afterwards to get the current
        // SaveGameRevision.
        OwnAll(*truck.Catalog, Id());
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

TEST_F(ShopUpdates, ACareerGoesOnWithMoreToBuy) {
    // An index is used because the body assigns a new Game, which would invalidate iterators into
    // Trucks.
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
            // Only the items of the two updates are still missing. Buying both lifts the rating
            // from 4 to 5, which makes the star task available again after the claim on the first
            // day.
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
