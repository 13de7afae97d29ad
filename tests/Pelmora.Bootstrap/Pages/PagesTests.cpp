/*
 * Tests the pages around the game, such as wallet, exchange, settings and travel, together with
 * celebrations and the review question. The fixture creates player services on a save folder and
 * builds GlobalPlayerPages on top of them. Tests change the save through the services or replace
 * its file, press buttons on a Stage that draws the pages, and pump the main queue until the
 * asynchronous work has arrived. Time is a clock that the tests move by hand, so waits for
 * messages and deadlines can be checked to the millisecond.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"
#include "Pelmora.Bootstrap/Pages/ExchangeArea.h"
#include "Pelmora.Bootstrap/Pages/GlobalPlayerPages.h"
#include "Pelmora.Bootstrap/Pages/ReviewArea.h"
#include "Pelmora.Bootstrap/Pages/SettingsArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Pelmora.Presentation/Support/Stage.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::MainQueue::Await;
using Platform::MainQueue::PumpUntil;
using Presentation::Canvas;

class PagesTests : public testing::Test {
protected:
    PagesTests() {
        // Several tests damage the save or stop the disk on purpose, so log entries are dropped
        // until the destructor resets the sink.
        Platform::SetLogSink([](auto...) {});
        Await(pages.LoadAsync());
    }
    ~PagesTests() override {
        Platform::SetLogSink({});
        // Before the folder is deleted, waits for the services, which may still write to it.
        const std::weak_ptr services = player->Online->Store;
        // The pages were built on a reference to the player, so they go first. Work that is still
        // running can keep the store alive after both resets, and pumping lets that work finish
        // until the weak pointer expires.
        owner.reset();
        player.reset();
        PumpUntil([&] { return services.expired(); });
    }

    // Ticks before it looks, so each call also lets messages and celebrations move on to the
    // current clock time. This makes it usable as a condition for PumpUntil. An empty string means
    // that no message is visible.
    std::string Message() {
        pages.Tick();
        return pages.Context().Toast.IsVisible() ? pages.Context().Toast.Content() : "";
    }

    // The order of these members matters: the player is created in the folder, the owner needs the
    // player and the clock, and the reference below needs the owner.
    Integrations::SaveFolder folder;
    Presentation::StageClock clock;
    std::shared_ptr<PlayerServices> player = Await(PlayerServices::CreateAsync(folder.Folder));
    std::unique_ptr<GlobalPlayerPages> owner = std::make_unique<GlobalPlayerPages>(*player, Await(player->LoadAsync()),
        PagesPlace::Home, Presentation::NullPelmoraMusicSession::Instance(), clock);
    // Refers to the object held by the owner, so it must not be used once the destructor has reset
    // that.
    GlobalPlayerPages& pages = *owner;
};

TEST_F(PagesTests, ARetryLoadsTheWalletAfterAFailure) {
    // A fresh ledger has revision 0, and a credit raises it by one. A second credit in the same
    // test would have to pass 1.
    Await(player->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 50, "test-gift"));
    const auto save = folder.Primary();
    // Replaces the file without telling the services, so the pages learn of the damage only when
    // they next read the wallet.
    folder.Put(folder.Store->PrimaryPath(), "damaged");
    EXPECT_THROW(Await(pages.Area<WalletArea>().RefreshAsync()), Platform::InvalidDataException);
    EXPECT_FALSE(pages.Gates().CanNavigateHome());
    // Unlike RefreshAsync, which throws to its caller, a retry reports its failure to the player
    // as a message.
    pages.Area<WalletArea>().Retry();
    EXPECT_TRUE(PumpUntil([&] { return Message() == "That did not work. Please try again."; }));

    folder.Put(folder.Store->PrimaryPath(), save.c_str());
    pages.Area<WalletArea>().Retry();
    EXPECT_TRUE(PumpUntil([&] { return pages.Gates().CanNavigateHome(); }));
    EXPECT_EQ(pages.Context().Wallet.CoinBalance, 50);
}

TEST_F(PagesTests, ButtonsOfTheTrucksPageReloadAMissingWallet) {
    Await(player->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 50, "test-gift"));
    const auto save = folder.Primary();
    pages.Open("home.trucks");
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    folder.Put(folder.Store->PrimaryPath(), "damaged");
    EXPECT_THROW(Await(pages.Area<WalletArea>().RefreshAsync()), Platform::InvalidDataException);
    folder.Put(folder.Store->PrimaryPath(), save.c_str());
    // The file is whole again, but the pages still hold the failed load. Nothing calls Retry here,
    // so the press itself has to bring the wallet back.
    ASSERT_TRUE(stage.Press("trucks.back"));
    EXPECT_TRUE(PumpUntil([&] { return pages.Gates().CanNavigateHome(); }));
}

TEST_F(PagesTests, ABusyScreenGetsNewCoinsLater) {
    std::vector<std::int64_t> taken;
    bool ready = false, busy = true;
    pages.Context().HostReady = [&] { return ready; };
    // The return value says whether the screen took the wallet. After false, the pages keep it and
    // offer it again at a later tick.
    pages.Area<WalletArea>().Changed = [&](const auto& wallet) {
        if (!busy) taken.push_back(wallet.CoinBalance);
        return !busy;
    };
    Await(player->Ledger->CreditAsync("gift", 0, Ledger::TruckWalletCurrency::Coin, 50, "test-gift"));
    // The new balance first meets a screen that is not ready, then one that is ready but refuses,
    // and finally one that accepts.
    Await(pages.Area<WalletArea>().RefreshAsync());
    ready = true;
    pages.Tick();
    EXPECT_TRUE(taken.empty());
    busy = false;
    pages.Tick();
    // The second tick shows that a wallet is not handed over again once it was taken.
    pages.Tick();
    EXPECT_EQ(taken, std::vector<std::int64_t>{50});
}

TEST_F(PagesTests, GemExchangeWorksAfterReloadingTheWalletAndAfterNewCoins) {
    Await(player->Ledger->CreditAsync("gems", 0, Ledger::TruckWalletCurrency::Gem, 5, "test-gift"));
    const auto save = folder.Primary();
    folder.Put(folder.Store->PrimaryPath(), "damaged");
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    // Also waits until the gates are no longer busy, because a button pressed during unfinished
    // work could be ignored. After the reload, "(nothing)" is expected because the line about the
    // trouble is gone.
    const auto shows = [&](const std::string& trouble) {
        return PumpUntil([&] { return stage.Text("commerce.exchange.trouble") == trouble && !pages.Gates().IsBusy(); });
    };
    pages.Area<ExchangeArea>().Open();
    EXPECT_TRUE(shows("Your wallet could not be loaded. Refresh to try again."));
    folder.Put(folder.Store->PrimaryPath(), save.c_str());
    ASSERT_TRUE(stage.Press("commerce.exchange.reload"));
    EXPECT_TRUE(shows("(nothing)"));

    // An ad pays coins before the player confirms the exchange.
    Await(player->Ledger->CreditAsync("ad", 1, Ledger::TruckWalletCurrency::Coin, 30, "test-gift"));
    // The panel was loaded before the ad paid, so the exchange starts from an outdated wallet and
    // must still go through.
    ASSERT_TRUE(stage.Press("commerce.exchange.confirm"));
    // One of the five gems is spent: the 30 coins of the ad grow by the price of one gem, and four
    // gems remain.
    const auto coins = 30 + player->Ledger->CurrentExchangePolicy()->CoinsPerGem();
    EXPECT_TRUE(PumpUntil([&] { return pages.Context().Wallet.CoinBalance == coins; }));
    EXPECT_EQ(pages.Context().Wallet.GemBalance, 4);
    EXPECT_FALSE(pages.Gates().PanelOpen);
}

TEST_F(PagesTests, SettingsChangedElsewhereAreShownAndNotOverwritten) {
    pages.Open("home.settings");
    // Goes past the open page, which still shows the sound effects as on and holds the settings
    // from before this write.
    Await(player->SettingsPersistence->SetSfxAsync(0, false));
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    ASSERT_TRUE(stage.Press("settings.action.SetMusic"));
    EXPECT_TRUE(PumpUntil([&] { return Message() == "Settings changed. Please try again."; }));
    // The press was refused, so music is still on, while the sound effects now show the value that
    // was saved elsewhere.
    EXPECT_TRUE(stage.Shows("settings.music.on"));
    EXPECT_TRUE(stage.Shows("settings.sfx.off"));
}

TEST_F(PagesTests, ChoosingALanguageWithoutTextsShowsAMessage) {
    const Core::Application::TextCatalogs none;
    pages.Context().Localization = Core::Application::RuntimeLocalizationService(none);
    pages.Open("home.settings");
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    ASSERT_TRUE(stage.Press("settings.action.ChooseLanguage"));
    ASSERT_TRUE(stage.Press("settings.languageSelection.choose.de"));
    EXPECT_TRUE(PumpUntil([&] { return Message() == "Translations are not available yet. Game text uses English."; }));
    // The choice is kept even though the texts fall back to English, and the list closes as after
    // any other choice.
    EXPECT_EQ(pages.Context().Settings.Locale, "de");
    EXPECT_FALSE(stage.Shows("settings.languageSelection.title"));
}

TEST_F(PagesTests, SettingsSwitchesMoveAtOnceAndAreSavedLater) {
    pages.Open("home.settings");
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    // While the test holds this gate, no save can get through, so the checks before the release
    // see what the page shows on its own.
    auto disk = Await(Core::Application::SaveGameTransactionGate::For(*player->Repository).Enter());
    for (const char* id : {"SetMusic", "SetSfx", "SetMusic"})
        ASSERT_TRUE(stage.Press(std::string("settings.action.") + id));
    // Both switches start as on. Music is pressed twice and ends on, and sound effects are pressed
    // once and end off.
    EXPECT_TRUE(stage.Shows("settings.music.on"));
    EXPECT_TRUE(stage.Shows("settings.sfx.off"));
    EXPECT_TRUE(pages.IsSaving());
    disk.Release();
    ASSERT_TRUE(PumpUntil([&] { return !pages.IsSaving(); }));
    const auto saved = Await(player->SettingsPersistence->LoadAsync());
    EXPECT_TRUE(saved.MusicEnabled);
    EXPECT_FALSE(saved.SfxEnabled);
    // Gives the pages a turn to pass the saved setting on to the shared sound player.
    pages.Tick();
    EXPECT_FALSE(Presentation::PelmoraSfxPlayer::GetOrCreate().SoundEffectsEnabled());
}

TEST_F(PagesTests, ASlowTravelPageShowsAMessageWhileLoading) {
    pages.Open("home.travel");
    ASSERT_TRUE(PumpUntil([&] { return pages.Context().Page && !pages.Gates().IsBusy(); }));
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    ASSERT_TRUE(stage.Press("travel.location0.unlock"));
    // Holding the gate makes the load below hang for as long as the test wants.
    auto busy = Await(Core::Application::SaveGameTransactionGate::For(*player->Repository).Enter());
    const auto reading = pages.LoadAsync();  // the game does this if another computer has changed the save
    clock.Milliseconds += 300;
    EXPECT_EQ(stage.Text("travel.unlock.feedback"), "Loading…");
    // The release must come before the wait, which would otherwise never end.
    busy.Release();
    Await(reading);
    EXPECT_FALSE(stage.Shows("travel.unlock.feedback"));
}

TEST_F(PagesTests, AMessageStaysInPlaceDuringASlowJourney) {
    TruckPlayerSave save(Fleet::Require("truck0"));
    save.BuyEverything();
    // The ledger expects the number of journeys made so far, which is none for this player.
    constexpr std::int64_t NoJourneys = 0;
    // No truck is named, so the location is unlocked without a trip, and the page offers a visit.
    Await(save.Player->Ledger->UnlockTravelLocationAsync(
        "unlock-location", NoJourneys, save.Wallet().LedgerRevision, 0, ""));
    // This test needs a player who owns everything, so it builds its own pages on that save and
    // leaves those of the fixture alone.
    GlobalPlayerPages travelling(*save.Player, Await(save.Player->LoadAsync()), PagesPlace::Home,
        Presentation::NullPelmoraMusicSession::Instance(), clock);
    Await(travelling.LoadAsync());
    travelling.Open("home.travel");
    Presentation::Stage stage([&](const Canvas& screen) { travelling.Draw(screen); });
    ASSERT_TRUE(PumpUntil([&] { return stage.Shows("travel.location0.visit") && !travelling.Gates().IsBusy(); }));
    travelling.Context().ShowToast("globalPages.settingsChanged");
    const auto wait = [&](int milliseconds) {
        clock.Milliseconds += milliseconds;
        travelling.Tick();
    };
    // A tick without any time passing lets the message start now, so that the 300 ms that follow
    // count from its beginning.
    wait(0);
    wait(300);  // until the message has slid in
    // The resting place of the message, which the loading text must not shift later.
    const auto top = stage.Area("global.toast.frame").Y;

    auto busy = Await(Core::Application::SaveGameTransactionGate::For(*save.Player->Repository).Enter());
    ASSERT_TRUE(stage.Press("travel.location0.visit"));
    wait(300);
    EXPECT_EQ(stage.Text("travel.feedback"), "Loading…");
    EXPECT_EQ(stage.Area("global.toast.frame").Y, top);
    busy.Release();
    EXPECT_TRUE(PumpUntil([&] { return stage.Shows("travel.location0.here"); }));
}

TEST_F(PagesTests, DiskFailuresDuringTravelShowMessages) {
    TruckPlayerSave save(Fleet::Require("truck0"));
    save.BuyEverything();
    GlobalPlayerPages travelling(*save.Player, Await(save.Player->LoadAsync()), PagesPlace::Home,
        Presentation::NullPelmoraMusicSession::Instance(), clock);
    Await(travelling.LoadAsync());
    travelling.Open("home.travel");
    Presentation::Stage stage([&](const Canvas& screen) { travelling.Draw(screen); });
    const auto shows = [&](const std::string& message) {
        return PumpUntil([&] { return stage.Text("global.toast.text") == message; });
    };
    // Tries again until the page has loaded and the button can be pressed.
    ASSERT_TRUE(PumpUntil([&] { return stage.Press("travel.location0.unlock"); }));
    clock.Milliseconds += 1000;

    save.Disk->Works = false;
    ASSERT_TRUE(stage.Press("travel.unlock.purchase"));
    EXPECT_TRUE(shows("That did not work. Please try again."));
    save.Disk->Works = true;
    clock.Milliseconds += 5000;  // until the message has gone

    // The location is saved, but then the wallet cannot be read.
    const auto saved = save.Player->Repository->OnCommitted([&](const auto&) { save.Disk->Works = false; });
    // This time the purchase itself succeeds, and the disk stops only at the commit. The player
    // therefore gets another message than after the failed purchase above.
    ASSERT_TRUE(stage.Press("travel.unlock.purchase"));
    EXPECT_TRUE(shows("This service is not available yet."));
}

TEST_F(PagesTests, EachPageHasItsMusic) {
    const std::string_view home = Presentation::PelmoraMusicCatalog::Home, truck = Fleet::Require("truck0").Music;
    // A reference, so the loop sees each page that Open puts there.
    auto& page = pages.Context().Page;
    for (const auto& [button, music] : {std::pair("home.settings", home), std::pair("home.daily-rewards", home),
             std::pair("home.travel", truck), std::pair("home.trucks", truck)}) {
        pages.Open(button);
        ASSERT_TRUE(PumpUntil([&] { return page && !pages.Gates().IsBusy(); })) << button;
        EXPECT_EQ(page->Music(), music) << button;
        // Without this, the wait in the next round could be satisfied at once by the page of the
        // previous one.
        page = nullptr;
    }
}

TEST_F(PagesTests, CelebrationsRunOneAfterTheOther) {
    bool popupClosed = false;
    // Its condition stays false until the popup closes, and meanwhile it also holds back the
    // celebrations queued behind it.
    pages.Area<CelebrationArea>().Celebrate("unlock.1", "celebration.truck-unlocked", [&] { return popupClosed; });
    // Has the same key as the one before, so it must not be shown a second time.
    pages.Area<CelebrationArea>().Celebrate("unlock.1", "celebration.truck-unlocked");
    pages.Area<CelebrationArea>().Celebrate("unlock.2", "celebration.location-unlocked");
    EXPECT_EQ(Message(), "");
    popupClosed = true;
    EXPECT_EQ(Message(), "Yayyy! You got a new Pelmora!!");
    // The three parts add up to 5200 ms, so 5199 is the last moment of the first message, and one
    // more millisecond brings the second.
    clock.Milliseconds += 5199;  // 3.8 s with confetti, 1.2 s without, 0.2 s to fade out
    EXPECT_EQ(Message(), "Yayyy! You got a new Pelmora!!");
    clock.Milliseconds += 1;
    EXPECT_EQ(Message(), "New location discovered!!");
    // More than the 5200 ms that a celebration lasts. A duplicate that was still queued would
    // appear now.
    clock.Milliseconds += 6000;
    EXPECT_EQ(Message(), "") << "the same deed is celebrated once";
}

TEST_F(PagesTests, ConfettiIsDrawnOverMessages) {
    pages.Area<CelebrationArea>().Celebrate("unlock.1", "celebration.truck-unlocked");
    pages.Tick();
    // The first tick starts the message, and half a second is enough for it to slide in
    // completely.
    clock.Milliseconds += 500;
    pages.Tick();
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    // Collects the marks in the order of painting. What is painted later lies on top, so the
    // message has to come before both poppers.
    std::string drawn;
    for (const auto& one : stage.Paint()) {
        if (one.Id == "global.toast.text") drawn += "message ";
        if (one.Id.starts_with("celebration.popper")) drawn += "popper ";
    }
    EXPECT_EQ(drawn, "message popper popper ");
    EXPECT_EQ(pages.Context().Toast.SlideProgress(), 1) << "the message has slid in";
}

TEST_F(PagesTests, TheReviewQuestionComesOnlyWhenHomeAppears) {
    Await(player->SignInPrompt->MarkOfferedAsync());
    Await(pages.LoadAsync());
    std::vector<Platform::CancellationToken> questions;
    // Stands for the player's answer, so the test decides when a question ends.
    Platform::CompletionSource<> answered;
    // A review area of its own, whose way of asking only records the token. The number of tokens
    // is the number of questions so far.
    const auto review =
        std::make_shared<ReviewArea>(pages.Context().shared_from_this(), [&](Platform::CancellationToken token) {
            questions.push_back(std::move(token));
            return answered.Task();
        });
    const auto after = [&](std::int64_t milliseconds) {
        clock.Milliseconds += milliseconds;
        pages.Tick();
        review->Tick();
        return questions.size();
    };
    // Marks home as having appeared at this very moment and ticks without letting time pass.
    const auto comeHome = [&] {
        pages.Context().HomeSince = clock.Milliseconds;
        return after(0);
    };
    pages.Context().HomeInView = true;
    EXPECT_EQ(after(5000), 0) << "home is not in view yet";
    pages.Context().ShowToast("globalPages.settingsChanged");
    EXPECT_EQ(comeHome(), 0) << "there is something to read";
    EXPECT_EQ(after(5000), 0) << "the player is about to press something";

    EXPECT_EQ(comeHome(), 0) << "the cloud save may have a more important one";
    // The message has gone by now, so only the cloud still holds the question back. It has to
    // finish its work first.
    player->Cloud->Tick();
    ASSERT_TRUE(Platform::MainQueue::PumpUntil([&] { return !player->Cloud->IsWorking(); }));

    EXPECT_EQ(comeHome(), 1);
    // The limit is 500 ms: after 499 the token is untouched, and one more millisecond cancels it.
    EXPECT_EQ(after(499), 1);
    EXPECT_FALSE(questions[0].IsCancellationRequested());
    after(1);
    EXPECT_TRUE(questions[0].IsCancellationRequested()) << "it took too long";
    EXPECT_EQ(comeHome(), 1) << "one question at a time";
    // Cancelling alone does not end a question. Its task has to complete, and draining the queue
    // lets the area notice that before home appears again.
    answered.Complete();
    Platform::MainQueue::Drain();
    EXPECT_EQ(comeHome(), 2);
}

TEST_F(PagesTests, ButtonsInTheSettingsOpenTheirLinks) {
    const PageLinks links{.Games = {"game0", "game1", "game2", "game3", "game4", "game5"},
        .Socials = {"photos", "clips", "videos", "site", "shop"},
        .HelpAddress = "help@example.org"};
    std::vector<std::string> opened;
    const auto settings = std::make_shared<SettingsArea>(
        pages.Context().shared_from_this(), links, [&](const std::string& address) { opened.push_back(address); });
    // Adds the area to those that the pages draw, so that the stage can find its buttons.
    pages.Context().Areas.push_back(settings);
    settings->Open();
    Presentation::Stage stage([&](const Canvas& screen) { pages.Draw(screen); });
    for (const char* action : {"OpenGame.2", "OpenSocial.4", "ContactHelp"})
        stage.Press(std::string("settings.action.") + action);
    // The numbers in the actions count from zero, so 2 opens the third game and 4 the last social
    // link.
    EXPECT_EQ(opened,
        (std::vector<std::string>{"game2", "shop",
            "mailto:help@example.org?subject=Pelmora%20Game%20Bug%20Report"
            "&body=Please%20describe%20the%20bug%20you%20encountered%20here."}));
    // The player's ID is encoded as UTF-8 bytes: é becomes %C3%A9, the space %20, and the line
    // break after the ID %0A.
    EXPECT_NE(
        links.HelpDraft("é 1", [](auto) { return ""; }).find("body=Player%20ID%3A%20%C3%A9%201%0A"), std::string::npos);
}

}  // namespace
}  // namespace Pelmora::Bootstrap
