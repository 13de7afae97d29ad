#include "Pelmora.Bootstrap/Game.h"

#include "Pelmora.Bootstrap/Gameplay/Truck0GameplayBootstrap.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"

namespace Pelmora::Bootstrap {

using Platform::World;

void RegisterScenes() {
    auto& world = World::Current();
    world.Register(Scenes::Start, [](World&) { SceneLoadingPresenter::LoadScene(Scenes::Home); });
    world.Register(Scenes::Home, [](World& scene) { scene.Create("Home").Add<TruckHomeEntry>(true); });
    world.Register(Scenes::Gameplay, [](World& scene) { scene.Create("Gameplay").Add<Truck0GameplayBootstrap>(true); });
}

bool MayQuit() {
    const auto* host = World::Current().Find<QuitGuard>();
    return !host || host->MayQuit();
}

}  // namespace Pelmora::Bootstrap
