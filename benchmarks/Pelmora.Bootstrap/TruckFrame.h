/*
 * Opens a truck's screen on a hidden window, lets the game run until five customers are drawn, and
 * then reports two figures for a pass with a drag in it: its allocations and its time. The caller
 * supplies the stage and the name of the figures.
 */
#pragma once

#include "Bench.h"

#include <algorithm>
#include <functional>
#include <string>

#include <SDL.h>

#include "Platform.Engine/Graphics/Painter.h"

#include "Pelmora.Bootstrap/Support/TruckStage.h"

namespace Pelmora::Bootstrap {

// Measures a frame of a truck's screen with five customers, all waiting.
inline void MeasureTruckFrame(const std::string& name, const std::function<std::unique_ptr<TruckStage>()>& open) {
    // This renderer puts its work off, so that what is measured is ours.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 853, SDL_WINDOW_HIDDEN);
    Platform::Painter::SetRenderer(SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE));
    auto stage = open();
    const auto count = [&] {
        return std::ranges::count(stage->Drawn(), "Truck0/customer/loop", &Presentation::GameplayDrawObservation::Id);
    };
    // Gives up after 6000 passes of 0.02 seconds, which is 120 seconds of game time.
    for (int frames = 0; count() < 5 && frames < 6000; ++frames) stage->Pass(0.02);
    if (count() < 5) throw Platform::InvalidOperationException("There were never five customers.");
    stage->Screen->Observe({});
    const auto pass = [&](double seconds) {
        stage->Drag({10, 10});
        stage->Pass(seconds);
        Platform::Painter::Flush();
    };
    // One pass that is not measured, so that what only the first one has to set up does not count.
    pass(0);

    std::size_t fewest = Bench::Allocations();
    for (int i = 0; i < 20; ++i) {
        const auto before = Bench::Allocations();
        pass(0.001);
        fewest = std::min(fewest, Bench::Allocations() - before);
    }
    // With a limit of 0, at least one of the 20 passes must do without an allocation.
    Bench::Report(name + "-allocations", static_cast<double>(fewest), "", 0);
    // The time is for ten passes, so 100 turns it into milliseconds for one: 0.005 s for ten gives
    // 0.5 ms.
    Bench::Report(name, Bench::Seconds([&] {
        for (int i = 0; i < 10; ++i) pass(1 / 60.);
    }) * 100,
        "ms", 1);
    // The stage goes first, while the renderer and the window that it draws with still exist.
    stage.reset();
    Platform::Painter::SetRenderer(nullptr);
    SDL_DestroyWindow(window);
}

}  // namespace Pelmora::Bootstrap
