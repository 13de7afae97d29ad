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

// All that the game knows of a truck. Each truck describes itself. Few others name one: two formats of tools know the
// first three, PlayerParameterValues and CloudAdminAdjustment, and FleetCards advertises each new truck with a card.
struct TruckDescription {
    Core::Application::TruckContent Content;

    TruckHomeArtwork Home;
    std::string CardPath;            // its picture on the page of all trucks
    std::string SettlementIconPath;  // its picture when a run is paid
    // The folder of its pictures. "shop" has one for each item; "gameplay" has "truckN-bg", "deco/tN-dM" for each
    // decoration, "bottombar-bg", "trash-open", "trash-close", and whatever its kitchen draws. Where all that stands is
    // written in resources/data, under the same name.
    std::string Pictures;
    std::string Music;  // plays wherever the truck is, except at home
    std::string_view LoadingText = "travel.runtime.loading";  // key of what is said when a run is long in coming
    std::vector<PelmoraSfxCue> Sounds;  // of its kitchen, to have them ready

    // The run that comes next for a player who has got so far and bought these items: the screen plays it, and whoever
    // judges the truck plays the same. Each has a name of its own and a seed for what happens by chance; the runs of the
    // ramen truck follow from the progress alone. What is served is an event that ends in ".delivered", what nobody had
    // ordered in ".unmatched", what lands in the bin in ".discarded", and who leaves hungry in ".customer.timedout": the
    // screen's sounds, its bin and its guard against double clicks live on these names.
    std::unique_ptr<Core::Domain::TruckRun> (*CreateRun)(const Core::Application::TruckProgressState& progress,
        const std::string& name, std::uint64_t seed, std::span<const std::string> purchasedItemIds) = nullptr;

    // Adds the truck's screen to a scene, where it draws nothing until somebody enables it. A truck without a screen can
    // only be looked at.
    std::function<TruckGameplayScreen&(Platform::GameObject& scene, TruckScreenHooks hooks, IPelmoraSfxPlayer& sounds)>
        CreateScreen;

    const std::string& Id() const { return Content.Registration.TruckId; }
};

}  // namespace Pelmora::Presentation
