/*
 * Provides the frame benchmark that the trucks share. It plays a stage on a hidden window until
 * five customers are drawn, then counts allocations and measures time over further frames. Stage
 * must be constructible from the player's save and offer Drawn, Pass, Drag and Screen.
 */
#pragma once

#include <algorithm>
#include <optional>
#include <string>

#include <SDL.h>

#include "Bench.h"
#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Platform.Engine/Graphics/Painter.h"

namespace Bench {

// Measures how long a truck with five waiting customers takes to draw a frame, and how often it allocates memory.
template <class Stage, class Save>
void MeasureTruckFrame(const std::string& truck, const Save& player) {
    // SDL reads the driver hint when video starts, so it must be set before SDL_InitSubSystem.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 853, SDL_WINDOW_HIDDEN);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
    Platform::Painter::SetRenderer(renderer);
    std::optional<Stage> stage(player);
    const auto count = [&] {
        return std::ranges::count(
            stage->Drawn(), "Truck0/customer/loop", &Pelmora::Presentation::GameplayDrawObservation::Id);
    };
    // Gives up after 6000 steps of 0.02 s, which is 120 s of game time.
    for (int frames = 0; count() < 5 && frames < 6000; ++frames) stage->Pass(0.02);
    if (count() < 5) throw Platform::InvalidOperationException("There were never five customers.");
    stage->Screen->Observe({});
    const auto pass = [&](double seconds) {
        Platform::Painter::BeginFrame({0, 0, 1280, 853}, {});
        stage->Drag({10, 10});
        stage->Pass(seconds);
        Platform::Painter::EndFrame();
    };
    // Draws one frame uncounted, so that work done only for the first frame does not distort the
    // results.
    pass(0);

    std::size_t fewest = Allocations();
    for (int i = 0; i < 20; ++i) {
        const auto before = Allocations();
        pass(0.001);
        // Takes the best of 20 frames, so an allocation that happens only now and then does not
        // count.
        fewest = std::min(fewest, Allocations() - before);
    }
    Report(truck + "-frame-allocations", static_cast<double>(fewest), "", 0);
    constexpr int Frames = 10;
    const double seconds = Seconds([&] {
        for (int i = 0; i < Frames; ++i) pass(1 / 60.);
    });
    Report(truck + "-frame", seconds * 1000 / Frames, "ms", 1);
    // The stage must be gone before the painter loses its renderer.
    stage.reset();
    Platform::Painter::SetRenderer(nullptr);
}

}  // namespace Bench
