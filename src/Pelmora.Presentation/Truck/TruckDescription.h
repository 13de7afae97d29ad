#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressState.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"
#include "Pelmora.Presentation/Home/TruckHomeArtwork.h"
#include "Pelmora.Presentation/Truck/TruckScreenHooks.h"
#include "Platform.Engine/Scenes/Component.h"

namespace Pelmora::Presentation {

class TruckGameplayScreen;

// Everything that the game knows about a truck. README.md says how to add a truck.
struct TruckDescription {
    Core::Application::TruckContent Content;

    TruckHomeArtwork Home;
    std::string CardPath;  // the truck's picture on the page with all trucks
    std::string SettlementIconPath;  // the truck's picture on the page with the result of a run
    // The folder of the truck's pictures. Its folder "shop" has a picture for each item. "gameplay" has those of the
    // kitchen: "truckN-bg", "bottombar-bg", "trash-open", "trash-close", "deco/tN-dM" for each decoration, and others.
    std::string Pictures;
    std::string Music;  // plays during runs, on the settlement page and in the shop
    std::string_view LoadingText = "travel.runtime.loading";  // key of the message that a run is still loading
    std::vector<PelmoraSfxCue> Sounds;  // sounds of the kitchen, to be loaded early

    // Creates a run for a player with this progress and these items. `name` must be unique. `seed` decides everything
    // random; the ramen truck ignores it, because its runs depend only on the progress.
    //
    // The truck's screen needs run events whose kinds end in ".delivered" (a dish is served), ".unmatched" (no customer
    // ordered the served dish), ".discarded" (a dish is thrown away) or ".customer.timedout" (a customer leaves angry).
    std::unique_ptr<Core::Domain::TruckRun> (*CreateRun)(const Core::Application::TruckProgressState& progress,
        const std::string& name, std::uint64_t seed, std::span<const std::string> purchasedItemIds) = nullptr;

    // Adds the truck's screen to a scene; the caller must enable it. Empty if the truck has no screen yet.
    std::function<TruckGameplayScreen&(Platform::GameObject& scene, TruckScreenHooks hooks, IPelmoraSfxPlayer& sounds)>
        CreateScreen;

    const std::string& Id() const { return Content.Registration.TruckId; }
};

}  // namespace Pelmora::Presentation
