#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Scenes/World.h"

#include "Pelmora.Ledger/TruckLedgerAdapter.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

namespace Pelmora::Truck0::Engine {

using Platform::MainQueue::Await;
using Presentation::PelmoraSfxCue;

// A save's files, for as long as the disk works.
class FailingDisk final : public Core::Application::IAtomicSaveStore {
    using Text = Core::Application::StoredText;
    using Token = Platform::CancellationToken;

public:
    explicit FailingDisk(std::shared_ptr<IAtomicSaveStore> files) : files(std::move(files)) {}

    bool Works = true;

    Platform::Task<Text> ReadPrimaryAsync(Token token) override { return Files().ReadPrimaryAsync(token); }
    Platform::Task<Text> ReadBackupAsync(Token token) override { return Files().ReadBackupAsync(token); }
    Platform::Task<> CommitAsync(Text text, Token token) override { return Files().CommitAsync(text, token); }
    Platform::Task<> RestorePrimaryAsync(Text text, Token token) override { return Files().RestorePrimaryAsync(text, token); }
    const std::shared_ptr<Core::Application::SaveGameSynchronization>& Synchronization() const override {
        return files->Synchronization();
    }

private:
    IAtomicSaveStore& Files() const {
        if (!Works) throw Platform::IOException("The disk fails.");
        return *files;
    }
    std::shared_ptr<IAtomicSaveStore> files;
};

// A player of the ramen truck with a save in a folder of its own.
class RamenPlayerSave {
public:
    RamenPlayerSave() { Restart(); }

    // The game starts anew and finds what is in the folder.
    void Restart() {
        const auto repository = std::make_shared<Core::Application::SaveGameRepository>(Disk);
        Ledger = std::make_shared<Ledger::EconomyLedger>(repository, "local-1",
            Ledger::LedgerOptions{.PurchaseCatalogs = {Application::Truck0ShopCatalog::CreateV1()}});
        ProgressStore.emplace(repository, "local-1", "truck0");
    }

    // The save as the screen gets it.
    Presentation::TruckPlayerSource Source() const {
        return {.LoadProgress = [store = *ProgressStore](Platform::CancellationToken token) { return store.LoadAsync(token); },
            .Ledger = std::make_shared<Ledger::TruckLedgerAdapter>(Ledger, "truck0"), .Travel = Ledger};
    }

    Ledger::LedgerSnapshot Wallet() const { return Await(Ledger->LoadAsync()); }
    int Level() const { return Await(ProgressStore->LoadAsync()).State.TruckLevel; }

    void Give(std::int64_t amount, Ledger::TruckWalletCurrency currency = Ledger::TruckWalletCurrency::Coin) {
        const auto revision = Wallet().LedgerRevision;
        Await(Ledger->CreditAsync("gift." + std::to_string(revision), revision, currency, amount, "test-gift"));
    }
    // Buys everything that the truck sells.
    void BuyEverything() {
        Give(1'000'000);
        Give(1'000, Ledger::TruckWalletCurrency::Gem);
        SetLevel(99);
        const auto catalog = Application::Truck0ShopCatalog::CreateV1();
        for (const auto& itemId : catalog->ItemIds())
            Await(Ledger->PurchaseAsync("buy." + itemId, Wallet().LedgerRevision, "truck0", itemId, catalog->Fingerprint()));
    }
    void SetLevel(int level) {
        const auto revision = Await(ProgressStore->LoadAsync()).ProgressRevision;
        Await(ProgressStore->SetDebugLevelAsync("level." + std::to_string(level), revision, level));
    }

    Integrations::SaveFolder Folder;
    std::shared_ptr<FailingDisk> Disk = std::make_shared<FailingDisk>(Folder.Store);
    std::shared_ptr<Ledger::EconomyLedger> Ledger;

private:
    std::optional<Core::Application::TruckProgressPersistenceService> ProgressStore;
};

// The ramen truck's screen on a phone, and a finger that plays by what it sees.
class RamenStage {
public:
    explicit RamenStage(const RamenPlayerSave& save, bool inShop = false) : RamenStage({.Player = save.Source()}, inShop) {}
    explicit RamenStage(Presentation::TruckScreenHooks hooks, bool inShop = false) {
        Platform::SetLogSink([this](Platform::LogLevel level, std::string_view source, std::string_view message) {
            if (Errors) Errors->emplace_back(message);
            else if (level == Platform::LogLevel::Error) ADD_FAILURE() << source << ": " << message;
        });
        hooks.Localization = &localization;
        hooks.LeaveForHome = [this] { ++Homeward; };
        hooks.ShowMessage = [this](std::string key) { Messages.push_back(std::move(key)); };
        Screen = &world.Create("truck").Add<Truck0GameplayBinding>(false, std::move(hooks), sounds);
        Screen->Observe([this](Presentation::GameplayDrawObservation& one) { drawn.push_back(one); });
        Await(Screen->OpenAsync(inShop));
        Screen->SetEnabled(true);
        Pass();
    }
    ~RamenStage() {
        world.Clear();
        Platform::SetLogSink({});
    }
    RamenStage(const RamenStage&) = delete;

    Truck0GameplayBinding* Screen;
    int Homeward = 0;                   // how often the screen left for home
    std::vector<std::string> Messages;  // text keys
    std::optional<std::vector<std::string>> Errors;  // what is logged; without a list it fails the test
    std::vector<PelmoraSfxCue> Cues;    // what was heard
    bool Heard(PelmoraSfxCue cue) const { return std::ranges::find(Cues, cue) != Cues.end(); }

    // One frame of the game.
    void Pass(double seconds = 0) {
        Platform::MainQueue::BeginFrame();
        Platform::MainQueue::Drain();
        world.Update(seconds);
        Paint();
        world.EndFrame();
    }
    // Frames in which nobody presses anything.
    void Wait(double seconds) {
        for (; seconds > 0; seconds -= 0.05) Pass(0.05);
    }
    // Frames in which work in the background goes on, until something shows.
    bool WaitFor(std::string_view id) { return WaitUntil([&] { return Shows(id); }); }
    bool WaitUntil(const std::function<bool()>& condition) {
        return Platform::MainQueue::PumpUntil([&] { Pass(0.01); return condition(); }, std::chrono::seconds(5));
    }

    void SetFocus(bool focused) { world.Focus(focused); }

    const std::vector<Presentation::GameplayDrawObservation>& Drawn() const { return drawn; }
    void Paint() {
        drawn.clear();
        world.Repaint();
    }
    const Presentation::GameplayDrawObservation* Find(std::string_view id, std::string_view kind = {}) const {
        const auto found = std::ranges::find_if(drawn, [&](const auto& one) {
            return one.Id == id && (kind.empty() || one.Kind == kind);
        });
        return found == drawn.end() ? nullptr : &*found;
    }
    bool Shows(std::string_view id) const { return Find(id) != nullptr; }
    std::string Text(std::string_view id) const {
        const auto* found = Find(id, "text");
        return found ? found->Text : "(nothing)";
    }
    // A finger on the middle of a control; false when there is none.
    bool Press(std::string_view id) {
        const auto* control = Find(id, "hit");
        if (!control) return false;
        Tap(control->Matrix.Apply(control->Rect.Center()));
        return true;
    }
    void Tap(Platform::Vec2 at) {
        world.Input({.Type = Platform::EventType::MouseDown, .Pointer = at});
        world.Input({.Type = Platform::EventType::MouseUp, .Pointer = at});
        Paint();
    }

    // Plays on to the end of the run, until its settlement takes presses.
    void PlayToEnd() {
        for (int moves = 0; moves < 500 && !Shows("settlement.back"); ++moves) Play();
        WaitFor("settlement.back");
        Wait(1.5);
    }
    // Some time in which the player looks at the screen and does one thing.
    void Play(double seconds = 0.25) {
        Wait(seconds);
        if (const auto control = NextMove(); !control.empty()) Press(control);
    }

private:
    using Dish = std::vector<std::string>;  // the pictures of a ramen, from bottom to top
    static constexpr std::string_view DishFolder = "Truck0/gameplay/maindish/";

    // On the counter pictures have their full size, in the customers' bubbles they are smaller.
    static bool IsOnCounter(const Presentation::GameplayDrawObservation& art) {
        const auto scale = Presentation::Canvas::OfScreen().Scale();
        return art.Rect.Width > 0.9f * scale * static_cast<float>(art.SourceCanvas.Width);
    }
    std::vector<Dish> Dishes(bool onCounter) const {
        std::vector<Dish> dishes;
        for (const auto& art : drawn) {
            if (art.Kind != "art" || !art.Id.starts_with(DishFolder) || IsOnCounter(art) != onCounter) continue;
            const auto part = art.Id.substr(DishFolder.size());
            if (part.starts_with("bowl")) dishes.emplace_back();
            dishes.back().push_back(part);
        }
        return dishes;
    }
    // The number of the first picture of a kind on the counter, such as the second pot; -1 for none.
    int FindOnCounter(std::string_view folder, std::string_view kind, std::string_view wanted) const {
        int index = -1;
        for (const auto& art : drawn) {
            if (art.Kind != "art" || !art.Id.starts_with(std::string(folder) + std::string(kind)) || !IsOnCounter(art)) continue;
            ++index;
            if (art.Id.substr(folder.size()).ends_with(wanted)) return index;
        }
        return -1;
    }
    int FindPot(std::string_view wanted) const { return FindOnCounter("Truck0/gameplay/main0/", "pot", wanted); }
    int FindCup(std::string_view wanted) const { return FindOnCounter("Truck0/gameplay/smalldish/", "cup", wanted); }

    std::string NextMove() const {
        const auto station = [](int index) { return "noodle.station-" + std::to_string(index); };
        if (const int empty = FindPot("pot0"); empty >= 0) return station(empty);
        if (Shows("Truck0/gameplay/tipjar/tipjar-coin0")) return "gameplay.tip-jar";
        const bool wantsTea = std::ranges::any_of(drawn, [](const auto& art) {
            return art.Id.starts_with("Truck0/gameplay/smalldish/cup") && !IsOnCounter(art);
        });
        if (const int full = FindCup("-1"); full >= 0 && wantsTea && FindCup("-0") != full) return "tea.cup-" + std::to_string(full);
        const bool isPouring = Shows("Truck0/gameplay/smalldish/pot0-pour") || Shows("Truck0/gameplay/smalldish/pot1-pour");
        if (FindCup("-0") >= 0 && !isPouring) return "tea.machine";

        const auto orders = Dishes(false), plates = Dishes(true);
        if (orders.empty()) return {};
        const Dish plate = plates.empty() ? Dish{} : plates.front();
        const auto has = [](const Dish& dish, const std::string& part) { return std::ranges::find(dish, part) != dish.end(); };
        for (const auto& order : orders) {
            if (!std::ranges::all_of(plate, [&](const auto& part) { return has(order, part); })) continue;
            for (const auto& part : order) {
                if (has(plate, part)) continue;
                if (part.starts_with("bowl")) return "bowl." + part.substr(0, 5);
                if (part == "main1") return "broth";
                if (part != "main0") return "ingredient." + part;
                if (const int ready = FindPot("pot2"); ready >= 0) return station(ready);
                return {};
            }
            return "assembly.plate";
        }
        return "hud.trash";
    }

    struct Recorder final : Presentation::IPelmoraSfxPlayer {
        explicit Recorder(std::vector<PelmoraSfxCue>& cues) : Cues(cues) {}
        std::vector<PelmoraSfxCue>& Cues;
        void Play(PelmoraSfxCue cue) override { Cues.push_back(cue); }
        void PlayTimed(PelmoraSfxCue cue, float) override { Cues.push_back(cue); }
    };

    Core::Application::RuntimeLocalizationService localization = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    Recorder sounds{Cues};
    std::vector<Presentation::GameplayDrawObservation> drawn;
    Platform::World world;
};

}  // namespace Pelmora::Truck0::Engine
