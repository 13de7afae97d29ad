/*
 * Checks when a device's save is uploaded, merged or replaced and when the player is asked.
 * Several Devices run in one process, each with its own save folder, and share one folder of
 * online services. A test earns coins, signs in and calls Sync, which runs one comparison to its
 * end and returns the status; after a replacement it starts the player again. Answer settles a
 * question, while Trouble, Damage and SwapStore disturb the services. The last two tests send
 * random events and follow single transactions to find lost progress.
 */
#include <algorithm>
#include <random>
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Core.Application/Cloud/PlayerRoots.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"
#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;
using Platform::MainQueue::PumpUntil;
using enum CloudSyncStatus;
using SessionStart = PlayerCloud::SessionStart;

// The ids of a player's transactions.
using Transactions = std::set<std::string>;
// A save without ledger entries gives an empty set. Earn gives each transaction a unique id, so
// sets of ids show a loss that two equal coin balances would hide.
Transactions TransactionsIn(const SaveGamePayloadDocument& save) {
    Transactions transactions;
    if (const auto* entries = save.Find({"economy", "entries"}))
        for (const auto& [id, entry] : entries->Members()) transactions.emplace(id);
    return transactions;
}

// A device with a save of its own. All devices use the same online services.
class Device {
public:
    // Start is called in the body because it needs the folder, the services and the name, which
    // are members and complete only then.
    Device(const std::filesystem::path& services, std::string name) : services(services), name(std::move(name)) {
        Start();
    }

    // Builds everything anew from the save folder, as a start of the game does. A folder without a
    // save gets a new local id. Nobody is signed in to the new cloud object until SignIn is
    // called.
    void Start() {
        const auto repository = folder->Repository();
        const auto save = Await(repository->LoadAsync()).Envelope;
        Online = std::make_shared<Platform::OnlineServices>(std::make_shared<Platform::ServiceStore>(services, name));
        Player = std::make_shared<PlayerServices>(
            repository, save ? save->InstallId() : "local-" + Platform::NewGuid(), Online);
        // Reads IsHome at the moment of the question, so a test can change it at any time.
        Player->Cloud->MayReplacePlayer = [this] { return IsHome; };
    }
    void SignIn(const std::string& as = "fox", SessionStart start = SessionStart::SignIn) {
        // Remembered for Finish, which signs the same account in again after a reload.
        subject = as;
        Await(Online->Accounts->SignInAsync(subject));
        Player->Cloud->Begin(Await(Player->Accounts->RestoreAsync({})).Account, start);
    }
    void SignOut() {
        const bool wasHome = std::exchange(IsHome, false);  // only at home may the cloud save replace the device's save
        Await(Player->Cloud->SignOutAsync());
        IsHome = wasHome;
    }
    // Compares the save with the cloud save once, and returns the result. If the save was replaced, loads the player
    // again.
    CloudSyncStatus Sync() {
        Player->Cloud->RequestSync();
        Player->Cloud->Tick();
        return Finish();
    }
    CloudSyncStatus Finish() {
        EXPECT_TRUE(PumpUntil([this] { return !Player->Cloud->IsWorking(); }));
        // Read before Start replaces Player. The caller therefore still sees ReloadRequired,
        // although the device is already running with the new save.
        const auto status = Player->Cloud->Status().Status;
        if (status == ReloadRequired) Start();
        if (status == ReloadRequired) SignIn(subject, SessionStart::Continue);
        return status;
    }
    CloudSyncStatus Answer(CloudConflictChoice side) {
        auto& cloud = *Player->Cloud;
        // The same three steps as on the page: show the question, pick a side, confirm it.
        cloud.ShowQuestion();
        cloud.Choose(side);
        cloud.Confirm();
        return Finish();
    }
    // The device loses power and starts again. An upload that has begun may still arrive.
    void Kill() { GoOnWith(*this); }
    // Starts the device again, with a copy of the save of `other`, and signs in.
    void GoOnWith(const Device& other) {
        Restart(other);
        SignIn("fox", SessionStart::Continue);
    }
    // Starts the device again, with a copy of the save of `other`, but does not sign in.
    void Restart(const Device& other) {
        auto last = std::make_shared<Integrations::SaveFolder>();
        // A device that has saved nothing may have no folder yet, and the loop below would then
        // fail for ever.
        std::filesystem::create_directories(other.folder->Folder);
        std::error_code failure;  // copying fails if the game replaces a file meanwhile; then copy again
        do
            std::filesystem::copy(other.folder->Folder, last->Folder,
                std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing, failure);
        while (failure);
        // Comes after the copy, because `other` may be this device, and Move exchanges its folder.
        Move(last);
    }
    void DeleteAccount() {
        // Lets running work end first, so that it cannot meet an account that is being deleted.
        EXPECT_TRUE(PumpUntil([this] { return !Player->Cloud->IsWorking(); }));
        Await(Online->Accounts->DeleteAsync());
        // The device goes on with an empty folder, so none of the former progress is left on it.
        Move(std::make_shared<Integrations::SaveFolder>());
        SignIn();
    }

    void Earn(std::int64_t coins) {
        const auto revision = Await(Player->Ledger->LoadAsync()).LedgerRevision;
        Await(Player->Ledger->CreditAsync(
            "gift." + Platform::NewGuid(), revision, Ledger::TruckWalletCurrency::Coin, coins, "test-gift"));
    }
    std::int64_t Coins() const { return Await(Player->Ledger->LoadAsync()).CoinBalance; }
    Transactions Earned() const {
        const auto save = Await(Player->Repository->LoadAsync()).Envelope;
        return save ? TransactionsIn(save->Payload()) : Transactions();
    }

    std::shared_ptr<Platform::OnlineServices> Online;
    std::shared_ptr<PlayerServices> Player;
    bool IsHome = true;

private:
    void Move(std::shared_ptr<Integrations::SaveFolder> to) {
        // Ends the former player's cloud work before Start puts a new player in its place. The old
        // folder moves to `left` and lives as long as the device, since work that has already
        // begun may still use it.
        Player->Cloud->End();
        left.push_back(std::exchange(folder, std::move(to)));
        Start();
    }

    std::shared_ptr<Integrations::SaveFolder> folder = std::make_shared<Integrations::SaveFolder>();
    std::vector<std::shared_ptr<Integrations::SaveFolder>> left;
    const std::filesystem::path services;
    const std::string name;
    std::string subject;
};

class PlayerCloudTests : public testing::Test {
protected:
    PlayerCloudTests() {
        Platform::SetLogSink([](auto&&...) {});
    }
    ~PlayerCloudTests() override {
        Platform::SetLogSink({});
        // Runs the remaining work while the devices still exist; members are destroyed only after
        // this body.
        Platform::MainQueue::Drain();
    }
    void Trouble(const std::string& name, const std::string& value = "yes") {
        // Set through the tablet's store, but it affects all devices, because they share the
        // services.
        Await(Tablet.Online->Store->MakeTrouble(name, value));
    }
    void Calm() {
        Trouble("cloud.offline", "");
        Trouble("cloud.lost-answer", "");
    }
    // Damages a player's cloud save in the database of the services.
    void Damage(const std::string& subject) {
        // Opens the database file directly, past the devices. The player's items stay in place,
        // but none of them holds a readable save any more.
        Platform::Database(services.Folder / "services.db")
            .Query(
                "UPDATE items SET value = '{}' WHERE player = (SELECT id FROM players WHERE subject = ?)", {subject});
    }

    // Replaces the database file of the online services by a changed copy, while no device writes to it.
    void SwapStore(const std::function<std::string(const std::string& bytes)>& change) {
        Await(Tablet.Online->Store->Ask([&](Platform::Database& store) {
            const auto other = services.Folder / "other.db";
            // The copy is written completely under another name and then renamed, so a device that
            // opens the database finds either the old file or the new one, never a part of it.
            Platform::Files::WriteNew(other, change(store.Bytes()));
            std::filesystem::rename(other, services.Folder / "services.db");
        }));
    }
    // Returns a damaged copy: a part is overwritten, missing or zero, or a single bit is wrong.
    std::string DamageAtRandom(std::string bytes) {
        constexpr unsigned PageSize = 4096;
        // The bytes must not be empty, since Choose(0) would divide by zero.
        const auto size = static_cast<unsigned>(bytes.size()), place = Choose(size);
        switch (Choose(5)) {
            case 0:
                for (auto i = place; i < std::min(size, place + 200); ++i) bytes[i] = static_cast<char>(Choose(256));
                break;
            case 1: bytes.resize(place); break;
            // Rounds down to the start of a page: place 5000 gives 5000 / 4096 * 4096 = 4096, so
            // the zeros begin at byte 4096.
            case 2: bytes.replace(place / PageSize * PageSize, PageSize, PageSize, '\0'); break;
            case 3: bytes.clear(); break;
            // The shift binds more strongly than ^, so this flips exactly one of the eight bits.
            default: bytes[place] = static_cast<char>(bytes[place] ^ 1 << Choose(8));
        }
        return bytes;
    }
    // Returns 0 to count - 1; count must not be 0. The generator's largest number is 2147483646,
    // which the shift reduces to 8388607, so places beyond that are never chosen.
    unsigned Choose(unsigned count) { return static_cast<unsigned>(random() >> 8) % count; }

    Integrations::SaveFolder services;
    // The same seed in each run, except with --gtest_shuffle.
    const int seed = testing::UnitTest::GetInstance()->random_seed();
    std::minstd_rand random{static_cast<unsigned>(seed)};
    // Adds the command line to each failure message, so that a random run that failed can be
    // repeated.
    const testing::ScopedTrace trace{
        __FILE__, __LINE__, "with --gtest_shuffle --gtest_random_seed=" + std::to_string(seed)};
    // Declared last, because a Device starts in its constructor and needs the services folder by
    // then.
    Device Tablet{services.Folder, "tablet"}, Laptop{services.Folder, "laptop"};
};

TEST_F(PlayerCloudTests, ProgressFollowsThePlayerToAnotherDeviceAndBack) {
    Tablet.Earn(100);
    Tablet.SignIn();
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    Laptop.SignIn();
    EXPECT_EQ(Laptop.Sync(), ReloadRequired) << "a player who has only just begun is not asked";
    EXPECT_EQ(Laptop.Sync(), Synchronized);
    Laptop.Earn(20);
    EXPECT_EQ(Laptop.Sync(), Synchronized);
    // Away from home the save may not be replaced, so a reload is not allowed. The laptop's 20
    // coins have to arrive all the same: 100 + 20 + 3 = 123, even before the next Sync.
    Tablet.IsHome = false;
    EXPECT_EQ(Tablet.Sync(), Synchronized) << "also in the middle of a run, which is then added";
    Tablet.Earn(3);
    EXPECT_EQ(Tablet.Coins(), 123);
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    EXPECT_EQ(Laptop.Sync(), Synchronized);
    EXPECT_EQ(Laptop.Coins(), 123);
}

TEST_F(PlayerCloudTests, SyncKeepsTheFirstCheckInOfANewPlayer) {
    Laptop.SignIn();
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    // Opening the page saves the first check-in. The Sync that follows must not end in
    // ReloadRequired, since that would start the player again under the open page.
    const auto daily = std::make_shared<DailyRewardPageWorkflow>(Laptop.Player->Ledger, Laptop.Player->Days);
    Await(daily->OpenAsync({}));
    ASSERT_EQ(daily->Phase(), DailyRewardPagePhase::Ready);
    EXPECT_EQ(Laptop.Sync(), Synchronized) << "the page would close at once, and the check-in be gone";
    EXPECT_TRUE(Await(Laptop.Player->Repository->LoadAsync()).Envelope->Payload().Root().Find("dailyRewards"));
}

TEST_F(PlayerCloudTests, ThePlayerChoosesBetweenTwoDifferentSaves) {
    // Round 1 keeps the laptop's 7 coins against the tablet's 101, and the tablet takes them over.
    // In round 2 both begin with 7 + 100 = 107; the laptop gets to 114 and the tablet to 108, and
    // choosing the cloud leaves both with 108.
    for (const auto side : {CloudConflictChoice::Local, CloudConflictChoice::Cloud}) {
        Tablet.SignIn();
        Tablet.Earn(100);
        EXPECT_EQ(Tablet.Sync(), Synchronized);
        Laptop.SignIn();
        if (side == CloudConflictChoice::Cloud) Laptop.Sync();  // both devices begin round 2 with the same save
        Laptop.Earn(7);
        Tablet.Earn(1);
        EXPECT_EQ(Tablet.Sync(), Synchronized);
        const auto tablet = Tablet.Coins(), laptop = Laptop.Coins();
        EXPECT_EQ(Laptop.Sync(), ConflictPending);
        EXPECT_EQ(Laptop.Coins(), laptop) << "nothing happens before the answer";
        Laptop.Answer(side);
        EXPECT_EQ(Laptop.Coins(), side == CloudConflictChoice::Local ? laptop : tablet);
        EXPECT_NE(Tablet.Sync(), ConflictPending) << "the player has answered";
        EXPECT_EQ(Tablet.Coins(), Laptop.Coins());
    }
}

TEST_F(PlayerCloudTests, AChoiceIsIgnoredIfTheCloudSaveHasChanged) {
    Tablet.SignIn();
    Tablet.Earn(100);
    Tablet.Sync();
    Laptop.Earn(7);
    Laptop.SignIn();
    EXPECT_EQ(Laptop.Sync(), ConflictPending);
    // The id belongs to the two saves that the player was shown. The tablet's upload changes one
    // of them, so the answer no longer fits, and the question returns with a new id.
    const auto seen = Laptop.Player->Cloud->Status().Conflict->Id;
    Tablet.Earn(1);
    Tablet.Sync();
    EXPECT_EQ(Laptop.Answer(CloudConflictChoice::Local), ConflictPending);
    EXPECT_NE(Laptop.Player->Cloud->Status().Conflict->Id, seen);
    EXPECT_EQ(Laptop.Player->Cloud->TakeNews(), "cloud.changed");
    // Without the services nobody can tell whether the cloud save is still the one in question, so
    // the answer is not carried out and the laptop keeps its 7 coins.
    Trouble("cloud.offline");
    EXPECT_EQ(Laptop.Answer(CloudConflictChoice::Cloud), ConflictPending);
    EXPECT_EQ(Laptop.Player->Cloud->TakeNews(), "cloud.pending");
    EXPECT_EQ(Laptop.Coins(), 7);
}

TEST_F(PlayerCloudTests, AnUploadWhoseAnswerWasLostCausesNoConflict) {
    Tablet.SignIn();
    Tablet.Earn(100);
    // The upload reaches the services, but the tablet does not hear of it and reports Pending. At
    // the next Sync it meets a cloud save that it does not know to be its own upload.
    Trouble("cloud.lost-answer");
    EXPECT_EQ(Tablet.Sync(), Pending);
    Trouble("cloud.lost-answer", "");
    Tablet.Earn(1);
    EXPECT_EQ(Tablet.Sync(), Synchronized) << "its own save is no other player's";
    Laptop.SignIn();
    Laptop.Sync();
    EXPECT_EQ(Laptop.Coins(), 101);
}

TEST_F(PlayerCloudTests, AnOfferOfCoinsFromSupportIsAnsweredOnceForAllDevices) {
    Tablet.SignIn();
    Tablet.Earn(100);
    // Puts the offer next to the player's cloud save, under a key of its own, as a protected item.
    const auto offer = [&](std::string value) {
        Await(Tablet.Online->Cloud.ProtectAsync(
            Tablet.Online->Accounts->Current()->Id, std::string(CloudAdminAdjustment::Key), std::move(value)));
    };
    offer(R"({"coins":500,"truckLevels":{"truck0":9}})");
    EXPECT_EQ(Tablet.Sync(), Synchronized) << "first the progress is safe";
    Laptop.SignIn();
    EXPECT_EQ(Laptop.Sync(), ReloadRequired);

    // The first Sync after the offer only uploaded the progress; the second one asks. Accepting
    // sets the balance to 500 and does not add to the 100. The laptop then gets 501 without being
    // asked.
    EXPECT_EQ(Tablet.Sync(), ConflictPending);
    EXPECT_EQ(Tablet.Answer(CloudConflictChoice::Cloud), Synchronized);
    EXPECT_EQ(Tablet.Coins(), 500);
    Tablet.Earn(1);
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    EXPECT_EQ(Laptop.Sync(), Synchronized) << "without asking again";
    EXPECT_EQ(Laptop.Coins(), 501);

    offer(R"({"coins":3})");
    EXPECT_EQ(Laptop.Sync(), ConflictPending);
    // Local declines the offer, so the 501 coins stay. The Sync after that must not ask about the
    // same offer again.
    EXPECT_EQ(Laptop.Answer(CloudConflictChoice::Local), Synchronized);
    EXPECT_EQ(Laptop.Coins(), 501);
    EXPECT_EQ(Laptop.Sync(), Synchronized);
}

TEST_F(PlayerCloudTests, ThePlayerCanReplaceALostOrUnreadableCloudSave) {
    Tablet.SignIn();
    Tablet.Earn(100);
    Tablet.Sync();
    Device phone{services.Folder, "phone"};
    phone.SignIn();
    phone.Sync();
    // A missing cloud save is reported and not silently uploaded again; only UploadAgain puts it
    // back. The phone has the same progress and so finds nothing to ask about.
    Await(Tablet.Online->Cloud.DeleteAllAsync());
    EXPECT_EQ(Tablet.Sync(), RemoteMissing);
    EXPECT_EQ(Tablet.Player->Cloud->Status().Code, "remote-deletion-needs-resolution");
    Tablet.Player->Cloud->UploadAgain();
    EXPECT_EQ(Tablet.Finish(), Synchronized);
    EXPECT_EQ(phone.Sync(), Synchronized);
    Tablet.Earn(1);
    Tablet.Sync();
    EXPECT_EQ(phone.Sync(), Synchronized) << "only the tablet has new progress, so there is nothing to ask";
    // If nothing has changed, a Sync must not write the save again. The revision shows whether it
    // did.
    const auto saved = phone.Player->Repository->Synchronization()->Image->Revision();
    phone.Sync();
    EXPECT_EQ(phone.Player->Repository->Synchronization()->Image->Revision(), saved) << "nothing has changed since";

    const auto key = *Platform::Database(services.Folder / "services.db").Find("SELECT min(key) FROM items");
    Await(Tablet.Online->Cloud.SaveAsync({{key, "{}"}}));
    EXPECT_EQ(Tablet.Sync(), RemoteUnreadable);
    Laptop.SignIn();
    Laptop.Sync();
    Laptop.Earn(7);
    EXPECT_EQ(Laptop.Sync(), RemoteUnreadable);
    Tablet.Player->Cloud->UploadAgain();
    EXPECT_EQ(Tablet.Finish(), Synchronized);
    // The laptop wants to replace an unreadable save, but the tablet has repaired it meanwhile.
    // The laptop must look again before it uploads and then ask, or it would overwrite 101 coins
    // with 7.
    Laptop.Player->Cloud->UploadAgain();
    EXPECT_EQ(Laptop.Finish(), ConflictPending) << "by now it can be read again";
    Laptop.Answer(CloudConflictChoice::Cloud);
    EXPECT_EQ(Laptop.Coins(), 101);
}

TEST_F(PlayerCloudTests, NeverReplacesTheCloudSaveOfANewerGame) {
    Laptop.SignIn();
    Laptop.Earn(100);
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    Tablet.Earn(7);
    Device phone{services.Folder, "phone"}, shared{services.Folder, "shared"};
    shared.SignIn("owl");
    shared.Earn(1);
    ASSERT_EQ(shared.Sync(), Synchronized);

    const auto owner = CloudProgressDocument::OwnerKeyOf(*Laptop.Player->Cloud->Account());
    const auto key = "pelmora_progress_v1_" + owner;
    // Three ways to recognize a newer game: an unknown part, an unknown field in a known part,
    // and, for each part of the save, a schema version of 99.
    std::vector<std::string> payloads{
        R"({"bakery":{}})", R"({"adminAdjustments":{"decisions":{},"schemaVersion":1,"more":1}})"};
    for (const auto root : PlayerRoots) payloads.push_back(R"({")" + std::string(root) + R"(":{"schemaVersion":99}})");
    for (const auto& payload : payloads) {
        // Written by the game's own document class, so the payload is the only thing that the
        // devices can object to.
        const auto newer = CloudProgressDocument::Begin(owner, SaveGamePayloadDocument::Parse(payload))->Serialize();
        Await(Laptop.Online->Cloud.SaveAsync({{key, newer}}));
        // Three different cases: the tablet has progress without an account, the phone has none,
        // and the shared device belongs to another account. None of them may replace the save, not
        // even with UploadAgain, so the text is compared as a whole below.
        for (auto* device : {&Tablet, &phone, &shared}) {
            device->SignIn();
            EXPECT_EQ(device->Sync(), Closed) << payload;
            EXPECT_EQ(device->Player->Cloud->TakeNews(), "cloud.newer");
            device->Player->Cloud->UploadAgain();
            device->Finish();
        }
        EXPECT_EQ(Await(Laptop.Online->Cloud.LoadAsync({.Keys = {key}})).at(key).Value, newer);
        EXPECT_EQ(Laptop.Sync(), RemoteOfNewerGame) << "whoever has their own progress here plays on";
    }
    EXPECT_EQ(Tablet.Coins(), 7);
    EXPECT_EQ(shared.Coins(), 1);
}

TEST_F(PlayerCloudTests, AnEmptySaveNeverReplacesADamagedCloudSave) {
    Laptop.SignIn("owl");
    Laptop.Earn(100);
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    Tablet.SignIn();
    Tablet.Sync();
    const auto key = "pelmora_progress_v1_" + CloudProgressDocument::OwnerKeyOf(*Tablet.Player->Cloud->Account());
    Await(Tablet.Online->Cloud.SaveAsync({{key, "{}"}}));
    // Neither Sync nor UploadAgain may replace the damaged save while the device has no progress
    // for this account: a damaged save may hold more than an empty one.
    const auto expectUntouched = [&](Device& device) {
        EXPECT_EQ(device.Sync(), RemoteBeyondRepair);
        device.Player->Cloud->UploadAgain();
        device.Finish();
        EXPECT_EQ(Await(Tablet.Online->Cloud.LoadAsync({.Keys = {key}})).at(key).Value, "{}");
    };
    expectUntouched(Tablet);
    Laptop.SignIn();
    ASSERT_EQ(Laptop.Sync(), ConflictPending);
    EXPECT_TRUE(Laptop.Player->Cloud->Status().Conflict->IsCloudDamaged);
    // The laptop had the owl's 100 coins. By choosing the fox's damaged save it begins with
    // nothing, so the same protection applies as on the tablet.
    EXPECT_EQ(Laptop.Answer(CloudConflictChoice::Cloud), ReloadRequired);
    expectUntouched(Laptop);
    // One transaction is enough: now there is progress that the player may upload in place of the
    // damaged save.
    Laptop.Earn(1);
    EXPECT_EQ(Laptop.Sync(), RemoteUnreadable);
}

TEST_F(PlayerCloudTests, OtherAccountsCannotReplaceTheOnlyUndamagedSave) {
    Laptop.SignIn("owl");
    Laptop.Earn(7);
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    Tablet.SignIn("fox");
    Tablet.Earn(100);
    ASSERT_EQ(Tablet.Sync(), Synchronized);
    // From here on, the tablet holds the only good copy of the fox's progress. The bear is a new
    // account and the owl has a cloud save, and neither may take over the tablet. Each attempt
    // ends with the fox as the next account to sign in.
    Damage("fox");
    for (const auto* sibling : {"bear", "owl"}) {
        Tablet.SignIn(sibling);
        EXPECT_EQ(Tablet.Sync(), Closed);
        EXPECT_EQ(Tablet.Player->Cloud->TakeNextToSignIn(), "fox");
        Tablet.SignIn("fox");
        EXPECT_EQ(Tablet.Sync(), RemoteUnreadable) << "or the " << sibling << " could never play here";
    }
    Tablet.Player->Cloud->UploadAgain();
    EXPECT_EQ(Tablet.Finish(), Synchronized);
    EXPECT_EQ(Tablet.Coins(), 100);
    Tablet.SignIn("bear");
    EXPECT_EQ(Tablet.Sync(), ConflictPending) << "now the fox's progress is safe";
}

TEST_F(PlayerCloudTests, AsksBeforeLocalProgressReplacesADamagedCloudSave) {
    Laptop.SignIn();
    Laptop.Earn(100);
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    Damage("fox");
    for (const auto side : {CloudConflictChoice::Cloud, CloudConflictChoice::Local}) {
        Device shared{services.Folder, "shared"};
        shared.Earn(7);
        shared.SignIn();
        ASSERT_EQ(shared.Sync(), ConflictPending);
        EXPECT_TRUE(shared.Player->Cloud->Status().Conflict->IsCloudDamaged);
        // Choosing the local side keeps the 7 coins but does not yet overwrite the damaged save:
        // the next Sync still reports it as unreadable. The cloud side leaves 0 coins and nothing
        // that could be uploaded.
        shared.Answer(side);
        const bool isOwn = side == CloudConflictChoice::Local;
        EXPECT_EQ(shared.Sync(), isOwn ? RemoteUnreadable : RemoteBeyondRepair);
        EXPECT_EQ(shared.Coins(), isOwn ? 7 : 0);
    }
}

TEST_F(PlayerCloudTests, ThePlayerCanSignInAgainAfterDeletingTheAccountElsewhere) {
    Tablet.SignIn();
    ASSERT_EQ(Tablet.Sync(), Synchronized);
    auto& cloud = *Tablet.Player->Cloud;
    Await(Tablet.Online->Accounts->DeleteAsync());  // as the player would do it on another device
    // The device does not know of the deletion yet. Signing out has to come to an end although a
    // sync and an upload are under way for an account that is gone.
    cloud.RequestSync();
    cloud.Tick();
    cloud.UploadAgain();
    Await(cloud.SignOutAsync());
    EXPECT_FALSE(cloud.Account());
    // Deleting and signing out must also return when nobody is signed in.
    Await(cloud.DeleteAccountAsync());
    Await(cloud.SignOutAsync());
    Tablet.SignIn();
    EXPECT_EQ(Tablet.Sync(), Synchronized) << "the cloud save still works";
}

TEST_F(PlayerCloudTests, AsksBeforeAnOldCloudSaveReplacesNewerProgress) {
    const auto store = services.Folder / "services.db", copy = services.Folder / "copy.db";
    for (auto* device : {&Tablet, &Laptop}) {
        device->SignIn();
        device->Sync();
    }
    Tablet.Earn(100);
    Tablet.Sync();
    Laptop.Sync();
    // The copy holds the cloud save with 100 coins. It returns after the tablet has uploaded 107,
    // so the services have forgotten a state that the tablet has already seen.
    std::filesystem::copy_file(store, copy);
    Tablet.Earn(7);
    Tablet.Sync();
    std::filesystem::rename(copy, store);
    // The laptop knows only the 100 coins, so for it the old cloud save looks current and its 101
    // can be uploaded. The tablet has seen 107 and must ask.
    Laptop.Earn(1);
    EXPECT_EQ(Laptop.Sync(), Synchronized) << "it never knew better";
    EXPECT_EQ(Tablet.Sync(), ConflictPending);
    EXPECT_EQ(Tablet.Coins(), 107);
}

TEST_F(PlayerCloudTests, ThePlayerStaysSignedInWhileTheServicesAreAway) {
    Tablet.SignIn();
    ASSERT_EQ(Tablet.Sync(), Synchronized);
    EXPECT_EQ(Tablet.Player->Cloud->TakeNews(), "commerce.signIn.succeeded");
    const Platform::TemporaryPath away;
    // Moving the folder makes the services unreachable for a while without losing anything in
    // them. The device must wait and may not create new services in the empty place.
    std::filesystem::rename(services.Folder, away);
    EXPECT_EQ(Tablet.Sync(), Pending);
    EXPECT_EQ(Tablet.Player->Cloud->Status().Code, "cloud-read-Unavailable");
    EXPECT_FALSE(std::filesystem::exists(services.Folder)) << "new ones would know nobody";
    std::filesystem::rename(away, services.Folder);
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    // TakeNews above has already taken the message of the first sign-in, so this one is empty only
    // if the player was not signed in again.
    EXPECT_EQ(Tablet.Player->Cloud->TakeNews(), "");
}

TEST_F(PlayerCloudTests, AnAccountDeletedElsewhereIsSignedOutButKeepsLocalProgress) {
    Tablet.Earn(100);
    for (auto* device : {&Tablet, &Laptop}) {
        device->SignIn();
        device->Sync();
    }
    // Deletes the account, empties the laptop and signs in under the same name, which gives a new
    // account without progress. The tablet still has the old one and must notice that it no longer
    // exists.
    Laptop.DeleteAccount();
    EXPECT_EQ(Laptop.Coins(), 0);
    Tablet.Sync();
    EXPECT_EQ(Tablet.Player->Cloud->Account(), nullptr);
    EXPECT_EQ(Tablet.Player->Cloud->TakeNews(), "cloud.account-deleted");
    Tablet.SignIn();
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    EXPECT_EQ(Tablet.Coins(), 100);

    // The backup has to go as well, or the services would restore the database from it.
    for (const auto* file : {"services.db", "services.db.bak"}) std::filesystem::remove(services.Folder / file);
    Tablet.Sync();
    Tablet.SignIn();
    EXPECT_EQ(Tablet.Sync(), Synchronized) << "also after the services lost everything";
    EXPECT_EQ(Tablet.Coins(), 100);
}

TEST_F(PlayerCloudTests, AccountsOnOneDeviceKeepSeparateProgress) {
    Laptop.SignIn("owl");
    Laptop.Earn(7);
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    Tablet.SignIn("fox");
    ASSERT_EQ(Tablet.Sync(), Synchronized);
    Trouble("cloud.offline");
    Tablet.Earn(100);
    // The fox signs out while the 100 coins have not been uploaded, so the tablet is the only
    // place that has them. The same account may return and wait; others may not take over.
    Tablet.SignOut();
    Tablet.SignIn("fox");
    EXPECT_EQ(Tablet.Sync(), Pending) << "it is the fox's own";
    Device phone{services.Folder, "phone"};
    phone.SignIn("fox");
    EXPECT_EQ(phone.Sync(), Closed) << "nobody knows what the fox has";
    EXPECT_EQ(phone.Player->Cloud->TakeNews(), "cloud.not-now");
    Calm();

    // A switch to the owl would replace the only copy of the 100 coins, so it is refused and the
    // fox is named as the account to sign in next.
    Tablet.SignIn("owl");
    EXPECT_EQ(Tablet.Sync(), Closed) << "only this tablet has what the fox earned";
    EXPECT_EQ(Tablet.Player->Cloud->TakeNextToSignIn(), "fox");
    EXPECT_EQ(Tablet.Coins(), 100);
    Tablet.SignIn("fox");
    EXPECT_EQ(Tablet.Sync(), Synchronized);

    Tablet.SignIn("owl");
    // By now the fox's progress is in the cloud, but the owl's save cannot be fetched, so the
    // switch is refused for another reason.
    Trouble("cloud.offline");
    EXPECT_EQ(Tablet.Sync(), Closed);
    EXPECT_EQ(Tablet.Player->Cloud->TakeNews(), "cloud.not-now");
    Calm();
    Tablet.SignIn("owl");
    // Both accounts now have their progress in the cloud, so switching only exchanges the saves: 7
    // coins for the owl, 100 for the fox.
    EXPECT_EQ(Tablet.Sync(), ReloadRequired) << "without a question";
    EXPECT_EQ(Tablet.Coins(), 7);
    Tablet.SignIn("fox");
    EXPECT_EQ(Tablet.Sync(), ReloadRequired);
    EXPECT_EQ(Tablet.Coins(), 100);
}

TEST_F(PlayerCloudTests, ANewAccountCopiesLocalProgressOrStartsFresh) {
    Tablet.SignIn("fox");
    Tablet.Earn(100);
    ASSERT_EQ(Tablet.Sync(), Synchronized);
    Tablet.SignIn("owl");
    ASSERT_EQ(Tablet.Sync(), ConflictPending);
    EXPECT_EQ(Tablet.Player->Cloud->Status().Owner, "fox");
    Tablet.Player->Cloud->ShowQuestion();
    Tablet.Player->Cloud->Back();
    EXPECT_EQ(Tablet.Finish(), Closed) << "later means that the fox plays on";

    // The owl takes a copy of the fox's 100 coins, and the bear begins with 0.
    const struct {
        std::string Name;
        CloudConflictChoice Side;
        std::int64_t Coins;
    } newcomers[] = {{"owl", CloudConflictChoice::Local, 100}, {"bear", CloudConflictChoice::Cloud, 0}};
    for (const auto& [name, side, coins] : newcomers) {
        Tablet.SignIn(name);
        ASSERT_EQ(Tablet.Sync(), ConflictPending);
        // An answer without the services must fail as a whole and leave the question open, so that
        // the same answer succeeds afterwards.
        Trouble("cloud.offline");
        EXPECT_EQ(Tablet.Answer(side), ConflictPending);
        EXPECT_EQ(Tablet.Player->Cloud->TakeNews(), "globalPages.changeFailed");
        Calm();
        EXPECT_EQ(Tablet.Answer(side), ReloadRequired);
        EXPECT_EQ(Tablet.Coins(), coins);
        // The new account's coin must stay its own: the fox comes back to exactly 100, even after
        // the owl has copied its progress.
        Tablet.Earn(1);
        EXPECT_EQ(Tablet.Sync(), Synchronized);
        Tablet.SignIn("fox");
        EXPECT_EQ(Tablet.Sync(), ReloadRequired);
        EXPECT_EQ(Tablet.Coins(), 100) << "whatever " << name << " does";
    }
}

TEST_F(PlayerCloudTests, CancellingASignInAtAnyMomentKeepsTheSave) {
    Laptop.SignIn("owl");
    Laptop.Earn(100);
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    const struct {
        std::string Account;
        std::int64_t Coins;
    } beginnings[] = {{"", 0}, {"", 7}, {"fox", 7}};
    // A device without a save, one with 7 coins that belong to nobody, and one with 7 coins of the
    // fox. Each is tried with the owl, who has a cloud save, and with the bear, who is new.
    for (const auto& [account, coins] : beginnings) {
        for (const std::string name : {"owl", "bear"}) {
            SCOPED_TRACE(name + " signs in where " + std::to_string(coins) + " coins belong to \"" + account + "\"");
            Device shared{services.Folder, "shared"};
            if (coins) shared.Earn(coins);
            if (!account.empty()) {
                shared.SignIn(account);
                shared.Sync();
                shared.SignOut();
            }
            // Taken only now, because a Sync that replaces the save also replaces Player, and an
            // earlier reference would then point to the old one.
            auto& cloud = *shared.Player->Cloud;
            // Compares the whole text of the file and not just the coins, so that any trace of a
            // cancelled sign-in is found.
            const auto saved = [&] {
                const auto save = Await(shared.Player->Repository->LoadAsync()).Envelope;
                return save ? *save->FileText() : "";
            };
            const auto before = saved();
            // Cancels sign-ins after 0, 1, 2, ... turns of the main queue, until one ends before it is cancelled.
            for (int turns = 0; !HasFailure(); ++turns) {
                shared.SignIn(name);
                cloud.Tick();
                int left = turns;
                // With 0 turns the first check already stops the wait. With 2 turns, left goes 1,
                // 0, -1, and the third check stops it.
                PumpUntil([&] { return --left < 0 || !cloud.IsWorking(); });
                // Read before the cancellation, which has work of its own to do and would change
                // the answer.
                const bool hasEnded = !cloud.IsWorking();
                // The sign-in has gone through and can no longer be cancelled, so all earlier
                // moments have been tried.
                if (!cloud.MayCancelSignIn()) break;
                cloud.CancelSignIn();
                EXPECT_TRUE(PumpUntil([&] { return !cloud.IsWorking(); }));
                EXPECT_FALSE(cloud.MakesPlayerWait() || cloud.Account());
                EXPECT_EQ(saved(), before) << "after " << turns << " turns";
                if (hasEnded) break;
            }
            // The next device has the same name, so a sign-out that is still under way would sign out that device, too.
            EXPECT_TRUE(PumpUntil([&] { return !cloud.IsWorking(); }));
        }
    }
}

TEST_F(PlayerCloudTests, SigningOutWithoutChoosingASaveLeavesProgressToTheNextAccount) {
    Laptop.SignIn("owl");
    Laptop.Earn(7);
    ASSERT_EQ(Laptop.Sync(), Synchronized);
    Tablet.Earn(100);
    Tablet.SignIn("owl");
    ASSERT_EQ(Tablet.Sync(), ConflictPending);
    EXPECT_TRUE(Tablet.Player->Cloud->Status().Conflict->IsLocalUnclaimed);
    // The question stays unanswered, so the 100 coins still belong to no account. The fox is new
    // and has nothing in the cloud, so it gets them without a question.
    Tablet.SignOut();
    Tablet.SignIn("fox");
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    EXPECT_EQ(Tablet.Coins(), 100);
}

TEST_F(PlayerCloudTests, AsksAgainWhichSaveToKeepWhenASaveHasChanged) {
    for (auto* device : {&Tablet, &Laptop}) device->SignIn();
    Tablet.Earn(100);
    Tablet.Sync();
    Laptop.Earn(7);
    auto& cloud = *Laptop.Player->Cloud;
    // The conflict remains in each case. What changes is whether the question may be shown: not
    // while the player has put it off for the same two saves.
    const auto isAsked = [&] {
        EXPECT_EQ(Laptop.Sync(), ConflictPending);
        cloud.ShowQuestion();
        return cloud.Question().IsVisible();
    };
    // Changes the local save twice and then the cloud save once. Each change has to bring the
    // question back. The tablet's coin counts only after its upload, hence the extra Sync.
    for (auto* device : {&Laptop, &Laptop, &Tablet}) {
        EXPECT_TRUE(isAsked());
        cloud.Back();
        EXPECT_FALSE(isAsked());
        device->Earn(1);
        if (device == &Tablet) Tablet.Sync();
    }
    EXPECT_TRUE(isAsked());
}

// A player can put off the question which save to keep. The game asks again when CloudConflict::Id changes, a hash of
// both saves and of the coins that player support offers. So the same offer must always give the same hash.
TEST_F(PlayerCloudTests, AcceptingCoinsFromSupportAlwaysGivesTheSameHash) {
    // All inputs are fixed, including the ids, so that nothing but the code can change the hashes
    // below.
    const auto owner = CloudProgressDocument::OwnerKeyOf({PlatformAccountProvider::Google, "s", "player-1", "binding"});
    const auto empty = SaveGameJsonCodec::Create(0, "abc", "{}");
    PlayerServices player(
        std::make_shared<SaveGameRepository>(std::make_shared<MemorySaveStore>(empty->FileText())), "abc");
    Await(player.Ledger->ApplyAdminAdjustmentAsync(CloudAdminAdjustment::Parse(R"({"coins":500})", owner, "7")));
    const auto before = CloudProgressDocument::Capture(empty, owner),
               after = CloudProgressDocument::Capture(Await(player.Repository->LoadAsync()).Envelope, owner);
    // A changed hash means that the content or the form of the save has changed. Anything that
    // differs from run to run, such as a time or a random id, would also fail here.
    EXPECT_EQ(after->Hash(), "c5d07c639a03b14adf7ced3ef31b0176fd1f82cf43843297a29e8a296967cec3");
    // The two conflicts differ only in the last argument, and {} and an empty text must give
    // different ids.
    EXPECT_EQ(
        CloudConflict(before, after, "7", {}).Id, "6fe825fe1b19486e8d1e49eabbc3356fd6347c4374e5a8c7ef137642e0376ab3");
    EXPECT_EQ(
        CloudConflict(before, after, "7", "").Id, "5264ef7f5e14fdcaee107ba95a7136f1404b48a2ca425b4cba0487083933b68b");
}

// Three players share two devices. They sign in and out, go offline and lose power in random order, and cloud saves get
// damaged. Only the player who has made progress without an account may decide to lose this progress.
TEST_F(PlayerCloudTests, RandomEventsOnSharedDevicesLoseNoProgress) {
    const std::string names[] = {"fox", "owl", "bear"};
    // The account and the player differ when somebody plays without signing in: the account is
    // then empty, but the progress still has a maker.
    struct Maker {
        std::string Account;  // the account that owned the save when the transaction was made; empty if none did
        std::string Player;
    };
    std::map<std::string, Maker> made;
    // For each account: the transactions that the account, when it was new, has copied from another account's save.
    std::map<std::string, Transactions> copied;
    // Transactions that may be missing, because a player has chosen the other save or because only
    // a damaged cloud save had them.
    Transactions givenUp;
    std::string story;
    const auto ask = [&](std::string_view question) {
        return Await(Tablet.Online->Store->Ask([&](Platform::Database& store) { return store.Query(question); }));
    };
    // Reads the owner from the save itself and not from the current sign-in, since the two differ
    // while a switch is refused or a question is open. The save holds only a derived key, so the
    // key of each known player is computed and compared.
    const auto accountOn = [&](const Device& device) {
        const auto save = Await(device.Player->Repository->LoadAsync()).Envelope;
        const auto* sync = save ? save->Payload().Root().Find("cloudSync") : nullptr;
        if (!sync || save->Payload().Root().Find("cloudUnclaimed")) return std::string();
        for (const auto& player : ask("SELECT id, subject FROM players WHERE subject IS NOT NULL"))
            if (sync->ReadText("ownerKey") ==
                CloudProgressDocument::OwnerKeyOf(PlatformAccountProvider::Google, player[0]))
                return player[1];
        return std::string();
    };
    // Returns the transactions that are missing from their owner's cloud save and from both devices.
    const auto findLost = [&] {
        Transactions lost;
        struct Copy {
            std::string Account;  // the account that owns this save; empty if none does
            std::string Text;
        };
        std::vector<Copy> saves;
        for (const auto& row : ask("SELECT subject, value FROM items JOIN players ON player = id"))
            saves.push_back({row[0], row[1]});
        for (const auto* device : {&Tablet, &Laptop}) {
            // The reference is used up before the next emplace_back, which may move the elements.
            auto& text = saves.emplace_back(Copy{accountOn(*device), ""}).Text;
            for (const auto& transaction : device->Earned()) text += transaction + "\n";
        }
        for (const auto& [transaction, maker] : made) {
            const auto isSafeIn = [&](const Copy& save) {
                // Progress made without an account is safe in any save, and a save without an
                // owner is safe for any progress. Otherwise the accounts must match: a transaction
                // of the fox that exists only in the owl's copy counts as lost.
                const bool isOwn = maker.Account.empty() || save.Account.empty() || save.Account == maker.Account;
                return isOwn && save.Text.find(transaction) != std::string::npos;
            };
            if (!givenUp.contains(transaction) && std::ranges::none_of(saves, isSafeIn)) lost.insert(transaction);
        }
        return lost;
    };
    const auto answer = [&](Device& device) {
        const auto status = device.Player->Cloud->Status();
        const auto name = device.Online->Accounts->Current()->Subject;
        const auto local = TransactionsIn(status.Conflict->Local->Payload());
        const auto cloud = TransactionsIn(status.Conflict->Cloud->Payload());
        const bool keepsLocal = Choose(2);
        // `Owner` is set if the game offers a copy of another account's progress. Only new accounts get this offer.
        const bool isNewAccount = !status.Owner.empty();
        // Remembers the copied transactions, so that the check below accepts them later in this
        // account's saves although another account made them.
        if (isNewAccount && keepsLocal) copied[name].insert(local.begin(), local.end());
        if (!isNewAccount) {
            for (const auto& transaction : local) {
                const auto& account = made[transaction].Account;
                EXPECT_TRUE(account.empty() || account == name || copied[name].contains(transaction))
                    << transaction << " of " << account << " is offered to " << name << story;
            }
            const auto isByAnother = [&](const auto& transaction) { return made[transaction].Player != name; };
            // Another player made some of this progress without an account. Only that player may decide to lose it, so
            // the signed-in player signs out instead of choosing a save.
            if (status.Conflict->IsLocalUnclaimed && std::ranges::any_of(local, isByAnother)) return device.SignOut();
            // Adds what only the rejected save contains. With a local save of a and b and a cloud
            // save of b and c, keeping the local one gives up c. A new account gives up nothing,
            // since the other account keeps its own cloud save.
            std::ranges::set_difference(
                keepsLocal ? cloud : local, keepsLocal ? local : cloud, std::inserter(givenUp, givenUp.end()));
        }
        device.Answer(keepsLocal ? CloudConflictChoice::Local : CloudConflictChoice::Cloud);
    };
    for (int step = 0; step < 150 && !HasFailure(); ++step) {
        auto& device = Choose(2) ? Tablet : Laptop;
        // Valid only until Player is replaced. After the Sync below it is used again just for
        // RemoteUnreadable, a status with which Finish does not start the player anew.
        auto& cloud = *device.Player->Cloud;
        // 0 to 3 earn coins, 4 to 6 change the surroundings or cut the power, 7 to 15 sign in or
        // out and synchronize, 16 damages a cloud save and 17 empties the database.
        const auto event = Choose(18);
        story += (&device == &Tablet ? "\ntablet " : "\nlaptop ") + std::to_string(event);
        if (event < 4) {
            const auto before = device.Earned();
            const auto account = accountOn(device);
            device.Earn(1 + Choose(50));
            // Earn does not return its id, so the new transaction is found by comparing the save
            // before and after. Without a signed-in account, one of the three players is drawn as
            // its maker.
            for (const auto& transaction : device.Earned())
                if (!before.contains(transaction))
                    made[transaction] = {
                        account, cloud.Account() ? cloud.Account()->PlatformSubject : names[Choose(3)]};
        } else if (event == 4) {
            Trouble(Choose(2) ? "cloud.offline" : "cloud.lost-answer", Choose(3) ? "" : "yes");
        } else if (event == 5) {
            device.IsHome = Choose(3);
        } else if (event == 6) {
            cloud.RequestSync();
            cloud.Tick();
            // Stops the sync after at most 39 turns, so the power fails at very different points
            // of the work.
            int turns = static_cast<int>(Choose(40));
            PumpUntil([&] { return --turns < 0 || !cloud.IsWorking(); });
            device.Restart(device);
        } else if (event == 17) {
            SwapStore([](const auto&) { return ""; });  // the services restore it from their backup
        } else if (event == 16) {
            Damage(names[Choose(3)]);
            givenUp.merge(findLost());  // progress that only the damaged cloud save contained
        } else {
            // Events 7 to 9 sign out first. 7 then synchronizes without an account, 8 and 9
            // continue with a random one, and 10 to 15 sign in only if nobody is signed in.
            if (event < 10 && cloud.Account()) device.SignOut();
            if (event != 7 && !cloud.Account()) device.SignIn(names[Choose(3)]);
            const auto status = device.Sync();
            story += " " + accountOn(device) + " " + std::to_string(static_cast<int>(status));
            if (status == ConflictPending) answer(device);
            if (status == RemoteUnreadable && Choose(2)) {
                cloud.UploadAgain();
                device.Finish();
            }
        }
        // Checked after each step, so the last event in the story is the one that lost something.
        EXPECT_EQ(findLost(), Transactions()) << story;
    }
}

// Three devices of one player earn coins, synchronize, lose power and go offline in random order. The account is
// deleted, and the services lose data. A device may lose only progress that the player has given up, and in the end all
// three devices must have the same progress.
TEST_F(PlayerCloudTests, RandomEventsOnThreeDevicesEndInEqualProgress) {
    Device phone{services.Folder, "phone"};
    Device* const devices[] = {&Tablet, &Laptop, &phone};
    for (auto* device : devices) device->SignIn();
    Transactions givenUp;
    // Marks as given up what is in the first set but not in the second.
    const auto giveUp = [&](const Transactions& lost, const Transactions& kept) {
        std::ranges::set_difference(lost, kept, std::inserter(givenUp, givenUp.end()));
    };
    const auto answer = [&](Device& device, CloudConflictChoice side) {
        const auto conflict = device.Player->Cloud->Status().Conflict;
        const auto local = TransactionsIn(conflict->Local->Payload()),
                   cloud = TransactionsIn(conflict->Cloud->Payload());
        // Recorded before the answer, because afterwards one of the two saves is gone.
        side == CloudConflictChoice::Local ? giveUp(cloud, local) : giveUp(local, cloud);
        device.Answer(side);
    };
    // Compares the device's transactions before and after a Sync. A transaction may vanish only if
    // the player has given it up, whatever status the Sync returns.
    const auto sync = [&](Device& device) {
        const auto before = device.Earned();
        const auto status = device.Sync();
        const auto after = device.Earned();
        for (const auto& transaction : before)
            EXPECT_TRUE(after.contains(transaction) || givenUp.contains(transaction)) << transaction;
        return status;
    };
    // The database as it was at some earlier moment. Putting it back in a later step sends the
    // services back in time, also across cycles.
    std::string copy;
    for (int cycle = 0; cycle < 10 && !HasFailure(); ++cycle) {
        for (int step = 0; step < 20; ++step) {
            auto& device = *devices[Choose(3)];
            auto& cloud = *device.Player->Cloud;
            if (!cloud.Account()) device.SignIn();
            switch (Choose(16)) {
                case 0:
                case 1:
                case 2:
                case 3: device.Earn(1 + Choose(50)); break;
                case 4: device.IsHome = !device.IsHome; break;
                case 5: Trouble(Choose(2) ? "cloud.offline" : "cloud.lost-answer", Choose(2) ? "yes" : ""); break;
                case 6: {
                    cloud.RequestSync();
                    cloud.Tick();
                    int turns = static_cast<int>(Choose(40));
                    PumpUntil([&] { return --turns < 0 || !cloud.IsWorking(); });
                    device.Kill();
                    break;
                }
                case 7: {
                    const auto& other = *devices[Choose(3)];
                    // The device continues with the save of another one, so it loses what only it
                    // had. If both are the same device, the difference is empty.
                    giveUp(device.Earned(), other.Earned());
                    device.GoOnWith(other);
                    break;
                }
                case 8:
                    Calm();
                    // Deletes in one of three cases, and only after a successful Sync. All that
                    // the device has earned counts as given up, because the deletion takes it from
                    // the cloud and from this device.
                    if (Choose(3) || sync(device) != Synchronized) break;
                    giveUp(device.Earned(), {});
                    device.DeleteAccount();
                    break;
                case 11: device.SignIn(); break;
                case 9: SwapStore([&](const auto& bytes) { return copy = bytes; }); break;
                case 10:
                    if (!copy.empty()) SwapStore([&](const auto&) { return copy; });
                    break;
                case 12: SwapStore([&](const auto& bytes) { return DamageAtRandom(bytes); }); break;
                default:
                    if (sync(device) == ConflictPending)
                        answer(device, Choose(2) ? CloudConflictChoice::Local : CloudConflictChoice::Cloud);
            }
        }
        Calm();
        // Brings one device to Synchronized by taking the step that each status asks for. Eight
        // attempts leave room for several such steps in a row; a device that needs more is stuck
        // and fails the test.
        const auto settle = [&](Device& device) {
            device.IsHome = true;
            device.SignIn();
            for (int attempt = 0; attempt < 8; ++attempt) {
                const auto status = sync(device);
                if (status == Synchronized) return true;
                if (status == ConflictPending) answer(device, CloudConflictChoice::Local);
                if (status == RemoteMissing || status == RemoteUnreadable) device.Player->Cloud->UploadAgain();
                if (status == Closed) device.SignIn();
                if (status == RemoteBeyondRepair) device.Earn(1);  // progress that can replace the damaged cloud save
            }
            return false;
        };
        // One round is not enough: the tablet is settled first, and coins that the phone uploads
        // after it reach the tablet only in the second round.
        for (const int round : {1, 2})
            for (auto* device : devices) EXPECT_TRUE(settle(*device)) << cycle << ", " << round;
        // Compares the transactions and not the coins, since different gifts could add up to the
        // same balance.
        EXPECT_EQ(Tablet.Earned(), Laptop.Earned()) << cycle;
        EXPECT_EQ(Tablet.Earned(), phone.Earned()) << cycle;
    }
}

}  // namespace
}  // namespace Pelmora::Bootstrap
