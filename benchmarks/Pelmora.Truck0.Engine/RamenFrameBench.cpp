#include "Bench.h"

#include <algorithm>

#include <SDL.h>

#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Scenes/World.h"

#include "Pelmora.Ledger/TruckLedgerAdapter.h"
#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

namespace {

using namespace Pelmora;
using namespace Pelmora::Truck0;
using Platform::MainQueue::Await;

// A player far enough to be busy, with a save in memory.
Presentation::TruckPlayerSource Player() {
    const auto repository = std::make_shared<Core::Application::SaveGameRepository>(std::make_shared<Core::Application::MemorySaveStore>());
    const auto ledger = std::make_shared<Ledger::EconomyLedger>(repository, "local-1",
        Ledger::LedgerOptions{.PurchaseCatalogs = {Application::Truck0ShopCatalog::CreateV1()}});
    const Core::Application::TruckProgressPersistenceService progress(repository, "local-1", "truck0");
    Await(progress.SetDebugLevelAsync("level", 0, 12));
    return {.LoadProgress = [progress](Platform::CancellationToken token) { return progress.LoadAsync(token); },
        .Ledger = std::make_shared<Ledger::TruckLedgerAdapter>(ledger, "truck0"), .Travel = ledger};
}

struct Silence final : Presentation::IPelmoraSfxPlayer {
    void Play(Presentation::PelmoraSfxCue) override {}
    void PlayTimed(Presentation::PelmoraSfxCue, float) override {}
};

const Bench::Case frame("a frame in the middle of a ramen run", [] {
    // This renderer puts its work off, so that what is measured is ours.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 853, SDL_WINDOW_HIDDEN);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
    Platform::Painter::SetRenderer(renderer);
    Silence sounds;
    const auto localization = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    Platform::World world;
    auto& screen = world.Create("truck").Add<Engine::Truck0GameplayBinding>(false,
        Presentation::TruckScreenHooks{.Player = Player(), .Localization = &localization}, sounds);
    Await(screen.OpenAsync(false));
    screen.SetEnabled(true);

    const auto pass = [&](double seconds) {
        Platform::MainQueue::BeginFrame();
        Platform::MainQueue::Drain();
        world.Update(seconds);
        world.Input({.Type = Platform::EventType::MouseDrag, .Pointer = {10, 10}});
        world.Repaint();
        Platform::Painter::Flush();
        world.EndFrame();
    };
    int orders = 0;
    screen.Observe([&](const auto& drawn) { orders += drawn.Id == "Truck0/customer/loop"; });
    for (int frames = 0; orders < 5 && frames < 6000; ++frames) {
        orders = 0;
        pass(0.02);
    }
    if (orders < 5) throw Platform::InvalidOperationException("There were never five customers.");
    screen.Observe({});
    pass(0);

    std::size_t fewest = Bench::Allocations();
    for (int i = 0; i < 20; ++i) {
        const auto before = Bench::Allocations();
        pass(0.001);
        fewest = std::min(fewest, Bench::Allocations() - before);
    }
    Bench::Report("ramen-frame-allocations", static_cast<double>(fewest), "", 0);
    Bench::Report("ramen-frame", Bench::Seconds([&] { for (int i = 0; i < 10; ++i) pass(1 / 60.); }) * 100, "ms", 1);
    world.Clear();
    Platform::Painter::SetRenderer(nullptr);
});

}  // namespace
