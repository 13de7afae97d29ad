#include <gtest/gtest.h>

#include <random>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Platform.Base/Log.h"

#include "Pelmora.Integrations/Persistence/SaveFolder.h"

namespace Pelmora::Bootstrap {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;
using Platform::MainQueue::PumpUntil;
using enum CloudSyncStatus;

// One of the player's computers. All of them know the same services.
class Device {
public:
    Device(const std::filesystem::path& services, std::string name) : services(services), name(std::move(name)) {
        Start();
    }

    void Start() {
        const auto repository = folder->Repository();
        const auto save = Await(repository->LoadAsync()).Envelope;
        Online = std::make_shared<Platform::OnlineServices>(std::make_shared<Platform::ServiceStore>(services, name));
        Player = std::make_shared<PlayerServices>(repository, save ? save->InstallId() : "local-" + name, Online);
        Player->Cloud->MayReplacePlayer = [this] { return IsHome; };
    }
    void SignIn(const std::string& subject = "fox", bool chosen = true) {
        const auto player = Await(Online->Accounts.SignInAsync(subject));
        Player->Cloud->Begin(std::make_shared<const VerifiedPlatformAccount>(
                                 PlatformAccountProvider::Google, subject, player.Id, "binding"),
            chosen);
    }
    // Lets the cloud save do what it wants to, and opens the player anew when that is what it comes to.
    CloudSyncStatus Sync() {
        Player->Cloud->RequestSync();
        Player->Cloud->Tick();
        return Finish();
    }
    CloudSyncStatus Finish() {
        EXPECT_TRUE(PumpUntil([this] { return !Player->Cloud->IsWorking(); }));
        const auto status = Player->Cloud->Status().Status;
        if (status != ReloadRequired) return status;
        Start();
        SignIn("fox", false);
        return ReloadRequired;
    }
    CloudSyncStatus Answer(CloudConflictChoice side) {
        auto& cloud = *Player->Cloud;
        cloud.ShowQuestion();
        cloud.Choose(side);
        cloud.Confirm();
        return Finish();
    }
    // The computer loses power. What was on its way to the cloud may still arrive.
    void Kill() {
        auto last = std::make_shared<Integrations::SaveFolder>();
        std::filesystem::create_directories(folder->Folder);
        std::error_code failure;  // while a file is being replaced
        do
            std::filesystem::copy(folder->Folder, last->Folder,
                std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing, failure);
        while (failure);
        Player->Cloud->End();
        left.push_back(std::exchange(folder, last));
        Start();
        SignIn("fox", false);
    }

    void Earn(std::int64_t coins) {
        const auto revision = Await(Player->Ledger->LoadAsync()).LedgerRevision;
        Await(Player->Ledger->CreditAsync(
            "gift." + Platform::NewGuid(), revision, Ledger::TruckWalletCurrency::Coin, coins, "test-gift"));
    }
    std::int64_t Coins() const { return Await(Player->Ledger->LoadAsync()).CoinBalance; }

    std::shared_ptr<Platform::OnlineServices> Online;
    std::shared_ptr<PlayerServices> Player;
    bool IsHome = true;

private:
    std::shared_ptr<Integrations::SaveFolder> folder = std::make_shared<Integrations::SaveFolder>();
    std::vector<std::shared_ptr<Integrations::SaveFolder>> left;
    const std::filesystem::path services;
    const std::string name;
};

class PlayerCloudTests : public testing::Test {
protected:
    PlayerCloudTests() {
        Platform::SetLogSink([](auto&&...) {});
    }
    ~PlayerCloudTests() override {
        Platform::SetLogSink({});
        Platform::MainQueue::Drain();
    }
    void Trouble(const std::string& name, const std::string& value = "yes") {
        Await(Tablet.Online->Store->MakeTrouble(name, value));
    }

    Integrations::SaveFolder services;
    Device Tablet{services.Folder, "tablet"}, Laptop{services.Folder, "laptop"};
};

TEST_F(PlayerCloudTests, TheGameFollowsThePlayerToAnotherComputerAndBack) {
    Tablet.Earn(100);
    Tablet.SignIn();
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    Laptop.SignIn();
    EXPECT_EQ(Laptop.Sync(), ReloadRequired) << "a player who has only just begun is not asked";
    EXPECT_EQ(Laptop.Sync(), Synchronized);
    Laptop.Earn(20);
    EXPECT_EQ(Laptop.Sync(), Synchronized);
    Tablet.IsHome = false;
    EXPECT_EQ(Tablet.Sync(), Pending) << "not in the middle of a run";
    EXPECT_EQ(Tablet.Coins(), 100);
    Tablet.IsHome = true;
    EXPECT_EQ(Tablet.Sync(), ReloadRequired);
    EXPECT_EQ(Tablet.Coins(), 120);
    EXPECT_EQ(Tablet.Sync(), Synchronized);
}

TEST_F(PlayerCloudTests, OnlyThePlayerDecidesBetweenTwoSaves) {
    for (const auto side : {CloudConflictChoice::Local, CloudConflictChoice::Cloud}) {
        Tablet.SignIn();
        Tablet.Earn(100);
        EXPECT_EQ(Tablet.Sync(), Synchronized);
        Laptop.SignIn();
        if (side == CloudConflictChoice::Cloud) Laptop.Sync();
        Laptop.Earn(7);
        Tablet.Earn(1);
        EXPECT_EQ(Tablet.Sync(), Synchronized);
        const auto tablet = Tablet.Coins(), laptop = Laptop.Coins();
        EXPECT_EQ(Laptop.Sync(), ConflictPending);
        EXPECT_EQ(Laptop.Coins(), laptop) << "nothing happens before the answer";
        EXPECT_EQ(Laptop.Answer(side), side == CloudConflictChoice::Local ? Synchronized : ReloadRequired);
        EXPECT_EQ(Laptop.Coins(), side == CloudConflictChoice::Local ? laptop : tablet);
        EXPECT_EQ(Tablet.Sync(), side == CloudConflictChoice::Local ? ReloadRequired : Synchronized);
        EXPECT_EQ(Tablet.Coins(), Laptop.Coins());
    }
}

TEST_F(PlayerCloudTests, AnAnswerCountsOnlyForWhatThePlayerSaw) {
    Tablet.SignIn();
    Tablet.Earn(100);
    Tablet.Sync();
    Laptop.Earn(7);
    Laptop.SignIn();
    EXPECT_EQ(Laptop.Sync(), ConflictPending);
    const auto seen = Laptop.Player->Cloud->Status().Conflict->Id;
    Tablet.Earn(1);
    Tablet.Sync();
    EXPECT_EQ(Laptop.Answer(CloudConflictChoice::Local), ConflictPending);
    EXPECT_NE(Laptop.Player->Cloud->Status().Conflict->Id, seen);
    EXPECT_EQ(Laptop.Player->Cloud->TakeNews(), "cloud.changed");
    Trouble("cloud.offline");
    EXPECT_EQ(Laptop.Answer(CloudConflictChoice::Cloud), ConflictPending);
    EXPECT_EQ(Laptop.Player->Cloud->TakeNews(), "cloud.pending");
    EXPECT_EQ(Laptop.Coins(), 7);
}

TEST_F(PlayerCloudTests, ALostAnswerIsFoundAgain) {
    Tablet.SignIn();
    Tablet.Earn(100);
    Trouble("cloud.lost-answer");
    EXPECT_EQ(Tablet.Sync(), Pending);
    Trouble("cloud.lost-answer", "");
    Tablet.Earn(1);
    EXPECT_EQ(Tablet.Sync(), Synchronized) << "its own save is no other player's";
    Laptop.SignIn();
    Laptop.Sync();
    EXPECT_EQ(Laptop.Coins(), 101);
}

TEST_F(PlayerCloudTests, SupportsOfferIsMadeOnceOnAllDevices) {
    Tablet.SignIn();
    Tablet.Earn(100);
    const auto offer = [&](std::string value) {
        Await(Tablet.Online->Cloud.ProtectAsync(
            Tablet.Player->Cloud->Account()->GamePlayerId, std::string(CloudAdminAdjustment::Key), std::move(value)));
    };
    offer(R"({"coins":500,"truckLevels":{"truck0":9}})");
    EXPECT_EQ(Tablet.Sync(), Synchronized) << "first the progress is safe";
    Laptop.SignIn();
    EXPECT_EQ(Laptop.Sync(), ReloadRequired);

    EXPECT_EQ(Tablet.Sync(), ConflictPending);
    EXPECT_EQ(Tablet.Answer(CloudConflictChoice::Cloud), ReloadRequired);
    EXPECT_EQ(Tablet.Coins(), 500);
    Tablet.Earn(1);
    EXPECT_EQ(Tablet.Sync(), Synchronized);
    EXPECT_EQ(Laptop.Sync(), ReloadRequired) << "without asking again";
    EXPECT_EQ(Laptop.Coins(), 501);

    offer(R"({"coins":3})");
    EXPECT_EQ(Laptop.Sync(), ConflictPending);
    EXPECT_EQ(Laptop.Answer(CloudConflictChoice::Local), Synchronized);
    EXPECT_EQ(Laptop.Coins(), 501);
    EXPECT_EQ(Laptop.Sync(), Synchronized);
}

TEST_F(PlayerCloudTests, NothingGetsLostWithoutAWord) {
    Tablet.SignIn();
    Tablet.Earn(100);
    Tablet.Sync();
    Await(Tablet.Online->Cloud.DeleteAllAsync());
    EXPECT_EQ(Tablet.Sync(), RemoteMissing);
    Tablet.Player->Cloud->UploadAgain();
    EXPECT_EQ(Tablet.Finish(), Synchronized);

    Tablet.SignIn("owl");
    EXPECT_EQ(Tablet.Sync(), ForeignSave);
    EXPECT_EQ(Tablet.Player->Cloud->TakeNews(), "cloud.other-account");
    EXPECT_EQ(Tablet.Sync(), ForeignSave);
    EXPECT_EQ(Tablet.Player->Cloud->TakeNews(), "") << "once is enough";
    EXPECT_EQ(Tablet.Coins(), 100);
}

// A question is known by what it shows, so the same offer must lead to the same save every time.
TEST_F(PlayerCloudTests, AnAcceptedOfferLeadsToTheSameSaveEveryTime) {
    const auto owner = CloudProgressDocument::OwnerKeyOf({PlatformAccountProvider::Google, "s", "player-1", "binding"});
    const auto empty = SaveGameJsonCodec::Create(0, "abc", "{}");
    PlayerServices player(
        std::make_shared<SaveGameRepository>(std::make_shared<MemorySaveStore>(empty->FileText())), "abc");
    Await(player.Ledger->ApplyAdminAdjustmentAsync(CloudAdminAdjustment::Parse(R"({"coins":500})", owner, "7")));
    const auto before = CloudProgressDocument::Capture(empty, owner),
               after = CloudProgressDocument::Capture(Await(player.Repository->LoadAsync()).Envelope, owner);
    EXPECT_EQ(after->Hash(), "c5d07c639a03b14adf7ced3ef31b0176fd1f82cf43843297a29e8a296967cec3");
    EXPECT_EQ(
        CloudConflict(before, after, "7", {}).Id, "6fe825fe1b19486e8d1e49eabbc3356fd6347c4374e5a8c7ef137642e0376ab3");
    EXPECT_EQ(
        CloudConflict(before, after, "7", "").Id, "5264ef7f5e14fdcaee107ba95a7136f1404b48a2ca425b4cba0487083933b68b");
}

// Two computers are played, synchronised, switched off and cut from the net in any order. Whatever happens, both saves
// stay good, nothing is replaced by what the player did not choose, and in the end there is one career.
TEST_F(PlayerCloudTests, EveryOrderOfEventsEndsInOneCareer) {
    Device* const devices[] = {&Tablet, &Laptop};
    for (auto* device : devices) device->SignIn();
    std::minstd_rand random(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()));
    const auto choose = [&](unsigned count) { return static_cast<unsigned>(random() >> 8) % count; };
    for (int career = 0; career < 10; ++career) {
        for (int step = 0; step < 12; ++step) {
            auto& device = *devices[choose(2)];
            auto& cloud = *device.Player->Cloud;
            const auto before = device.Coins();
            switch (choose(7)) {
                case 0:
                case 1: device.Earn(1 + choose(50)); break;
                case 2: device.IsHome = !device.IsHome; break;
                case 3: Trouble(choose(2) ? "cloud.offline" : "cloud.lost-answer", choose(2) ? "yes" : ""); break;
                case 4: {
                    cloud.RequestSync();
                    cloud.Tick();
                    int turns = static_cast<int>(choose(40));
                    PumpUntil([&] { return --turns < 0 || !cloud.IsWorking(); });
                    device.Kill();
                    break;
                }
                default:
                    if (device.Sync() != ConflictPending) break;
                    EXPECT_EQ(device.Coins(), before);
                    device.Answer(choose(2) ? CloudConflictChoice::Local : CloudConflictChoice::Cloud);
            }
        }
        Trouble("cloud.offline", "");
        Trouble("cloud.lost-answer", "");
        const auto settle = [&](Device& device) {
            device.IsHome = true;
            for (int attempt = 0; attempt < 6; ++attempt) {
                const auto status = device.Sync();
                if (status == Synchronized) return true;
                if (status == ConflictPending) device.Answer(CloudConflictChoice::Local);
            }
            return false;
        };
        EXPECT_TRUE(settle(Tablet)) << career;
        EXPECT_TRUE(settle(Laptop)) << career;
        EXPECT_TRUE(settle(Tablet)) << career;
        ASSERT_EQ(Tablet.Coins(), Laptop.Coins()) << career;
    }
}

}  // namespace
}  // namespace Pelmora::Bootstrap
