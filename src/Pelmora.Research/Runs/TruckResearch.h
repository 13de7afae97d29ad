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

// Lets a simulated player play a new run to its end.
using PlayRun = std::function<SimulatedRun(std::unique_ptr<Core::Domain::TruckRun> run, const ObserveRun& observe)>;

// A player or a balance that the command line knows by name.
struct NamedOption {
    std::string_view Name, About;
    bool IsOld = false;  // whether only --help-all lists it
};

// An opened balance, ready for runs: the game's, another one with a name, or a balance file.
struct Study {
    std::string Document;  // text of the balance file, with a new fingerprint after edits; empty if there is no file
    // The shop that sells the items for this balance. Valid until the program ends.
    const Core::Application::ITruckShopPurchaseCatalog& Shop;
    // The level, seed and items in the balance file; none if it leaves them open.
    std::optional<ResearchSubject> Subject = {};
    std::string Label = {};  // name of this run if a playtest has several for one level
};

// All that research needs to know about a truck. To research a new truck, write this object and add it in Trucks.cpp.
struct TruckResearch {
    using Run = Core::Domain::TruckRun;

    const Presentation::TruckDescription& Truck;
    std::string_view Name;
    std::string_view GallerySample;  // name of the gallery sample in which the truck can be played by hand
    // For the help text: the files that hold patience, times and prices.
    std::string_view FigureFiles;
    // Printed below a comparison: how the levels of this truck differ.
    std::string_view AboutLevels =
        "A level changes nothing but what the shop offers: with the same things owned all are alike.";
    // Whether all players meet the same customers at the same try of a level. If not, the customers are random.
    bool HasFixedCustomers = false;

    // All kinds of commands and some of their targets, for a player who presses at random.
    std::span<const char* const> CommandKinds, Targets;

    // Returns the customer's order as text, with a space before each part.
    std::string (*OrderOf)(const Run& run, std::string_view customerId);
    Core::Domain::RunMistakeReport (*MistakesOf)(const Run& run);
    // Reports how busy the equipment was; null if the truck's rules do not measure it.
    Core::Domain::EquipmentWorkloadReport (*EquipmentOf)(const Run& run) = nullptr;
    // Throws an InvalidOperationException if the run breaks a rule that must hold at any moment.
    void (*Check)(const Run& run);

    // Lets a player with this ability and these habits play the run to its end.
    SimulatedRun (*PlayAs)(std::unique_ptr<Run> run, const SharedVisibleAbilityProfile& ability,
        const PlayerStrategy& habits, const ObserveRun& observe);
    // Older player models that only this truck has. FindPlayer also knows ids that are not in this list; it returns an
    // empty function for unknown ids.
    std::span<const NamedOption> Players = {};
    PlayRun (*FindPlayer)(const std::string& id) = [](const std::string&) { return PlayRun(); };

    // The balances other than the game's. BeginStudy returns a run with one of them, or null if the truck lacks it.
    std::span<const NamedOption> Balances;
    std::unique_ptr<Run> (*BeginStudy)(const RunChoice& choice);
    // Returns the text of a balance file with the times, prices and other figures, for developers to edit and play
    // with. Empty if this balance cannot be written to a file.
    std::string (*WriteFigures)(const RunChoice& choice);
    // Opens the balance of this choice. Throws if its file is for another truck. An unknown name is only refused by
    // Begin.
    Study (*OpenStudy)(const RunChoice& choice);

    const std::string& Id() const { return Truck.Id(); }
    const Core::Application::ITruckShopPurchaseCatalog& Shop() const { return *Truck.Content.Catalog; }
    // Whether the run's seed is the number of the player's try at the level. If not, the seed may be any number.
    bool CountsTries(const RunChoice& choice) const { return HasFixedCustomers && !choice.DecidesItems(); }
    // Begin starts the chosen run. Play starts it, too, and lets the chosen player play it to the end.
    std::unique_ptr<Run> Begin(const RunChoice& choice) const;
    SimulatedRun Play(const RunChoice& choice, const ObserveRun& observe = {}) const;
};

}  // namespace Pelmora::Research
