#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Time/ISessionClock.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Gui/Gui.h"

namespace Pelmora::Presentation {

using Platform::Event;
using Platform::EventType;

// A size of the screen for which views are tested.
struct StageScreen {
    const char* Name;
    Vec2 Size;
    Rect SafeArea;
};
constexpr StageScreen Tablet{"tablet 4:3", {2048, 1536}, {0, 0, 2048, 1496}};
constexpr StageScreen Monitor{"monitor 16:9", {1920, 1080}, {0, 0, 1920, 1080}};
constexpr StageScreen Phone{"phone 2.2:1 with a notch", {2376, 1080}, {100, 0, 2176, 1040}};
constexpr StageScreen Narrowest{"monitor 5:4", {1280, 1024}, {0, 0, 1280, 1024}};
constexpr StageScreen Longest{"window 12:5", {2400, 1000}, {0, 0, 2400, 1000}};
constexpr StageScreen AllScreens[] = {Tablet, Monitor, Phone, Narrowest, Longest};

// Draws a view as the game does, finds what the view has drawn, and presses its controls. Errors that the view logs,
// such as a missing picture, fail the test unless `Errors` collects them.
//
//     Stage stage([&](const Canvas& page) { view.Draw(page, snapshot); }, Phone);
//     stage.Press("gift.close");
//     EXPECT_EQ(stage.Text("gift.amount"), "800");
class Stage {
public:
    explicit Stage(
        std::function<void(const Canvas&)> view, const StageScreen& screen = Monitor, std::string_view locale = "en")
        : view(std::move(view)), screen(screen) {
        localization.ApplyCommittedLocale(locale);
    }

    int Taps = 0;  // number of tap sounds so far
    std::vector<std::string>* Errors = nullptr;

    // Paints the view and returns everything that it has drawn, from back to front.
    const std::vector<GameplayDrawObservation>& Paint() {
        drawn.clear();
        Send({.Type = EventType::Repaint});
        return drawn;
    }
    const GameplayDrawObservation* Find(std::string_view id) {
        Paint();
        const auto found = std::ranges::find(drawn, id, &GameplayDrawObservation::Id);
        return found == drawn.end() ? nullptr : &*found;
    }
    bool Shows(std::string_view id) { return Find(id) != nullptr; }
    std::string Text(std::string_view id) {
        const auto* found = Find(id);
        return found ? found->Text : "(nothing)";
    }
    // The area of the picture, text or control with this id, in pixels; empty if the view does not draw it.
    Rect Area(std::string_view id) {
        const auto* found = Find(id);
        return found ? OnScreen(*found) : Rect{};
    }
    static Rect OnScreen(const GameplayDrawObservation& drawn) {
        const Vec2 from = drawn.Matrix.Apply(drawn.Rect.Position());
        const Vec2 to = drawn.Matrix.Apply({drawn.Rect.XMax(), drawn.Rect.YMax()});
        return {std::min(from.X, to.X), std::min(from.Y, to.Y), std::abs(to.X - from.X), std::abs(to.Y - from.Y)};
    }

    // Presses the middle of a control. Returns false if there is no such control on the screen.
    bool Press(std::string_view id) {
        const auto* control = FindControl(id);
        if (!control) return false;
        const Vec2 middle = OnScreen(*control).Center();
        if (!Rect{0, 0, screen.Size.X, screen.Size.Y}.Contains(middle)) return false;
        PressAndRelease(middle, middle);
        return true;
    }
    void Tap(Vec2 at) { Drag(at, at); }
    void Drag(Vec2 from, Vec2 to) {
        Paint();
        PressAndRelease(from, to);
    }
    void Wheel(Vec2 at, float notches) { Send({.Type = EventType::ScrollWheel, .Pointer = at, .Wheel = {0, notches}}); }
    // Sends an event to the view. The returned event has the type Used if a control has accepted it.
    Event Send(Event event) {
        event.RawType = event.Type;
        Platform::SetLogSink([&](Platform::LogLevel, std::string_view source, std::string_view message) {
            if (Errors) Errors->emplace_back(message);
            else ADD_FAILURE() << source << ": " << message;
        });
        Gui::RunPass(event, {0, 0, screen.Size.X, screen.Size.Y}, "test", [&] {
            const LocalizedTextRendering::Scope texts(localization);
            view(Canvas(
                {0, 0, screen.Size.X, screen.Size.Y}, screen.SafeArea,
                [&](GameplayDrawObservation& observation) { drawn.push_back(std::move(observation)); },
                [&] { ++Taps; }));
        });
        Gui::EndPasses(event);
        Platform::SetLogSink({});
        return event;
    }

private:
    static const Core::Application::RuntimeLocalizationService& Languages() {
        static const auto languages = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
        return languages;
    }
    const GameplayDrawObservation* FindControl(std::string_view id) {
        Paint();
        const auto found =
            std::ranges::find_if(drawn, [&](const auto& one) { return one.Kind == "hit" && one.Id == id; });
        return found == drawn.end() ? nullptr : &*found;
    }
    // Waits one second, so that controls accept the press. Then presses at `from` and releases at `to`.
    void PressAndRelease(Vec2 from, Vec2 to) {
        Gui::Advance(1);
        Send({.Type = EventType::MouseDown, .Pointer = from});
        if (from != to) Send({.Type = EventType::MouseDrag, .Pointer = to});
        Paint();
        Send({.Type = EventType::MouseUp, .Pointer = to});
    }

    std::function<void(const Canvas&)> view;
    StageScreen screen;
    Core::Application::RuntimeLocalizationService localization = Languages();
    std::vector<GameplayDrawObservation> drawn;
};

// A clock whose time the test sets.
class StageClock final : public Core::Domain::ISessionClock {
public:
    std::int64_t Milliseconds = 0;
    Core::Domain::SessionTime Now() const override { return Core::Domain::SessionTime(Milliseconds); }
};

}  // namespace Pelmora::Presentation
