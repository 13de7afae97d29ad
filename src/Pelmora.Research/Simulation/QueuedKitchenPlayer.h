#pragma once

#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"
#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

namespace Pelmora::Research {

// Somebody with one pair of hands in the kitchen of a truck whose customers queue for a dish and perhaps something beside
// it. A truck adds what there is to do with its equipment.
class QueuedKitchenPlayer : public SimulatedPlayer {
protected:
    using Customer = Core::Domain::QueuedCustomer;
    using Work = std::vector<SimulationWork>;

    QueuedKitchenPlayer(std::unique_ptr<Core::Domain::TruckRun> run, const SharedVisibleAbilityProfile& ability,
        const PlayerStrategy& habits, const char* collectTips, const char* submit);

    // Whether the dish can be put together now. Whoever waits behind is served first where it cannot.
    virtual bool IsPossible(const Customer&) const { return true; }
    virtual bool WantSameDish(const Customer& a, const Customer& b) const = 0;
    // For all who wait for a dish, and the first who waits for something beside it.
    virtual void AddPreparations(
        Work& work, const std::vector<const Customer*>& hungry, const Customer* thirsty) const = 0;
    // Towards a dish like that of this customer; none while something is lacking.
    virtual std::optional<HumanAction> NextStep(const Customer& wanted) const = 0;

private:
    std::vector<HumanAction> Plan(std::int64_t now) override;
    HumanSlips SlipsFor(const HumanAction& planned) const override;
    // Whose dish they make for the first of these customers: orders may be confused.
    const Customer& ReadOrder(const std::vector<const Customer*>& customers, std::int64_t now);

    const Core::Domain::QueuedKitchenRules& rules;
    const HumanAction collectTips, submit;
};

}  // namespace Pelmora::Research
