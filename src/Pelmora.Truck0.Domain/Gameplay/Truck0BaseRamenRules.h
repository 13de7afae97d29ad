/*
 * Holds the whole state of one ramen run and the operations on it: equipment, plate, customers,
 * score, tips and settlement. Callers drive it through Initialize, HandleCommand,
 * HandleScheduledAction and HandleRunEnded, which change the state and return the events and
 * further actions that follow from it. Initialize comes first, because the clock is read through
 * the context it receives. Satisfaction and stars are not stored but derived from the gross score
 * and the debt in mistakeLedger. The public accessors only read, so a view or a report can use
 * them without affecting the run.
 */
#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/EquipmentWorkloadProjection.h"
#include "Pelmora.Core.Domain/Gameplay/RunEndCustomerSummary.h"
#include "Pelmora.Core.Domain/Gameplay/TipJar.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenCustomer.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Equipment.h"

namespace Pelmora::Truck0::Domain {

// The rules of a run in the ramen truck: cooking noodles, assembling bowls, pouring tea, serving customers, tips, and
// the settlement at the end.
class Truck0BaseRamenRules final : public Core::Domain::ITruckRules {
public:
    // The size of the station array, which includes locked stations. The fixture says how many are
    // unlocked.
    static constexpr std::int32_t NoodleStationCount = BaseRamenRunFixture::MaximumNoodleStationCount;
    static constexpr std::int32_t TeaCupCount = BaseRamenTeaFixture::MaximumCupCount;

    explicit Truck0BaseRamenRules(BaseRamenRunFixture fixture);
    // Deleting the copy operations also means that no move operations are generated, so an object
    // stays at the address where it was built.
    Truck0BaseRamenRules(const Truck0BaseRamenRules&) = delete;
    Truck0BaseRamenRules& operator=(const Truck0BaseRamenRules&) = delete;

    // Stores the address of the context for later calls, so the context must outlive them.
    Core::Domain::RunRuleEffects Initialize(Core::Domain::IRunRuleContext& context) override;
    // The result is either a rejection with its reason or the effects of an accepted command.
    Core::Domain::CommandHandlingResult HandleCommand(
        const Core::Domain::GameplayCommand& command, Core::Domain::IRunRuleContext& context) override;
    Core::Domain::RunRuleEffects HandleScheduledAction(
        const Core::Domain::ScheduledAction& action, Core::Domain::IRunRuleContext& context) override;
    // Settles a run that has recipes and tips. Further calls have no effect once there is a
    // settlement.
    Core::Domain::RunRuleEffects HandleRunEnded(Core::Domain::IRunRuleContext& context) override;
    // The outcome as text in a fixed order, used to compare replays.
    std::string CaptureOutcomeCanonical() const override;

    const BaseRamenRunFixture& Fixture() const { return fixture; }
    // Names the fixture by its id and its fingerprint.
    Core::Domain::RunConfiguration Configuration() const override {
        return {fixture.FixtureId(), fixture.Fingerprint()};
    }

    // The equipment, and the ramen that the player assembles.
    const std::array<NoodleStationState, NoodleStationCount>& NoodleStations() const { return noodleStations; }
    // While a batch runs, cups that wait for their turn still show as Empty; only the one being
    // poured shows as Pouring.
    const std::array<TeaCupState, TeaCupCount>& TeaCups() const { return teaCups; }
    // True from an accepted StartTeaBatch until the last cup of the batch is full.
    bool IsTeaBatchRunning() const { return !teaBatch.empty(); }
    const AssemblyPlateState& Plate() const { return plate; }
    // Whether a customer waits for exactly the ramen on the plate.
    bool CanServePlate() const;

    // All customers so far in order of arrival, including those who have left.
    const std::deque<BaseRamenCustomer>& Customers() const { return customers; }
    std::int32_t ActiveCustomerCount() const;
    bool HasBlockedArrival() const { return blockedArrival; }

    // The results of the run so far.
    Core::Domain::RunScore Score() const override { return {DeliveredIncomeCoins(), Satisfaction(), StarRating()}; }
    std::int32_t DeliveredIncomeCoins() const { return deliveredIncomeCoins; }
    // The ledger keeps the debt, so it grows by recording mistakes and not by changing the gross
    // score.
    std::int32_t FailureDebtUnits() const { return mistakeLedger.DebtUnits(); }
    std::int32_t Satisfaction() const;  // 0 to 100
    std::int32_t StarRating() const { return Core::Domain::SharedRunScoringPolicy::StarRating(Satisfaction()); }
    // Follows from the current stars, so it can change until the run is settled.
    std::int32_t StarRewardCoins() const { return Core::Domain::SharedRunScoringPolicy::StarRewardCoins(StarRating()); }
    // Whether the player has made no mistake that costs satisfaction.
    bool IsMistakeFree() const;
    // In modes other than LegacyPenalized this count alone decides IsMistakeFree.
    std::int32_t TimedOutOrderCount() const { return timedOutOrderCount; }
    // Includes both complete ramen that nobody wanted and plates that the player threw away with
    // something on them.
    std::int32_t DiscardedRamenCount() const { return discardedRamenCount; }
    // Counts submitted cups for which there was no demand.
    std::int32_t DiscardedTeaCount() const { return discardedTeaCount; }
    std::int32_t PendingTipEventCount() const { return tipJar.PendingCount(); }
    std::int32_t CollectedTipCoins() const { return tipJar.CollectedCoins(); }

    // The coins earned in the whole run; none before its end, and none in runs without recipes and prices.
    const std::optional<Core::Domain::RunSettlement>& Settlement() const override { return settlement; }
    // Filled in together with the settlement, so read it only after the run has been settled.
    const Core::Domain::RunEndCustomerSummary& RunEndSummary() const { return runEndSummary; }
    // Customers left unserved at the end; 0 as long as the run has not reached its full duration.
    std::int32_t RunEndUnresolvedCount() const;

    Core::Domain::RunMistakeReport CaptureMistakeReport(const Core::Domain::RunEventList& events) const;
    Core::Domain::EquipmentWorkloadReport CaptureEquipmentWorkloadReport(
        const Core::Domain::RunEventList& events, std::int64_t observedUntilMilliseconds) const;

private:
    using Effects = Core::Domain::RunRuleEffects;
    using CommandResult = Core::Domain::CommandHandlingResult;

    // The result of a search for a demand. It points to the customer and the demand themselves, so
    // that delivering can change them; test it before use.
    struct DemandMatch {
        BaseRamenCustomer* Customer = nullptr;  // null if no customer wants the dish
        BaseRamenDemand* Demand = nullptr;
        explicit operator bool() const { return Customer != nullptr; }
    };

    // The player's commands. The parameter is the id of the target.
    CommandResult StartNoodles(const std::string& stationId);
    CommandResult PlaceBowl(const std::string& bowlId);
    CommandResult AddBroth(const std::string& target);
    CommandResult TakeNoodles(const std::string& stationId);
    CommandResult SubmitPlate(const std::string& target);
    CommandResult DiscardPlate(const std::string& target);
    CommandResult StartTeaBatch(const std::string& target);
    CommandResult SubmitTea(const std::string& cupId);
    CommandResult AddSide(const std::string& sideId);
    CommandResult AddAddon(const std::string& addonId);
    CommandResult CollectTipJar(const std::string& target);

    // Scheduled actions. The parameter is the id of the station, cup or customer.
    Effects CompleteNoodles(const std::string& stationId);
    Effects CompleteTeaCup(const std::string& cupId);
    Effects RestoreTeaCup(const std::string& cupId);
    Effects RemindFullTipJar(const std::string&);
    Effects HandleArrivalIntent(const std::string&);
    Effects ActivateCustomer(const std::string& customerId);
    Effects TimeOutCustomer(const std::string& customerId);
    Effects StartWalkingOut(const std::string& customerId);
    Effects ReleaseCustomer(const std::string& customerId);
    Effects RefreshWalkingTargets(const std::string&);

    // Reads through runContext, so it must not be called before Initialize.
    std::int64_t Now() const { return runContext->Now().Milliseconds; }
    // Requires a batch with at least one cup left.
    void PourNextTeaCup(Effects& effects);
    // Not limited to zero: more debt than score gives a negative number.
    std::int32_t RawScoreUnits() const { return grossScoreUnits - FailureDebtUnits(); }
    // Changes nothing; it describes the satisfaction as it is when called.
    Core::Domain::RunEventDraft SatisfactionChanged(std::string subjectId) const;

    Effects SpawnFixtureCustomers();
    BaseRamenCustomer& AddCustomer(BaseRamenCustomerFixture customer, std::int32_t position);
    void SpawnCustomer(std::int32_t position, Effects& effects);
    std::vector<BaseRamenDemandFixture> ComposeOrder();
    Truck0RamenRecipeFixture CreateDynamicRecipe();
    void ScheduleNextArrival(Effects& effects);
    BaseRamenCustomer& RequireCustomer(std::string_view customerId);
    // Pass the canonical recipe for ramen and no key for tea, which is matched by its item alone.
    DemandMatch FindFirstMatchingDemand(std::string_view itemId, std::optional<std::string_view> recipeKey);
    void DeliverDemand(const DemandMatch& match, Effects& effects);
    void CompleteOrder(BaseRamenCustomer& customer, Effects& effects);
    void ScheduleDeparture(BaseRamenCustomer& customer, Effects& effects);

    std::int32_t NextTailPosition() const;
    void ReflowCustomerPositions(Effects& effects);
    void RetargetWalkingCustomers(Effects& effects);
    void ScheduleBlockedArrivalRefill(Effects& effects);

    // Adds nothing if the customer has waited too long, and reports the tip as lost if the jar is
    // full.
    void AddTipForCompletedOrder(const BaseRamenCustomer& customer, Effects& effects);

    // Must stay declared before mistakeLedger, whose initializer reads it. Members are initialized
    // in the order of declaration.
    const BaseRamenRunFixture fixture;
    Core::Domain::IRunRuleContext* runContext = nullptr;  // set by Initialize

    // Has no initial value here; the constructor locks all stations and then opens the unlocked
    // ones.
    std::array<NoodleStationState, NoodleStationCount> noodleStations;
    std::array<TeaCupState, TeaCupCount> teaCups;
    std::vector<std::int32_t> teaBatch;  // indices of the cups still to fill; the first is being poured
    // There is one plate, so a ramen must be submitted or discarded before the next bowl can be
    // placed.
    AssemblyPlateState plate;

    // Adding at the end of a deque keeps references to its elements valid, which a vector would
    // not guarantee. Customers who leave stay in it, because the outcome is computed from all of
    // them.
    std::deque<BaseRamenCustomer> customers;
    // Has a value only if the fixture uses dynamic arrival.
    std::optional<BaseRamenArrivalIntervalSequence> arrivalIntervals;
    bool blockedArrival = false;

    Core::Domain::RunMistakeLedger mistakeLedger;
    Core::Domain::TipJar tipJar;
    std::int32_t deliveredIncomeCoins = 0;
    // Earned units before any debt. Keep the two apart, because events and the outcome text report
    // both.
    std::int32_t grossScoreUnits = 0;
    std::int32_t timedOutOrderCount = 0;
    std::int32_t discardedRamenCount = 0;
    std::int32_t discardedTeaCount = 0;

    Core::Domain::RunEndCustomerSummary runEndSummary;
    // Its presence also tells HandleRunEnded that the run has been settled already.
    std::optional<Core::Domain::RunSettlement> settlement;
};

using Truck0BaseRamenRun = Core::Domain::TruckRunOf<Truck0BaseRamenRules>;

}  // namespace Pelmora::Truck0::Domain
