#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/EquipmentWorkloadProjection.h"
#include "Pelmora.Core.Domain/Gameplay/RunMistakeLedger.h"
#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Pelmora.Research/Runs/ResearchDocument.h"
#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

namespace Pelmora::Research {

// Plays a run that has just begun to its end.
using PlayRun = std::function<SimulatedRun(std::unique_ptr<Core::Domain::TruckRun> run, const ObserveRun& observe)>;

// A player or a balance that can be asked for by name.
struct NamedOption {
    std::string_view Name, About;
};

// A balance to play with.
struct Study {
    std::string Document;  // signed anew if it was edited; none where the balance has a name
    // Sells what can be owned there. The tables of all shops last as long as the program.
    const Core::Application::ITruckShopPurchaseCatalog& Shop;
    std::optional<ResearchSubject> Subject = {};  // who plays in the document, where nobody else is asked for
    std::string Label = {};  // of this run, where a playtest tries several at one level
};

// A truck for research: the game's own, and what it takes to play it without a screen. With this and its line in
// Trucks.cpp a truck has players, careers, recorded runs and random play.
struct TruckResearch {
    using Run = Core::Domain::TruckRun;

    const Presentation::TruckDescription& Truck;
    std::string_view Name;
    std::string_view GallerySample;  // where it can be played by hand
    // The files in which patience, times and prices stand.
    std::string_view FigureFiles;
    // What a level changes here, for those who compare levels.
    std::string_view AboutLevels =
        "A level changes nothing but what the shop offers: with the same things owned all are alike.";
    // Whether the customers of a try at a level are the same for everybody; else they come by chance.
    bool HasFixedCustomers = false;

    // What there is to press, for somebody who does not look.
    std::span<const char* const> CommandKinds, Targets;

    // What a customer ordered.
    std::string (*OrderOf)(const Run& run, std::string_view customerId);
    Core::Domain::RunMistakeReport (*MistakesOf)(const Run& run);
    // How the kitchen's equipment was used, where a truck's rules tell of it.
    Core::Domain::EquipmentWorkloadReport (*EquipmentOf)(const Run& run) = nullptr;
    // Whether all is as it must be in every run, at any moment and after the end. What is not fails with an
    // InvalidOperationException.
    void (*Check)(const Run& run);

    // Somebody with such eyes, hands and habits plays.
    SimulatedRun (*PlayAs)(std::unique_ptr<Run> run, const SharedVisibleAbilityProfile& ability,
        const PlayerStrategy& habits, const ObserveRun& observe);
    // Those who play only this truck. They may also have ids that are not listed; a stranger is none.
    std::span<const NamedOption> Players = {};
    PlayRun (*FindPlayer)(const std::string& id) = [](const std::string&) { return PlayRun(); };

    // Balances beside the game's, by their names, and a run with one; none where the truck does not know it.
    std::span<const NamedOption> Balances;
    std::unique_ptr<Run> (*BeginStudy)(const RunChoice& choice);
    // All figures of the balance, to be kept, changed and played by later.
    std::string (*WriteFigures)(const RunChoice& choice);
    // Fails for a document of another truck. What no truck knows by name shows when a run is to begin.
    Study (*OpenStudy)(const RunChoice& choice);

    const std::string& Id() const { return Truck.Id(); }
    const Core::Application::ITruckShopPurchaseCatalog& Shop() const { return *Truck.Content.Catalog; }
    // Whether the seed of a run with this balance is the number of the player's try, and not a chance: in the game, and
    // wherever its customers come to a truck of the player's own, by whatever figures.
    bool CountsTries(const RunChoice& choice) const { return HasFixedCustomers && !choice.DecidesItems(); }
    // The run of this choice, at its beginning, and after its player has played it to the end.
    std::unique_ptr<Run> Begin(const RunChoice& choice) const;
    SimulatedRun Play(const RunChoice& choice, const ObserveRun& observe = {}) const;
};

}  // namespace Pelmora::Research
