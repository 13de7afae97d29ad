#pragma once

#include "Pelmora.Research/Simulation/SimulatedPlayer.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

namespace Pelmora::Research {

// What there is to do in the kitchen of the ramen truck, for a player with this profile.
class RamenPlan {
public:
    using Rules = Truck0::Domain::Truck0BaseRamenRules;

    // The player watches so many noodle stations.
    RamenPlan(const Rules& rules, const Truck0SimulationAgentProfile& profile, std::int32_t stationCount);

    // All that makes sense at the moment, the best first, by somebody who sees everything at once.
    std::vector<HumanAction> ListLegalActions() const;

protected:
    using Recipe = Truck0::Domain::Truck0RamenRecipeFixture;
    using Customer = Truck0::Domain::BaseRamenCustomer;

    bool IsExpected(const Customer& customer) const;
    bool CanPlateBecome(const Recipe& recipe) const;
    // Towards this recipe; none while no noodles are ready.
    std::optional<HumanAction> NextStep(const Recipe& recipe) const;
    bool CanStartTea() const;
    std::size_t BusyStationCount() const;
    // On any free station, unless as many are in use as there are orders or as the player can watch.
    std::vector<HumanAction> StartNoodlesFor(std::size_t orderCount) const;

    const Rules& rules;
    const Truck0SimulationAgentProfile profile;
    const std::size_t concurrency;
};

// Plays one run of the ramen truck as their profile says.
class Truck0SimulationAgent final : public SimulatedPlayer, RamenPlan {
public:
    Truck0SimulationAgent(std::unique_ptr<Core::Domain::TruckRun> run, const Truck0SimulationAgentProfile& profile);

private:
    std::vector<HumanAction> Plan(std::int64_t now) override;
    const HumanAction& Choose(const std::vector<HumanAction>& candidates) override;
    HumanSlips SlipsFor(const HumanAction& planned) const override;

    // The one thing that somebody does who looks at one order after the other.
    std::optional<HumanAction> SelectScheduledAction(std::int64_t now);
    void AddPreproduction(std::vector<SimulationWork>& work, bool isPlateFree) const;
    // What the player believes the first of these customers wants.
    Recipe ReadOrder(const std::vector<const Customer*>& ramenCustomers, std::int64_t now);
    std::vector<Recipe> ListMisreadings(const Recipe& recipe) const;

    const std::unique_ptr<Core::Domain::IRandomSource> choice;
};

}  // namespace Pelmora::Research
