/*
 * Checks that a save written under older tables keeps its meaning when shops, locations, daily
 * tasks, gifts and ads change. Update appends changed copies to the lists of tables in Game and
 * restarts; Restart opens a ledger with these options on a new store that holds the text of the
 * old save. One test takes a career with each truck through two updates. The other follows the
 * gift, daily rewards and ads of one player, then starts a new player on the newest tables. The
 * helpers share Game, Save, Ledger and Date and act on their current values.
 */
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"
#include "Pelmora.Truck3.Application/Truck3ContentDescriptor.h"
#include "Platform.Base/Sha256.h"

// Tests that saves stay valid after updates of the game that change prices, rewards and rules.
namespace Pelmora::Ledger {

using namespace Core::Application;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTaskStatus;
using Core::Domain::TravelCatalog;

namespace {

// The options for all trucks, including truck 3, which players cannot get yet.
LedgerOptions OptionsOfAllTrucks() {
    auto options = LedgerFixture::Options();
    options.Trucks.push_back(LedgerFixture::Early(Truck3::Application::Truck3ContentDescriptor::Create(), 0, 1));
    return options;
}

// The shop of a truck after an update: all items of today and one new item.
class LargerTable final : public ITruckShopPurchaseCatalog {
public:
    // Relies on the declaration order of the members: the size of itemIds must be that of the
    // older table when added gets its name, so that a shop of 12 items gains "d12" and after the
    // next update "d13".
    explicit LargerTable(std::shared_ptr<const ITruckShopPurchaseCatalog> today)
        : known(std::move(today)), fingerprint(Platform::Sha256Hex(known->Fingerprint())), itemIds(known->ItemIds()),
          added("d" + std::to_string(itemIds.size()), TruckWalletCurrency::Gem, 25, 70) {
        itemIds.push_back(added.ItemId);
    }

    const std::string& TruckId() const override { return known->TruckId(); }
    const std::string& Fingerprint() const override { return fingerprint; }
    const std::vector<std::string>& ItemIds() const override { return itemIds; }
    const TruckShopPurchaseDefinition& RequirePurchase(std::string_view itemId) const override {
        // The new item is returned by reference to a member, so the result must not outlive this
        // table.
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

// Appends a table behind the older ones, which stay in the list for saves that were written under
// them. Table must be named in the call when the pointer is to a non-const or derived type,
// because shared_ptr<const Table> cannot be deduced from it.
template <class Table>
void Add(Core::Domain::TablesOf<Table>& tables, std::shared_ptr<const Table> next) {
    std::vector<std::shared_ptr<const Table>> all(tables.begin(), tables.end());
    all.push_back(std::move(next));
    tables = Core::Domain::TablesOf<Table>(std::move(all));
}

// Returns a copy of the newest table of, for example, daily tasks. The copy has a new id, and the test may change it.
template <class Table>
std::shared_ptr<Table> Next(const Core::Domain::TablesOf<Table>& tables) {
    auto next = std::make_shared<Table>(*tables.Newest());
    // The suffix grows with each update, so a second one gives ".next.next" and no two versions
    // share an id. Make all changes before the copy goes to Add, since the list then shares the
    // same object.
    next->Id += ".next";
    return next;
}

struct Updates : LedgerFixture {
    LedgerOptions Game = OptionsOfAllTrucks();
    int IdCount = 0;

    std::string Id() { return "operation." + std::to_string(++IdCount); }
    // Restarts the game after an update that changes all tables. Each shop has a new item, the location Woodland costs
    // more, there is a new location, daily tasks ask for more and pay more, and the first gift is larger. Ads are less
    // frequent, start at a lower level and pay more.
    void Update() {
        for (auto& truck : Game.Trucks) {
            auto tables = truck.ShopTables;
            Add<ITruckShopPurchaseCatalog>(tables, std::make_shared<const LargerTable>(truck.Catalog));
            // Assigning to the element keeps references to it valid, so the career test sees the
            // larger catalog through its own reference.
            truck = TruckContent(truck.Registration, tables);
        }

        const auto& travel = *Game.Locations.Newest();
        auto locations = travel.Locations();
        // Taken before the new location is appended, so it is also the index that the location
        // will have: with 6 locations, the new one gets index 6 and the name "location6".
        const auto count = static_cast<std::int32_t>(locations.size());
        locations[1].UnlockPriceCoins += 1000;
        locations.emplace_back(count, "location" + std::to_string(count), "travel.new", "New", 900, 1,
            std::vector<std::int32_t>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10});
        Add(Game.Locations,
            std::make_shared<const TravelCatalog>(travel.SchemaVersion(), travel.ContentVersion(),
                travel.SourceSha256(), std::move(locations), travel.TruckTags()));

        const auto tasks = Next(Game.DailyTasks);
        for (auto& task : tasks->Definitions) {
            // The comparison adds 1 or 0. A target of 5 becomes 6, while a target of 1 stays, so a
            // task that needs a single event can still be done with one.
            task.Target += task.Target > 1;
            ++task.RewardGems;
        }
        Add<Core::Domain::DailyRewardTasks>(Game.DailyTasks, tasks);

        const auto gift = Next(Game.FirstGifts);
        gift->Coins += 200;
        Add<Core::Domain::FirstHomeGift>(Game.FirstGifts, gift);

        const auto ads = Next(Game.AdPolicies);
        ++ads->RoundsPerInterstitial;
        ads->FirstTruckMinimumLevel -= 5;
        Add<Core::Domain::InterstitialPolicyConfiguration>(Game.AdPolicies, ads);

        const auto rewards = Next(Game.AdRewards);
        // The test sees this as 50, then 100, then 150 percent of the 100 coins that a run pays.
        rewards->Percent += 50;
        Add<Core::Domain::PostGameRewardPolicy>(Game.AdRewards, rewards);
        Restart();
    }
    void Restart() {
        // A new store makes the ledger read the text again, so no state in memory can hide
        // something that was not saved.
        Save = std::make_shared<Store>(TextOf(*Save));
        Ledger = Open(Save, Game);
    }
    DailyRewardSourceContext Today() const { return {Day(Date), Day(Date)}; }
    std::string Date = "2026-03-01";

    // Works on an empty save only: the unlock expects revision 2, one for each gift, and the level
    // change expects progress revision 0.
    void GetReady(const TruckContent& truck) {
        Ledger = Open(Save, Game);
        Give(80'000);
        Give(500, TruckWalletCurrency::Gem);
        const auto& truckId = truck.Registration.TruckId;
        if (!truck.Registration.InitiallyOwned) Await(Ledger.UnlockTruckAsync(Id(), 2, truckId));
        Await(ProgressOf(truckId)->SetDebugLevelAsync(Id(), 0, 99));
    }
    // Skips what is owned, since buying it again is not Applied. After an update this leaves just
    // the new items. The order of the table matters, because an item whose prerequisite is not
    // owned yet is refused.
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
    // Made anew for each use, because Restart replaces Save and an older service would go on with
    // the store from before.
    std::shared_ptr<TruckProgressPersistenceService> ProgressOf(const std::string& truckId) const {
        return std::make_shared<TruckProgressPersistenceService>(
            std::make_shared<SaveGameRepository>(Save), InstallId, truckId);
    }
    // Captures the run before it settles it and passes the same capture on, so the settlement
    // belongs to that run. Returns the id because ads and their rewards must name a settled run.
    std::string Play(const std::string& truckId) {
        const auto progress = ProgressOf(truckId);
        const auto run = Await(Ledger.CaptureTravelRunAsync(truckId, Id()));
        EXPECT_EQ(Await(Ledger.ApplySettlementAsync(run.RunId, Await(progress->LoadAsync()).ProgressRevision,
                            Load().LedgerRevision, truckId, 3, 100, Today(), run))
                      .Status,
            Status::Applied);
        return run.RunId;
    }
    // Changes the player's items and coins with development tools. Unlike a purchase, these save a list of all items.
    void UseTools(const TruckContent& truck) {
        OwnAll(*truck.Catalog, Id());
        // Loaded after OwnAll, which has changed the save and with it the revision that the next
        // write must name.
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

TEST_F(Updates, KeepOwnedItemsAndOfferNewOnes) {
    // Counts by index, since Game is assigned anew in the body and iterators into its trucks would
    // not survive that.
    for (std::size_t i = 0; i < Game.Trucks.size(); ++i)
        for (const bool travelsToday : {true, false}) {
            SCOPED_TRACE(Game.Trucks[i].Registration.TruckId + (travelsToday ? " travels" : " stays"));
            Game = OptionsOfAllTrucks();
            Save = std::make_shared<Store>();
            // The case before this one left the date at its last update.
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

            // Each update adds an item to the shop. Only a truck with all items has five stars, so it now has four.
            const auto before = Load();
            for (const auto* date : {"2026-03-02", "2026-03-03"}) {
                Update();
                Date = date;
                EXPECT_EQ(Load().PurchasedItemIdsByTruck, before.PurchasedItemIdsByTruck);
                EXPECT_EQ(Load().StarRating(truck.Registration), 4);
                EXPECT_EQ(GoToWoodland(truckId),
                    travelsToday ? TravelCommitOutcome::AlreadyUnlocked : TravelCommitOutcome::PrerequisiteMissing);
            }
            // Two updates have added two items, and the fifth star needs both. With it, the truck
            // that stayed at home meets the condition for Woodland that it missed at four stars.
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

TEST_F(Updates, KeepRewardsAndTheCountOfRunsSinceTheLastAd) {
    const auto setLevel = [&](std::int32_t level) {
        const auto progress = ProgressOf("truck0");
        // The revision is read each time because the runs in between have raised it.
        Await(progress->SetDebugLevelAsync(Id(), Await(progress->LoadAsync()).ProgressRevision, level));
    };
    const auto claimGift = [&] {
        const auto gift = Await(Ledger.LoadFirstHomeGiftAsync());
        return Await(Ledger.ClaimFirstHomeGiftAsync(gift.Revision, gift.Wallet.Revision)).Status;
    };
    const auto claim = [&](DailyRewardTaskId task) {
        return Await(Ledger.ClaimDailyRewardAsync(Day(Date), task)).RewardGems;
    };
    const auto checkIn = [&] { Await(Ledger.RecordDailyRewardEventAsync(Day(Date), DailyCheckIn(*Day(Date).Day))); };
    // Plays one run and returns whether an ad follows.
    const auto playsToAd = [&] {
        const auto round = Play("truck0");
        const auto decision = Id();
        // Without a new reservation no ad is open, so there is nothing to resolve. Otherwise the
        // result names the same decision and closes it before the next run.
        if (!Await(Ledger.ReserveInterstitialAsync(decision, round, true)).HasNewReservation()) return false;
        Await(Ledger.ResolveInterstitialAsync({Id(), decision, Core::Domain::InterstitialOutcome::Shown}));
        return true;
    };
    // Plays one run, watches the ad and returns the coins of the reward.
    const auto playsForReward = [&] {
        const auto round = Play("truck0");
        // Loaded after the run, so that the difference holds the reward of the ad and not the 100
        // coins of the run itself.
        const auto wallet = Load();
        const VerifiedPostGameRewardProof proof(Id(), round, "truck0", "test");
        return Await(Ledger.CreditVerifiedPostGameRewardAsync(wallet.LedgerRevision, proof, Today()))
                   .Snapshot.CoinBalance -
            wallet.CoinBalance;
    };

    Ledger = Open(Save, Game);
    Await(Ledger.MarkGameplayEnteredAsync());
    EXPECT_EQ(claimGift(), FirstHomeGiftCommitStatus::Applied);
    EXPECT_EQ(Load().CoinBalance, 800);
    // Half of the 100 coins that the run paid.
    EXPECT_EQ(playsForReward(), 50);
    setLevel(30);
    EXPECT_TRUE(playsToAd()) << "the first one comes at once";
    EXPECT_FALSE(playsToAd());
    EXPECT_FALSE(playsToAd());
    EXPECT_TRUE(playsToAd());
    // The sixth run of the day, after one for the reward and four for ads. It is enough for the
    // task of five rounds and also counts as the first run towards the next ad.
    Play("truck0");
    checkIn();
    EXPECT_EQ(claim(DailyRewardTaskId::CheckIn), 1);
    const auto before = Load();

    Update();
    EXPECT_EQ(Load().CoinBalance, before.CoinBalance);
    EXPECT_EQ(claimGift(), FirstHomeGiftCommitStatus::AlreadyApplied);
    // The reward of the new table would be 2 gems, so the 1 shows that a day which has begun keeps
    // its tasks.
    EXPECT_EQ(claim(DailyRewardTaskId::WinFiveRounds), 1) << "the day ends as it began";
    // With the update, an ad comes after four runs instead of three. The player had one of the four before the update.
    EXPECT_FALSE(playsToAd());
    EXPECT_FALSE(playsToAd());
    EXPECT_TRUE(playsToAd()) << "now after four rounds";

    Date = "2026-03-02";
    checkIn();
    // The first check-in on a new day uses the updated table, which pays one gem more.
    EXPECT_EQ(claim(DailyRewardTaskId::CheckIn), 2);
    Date = "2026-03-01";  // the player sets the clock back
    // Going back to an earlier day does not open its claimed task again.
    EXPECT_EQ(claim(DailyRewardTaskId::WinFiveRounds), 0);
    Play("truck0");
    Date = "2026-03-03";
    Update();
    // Two updates have added 50 percent each to the first 50, so 100 coins now bring 150.
    EXPECT_EQ(playsForReward(), 150);
    const auto after = Load();
    // The claims paid 1, 1, 2 and 0 gems.
    EXPECT_EQ(after.GemBalance, 4);
    Restart();
    EXPECT_EQ(Load().CoinBalance, after.CoinBalance);

    // A new player starts with the newest version of the game.
    Save = std::make_shared<Store>();
    Restart();
    Await(Ledger.MarkGameplayEnteredAsync());
    EXPECT_EQ(claimGift(), FirstHomeGiftCommitStatus::Applied);
    // The first gift of 800 coins and 200 more from each of the two updates.
    EXPECT_EQ(Load().CoinBalance, 1200);
    // Two updates have lowered the minimum level by 5 each, so level 20 is enough where the first
    // player was set to 30.
    setLevel(20);
    EXPECT_TRUE(playsToAd());
    Restart();
    // The 1200 coins of the gift and 100 for the run. The ad after the run pays nothing.
    EXPECT_EQ(Load().CoinBalance, 1300);
}

}  // namespace Pelmora::Ledger
