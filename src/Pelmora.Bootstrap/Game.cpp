#include "Pelmora.Bootstrap/Game.h"

#include "Pelmora.Bootstrap/Gameplay/TruckGameplayHost.h"
#include "Pelmora.Bootstrap/Gameplay/TruckScreens.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

namespace Pelmora::Bootstrap {

using Platform::World;

namespace {

template <class Screen>
Presentation::TruckGameplayScreen& CreateScreen(Platform::GameObject& scene, Presentation::TruckScreenHooks hooks) {
    return scene.Add<Screen>(false, std::move(hooks));
}

}  // namespace

void Register() {
    TruckScreens::Add("truck0", CreateScreen<Truck0::Engine::Truck0GameplayBinding>);

    auto& world = World::Current();
    world.Register(Scenes::Start, [](World&) { SceneLoadingPresenter::LoadScene(Scenes::Home); });
    world.Register(Scenes::Home, [](World& scene) { scene.Create("Home").Add<TruckHomeEntry>(true); });
    world.Register(Scenes::Gameplay, [](World& scene) { scene.Create("Gameplay").Add<TruckGameplayHost>(true); });
}

bool MayQuit() {
    const auto* host = World::Current().Find<QuitGuard>();
    return !host || host->MayQuit();
}

}  // namespace Pelmora::Bootstrap
