#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/RunMistakeLedger.h"
#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

namespace Pelmora::Research {

// What a player does: a kind of command and its target.
using Press = std::function<void(const std::string& kind, const std::string& target)>;
// Plays a run that has just begun to its end.
using PlayRun = std::function<SimulatedRun(std::unique_ptr<Core::Domain::TruckRun> run, const ObserveRun& observe)>;

struct PlayerInfo {
    std::string_view Id, About;
};

// A truck for research: the game's own, and what it takes to play it without a screen. With this and its line in
// Trucks.cpp a truck has players, careers, recorded runs and random play.
struct TruckResearch {
    using Run = Core::Domain::TruckRun;

    const Presentation::TruckDescription& Truck;
    std::string_view Name;

    // What somebody who plays well does at this moment, in one go.
    void (*PlayWell)(const Run& run, const Press& press);
    // What there is to press, for somebody who does not look.
    std::span<const char* const> CommandKinds, Targets;

    // What a customer ordered.
    std::string (*OrderOf)(const Run& run, std::string_view customerId);
    Core::Domain::RunMistakeReport (*MistakesOf)(const Run& run);
    // Whether all is as it must be in every run, at any moment and after the end. What is not fails with an
    // InvalidOperationException.
    void (*Check)(const Run& run);

    // Somebody with such eyes, hands and habits plays; null where nobody can yet.
    SimulatedRun (*PlayAs)(std::unique_ptr<Run> run, const SharedVisibleAbilityProfile& ability,
        const PlayerStrategy& habits, const ObserveRun& observe) = nullptr;
    // Those who play only this truck. They may also have ids that are not listed; a stranger is none.
    std::span<const PlayerInfo> Players = {};
    PlayRun (*FindPlayer)(const std::string& id) = [](const std::string&) { return PlayRun(); };

    // A run with another balance than the game's; none where the truck does not know it.
    std::unique_ptr<Run> (*CreateStudy)(
        const RunChoice& choice) = [](const RunChoice&) { return std::unique_ptr<Run>(); };
    // All figures of the balance, to be kept and played by later; none where it has none.
    std::string (*WriteFigures)(const RunChoice& choice) = [](const RunChoice&) { return std::string(); };

    const std::string& Id() const { return Truck.Id(); }
    const Core::Application::ITruckShopPurchaseCatalog& Shop() const { return *Truck.Content.Catalog; }
    // The run of this choice, at its beginning.
    std::unique_ptr<Run> Begin(const RunChoice& choice) const;
};

}  // namespace Pelmora::Research
