#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Game.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

namespace Pelmora::Bootstrap {

// The whole game without a window: it starts like the program, and a finger plays by what it sees.
class GameStage {
public:
    explicit GameStage(const std::filesystem::path& dataFolder) {
        Platform::Phone::SetDataFolder(dataFolder);
        Register();
        Platform::Forget(World().Load(Scenes::Start), "first scene");
        World().EndFrame();
    }
    // The player closes the window.
    ~GameStage() {
        World().Quit();
        EXPECT_TRUE(Platform::MainQueue::PumpUntil(MayQuit));
        World().Clear();
        Platform::MainQueue::Drain();
    }
    GameStage(const GameStage&) = delete;

    static Platform::World& World() { return Platform::World::Current(); }

    void Frame(double seconds = 0.016) {
        Platform::MainQueue::BeginFrame();
        Platform::MainQueue::Drain();
        World().Update(seconds);
        Paint();
        World().EndFrame();
    }
    // Frames of real time until something shows.
    bool WaitFor(std::string_view id) {
        return Platform::MainQueue::PumpUntil([&] { Frame(); return Find(id) != nullptr; }, std::chrono::seconds(10));
    }
    bool WaitForText(std::string_view id, std::string_view text) {
        return Platform::MainQueue::PumpUntil([&] { Frame(); return Text(id) == text; }, std::chrono::seconds(10));
    }

    const Presentation::GameplayDrawObservation* Find(std::string_view id, std::string_view kind = {}) const {
        const auto found = std::ranges::find_if(
            drawn, [&](const auto& one) { return one.Id == id && (kind.empty() || one.Kind == kind); });
        return found == drawn.end() ? nullptr : &*found;
    }
    std::string Text(std::string_view id) const {
        const auto* found = Find(id, "text");
        return found ? found->Text : "(nothing)";
    }
    // Waits for a control and taps it.
    bool Press(std::string_view id) {
        if (!WaitFor(id)) return false;
        const auto* control = Find(id, "hit");
        if (!control) return false;
        const auto at = control->Matrix.Apply(control->Rect.Center());
        World().Input({.Type = Platform::EventType::MouseDown, .Pointer = at});
        World().Input({.Type = Platform::EventType::MouseUp, .Pointer = at});
        Frame();
        return true;
    }

private:
    void Paint() {
        const auto observe = [this](Presentation::GameplayDrawObservation& one) { drawn.push_back(one); };
        if (auto* home = World().Find<TruckHomeEntry>()) home->Observe = observe;
        if (auto* truck = World().Find<Presentation::TruckGameplayScreen>()) truck->Observe(observe);
        drawn.clear();
        World().Repaint();
    }

    std::vector<Presentation::GameplayDrawObservation> drawn;
};

}  // namespace Pelmora::Bootstrap
