#include <algorithm>
#include <iostream>

#include <SDL.h>

#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Gallery/RunConsole.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicPlayer.h"
#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Pelmora.Research/Player/MemoryPlayer.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Scenes/World.h"

// Samples of whole trucks that developers can play. The command line chooses the run, with the same options as for
// tools/runs. Progress is not saved.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using Core::Application::TruckProgressState;
using Research::RunChoice;

// Sounds and music need the engine, but "--check" runs without it. So Speakers and Band load them only when the truck
// plays something.
class Speakers final : public IPelmoraSfxPlayer {
public:
    void Play(PelmoraSfxCue cue) override { PelmoraSfxPlayer::GetOrCreate().Play(cue); }
    void PlayTimed(PelmoraSfxCue cue, float seconds) override {
        PelmoraSfxPlayer::GetOrCreate().PlayTimed(cue, seconds);
    }
    void StopTimed() override { PelmoraSfxPlayer::GetOrCreate().StopTimed(); }
};

class Band final : public IPelmoraMusicSession {
public:
    void SetPage(std::string_view music) override {
        if (!session && SDL_WasInit(SDL_INIT_VIDEO)) session = PelmoraMusicPlayer::GetShared().Acquire({}, true);
        if (session) session->SetPage(music);
    }
    void SetEnabled(bool) override {}
    void SetSuspended(bool suspended) override {
        if (session) session->SetSuspended(suspended);
    }

private:
    std::shared_ptr<IPelmoraMusicSession> session;
};

class PlayableTruck : public std::enable_shared_from_this<PlayableTruck> {
public:
    PlayableTruck(const Research::TruckResearch& played, RunChoice first)
        : truck(played), choice(std::move(first)), player(truck.Truck.Content, choice.Level, ChosenItems()),
          ownedAtFirst(player.Wallet().PurchasedItemIds) {
        // The player can buy items only if the chosen game balance does not fix the player's items and uses today's
        // shop.
        const bool canBuy = !choice.DecidesItems() && &truck.OpenStudy(choice).Shop == &truck.Shop();
        const auto ledger = canBuy ? player.Truck() : player.TruckWithoutWallet();
        screen = &truck.Truck.CreateScreen(world.Create("truck"),
            {.Player = {.Progress = player.Progress(),
                 .Wallet = Platform::MainQueue::Await(ledger->LoadAsync()),
                 .Ledger = PrintAnswers(ledger, [this] { return HasNextLevel(); }),
                 .Travel = nullptr},
                .IsPreview = true,
                .CreateRun = [this](const auto& progress, auto itemIds) { return BeginRun(progress, itemIds); },
                .Localization = &localization,
                .Music = std::make_shared<Band>(),
                .LeaveForHome = [this] { Open(); }},
            speakers);
        Open();
    }
    ~PlayableTruck() { world.Clear(); }
    PlayableTruck(const PlayableTruck&) = delete;

    void Draw(const Canvas& page) {
        localization.ApplyCommittedLocale(LocalizedTextRendering::CurrentLocale());
        if (page.Observer()) screen->Observe(page.Observer());
        // The dialog at the end of a run lies above the truck's screen: it is painted last, but gets a press first.
        if (!Gui::IsRepaint()) DrawEnd(page);
        screen->OnGui();
        if (!Gui::IsRepaint()) return;
        DrawEnd(page);
        const bool isInShop = screen->PlaceOfToast() == ToastPlace::Bottom;
        // The banner marks runs with other times or prices than the game's. In the shop, it would hide the wallet.
        if (!choice.IsOfTheGame() && !isInShop) DrawBanner(page);
        // Updates the truck after this frame, as the game does.
        Platform::MainQueue::Post([self = weak_from_this()] {
            if (const auto truck = self.lock()) truck->Update();
        });
    }

private:
    std::vector<std::string> ChosenItems() const {
        if (!choice.DecidesItems()) return choice.PurchasedItemIds;
        // If the balance does not list the player's items, the player owns all decorations.
        const auto study = truck.OpenStudy(choice);
        return study.Subject ? study.Subject->PurchasedItemIds : Research::DecorationsOf(truck.Shop());
    }

    // Creates the player's next run. The command line chooses the first one.
    std::unique_ptr<Core::Domain::TruckRun> BeginRun(
        const TruckProgressState& progress, std::span<const std::string> purchasedItemIds) {
        auto next = choice;
        next.Level = progress.TruckLevel;
        if (truck.CountsTries(choice)) {
            // Each failed try at a level raises the seed by 1. The first try at a level has the seed 1; at the level
            // with which the program starts, it has the seed from the option --seed.
            const bool isAtFirstLevel = next.Level == choice.Level && progress.EndlessRunIndex == 0;
            next.Seed = progress.AttemptIndex + (isAtFirstLevel ? choice.Seed : 1);
            next.Passed += progress.EndlessRunIndex;  // how often the player has passed level 99
        } else {
            next.Seed += runs++;  // different customers in each run
        }
        // Adds the items that the player has bought in this sample.
        std::ranges::copy_if(purchasedItemIds, std::back_inserter(next.PurchasedItemIds),
            [&](const auto& itemId) { return std::ranges::find(ownedAtFirst, itemId) == ownedAtFirst.end(); });
        // `Owned` is the value of --owned, such as "offered" (all items sold up to the level). At a new level or with a
        // new item, it is no longer true.
        if (next.Level != choice.Level || next.PurchasedItemIds != choice.PurchasedItemIds) next.Owned.clear();
        auto begun = truck.Begin(next);
        level = next.Level;
        label = truck.OpenStudy(next).Label;
        std::cout << next.Words() << '\n';
        run = begun.get();
        console.Begin(*run);
        return begun;
    }

    // Whether the balance that the command line names also covers the next level. Some balances end before level 99.
    bool HasNextLevel() const {
        auto next = choice;
        next.Level = std::min(level + 1, TruckProgressState::MaximumLevel);
        try {
            truck.Begin(next);
            return true;
        } catch (const Platform::ArgumentException&) {
            return false;
        }
    }

    void Update() {
        const auto now = Now();
        const auto passed = static_cast<double>(now - std::exchange(updatedAt, now)) / 1000;
        // The End key ends the run: the time of a whole run passes in one step.
        const bool isEnded = SDL_GetKeyboardState(nullptr)[SDL_SCANCODE_END];
        screen->OnUpdate(isEnded ? Core::Domain::RunProtocol::DurationMilliseconds / 1000. : passed);
        console.Follow();
    }
    // Starts the sample. If the player leaves the truck, the sample starts again, because the gallery has no home page.
    void Open() {
        runs = 0;
        constexpr bool InShop = true;
        Platform::MainQueue::Await(screen->OpenAsync(!InShop));
        screen->SetEnabled(true);
    }

    // Draws a dialog after a run that earns no coins or stars, because such a run has no settlement page. The dialog's
    // buttons restart the sample with its first run.
    void DrawEnd(const Canvas& page) {
        const bool isOver = run->Status() == Core::Domain::RunStatus::Finished && !run->Settlement();
        ending.SetIdentity(isOver ? run->SessionId() : "");
        if (!isOver) return;
        const auto pressed = GameplayModalView::DrawReturn(page, ending, "Preview finished.", "RESTART");
        if (pressed != GameplayReturnChoice::None) Open();
    }
    void DrawBanner(const Canvas& page) const {
        const Canvas pixels = page.Placed({}, 1);
        const auto& safe = page.SafeArea();
        const Rect band{
            safe.X + 0.23f * safe.Width, safe.Y + 8, 0.54f * safe.Width, std::max(30.f, 0.045f * safe.Height)};
        pixels.Solid("playtest", band, Color::Bytes(66, 43, 40, 235));
        pixels.Label("playtest.text", {band.X + 12, band.Y, band.Width - 24, band.Height},
            "EDITOR PLAYTEST • " + (label.empty() ? "" : "POST-CAP " + label + " • ") + "LV." + std::to_string(level) +
                " • AWAITING HUMAN APPROVAL • NO SAVE",
            {.Size = 0.55f * band.Height, .Color = PlayerColors::White});
    }

    const Research::TruckResearch& truck;
    const RunChoice choice;
    const Research::MemoryPlayer player;
    const std::vector<std::string> ownedAtFirst;
    std::int64_t runs = 0;
    Core::Application::RuntimeLocalizationService localization =
        Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    Speakers speakers;
    Platform::World world;
    TruckGameplayScreen* screen = nullptr;
    const Core::Domain::TruckRun* run = nullptr;  // owned by the screen
    std::int32_t level = choice.Level;  // the level of `run`
    std::string label;
    RunConsole console;
    PopupOpeningAnimation ending;
    std::int64_t updatedAt = Now();
};

// The run that the command line's options choose. Without options: level 99 with all items, to show the whole truck.
RunChoice Choose(const Research::TruckResearch& truck, const char* balance) {
    const auto isSaid = [](std::string_view option) { return Line().Find(option).has_value(); };
    RunChoice run{.TruckId = truck.Id(), .Level = 99, .Owned = "offered", .PurchasedItemIds = truck.Shop().ItemIds()};
    if (std::ranges::any_of(Research::RunOptions::Names, isSaid)) run = Research::RunOptions(Line()).For(truck);
    if (!isSaid("balance")) run.Balance = balance;
    return run;
}

Sample Play(const char* truckId, const char* balance = "game") {
    return [=] {
        const auto& truck = Research::Trucks::Require(truckId);
        return [played = std::make_shared<PlayableTruck>(truck, Choose(truck, balance))](
                   const Canvas& page) { played->Draw(page); };
    };
}

const AddSample ramen("truck-ramen", Play("truck0"));
const AddSample iceCream("truck-ice-cream", Play("truck1"));
const AddSample burger("truck-burger", Play("truck2"));
const AddSample burgerPreview("truck-burger-preview", Play("truck2", "preview"));
const AddSample cake("truck-cake", Play("truck3"));

}  // namespace

}  // namespace Pelmora::Gallery
