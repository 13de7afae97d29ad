/*
 * Ties each scene to the component that runs it, and decides whether the window may close. The
 * start scene gets no component and goes straight on to the home scene.
 */
#include "Pelmora.Bootstrap/Game.h"

#include "Pelmora.Bootstrap/Gameplay/TruckGameplayHost.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"
#include "Pelmora.Bootstrap/Player/PlayerKeeper.h"

namespace Pelmora::Bootstrap {

using Platform::World;

void Register() {
    auto& world = World::Current();
    world.Register(Scenes::Start, [](World&) { SceneLoadingPresenter::LoadScene(Scenes::Home); });
    world.Register(Scenes::Home, [](World& scene) { scene.Create("Home").Add<TruckHomeEntry>(true); });
    world.Register(Scenes::Gameplay, [](World& scene) { scene.Create("Gameplay").Add<TruckGameplayHost>(true); });
}

bool MayQuit() {
    const auto* host = World::Current().Find<SceneHost>();
    // In a scene without a host, only a running save keeps the window open.
    return !PlayerKeeper::IsSaving() && (!host || host->MayQuit());
}

}  // namespace Pelmora::Bootstrap
