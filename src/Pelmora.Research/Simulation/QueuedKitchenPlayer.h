#pragma once

#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/QueuedKitchenRules.h"
#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

namespace Pelmora::Research {

// The simulated player of a truck with QueuedKitchenRules, where customers want a dish and perhaps a side. Each truck
// adds the work at its own equipment.
class QueuedKitchenPlayer : public SimulatedPlayer {
protected:
    using Customer = Core::Domain::QueuedCustomer;
    using Work = std::vector<SimulationWork>;

    QueuedKitchenPlayer(std::unique_ptr<Core::Domain::TruckRun> run, const SharedVisibleAbilityProfile& ability,
        const PlayerStrategy& habits, const char* collectTips, const char* submit);

    // Whether this customer's dish can be made now. If not, the player serves later customers first.
    virtual bool IsPossible(const Customer&) const { return true; }
    virtual bool WantSameDish(const Customer& a, const Customer& b) const = 0;
    // Adds what the simulated player can prepare at the equipment. `dishCustomers` are all customers who wait for a
    // dish, `sideCustomer` is the first customer who waits for a side dish (null if there is none).
    virtual void AddPreparations(
        Work& work, const std::vector<const Customer*>& dishCustomers, const Customer* sideCustomer) const = 0;
    // Returns the next step towards this customer's dish; none while an ingredient is not ready.
    virtual std::optional<HumanAction> NextStep(const Customer& wanted) const = 0;

private:
    std::vector<HumanAction> Plan(std::int64_t now) override;
    HumanSlips SlipsFor(const HumanAction& planned) const override;
    // Returns the customer whose dish the player makes next: the first of `customers`, or another one if the player
    // mixes up two orders.
    const Customer& ReadOrder(const std::vector<const Customer*>& customers, std::int64_t now);

    const Core::Domain::QueuedKitchenRules& rules;
    const HumanAction collectTips, submit;
};

}  // namespace Pelmora::Research
