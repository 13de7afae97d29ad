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

// Everything that the game knows about a truck, provided by the truck's own modules. Only three other types name
// particular trucks: FleetCards has an ad card for each of them, and PlayerParameterValues and CloudAdminAdjustment,
// two formats for tools, have fields for the first three trucks.
struct TruckDescription {
    Core::Application::TruckContent Content;

    TruckHomeArtwork Home;
    std::string CardPath;  // the truck's picture on the page with all trucks
    std::string SettlementIconPath;  // the truck's picture on the settlement page
    // The folder of the truck's pictures. "shop" has one for each item. "gameplay" has "truckN-bg", "deco/tN-dM" for
    // each decoration, "bottombar-bg", "trash-open", "trash-close" and the pictures of the kitchen. Their positions are
    // in resources/data, in a folder with the same name.
    std::string Pictures;
    std::string Music;  // plays during runs, on the settlement page and in the shop
    std::string_view LoadingText = "travel.runtime.loading";  // key of the message that a run is still loading
    std::vector<PelmoraSfxCue> Sounds;  // sounds of the kitchen, to be loaded early

    // Creates the next run of a player with this progress and these items. The screen and the simulated players both
    // use it. `name` must be unique; `seed` decides everything random. The ramen truck ignores both: its runs depend on
    // the progress alone.
    //
    // The screen's sounds, its trash can and its protection against double clicks need events whose kinds end in
    // ".delivered" (a dish is served), ".unmatched" (no customer ordered the served dish), ".discarded" (a dish is
    // thrown away) and ".customer.timedout" (a customer loses patience).
    std::unique_ptr<Core::Domain::TruckRun> (*CreateRun)(const Core::Application::TruckProgressState& progress,
        const std::string& name, std::uint64_t seed, std::span<const std::string> purchasedItemIds) = nullptr;

    // Adds the truck's screen to a scene, where the caller must enable it. Empty if the truck has no screen yet:
    // players then see the truck but cannot play it.
    std::function<TruckGameplayScreen&(Platform::GameObject& scene, TruckScreenHooks hooks, IPelmoraSfxPlayer& sounds)>
        CreateScreen;

    const std::string& Id() const { return Content.Registration.TruckId; }
};

}  // namespace Pelmora::Presentation
