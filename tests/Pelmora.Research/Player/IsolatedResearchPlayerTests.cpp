/*
 * Checks the life of a research player, who has a save of their own in a temporary folder:
 * preparing, reopening, using and deleting it. Dispose deletes the folder, but refuses while work
 * is unfinished, a daily result is open or a strange file lies there, and then leaves the player
 * usable. Many tests therefore start a task without awaiting it, try to dispose, finish the task
 * and try again. Failures are compared by their message, with "none" for success.
 */
#include <fstream>

#include <gtest/gtest.h>

#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Research/Player/IsolatedResearchPlayer.h"
#include "Pelmora.Research/Support/TemporaryFolder.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Core::Domain::DailyRewardTaskId;
using Platform::FailureOf;
using Platform::MainQueue::Await;
using enum ResearchDailySaveFault;

namespace {

// A phone whose review dialog appears when the test completes `Shown`.
struct Phone final : INativeReviewService {
    // RequestAsync hands out this task, so a review request stays open until the test completes
    // it.
    Platform::CompletionSource<bool> Shown;
    // Tells the test that the request has reached the phone and is now waiting.
    int Questions = 0;

    Platform::Task<bool> IsAvailableAsync(Platform::CancellationToken) override { co_return true; }
    Platform::Task<bool> RequestAsync() override {
        ++Questions;
        return Shown.Task();
    }
};

// The folders of the players appear in Temporary, so its entries show whether one was created,
// kept or deleted.
struct ResearchPlayers : testing::Test {
    TemporaryFolder Temporary;

    // The number is a position in the list of trucks. Tests that name a truck rely on position 2
    // holding "truck2", and so on.
    static const TruckContent& Truck(std::size_t number) { return Trucks::All()[number]->Truck.Content; }
    static IsolatedResearchPlayer::Pointer Prepare(ResearchPlayerSetup setup) {
        return Await(IsolatedResearchPlayer::PrepareAsync(std::move(setup)));
    }
    static IsolatedResearchPlayer::Pointer Prepare() { return Prepare({.Truck = Truck(1)}); }
    static Ledger::LedgerSnapshot Wallet(const IsolatedResearchPlayer::Pointer& player) {
        return Await(player->Services->Ledger->LoadAsync());
    }
    // This really disposes of the player when nothing stands in the way, so "none" also means that
    // the folder is gone.
    static std::string DisposalFailure(const IsolatedResearchPlayer::Pointer& player) {
        return FailureOf([&] { player->Dispose(); });
    }
};

}  // namespace

TEST_F(ResearchPlayers, KeepTheirItemsUntilTheirFolderIsDeleted) {
    // Truck 0 is left out because the preparation refuses it.
    for (const std::size_t number : {1, 2, 3}) {
        const auto& truck = Truck(number);
        const auto& id = truck.Registration.TruckId;
        SCOPED_TRACE(id);
        auto everything = truck.Catalog->ItemIds();
        // The reversed order checks that the setup does not need the items in the order of the
        // catalog.
        std::ranges::reverse(everything);
        auto player = Prepare({.Truck = truck, .Level = 5, .PurchasedItemIds = everything});
        EXPECT_EQ(Temporary.Entries(player->Root().filename()),
            (std::vector<std::string>{"research-owner.txt", "savegame.json", "savegame.json.bak"}));

        // Joining an empty name adds a slash at the end, which leaves the path with an empty file
        // name. Open must still recognise the folder.
        const auto withSlash = player->Root() / "";
        // Letting go of the first player without Dispose keeps the folder. What follows is
        // therefore read from the save on disk, not from the first player's memory.
        player = IsolatedResearchPlayer::Open(withSlash, truck);
        EXPECT_EQ(Wallet(player).PurchasedItemIdsForTruck(id).size(), everything.size());
        EXPECT_EQ(Await(player->Progress->LoadAsync()).State.TruckLevel, 5);
        EXPECT_EQ(Await(player->Services->Profile->LoadAsync()).CurrentTruckId, id);

        player->Dispose();
        EXPECT_TRUE(Temporary.Entries().empty());
        // After disposal, neither loading nor a second Dispose gets through.
        EXPECT_EQ(FailureOf([&] { Await(player->Progress->LoadAsync()); }), "Research scope is closing or disposed.");
        EXPECT_EQ(DisposalFailure(player), "Research scope is closing or disposed.");
    }
}

// The current truck stays truck0, since a locked one cannot be driven.
TEST_F(ResearchPlayers, CanStartWithALockedTruck) {
    const auto player = Prepare({.Truck = Truck(2), .IsUnlocked = false});
    EXPECT_FALSE(Wallet(player).ForTruck("truck2").IsOwned());
    EXPECT_EQ(Await(player->Services->Profile->LoadAsync()).CurrentTruckId, "truck0");
}

TEST_F(ResearchPlayers, InvalidSetupCreatesNoFolder) {
    const auto& catalog = *Truck(1).Catalog;
    // Finds an item that needs another one first. Bought alone, it breaks the rule on
    // prerequisites in the last case.
    const auto needy = std::ranges::find_if(
        catalog.ItemIds(), [&](const auto& id) { return !catalog.RequirePurchase(id).PrerequisiteItemId.empty(); });
    ASSERT_NE(needy, catalog.ItemIds().end());
    const auto first = catalog.ItemIds().front();
    // Each setup breaks one rule, so its message shows which check refused it. Level 100 is one
    // above the highest level.
    const std::pair<ResearchPlayerSetup, std::string> cases[] = {
        {{.Truck = Truck(0)}, "Truck 0 retains its existing research entry."},
        {{.Truck = Truck(1), .Level = 100}, "level"},
        {{.Truck = Truck(1), .Level = 2, .IsUnlocked = false},
            "A locked research truck starts at Lv.1 with no purchases."},
        {{.Truck = Truck(1), .PurchasedItemIds = {first, first}}, "Duplicate research ownership."},
        {{.Truck = Truck(1), .PurchasedItemIds = {*needy}}, "Missing research prerequisite: " + *needy},
    };
    for (const auto& [setup, message] : cases) EXPECT_EQ(FailureOf([&] { Prepare(setup); }), message);
    EXPECT_TRUE(Temporary.Entries().empty());
}

TEST_F(ResearchPlayers, CancelledPreparationLeavesNoFolder) {
    const Platform::CancellationSource impatience;
    const auto player = IsolatedResearchPlayer::PrepareAsync({.Truck = Truck(1)}, impatience.Token());
    // Waits until the folder exists. Cancelling earlier would not show that a folder already begun
    // is removed again.
    ASSERT_TRUE(Platform::MainQueue::PumpUntil([&] { return !Temporary.Entries().empty(); }));
    impatience.Cancel();
    EXPECT_THROW(Await(player), Platform::OperationCanceledException);
    EXPECT_TRUE(Temporary.Entries().empty());
}

TEST_F(ResearchPlayers, AcceptOnlyTheirOwnFilesAndFolders) {
    const auto player = Prepare();
    // The second name differs from the save's name only in its case, which makes it another file
    // on a case-sensitive file system.
    for (const char* name : {"notes.txt", "SAVEGAME.JSON"}) {
        const auto stray = player->Root() / name;
        std::ofstream(stray) << "mine";
        EXPECT_EQ(DisposalFailure(player), "Research directory contains unowned outputs; preserve it for review.");
        EXPECT_TRUE(Wallet(player).ForTruck("truck1").IsOwned()) << "the player is still there";
        // Removed so that the next name is refused on its own account.
        std::filesystem::remove(stray);
    }

    // Open refuses the wrong truck, a renamed copy of the folder, and a save that is a symbolic link.
    const auto open = [&](const std::filesystem::path& root, std::size_t truck) {
        return FailureOf([&] { IsolatedResearchPlayer::Open(root, Truck(truck)); });
    };
    EXPECT_EQ(open(player->Root(), 2), "Research root ownership/project/catalog marker does not match.");
    const auto elsewhere = Temporary.Path / "player-v1";
    // Copies the files in the folder, marker included, so that nothing but the place and name of
    // the copy can give it away.
    std::filesystem::copy(player->Root(), elsewhere);
    EXPECT_EQ(open(elsewhere, 1), "Only a factory-owned direct temporary research directory is allowed.");
    const auto save = player->Root() / "savegame.json";
    std::filesystem::remove(save);
    // The link leads to an identical copy of the save. It is refused for being a link, whatever it
    // contains.
    std::filesystem::create_symlink(elsewhere / "savegame.json", save);
    EXPECT_EQ(open(player->Root(), 1), "Research files cannot redirect outside their owned root.");
}

TEST_F(ResearchPlayers, CannotBeDeletedDuringASaveOrAReviewRequest) {
    const auto player = Prepare();
    const std::string unsettled = "Research operations have not settled; preserve their scope.";
    const auto settings = Await(player->Services->SettingsPersistence->LoadAsync());
    // Started but not awaited, so the save is still under way when the disposal is tried.
    const auto saving = player->Services->SettingsPersistence->SetMusicAsync(settings.Revision, !settings.MusicEnabled);
    EXPECT_EQ(DisposalFailure(player), unsettled);
    Await(saving);

    const auto level = Await(player->FirstTruckProgress->LoadAsync());
    Await(player->FirstTruckProgress->SetDebugLevelAsync("research.level12", level.ProgressRevision, 12));
    // Without a review service the attempt ends as unavailable and is not used up: the next one
    // still reaches the phone.
    EXPECT_EQ(Await(player->AttemptReviewAsync(nullptr)), NativeReviewOutcome::Unavailable);
    const auto phone = std::make_shared<Phone>();
    const auto attempt = player->AttemptReviewAsync(phone);
    // Runs the queue until the phone has been asked. The request then hangs on Shown, which is the
    // moment to try the disposal.
    ASSERT_TRUE(Platform::MainQueue::PumpUntil([&] { return phone->Questions == 1; }));
    EXPECT_EQ(DisposalFailure(player), unsettled) << "the player does not see it yet";
    phone->Shown.Complete(true);
    EXPECT_EQ(Await(attempt), NativeReviewOutcome::RequestAttempted);
    // One attempt is all a player gets, so asking again is turned down even though the phone is
    // available.
    EXPECT_EQ(Await(player->AttemptReviewAsync(phone)), NativeReviewOutcome::AlreadyReserved);
    EXPECT_EQ(Await(player->Reviews()->LoadAsync()).State, NativeReviewAttemptState::RequestAttempted);
    // With the save and the review both settled, the same call now succeeds.
    EXPECT_EQ(DisposalFailure(player), "none");
}

// The claim fails before or after the save is written. A retry on the same day always gets the reward. On the next day,
// the player has the reward only if the save was written.
TEST_F(ResearchPlayers, FailedDailyClaimPaysOnceAfterARetry) {
    struct Case {
        ResearchDailySaveFault Fault;
        const char* Message;
        bool IsSaved;
        bool RetriesInTime;
        // How often the reward is paid in total. It is multiplied by the catalog's reward below,
        // so the test does not depend on that amount.
        std::int64_t Gems;
    };
    const char *before = "TEST: Daily claim failed before the atomic save.",
               *after = "TEST: Daily claim was saved, but its acknowledgement was lost.";
    for (const auto& [fault, message, isSaved, retriesInTime, gems] :
        {Case{BeforeCommit, before, false, true, 1}, {AfterCommitLostAck, after, true, true, 1},
            {BeforeCommit, before, false, false, 0}, {AfterCommitLostAck, after, true, false, 1}}) {
        SCOPED_TRACE(std::string(message) + (retriesInTime ? " The same day." : " The next day."));
        const auto player = Prepare();
        // The test keeps its share of the calendar, so that it can move the page to the next day
        // later.
        const auto days = std::make_shared<Ledger::Calendar>();
        days->Today = Ledger::LedgerFixture::Day();
        const auto page = player->CreateDailyRewardWorkflow(days);
        // A player has one daily page. The second call returns it and does not need its own
        // calendar.
        EXPECT_EQ(page, player->CreateDailyRewardWorkflow(nullptr));
        // A fault cannot be armed before the page has been opened.
        EXPECT_THROW(player->ArmDailyClaimSaveFault(fault), Platform::InvalidOperationException);
        Await(page->OpenAsync());
        // Taken after opening the page, so that whatever opening it changes does not count.
        const auto start = Wallet(player);

        player->ArmDailyClaimSaveFault(fault);
        const auto settings = Await(player->Services->SettingsPersistence->LoadAsync());
        // An armed fault waits for the daily claim: saving a setting in between succeeds and does
        // not use it up.
        Await(player->Services->SettingsPersistence->SetMusicAsync(settings.Revision, !settings.MusicEnabled));
        EXPECT_EQ(FailureOf([&] { Await(page->ClaimAsync(DailyRewardTaskId::CheckIn)); }), message);
        // The fault strikes once, so the retry below can succeed.
        EXPECT_EQ(player->ArmedDailySaveFault(), None);
        // The changed music setting adds one revision. The check-in reward adds another revision if it was saved.
        EXPECT_EQ(Wallet(player).SaveGameRevision, start.SaveGameRevision + 1 + isSaved);
        // While the result of the claim is open, no further fault can be armed and the player
        // cannot be deleted.
        EXPECT_THROW(player->ArmDailyClaimSaveFault(fault), Platform::InvalidOperationException);
        EXPECT_EQ(DisposalFailure(player), "A daily result is unresolved; retain its research scope.");

        if (!retriesInTime) days->Today = Ledger::LedgerFixture::Day("2026-03-02");
        Await(page->RetryAsync());
        // On the next day the old claim can no longer be repeated, so the page becomes unavailable
        // instead of ready.
        EXPECT_EQ(page->Phase(), retriesInTime ? DailyRewardPagePhase::Ready : DailyRewardPagePhase::Unavailable);
        // If the save was written and the acknowledgement lost, a retry on the same day must still
        // add the reward once, not twice. If nothing was saved and the day is over, 0 times the
        // reward is added.
        EXPECT_EQ(Wallet(player).GemBalance,
            start.GemBalance + gems * Core::Domain::DailyRewardTasks::Newest()->Definitions[0].RewardGems);
        // The retry settles the result even when it pays nothing, and this frees the player for
        // deletion.
        EXPECT_EQ(DisposalFailure(player), "none");
    }
}

TEST_F(ResearchPlayers, ExchangeGemsOnlyIfTheSetupAllowsIt) {
    const auto stranger = Prepare();
    // Without CanExchangeGems in the setup, the ledger has no exchange policy at all.
    EXPECT_EQ(stranger->Services->Ledger->CurrentExchangePolicy(), nullptr);

    const auto player = Prepare({.Truck = Truck(1), .CanExchangeGems = true});
    const auto page = player->CreateExchangeWorkflow([] { return "research.exchange"; });
    Await(page->OpenAsync());
    // Not awaited yet, so that the disposal on the next line meets an exchange in progress.
    const auto exchange = page->SubmitAsync();
    EXPECT_NE(DisposalFailure(player), "none");
    EXPECT_EQ(Await(exchange).LastOutcome, CurrencyExchangeOutcome::Applied);
    EXPECT_EQ(DisposalFailure(player), "none");
}

}  // namespace Pelmora::Research
