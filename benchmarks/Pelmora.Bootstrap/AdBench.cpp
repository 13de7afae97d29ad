#include <algorithm>

#include <SDL.h>

#include "Bench.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Support/WorldStage.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Graphics/Texture.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::Painter::SetRenderer;

const Bench::Case ads("an ad", [] {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 1280, 853, 32, SDL_PIXELFORMAT_RGBA32);
    SetRenderer(SDL_CreateSoftwareRenderer(surface));
    Platform::Texture::SetDrawnScale(1);  // draws pictures at full size, as on a large screen
    Presentation::WorldStage stage(Platform::World::Current());

    // Shows an ad. Returns the CPU time of the longest frame until the ad has appeared, in seconds.
    const auto show = [&](const char* name) {
        const Platform::CancellationSource source;
        bool isThere = false;
        const auto shown =
            ServiceScreens::Current()->ShowCardAsync({name, 0, [&] { isThere = true; }, {}}, source.Token());
        double longest = 0;
        while (!isThere) {
            const double before = Bench::CpuTime();
            stage.Pass();
            longest = std::max(longest, Bench::CpuTime() - before);
        }
        source.Cancel();
        while (!shown.IsDone()) stage.Pass();
        return longest;
    };
    show("woodland");  // also loads the pictures that all ads need
    const auto before = static_cast<double>(Bench::Memory());
    Bench::Report("ad-opens", std::min(show("country-fields"), show("ramen-night")) * 1e3, "ms", 50);
    Bench::Report("ad-leaves-behind", (static_cast<double>(Bench::Memory()) - before) / 2e6, "MB", 1);

    Platform::World::Current().Clear();
    SetRenderer(nullptr);
});

}  // namespace
}  // namespace Pelmora::Bootstrap
