#include "Pelmora.Bootstrap/Gameplay/TruckScreens.h"

#include <functional>
#include <map>
#include <string>

#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

namespace Pelmora::Bootstrap::TruckScreens {

using Presentation::TruckGameplayScreen;
using Presentation::TruckScreenHooks;

namespace {

using Factory = std::function<TruckGameplayScreen&(Platform::GameObject& scene, TruckScreenHooks hooks)>;

const std::map<std::string, Factory, std::less<>>& Factories() {
    static const std::map<std::string, Factory, std::less<>> factories{
        {"truck0", [](Platform::GameObject& scene, TruckScreenHooks hooks) -> TruckGameplayScreen& {
            return scene.Add<Truck0::Engine::Truck0GameplayBinding>(false, std::move(hooks));
        }},
    };
    return factories;
}

}  // namespace

bool Exists(std::string_view truckId) {
    return Factories().contains(truckId);
}

TruckGameplayScreen& Create(std::string_view truckId, Platform::GameObject& scene, TruckScreenHooks hooks) {
    const auto factory = Factories().find(truckId);
    if (factory == Factories().end())
        throw Platform::InvalidOperationException("No gameplay plugin is registered for the selected truck.");
    return factory->second(scene, std::move(hooks));
}

}  // namespace Pelmora::Bootstrap::TruckScreens
