#pragma once

#include <algorithm>
#include <chrono>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Presentation {

// Runs a world without a window, records what it paints, and presses its controls.
class WorldStage {
public:
    explicit WorldStage(Platform::World& world) : world(world) {}
    virtual ~WorldStage() = default;
    WorldStage(const WorldStage&) = delete;

    void Pass(double seconds = 0) {
        Platform::MainQueue::Drain();
        world.Update(seconds);
        Paint();
        world.EndFrame();
    }
    // Runs frames for this time without any input.
    void Wait(double seconds) {
        for (; seconds > 0; seconds -= 0.05) Pass(0.05);
    }
    // Runs frames until something with this id is drawn. Returns false if that takes longer than 10 seconds.
    bool WaitFor(std::string_view id) {
        return WaitUntil([&] { return Shows(id); });
    }
    bool WaitForText(std::string_view id, std::string_view text) {
        return WaitUntil([&] { return Text(id) == text; });
    }
    virtual bool WaitUntil(const std::function<bool()>& condition) {
        return Platform::MainQueue::PumpUntil(
            [&] {
                Pass(0.01);
                return condition();
            },
            std::chrono::seconds(10));
    }

    void Paint() {
        ObserveScreens();
        drawn.clear();
        world.Repaint();
    }
    // Everything in the last painting, from back to front.
    const std::vector<GameplayDrawObservation>& Drawn() const { return drawn; }
    const GameplayDrawObservation* Find(std::string_view id, std::string_view kind = {}) const {
        const auto found = std::ranges::find_if(
            drawn, [&](const auto& one) { return one.Id == id && (kind.empty() || one.Kind == kind); });
        return found == drawn.end() ? nullptr : &*found;
    }
    bool Shows(std::string_view id) const { return Find(id) != nullptr; }
    std::string Text(std::string_view id) const {
        const auto* found = Find(id, "text");
        return found ? found->Text : "(nothing)";
    }

    // Waits one second, so that the control accepts the press. Then presses its middle. Returns false if there is no
    // such control.
    bool Press(std::string_view id) {
        if (!Find(id, "hit")) return false;
        Platform::Gui::Advance(1);
        Tap(MiddleOf(id));
        return true;
    }
    // Presses a control 0.2 seconds after the last press, as in a double click.
    void PressQuickly(std::string_view id) {
        Platform::Gui::Advance(0.2);
        Tap(MiddleOf(id));
    }
    Platform::Vec2 MiddleOf(std::string_view id) const {
        const auto& control = *Find(id, "hit");
        return control.Matrix.Apply(control.Rect.Center());
    }
    void Tap(Platform::Vec2 at) {
        world.Input({.Type = Platform::EventType::MouseDown, .Pointer = at});
        world.Input({.Type = Platform::EventType::MouseUp, .Pointer = at});
        Paint();
    }
    void Drag(Platform::Vec2 to) { world.Input({.Type = Platform::EventType::MouseDrag, .Pointer = to}); }
    void Escape() { world.Input({.Type = Platform::EventType::Back}); }

protected:
    // Called before each painting. A derived class must pass Observer() to all screens, so that tests can find what the
    // screens draw.
    virtual void ObserveScreens() {}
    DrawObserver Observer() {
        return [this](GameplayDrawObservation& one) { drawn.push_back(one); };
    }

private:
    Platform::World& world;
    std::vector<GameplayDrawObservation> drawn;
};

}  // namespace Pelmora::Presentation
