/*
 * Finds out which pictures some drawing code needs, and loads pictures and sounds before they are
 * shown. Rehearse() runs the drawing code without a renderer and collects paths from its draw
 * records; such a list can be passed to the loading functions. The picture loaders build on
 * PrepareTextures(), which starts each load before it waits for the first. BorrowTextures() also
 * ties the release to a pointer, while PrepareTexturesAhead() and PrepareInteractions() start work
 * that they do not wait for.
 */
#include "Pelmora.Presentation/Canvas/AssetWarmup.h"

#include <set>

#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation::AssetWarmup {

using Platform::Task;

std::vector<std::string> Rehearse(const std::function<void(DrawObserver)>& draw) {
    std::set<std::string> pictures;
    auto* const renderer = Platform::Painter::Renderer();
    Platform::Painter::SetRenderer(nullptr);  // nothing is painted
    Platform::Event repaint{.IsRehearsal = true};
    Platform::Gui::RunPass(repaint, Platform::Phone::Screen(), "rehearsal", [&] {
        draw([&](const GameplayDrawObservation& drawn) {
            const bool isPicture = drawn.Kind == "art" || drawn.Kind == "texture-region";
            // Canvas::Art() leaves `Text` empty when the ID is also the path. With a separate ID,
            // such as "icon", the path is in `Text`.
            if (isPicture) pictures.insert(drawn.Text.empty() ? drawn.Id : drawn.Text);
        });
    });
    // Without this, everything drawn after the rehearsal would have no renderer.
    Platform::Painter::SetRenderer(renderer);
    return {pictures.begin(), pictures.end()};
}

Task<> PrepareTextures(std::vector<std::string> paths, Platform::WorkerTurn turn) {
    std::vector<Task<>> running;
    for (const auto& path : paths)
        if (const auto texture = Platform::Resources::LoadTexture(path)) running.push_back(texture->Prepare(turn));
    // Each wait has its own try block, so one failed picture does not end the wait for the rest.
    for (const auto& task : running) {
        try {
            co_await task;
        } catch (const Platform::Exception&) {
            // Ignored here: when the picture is drawn, loading fails again and is logged.
        }
    }
}

void PrepareTexturesAhead(std::vector<std::string> paths) {
    Platform::Forget(PrepareTextures(std::move(paths), Platform::WorkerTurn::Spare), "picture warm-up");
}

Task<std::shared_ptr<void>> BorrowTextures(std::vector<std::string> paths) {
    // Captures a copy, because `paths` is moved into PrepareTextures() below, while the deleter
    // still needs the list much later.
    const auto release = [paths](void*) {
        for (const auto& path : paths)
            if (const auto texture = Platform::Resources::LoadTexture(path)) texture->Release();
    };
    // A null pointer whose deleter releases the textures when the last copy is destroyed, also if loading fails.
    const std::shared_ptr<void> borrowed(nullptr, release);
    co_await PrepareTextures(std::move(paths));
    co_return borrowed;
}

void PrepareInteractions(std::span<const TruckDescription> trucks) {
    std::vector<std::string> pictures{
        "Truck0/UI/btn-resume",
        "Truck0/UI/popup-small",
        "Truck0/UI/btn-close",
        "Truck0/UI/btn-grey",
        "Truck0/UI/popup-big",
        "Truck0/UI/star-yellow",
        "Truck0/UI/star-grey",
        "Truck0/UI/reward-coin",
        "Truck0/UI/reward-claimed",
        "Truck0/UI/btn-back",
        "Truck0/UI/btn-next",
        "Truck0/end-dialogue/text-congrats",
        "Truck0/end-dialogue/end-overlay",
        "Truck0/end-dialogue/end-bonus",
        "Truck0/end-dialogue/btn-again",
        "Truck0/end-dialogue/btn-shop",
        "Truck0/end-dialogue/gameloss",
    };
    std::vector<PelmoraSfxCue> sounds;
    // The trucks add their own pictures and sounds to the lists; the shared sounds are missing
    // here because PrepareAsync() adds them itself.
    for (const auto& truck : trucks) {
        pictures.push_back(truck.SettlementIconPath);
        sounds.insert(sounds.end(), truck.Sounds.begin(), truck.Sounds.end());
    }
    PrepareTexturesAhead(std::move(pictures));
    Platform::Forget(PelmoraSfxPlayer::GetOrCreate().PrepareAsync(std::move(sounds)), "sound warm-up");
}

}  // namespace Pelmora::Presentation::AssetWarmup
