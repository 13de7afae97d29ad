/*
 * Keeps one factory for each truck id and uses it to create the truck's screen. Add must run
 * before Create for the same id, or Create throws. Adding an id again replaces its factory.
 */
#include "Pelmora.Bootstrap/Gameplay/TruckScreens.h"

#include <map>

namespace Pelmora::Bootstrap::TruckScreens {

namespace {

// std::less<> allows lookups by string_view without building a string.
std::map<std::string, Factory, std::less<>> factories;

}  // namespace

void Add(std::string truckId, Factory create) {
    factories[std::move(truckId)] = std::move(create);
}

bool Exists(std::string_view truckId) {
    return factories.contains(truckId);
}

Presentation::TruckGameplayScreen& Create(std::string_view truckId, Platform::GameObject& scene,
    Presentation::TruckScreenHooks hooks) {
    const auto factory = factories.find(truckId);
    if (factory == factories.end())
        throw Platform::InvalidOperationException("No gameplay plugin is registered for the selected truck.");
    return factory->second(scene, std::move(hooks));
}

}  // namespace Pelmora::Bootstrap::TruckScreens
