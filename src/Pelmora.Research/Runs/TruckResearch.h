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

// A value of the option --player or --balance.
struct NamedOption {
    std::string_view Name, About;
    bool IsOld = false;  // used only for balances: whether --help omits it, so that only --help-all lists it
};

// The balance of a run (patience, times and prices): the game's, another balance of this truck, or one from a file.
struct Study {
    std::string Document;  // text of the balance file, with a valid fingerprint; empty without a file
    // The truck's shop, with the items and prices of this game balance. The object lives until the program ends.
    const Core::Application::ITruckShopPurchaseCatalog& Shop;
    // The level, seed and items in the balance file; none if the file does not set them.
    std::optional<ResearchSubject> Subject = {};
    std::string Label = {};  // "P3" for the third of several runs in a playtest file; else empty
};

// All that research needs to know about a truck. To research a new truck, write this object and add it in Trucks.cpp.
struct TruckResearch {
    using Run = Core::Domain::TruckRun;

    const Presentation::TruckDescription& Truck;
    std::string_view Name;
    std::string_view GallerySample;  // the sample in Pelmora.Gallery in which developers can play the truck
    // For the help text: the files that hold patience, times and prices.
    std::string_view FigureFiles;
    // Printed below a comparison: how the levels of this truck differ.
    std::string_view AboutLevels =
        "A level changes nothing but what the shop offers: with the same things owned all are alike.";
    // Whether each try at a level has fixed customers, the same for all players. If not, the customers are random.
    bool HasFixedCustomers = false;

    // Commands and targets for a player who presses at random.
    std::span<const char* const> CommandKinds, SampleTargets;

    // Returns the customer's order as text, such as " bowl0 side1 tea".
    std::string (*OrderOf)(const Run& run, std::string_view customerId);
    Core::Domain::RunMistakeReport (*MistakesOf)(const Run& run);
    // Reports how busy the equipment was; null if the truck's rules do not measure it.
    Core::Domain::EquipmentWorkloadReport (*EquipmentOf)(const Run& run) = nullptr;
    // Throws an InvalidOperationException if the run breaks a rule that must hold at any moment.
    void (*Check)(const Run& run);

    // Lets a player with this ability and these habits play the run to its end.
    SimulatedRun (*PlayAs)(std::unique_ptr<Run> run, const SharedVisibleAbilityProfile& ability,
        const PlayerStrategy& habits, const ObserveRun& observe);
    // Older kinds of simulated players, which play only this truck.
    std::span<const NamedOption> Players = {};
    // Returns an empty function if the id is unknown. Also accepts ids with a suffix, such as "typical-scheduled-v2".
    PlayRun (*FindPlayer)(const std::string& id) = [](const std::string&) { return PlayRun(); };

    // The balances that developers can try instead of the game's.
    std::span<const NamedOption> Balances;
    // Starts a run with the balance that `choice` names; null if the truck has no balance with this name.
    std::unique_ptr<Run> (*BeginStudy)(const RunChoice& choice);
    // Returns the balance as the text of a file that developers can edit and then play. Empty if this balance cannot be
    // written to a file.
    std::string (*WriteFigures)(const RunChoice& choice);
    // Returns the chosen balance with its shop. Throws if the balance file is for another truck, but not if the
    // balance's name is unknown: only Begin checks the name.
    Study (*OpenStudy)(const RunChoice& choice);

    const std::string& Id() const { return Truck.Id(); }
    const Core::Application::ITruckShopPurchaseCatalog& Shop() const { return *Truck.Content.Catalog; }
    // Whether the run's seed is the number of the player's try at the level, from 1. If not, the seed can be any
    // number.
    bool CountsTries(const RunChoice& choice) const { return HasFixedCustomers && !choice.DecidesItems(); }
    // Starts the chosen run. Throws an ArgumentException if the truck has no game balance with the chosen name.
    std::unique_ptr<Run> Begin(const RunChoice& choice) const;
    // Starts the chosen run and lets the chosen player play it to the end.
    SimulatedRun Play(const RunChoice& choice, const ObserveRun& observe = {}) const;
};

}  // namespace Pelmora::Research
