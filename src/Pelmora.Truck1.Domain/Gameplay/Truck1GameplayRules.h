#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/EquipmentWorkloadProjection.h"
#include "Pelmora.Core.Domain/Gameplay/RunEndCustomerSummary.h"
#include "Pelmora.Core.Domain/Gameplay/RunScorekeeper.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Customer.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

namespace Pelmora::Truck1::Domain {

enum class Truck1ConeMakerState : std::int32_t { Idle, Cooking, Presenting };
enum class Truck1SoftserveState : std::int32_t { Idle, Dispensing, Ready };

struct Truck1ConeMaker {
    Truck1ConeMakerState State = Truck1ConeMakerState::Idle;
    std::int64_t PhaseEndsAtMilliseconds = 0;
};

struct Truck1SoftserveOutlet {
    Truck1SoftserveState State = Truck1SoftserveState::Idle;
    std::int64_t PhaseEndsAtMilliseconds = 0;
};

// The rules of a run in the ice-cream truck: scooping gelato into bowls in the ordered sequence, baking cones and
// filling them with soft serve, serving customers, and tips.
class Truck1GameplayRules final : public Core::Domain::ITruckRules {
public:
    static constexpr std::int32_t ConeStackCapacity = 6;
    static constexpr std::int64_t ConePresentationMilliseconds = 200;
    static constexpr std::int64_t SoftserveMilliseconds = 4000;
    static constexpr std::int32_t MaximumCustomerCapacity = Core::Domain::CustomerArrivalTimeline::SlotCount;

    explicit Truck1GameplayRules(Truck1Loadout loadout);
    Truck1GameplayRules(const Truck1GameplayRules&) = delete;
    Truck1GameplayRules& operator=(const Truck1GameplayRules&) = delete;

    Core::Domain::RunRuleEffects Initialize(Core::Domain::IRunRuleContext& context) override;
    Core::Domain::CommandHandlingResult HandleCommand(
        const Core::Domain::GameplayCommand& command, Core::Domain::IRunRuleContext& context) override;
    Core::Domain::RunRuleEffects HandleScheduledAction(
        const Core::Domain::ScheduledAction& action, Core::Domain::IRunRuleContext& context) override;
    Core::Domain::RunRuleEffects HandleRunEnded(Core::Domain::IRunRuleContext& context) override;
    std::string CaptureOutcomeCanonical() const override;

    const Truck1Loadout& Loadout() const { return loadout; }
    Core::Domain::RunConfiguration Configuration() const override;

    // The bowl that the player fills, the cone makers, and the finished cones.
    const Truck1Recipe& Assembly() const { return assembly; }
    const std::vector<Truck1ConeMaker>& ConeMakers() const { return coneMakers; }
    std::int32_t ConeInventory() const { return coneInventory; }
    std::int32_t ConeOverflowCount() const { return coneOverflowCount; }
    // The outlets of the soft-serve machine, by the id of their flavor, such as "softserve0".
    const std::map<std::string, Truck1SoftserveOutlet, std::less<>>& SoftserveOutlets() const { return outlets; }

    // All customers so far in order of arrival, including those who have left.
    const std::deque<Truck1Customer>& Customers() const { return customers; }

    Core::Domain::RunScore Score() const override {
        return {deliveredIncomeCoins, scorekeeper.Satisfaction(), StarRating()};
    }
    std::int32_t StarRating() const { return scorekeeper.StarRating(); }
    std::int32_t FailureDebtUnits() const { return scorekeeper.Mistakes().DebtUnits(); }
    const Core::Domain::TipJar& Tips() const { return scorekeeper.Tips(); }

    const std::optional<Core::Domain::RunSettlement>& Settlement() const override { return settlement; }
    const Core::Domain::RunEndCustomerSummary& RunEndSummary() const { return runEndSummary; }
    Core::Domain::RunMistakeReport CaptureMistakeReport(const Core::Domain::RunEventList& events) const {
        return scorekeeper.Mistakes().Report(events, coneOverflowCount);
    }
    Core::Domain::EquipmentWorkloadReport CaptureEquipmentWorkloadReport(
        const Core::Domain::RunEventList& events, std::int64_t observedUntilMilliseconds) const;

private:
    using Effects = Core::Domain::RunRuleEffects;
    using Handling = Core::Domain::CommandHandlingResult;

    // The player's commands. The parameter is the id of the target.
    Handling PlaceBowl(const std::string& bowlId);
    Handling AddScoop(const std::string& flavorId);
    Handling AddSide(const std::string& sideId);
    Handling AddAddon(const std::string& addonId);
    Handling SubmitMainDish(const std::string&);
    Handling DiscardMainDish(const std::string&);
    Handling StartConeMaker(const std::string& makerId);
    Handling StartSoftserve(const std::string& flavorId);
    Handling SubmitSoftserve(const std::string& flavorId);
    Handling DiscardSoftserve(const std::string& flavorId);
    Handling CollectTipJar(const std::string&);

    // Scheduled actions. The parameter is the id of the customer or the piece of equipment.
    void Arrive(const std::string&, Effects& effects);
    void BeginWaiting(const std::string& customerId, Effects& effects);
    void TimeOut(const std::string& customerId, Effects& effects);
    void Release(const std::string& customerId, Effects& effects);
    void PresentCone(const std::string& makerId, Effects& effects);
    void StoreCone(const std::string& makerId, Effects& effects);
    void FinishSoftserve(const std::string& flavorId, Effects& effects);
    void RemindOfTips(const std::string&, Effects& effects);

    std::int64_t Now() const { return context->Now().Milliseconds; }
    Truck1ConeMaker* FindConeMaker(std::string_view makerId);
    Truck1Customer& RequireCustomer(std::string_view customerId);
    // Returns the first waiting customer for whom `wants` is true, or null.
    template <class Wants>
    Truck1Customer* FindWaiting(Wants&& wants);

    Handling Deliver(Truck1Customer& customer, std::int32_t coins, Core::Domain::RunEventDraft event);
    Handling LoseProduct(Core::Domain::RunMistakeKind kind, const char* event, std::string subjectId);
    // Makes the customer show joy or anger. After 2 seconds, the customer's position in the queue is free.
    void React(Truck1Customer& customer, Truck1CustomerState state, Effects& effects);
    void CompactQueue();

    const Truck1Loadout loadout;
    Core::Domain::IRunRuleContext* context = nullptr;  // set by Initialize

    Truck1Recipe assembly;
    std::vector<Truck1ConeMaker> coneMakers;
    std::int32_t coneInventory = 0, coneOverflowCount = 0;
    std::map<std::string, Truck1SoftserveOutlet, std::less<>> outlets;

    std::deque<Truck1Customer> customers;
    std::optional<Core::Domain::ConservedTripletArrivalSequence> arrivalWaves;

    Core::Domain::RunScorekeeper scorekeeper;
    std::int32_t deliveredIncomeCoins = 0, completedOrderCount = 0, timedOutOrderCount = 0;
    Core::Domain::RunEndCustomerSummary runEndSummary;
    std::optional<Core::Domain::RunSettlement> settlement;
};

using Truck1Run = Core::Domain::TruckRunOf<Truck1GameplayRules>;

}  // namespace Pelmora::Truck1::Domain
