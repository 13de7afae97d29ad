#pragma once

#include <optional>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Presentation/Support/WorldStage.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

using Presentation::PelmoraSfxCue;

// A truck's screen without a window, and a simple player for it. The stage of each truck overrides NextMove to decide
// what the player presses.
class TruckStage : public Presentation::WorldStage {
public:
    TruckStage(const Presentation::TruckDescription& truck, Presentation::TruckScreenHooks hooks, bool inShop = false)
        : WorldStage(world) {
        Platform::SetLogSink([this](Platform::LogLevel level, std::string_view source, std::string_view message) {
            if (Errors) Errors->emplace_back(message);
            else if (level == Platform::LogLevel::Error) ADD_FAILURE() << source << ": " << message;
        });
        if (!hooks.CreateRun)
            hooks.CreateRun = [&truck](const auto& progress, auto items) {
                return truck.CreateRun(progress, Platform::NewGuid(), 42, items);
            };
        hooks.Localization = &localization;
        hooks.LeaveForHome = [this] { ++Homeward; };
        hooks.ShowMessage = [this](std::string key) { Messages.push_back(std::move(key)); };
        Screen = &truck.CreateScreen(world.Create("truck"), std::move(hooks), sounds);
        Screen->Observe(Observer());
        Platform::MainQueue::Await(Screen->OpenAsync(inShop));
        Screen->SetEnabled(true);
        Pass();
    }
    ~TruckStage() override {
        world.Clear();
        Platform::SetLogSink({});
    }

    Presentation::TruckGameplayScreen* Screen;
    int Homeward = 0;                                // how often the player has left the screen for home
    std::vector<std::string> Messages;               // text keys of the messages that the screen has shown
    std::optional<std::vector<std::string>> Errors;  // logged messages; if not set, a logged error fails the test
    std::vector<PelmoraSfxCue> Cues;                 // the sound effects that were played
    bool Heard(PelmoraSfxCue cue) const { return std::ranges::find(Cues, cue) != Cues.end(); }

    void SetFocus(bool focused) { world.Focus(focused); }

    // Waits, then presses the control that NextMove returns.
    void Play(double seconds = 0.25) {
        Wait(seconds);
        if (const auto control = NextMove(); !control.empty()) Press(control);
    }
    // Plays until the run has ended and the settlement page accepts presses.
    void PlayToEnd() {
        for (int moves = 0; moves < 500 && !Shows("settlement.back"); ++moves) Play();
        WaitFor("settlement.back");
        Wait(1.5);
    }

    // Presses random controls of the kitchen until the run is over.
    void PlayCarelessly() {
        Core::Domain::SplitMix64RandomSource dice(1);
        while (!Shows("settlement.back")) {
            std::vector<std::string> controls;
            for (const auto& one : Drawn())
                if (one.Kind == "hit" && !one.Id.starts_with("hud.")) controls.push_back(one.Id);
            if (!controls.empty()) Press(controls[dice.NextUInt64() % controls.size()]);
            Wait(0.15);
        }
    }

protected:
    // Returns the id of the control that a player would press now; empty to wait.
    virtual std::string NextMove() const { return {}; }

    // Whether a picture is drawn on the counter. In the customers' speech bubbles, the same picture is smaller.
    static bool IsOnCounter(const Presentation::GameplayDrawObservation& art) {
        const auto scale = Presentation::Canvas::OfScreen().Scale();
        return art.Rect.Width > 0.9f * scale * static_cast<float>(art.SourceCanvas.Width);
    }
    using Dish = std::vector<std::string>;  // names of the dish's pictures, from bottom to top
    // Returns the dishes on the counter, or those in the speech bubbles if `onCounter` is false. Reads only pictures in
    // `folder`. A picture whose name contains `first` begins a new dish.
    std::vector<Dish> Dishes(std::string_view folder, std::string_view first, bool onCounter) const {
        std::vector<Dish> dishes;
        for (const auto& art : Drawn()) {
            if (art.Kind != "art" || !art.Id.starts_with(folder) || IsOnCounter(art) != onCounter) continue;
            const auto part = art.Id.substr(folder.size());
            if (part.find(first) != std::string::npos) dishes.emplace_back();
            dishes.back().push_back(part);
        }
        return dishes;
    }

private:
    struct Recorder final : Presentation::IPelmoraSfxPlayer {
        explicit Recorder(std::vector<PelmoraSfxCue>& cues) : Cues(cues) {}
        std::vector<PelmoraSfxCue>& Cues;
        void Play(PelmoraSfxCue cue) override { Cues.push_back(cue); }
        void PlayTimed(PelmoraSfxCue cue, float) override { Cues.push_back(cue); }
        void StopTimed() override {}
    };

    Core::Application::RuntimeLocalizationService localization =
        Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    Recorder sounds{Cues};
    Platform::World world;
};

}  // namespace Pelmora::Bootstrap
