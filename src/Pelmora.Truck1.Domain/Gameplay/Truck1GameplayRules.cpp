/*
 * Runs the truck as a state machine driven by commands and timed actions, each looked up by its
 * kind in a table of methods. The methods change the state and return events and new actions,
 * whose kinds lead back into HandleScheduledAction. Cones go from a maker into a shared stock and
 * from there to an outlet, while bowls are built in a single assembly. Bowls and soft serves leave
 * through Deliver or LoseProduct. Initialize must come first, since it stores the context that
 * gives the time, and HandleRunEnded turns the results into a settlement.
 */
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/ArrivalCapacityPolicy.h"
#include "Pelmora.Core.Domain/Gameplay/CustomerPatiencePolicy.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1EquipmentWorkloadProjection.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1OrderGenerator.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck1::Domain {

using namespace Core::Domain;
using Platform::CheckedAdd;
using enum Truck1CustomerState;
namespace Reasons = Truck1RejectionReasons;

namespace {

// Part of the configuration hash and of the canonical outcome: a new value changes both, even for
// the same loadout.
constexpr std::string_view RulesVersion = "truck1-ice-cream.v10";
constexpr auto DeviceCompletion = ScheduledActionPriorities::DeviceCompletion;
constexpr auto Arrival = ScheduledActionPriorities::Arrival;

}  // namespace

// Members are initialized in the order of their declaration, and the loadout is declared first.
// The others must read the member, not the parameter, because the parameter has been moved from by
// then.
Truck1GameplayRules::Truck1GameplayRules(Truck1Loadout truck)
    : loadout(std::move(truck)), coneMakers(static_cast<std::size_t>(loadout.ConeMakerCount)),
      arrivalWaves(loadout.ArrivalWaves()),
      scorekeeper(loadout.ProductLossDebtMode, loadout.TimeoutScoreDebtUnits, "truck1.tip.reminder") {
    // Each unlocked flavor gets an idle outlet. No outlets are added later, so a flavor that is
    // missing from this map counts as locked.
    for (const auto& [flavorId, tier] : loadout.Softserves) outlets.try_emplace(flavorId);
}

// The hash covers the version of the rules and the whole canonical loadout, so a difference in
// either one gives a different configuration.
RunConfiguration Truck1GameplayRules::Configuration() const {
    return {"truck1-runtime-v1", Platform::Sha256Hex(std::string(RulesVersion) + "\n" + loadout.Canonical())};
}

// Starts the chain of arrivals: only the first is scheduled here, and Arrive schedules its own
// successor. The context is kept as a plain pointer, so it must outlive the calls that follow.
RunRuleEffects Truck1GameplayRules::Initialize(IRunRuleContext& runContext) {
    context = &runContext;
    Effects effects;
    effects.Emit("truck1.initialized", "truck1", EventData("rules", RulesVersion, "loadout", loadout.Canonical()));
    effects.Schedule(CustomerArrivalTimeline::FirstArrivalAtMilliseconds, Arrival, "truck1.customer.arrival", "truck1");
    return effects;
}

CommandHandlingResult Truck1GameplayRules::HandleCommand(const GameplayCommand& command, IRunRuleContext&) {
    using Rules = Truck1GameplayRules;
    namespace Kinds = Truck1CommandKinds;
    // All handlers share one signature so that they fit into one table. Those that have no use for
    // the target id, such as SubmitMainDish, leave the parameter unnamed.
    static constexpr std::pair<std::string_view, Handling (Rules::*)(const std::string&)> handlers[] = {
        {Kinds::PlaceBowl, &Rules::PlaceBowl},
        {Kinds::AddScoop, &Rules::AddScoop},
        {Kinds::AddSide, &Rules::AddSide},
        {Kinds::AddAddon, &Rules::AddAddon},
        {Kinds::SubmitMainDish, &Rules::SubmitMainDish},
        {Kinds::DiscardMainDish, &Rules::DiscardMainDish},
        {Kinds::StartConeMaker, &Rules::StartConeMaker},
        {Kinds::StartSoftserve, &Rules::StartSoftserve},
        {Kinds::SubmitSoftserve, &Rules::SubmitSoftserve},
        {Kinds::DiscardSoftserve, &Rules::DiscardSoftserve},
        {Kinds::CollectTipJar, &Rules::CollectTipJar},
    };
    for (const auto& [kind, handler] : handlers)
        if (command.Kind == kind) return (this->*handler)(command.TargetId);
    // An unknown command is an ordinary refusal, unlike an unknown scheduled action, which throws.
    return Handling::Rejected(Reasons::UnsupportedCommand);
}

RunRuleEffects Truck1GameplayRules::HandleScheduledAction(const ScheduledAction& action, IRunRuleContext&) {
    using Rules = Truck1GameplayRules;
    // Each kind that these rules schedule needs a row here, or the run throws when the action
    // falls due. The tip reminder is the kind that the constructor gives to the scorekeeper.
    static constexpr std::pair<std::string_view, void (Rules::*)(const std::string&, Effects&)> steps[] = {
        {"truck1.customer.arrival", &Rules::Arrive},
        {"truck1.customer.waiting", &Rules::BeginWaiting},
        {"truck1.customer.timeout", &Rules::TimeOut},
        {"truck1.customer.release", &Rules::Release},
        {"truck1.cone.cooked", &Rules::PresentCone},
        {"truck1.cone.store", &Rules::StoreCone},
        {"truck1.softserve.ready", &Rules::FinishSoftserve},
        {"truck1.tip.reminder", &Rules::RemindOfTips},
    };
    for (const auto& [kind, step] : steps) {
        if (action.Kind != kind) continue;
        Effects effects;
        (this->*step)(action.SubjectId, effects);
        return effects;
    }
    throw Platform::InvalidOperationException("Unknown Truck 1 scheduled action: " + action.Kind);
}

// Bowls

CommandHandlingResult Truck1GameplayRules::PlaceBowl(const std::string& bowlId) {
    if (!loadout.Bowls.contains(bowlId)) return Handling::Rejected(Reasons::Locked);
    // A bowl in progress is never replaced: it has to be submitted or discarded first.
    if (assembly.HasBowl()) return Handling::Rejected(Reasons::Occupied);
    assembly.BowlId = bowlId;
    return Handling::Accepted({"truck1.bowl.placed", bowlId});
}

// Scoops are kept in the order they were added. The position in the event is read after the
// insertion, so it counts from 1.
CommandHandlingResult Truck1GameplayRules::AddScoop(const std::string& flavorId) {
    if (!loadout.Mains.contains(flavorId)) return Handling::Rejected(Reasons::Locked);
    if (!assembly.HasBowl()) return Handling::Rejected(Reasons::Empty);
    if (assembly.HasAllScoops()) return Handling::Rejected(Reasons::InvalidSequence);
    assembly.Scoops.push_back(flavorId);
    return Handling::Accepted({"truck1.scoop.added", flavorId, EventData("position", assembly.Scoops.size())});
}

CommandHandlingResult Truck1GameplayRules::AddSide(const std::string& sideId) {
    if (!loadout.Sides.contains(sideId)) return Handling::Rejected(Reasons::Locked);
    // A side goes on only after the last scoop, and a bowl takes just one.
    if (!assembly.HasAllScoops() || !assembly.SideId.empty()) return Handling::Rejected(Reasons::InvalidSequence);
    assembly.SideId = sideId;
    return Handling::Accepted({"truck1.side.added", sideId});
}

CommandHandlingResult Truck1GameplayRules::AddAddon(const std::string& addonId) {
    if (!loadout.Addons.contains(addonId)) return Handling::Rejected(Reasons::Locked);
    // Addons also wait for the last scoop, but they don't depend on the side. The same addon can't
    // be added twice.
    if (!assembly.HasAllScoops() || assembly.Addons.contains(addonId))
        return Handling::Rejected(Reasons::InvalidSequence);
    assembly.Addons.insert(addonId);
    return Handling::Accepted({"truck1.addon.added", addonId});
}

// Only the scoops are required here. Whether the side and the addons are right is decided by
// comparing the dish with the orders.
CommandHandlingResult Truck1GameplayRules::SubmitMainDish(const std::string&) {
    if (!assembly.HasAllScoops()) return Handling::Rejected(Reasons::Incomplete);
    // Empties the assembly before the search, so the bowl is gone and the next one can be started
    // even if no customer wants this dish.
    const auto dish = std::exchange(assembly, {});
    auto* customer = FindWaiting([&](const auto& it) { return !it.MainDishDelivered && it.Order.MainDish == dish; });
    if (!customer)
        return LoseProduct(RunMistakeKind::UnmatchedDelivery, "truck1.maindish.unmatched", Truck1TargetIds::Assembly);
    customer->MainDishDelivered = true;
    return Deliver(*customer, loadout.RecipeRevenue(dish),
        {"truck1.maindish.delivered", customer->CustomerId(), dish.CanonicalKey()});
}

// Discarding with no bowl placed is accepted and marked as empty in its event. It records no
// mistake, because nothing was lost.
CommandHandlingResult Truck1GameplayRules::DiscardMainDish(const std::string&) {
    constexpr const char* Event = "truck1.maindish.discarded";
    const auto discarded = std::exchange(assembly, {});
    if (discarded.HasBowl()) return LoseProduct(RunMistakeKind::PlayerTrash, Event, Truck1TargetIds::Assembly);
    return Handling::Accepted({Event, Truck1TargetIds::Assembly, EventData("empty", true)});
}

// Cones

// Returns null for an unknown id. Accepts leading zeros: "maker-01" is the same cone maker as "maker-1".
Truck1ConeMaker* Truck1GameplayRules::FindConeMaker(std::string_view makerId) {
    if (!makerId.starts_with(Truck1TargetIds::MakerPrefix)) return nullptr;
    // The view's size leaves out the terminating null of the prefix array, so exactly the six
    // characters of "maker-" are removed.
    makerId.remove_prefix(std::string_view(Truck1TargetIds::MakerPrefix).size());
    const auto index = Platform::ParseInteger<std::uint64_t>(makerId);
    // Indexes count from 0: with 2 cone makers, "maker-1" is the last valid id and "maker-2" gives
    // null.
    return index && *index < coneMakers.size() ? &coneMakers[*index] : nullptr;
}

// Starts the first of two timed phases. "truck1.cone.cooked" leads to PresentCone, which schedules
// "truck1.cone.store" for StoreCone, and only then is the maker idle again. A cone that is done
// cooking at 5,000 ms is thus stored at 5,200 ms.
CommandHandlingResult Truck1GameplayRules::StartConeMaker(const std::string& makerId) {
    auto* maker = FindConeMaker(makerId);
    if (!maker) return Handling::Rejected(Reasons::Locked);
    if (maker->State != Truck1ConeMakerState::Idle) return Handling::Rejected(Reasons::Occupied);
    const auto duration = loadout.ConeCookingMilliseconds();
    *maker = {Truck1ConeMakerState::Cooking, Now() + duration};
    // makerId can have leading zeros; the events must not.
    const auto plainId =
        IndexedId::Make(Truck1TargetIds::MakerPrefix, static_cast<std::int32_t>(maker - coneMakers.data()));
    Effects effects;
    effects.Emit("truck1.cone.started", plainId, EventData("duration-ms", duration));
    effects.Schedule(maker->PhaseEndsAtMilliseconds, DeviceCompletion, "truck1.cone.cooked", plainId);
    return Handling::Accepted(std::move(effects));
}

// The id comes from the action that StartConeMaker scheduled, so it names an existing maker and
// has no leading zeros.
void Truck1GameplayRules::PresentCone(const std::string& makerId, Effects& effects) {
    auto& maker = *FindConeMaker(makerId);
    maker = {Truck1ConeMakerState::Presenting, Now() + ConePresentationMilliseconds};
    effects.Emit("truck1.cone.presenting", makerId);
    effects.Schedule(maker.PhaseEndsAtMilliseconds, DeviceCompletion, "truck1.cone.store", makerId);
}

// The maker becomes idle whether or not there is room for the cone. With 5 cones in stock the new
// one makes 6; with 6 it is lost and counted as overflow, which CaptureMistakeReport passes on
// separately from the recorded mistakes.
void Truck1GameplayRules::StoreCone(const std::string& makerId, Effects& effects) {
    *FindConeMaker(makerId) = {};
    if (coneInventory < ConeStackCapacity) {
        ++coneInventory;
        effects.Emit("truck1.cone.stored", makerId, EventData("cones", coneInventory));
    } else {
        ++coneOverflowCount;
        effects.Emit("truck1.cone.overflow", makerId, EventData("mistake", false));
    }
}

// The order of the checks decides which reason is reported: a locked or busy outlet is refused
// before the cones are looked at. Only a refusal for lack of a cone counts as a stockout in the
// workload report.
CommandHandlingResult Truck1GameplayRules::StartSoftserve(const std::string& flavorId) {
    const auto outlet = outlets.find(flavorId);
    if (outlet == outlets.end()) return Handling::Rejected(Reasons::Locked);
    if (outlet->second.State != Truck1SoftserveState::Idle) return Handling::Rejected(Reasons::Occupied);
    if (coneInventory == 0) return Handling::Rejected(Reasons::NoCone);
    // The cone is used up at the start, so discarding the soft serve later doesn't bring it back.
    --coneInventory;
    outlet->second = {Truck1SoftserveState::Dispensing, Now() + SoftserveMilliseconds};
    Effects effects;
    effects.Emit("truck1.softserve.started", flavorId, EventData("cones", coneInventory));
    effects.Schedule(outlet->second.PhaseEndsAtMilliseconds, DeviceCompletion, "truck1.softserve.ready", flavorId);
    return Handling::Accepted(std::move(effects));
}

// No further action is scheduled, so a finished soft serve stays in its outlet, and blocks it,
// until the player submits or discards it.
void Truck1GameplayRules::FinishSoftserve(const std::string& flavorId, Effects& effects) {
    outlets.at(flavorId) = {Truck1SoftserveState::Ready};
    effects.Emit("truck1.softserve.ready", flavorId);
}

CommandHandlingResult Truck1GameplayRules::SubmitSoftserve(const std::string& flavorId) {
    const auto outlet = outlets.find(flavorId);
    if (outlet == outlets.end()) return Handling::Rejected(Reasons::Locked);
    if (outlet->second.State != Truck1SoftserveState::Ready) return Handling::Rejected(Reasons::NotReady);
    // The outlet is freed before a customer is sought, so the soft serve is used up even if nobody
    // ordered it.
    outlet->second = {};
    auto* customer =
        FindWaiting([&](const auto& it) { return !it.SoftserveDelivered && it.Order.SoftserveId == flavorId; });
    // Here the subject of the event is the flavor, while the delivery below has the customer as
    // subject and the flavor as data. Truck1EquipmentWorkloadProjection relies on this difference.
    if (!customer) return LoseProduct(RunMistakeKind::UnmatchedDelivery, "truck1.softserve.unmatched", flavorId);
    customer->SoftserveDelivered = true;
    return Deliver(
        *customer, loadout.SoftserveRevenue(), {"truck1.softserve.delivered", customer->CustomerId(), flavorId});
}

CommandHandlingResult Truck1GameplayRules::DiscardSoftserve(const std::string& flavorId) {
    const auto outlet = outlets.find(flavorId);
    if (outlet == outlets.end()) return Handling::Rejected(Reasons::Locked);
    if (outlet->second.State != Truck1SoftserveState::Ready) return Handling::Rejected(Reasons::NotReady);
    outlet->second = {};
    return LoseProduct(RunMistakeKind::PlayerTrash, "truck1.softserve.discarded", flavorId);
}

// The command is accepted, not refused, because the product is really gone. The loss is recorded
// in every mode, but the event calls it a mistake only in LegacyPenalized mode.
CommandHandlingResult Truck1GameplayRules::LoseProduct(RunMistakeKind kind, const char* event, std::string subjectId) {
    scorekeeper.Mistakes().Record(kind, event);
    const bool isMistake = loadout.ProductLossDebtMode == ProductLossDebtMode::LegacyPenalized;
    return Handling::Accepted({event, std::move(subjectId), EventData("mistake", isMistake)});
}

// Customers

template <class Wants>
Truck1Customer* Truck1GameplayRules::FindWaiting(Wants&& wants) {
    // Customers are stored in order of arrival, so when several want the same product, the one who
    // arrived first gets it.
    const auto found =
        std::ranges::find_if(customers, [&](const auto& it) { return it.State == Waiting && wants(it); });
    return found == customers.end() ? nullptr : &*found;
}

// Customers are never removed from the deque, so a sequence number always leads to the same
// element: "customer-3" is at index 2. Zero is refused because it would lead to index -1.
Truck1Customer& Truck1GameplayRules::RequireCustomer(std::string_view customerId) {
    const auto number = IndexedId::Parse(customerId, "customer-", static_cast<std::int32_t>(customers.size()) + 1);
    if (!number || *number == 0)
        throw Platform::InvalidOperationException("Unknown Truck 1 customer: " + std::string(customerId));
    return customers[*number - 1];
}

// Adds a new customer, unless the queue is full, and schedules the next arrival.
void Truck1GameplayRules::Arrive(const std::string&, Effects& effects) {
    std::int32_t slot = 0;  // the new customer's position: behind the last one in the queue, or 0 if it is empty
    for (const auto& customer : customers)
        if (customer.State != Released) slot = std::max(slot, customer.StationSlot + 1);
    // An order is generated only if there is room. When the queue is full, nobody is added and no
    // event is emitted, but the next arrival is still scheduled below.
    if (ArrivalCapacityPolicy::CanSpawn(slot, MaximumCustomerCapacity)) {
        // The sequence number is computed before the insertion: with 4 customers so far, the new
        // one gets 5.
        const auto& customer = customers.emplace_back(
            Truck1Customer{std::ssize(customers) + 1, Truck1OrderGenerator::Next(loadout, *context), slot,
                {slot, Now(), CustomerArrivalTimeline::BaseWalkMilliseconds}});
        effects.Emit("customer.arrived", customer.CustomerId(), customer.Order.CanonicalKey());
        effects.Schedule(customer.ArrivalTimeline.ArrivalAtMilliseconds(), Arrival, "truck1.customer.waiting",
            customer.CustomerId());
    }
    const auto interval = arrivalWaves
        ? arrivalWaves->SampleNextIntervalMilliseconds(context->GetRandomStream("arrival"))
        : loadout.ArrivalIntervalMilliseconds;
    // Has to run after a full queue too: without it no customer would ever arrive again.
    effects.Schedule(Now() + interval, Arrival, "truck1.customer.arrival", "truck1");
}

void Truck1GameplayRules::BeginWaiting(const std::string& customerId, Effects& effects) {
    auto& customer = RequireCustomer(customerId);
    // If the queue moves up during the walk, the customer walks farther and arrives later.
    if (const auto arrival = customer.ArrivalTimeline.ArrivalAtMilliseconds(); Now() < arrival)
        return effects.Schedule(arrival, Arrival, "truck1.customer.waiting", customerId);
    // Set before CompactQueue, which would otherwise treat this customer as still walking and
    // retarget the walk.
    customer.State = Waiting;
    customer.WaitingAtMilliseconds = Now();
    CompactQueue();
    effects.Emit("customer.waiting", customerId, customer.Order.CanonicalKey());
    // Patience counts from the actual start of waiting, so a longer walk doesn't shorten it.
    effects.Schedule(
        CustomerPatiencePolicy::DeadlineFromWaiting(context->Now(), loadout.CustomerPatienceMilliseconds).Milliseconds,
        ScheduledActionPriorities::PatienceTimeout, "truck1.customer.timeout", customerId);
}

void Truck1GameplayRules::TimeOut(const std::string& customerId, Effects& effects) {
    auto& customer = RequireCustomer(customerId);
    // Serving a customer doesn't cancel the timeout scheduled in BeginWaiting. It still falls due
    // for customers who are Completed or Released and must then do nothing.
    if (customer.State != Waiting) return;
    ++timedOutOrderCount;
    scorekeeper.Mistakes().Record(RunMistakeKind::Timeout, "truck1.customer");
    effects.Emit("customer.timed-out", customerId, EventData("reason", "patience-timeout"));
    React(customer, TimedOut, effects);
}

// The caller must set the delivered flag first, because the check for a complete order reads it.
// Each part pays at once, so its coins stay in the income even if the customer times out before
// getting the rest.
CommandHandlingResult Truck1GameplayRules::Deliver(Truck1Customer& customer, std::int32_t coins, RunEventDraft event) {
    deliveredIncomeCoins = CheckedAdd(deliveredIncomeCoins, coins);
    // The delivery comes first in the list, ahead of whatever completing the order adds.
    Effects effects{{std::move(event)}, {}};
    if (customer.IsOrderComplete()) {
        ++completedOrderCount;
        const auto scoreUnits =
            SharedRunScoringPolicy::CompletedOrderScoreUnitsFromComponents(customer.Order.ComplexityComponents(),
                Truck1Order::BaseComponentCount, loadout.CompletedOrderBaseScoreUnits);
        const SessionTime now = context->Now();
        // The time waited runs from BeginWaiting: a customer who began at 12,000 ms and is served
        // at 20,000 ms has waited 8,000 ms.
        scorekeeper.CompleteOrder(customer.CustomerId(), scoreUnits, now.Milliseconds - customer.WaitingAtMilliseconds,
            loadout.CustomerPatienceMilliseconds, now, effects);
        React(customer, Completed, effects);
    }
    return Handling::Accepted(std::move(effects));
}

void Truck1GameplayRules::React(Truck1Customer& customer, Truck1CustomerState state, Effects& effects) {
    customer.State = state;
    customer.ReactionStartedAtMilliseconds = Now();
    effects.Schedule(Now() + CustomerArrivalTimeline::PlaceKeptMilliseconds, ScheduledActionPriorities::CustomerRelease,
        "truck1.customer.release", customer.CustomerId());
}

void Truck1GameplayRules::Release(const std::string& customerId, Effects& effects) {
    // The state must change before CompactQueue runs, since only Released customers give up their
    // place there.
    RequireCustomer(customerId).State = Released;
    CompactQueue();
    effects.Emit("customer.released", customerId);
}

// Moves customers up to close gaps in the queue. Customers who still show joy or anger keep their positions.
void Truck1GameplayRules::CompactQueue() {
    // Suppose the customer in slot 0 is released, with one waiting in slot 1, one timed out in
    // slot 2 and one walking to slot 3. The waiting one moves to 0, the timed-out one stays at 2,
    // and the walking one keeps 3 because nextSlot continues behind slot 2.
    std::int32_t nextSlot = 0;
    for (auto& customer : customers) {
        if (customer.State == Released) continue;
        // A new target can delay the arrival, but the action already scheduled keeps its time.
        // BeginWaiting notices this and schedules itself again.
        if (customer.State == WalkingIn) customer.ArrivalTimeline.RetargetEarlierSlot(nextSlot, Now());
        if (customer.State == WalkingIn || customer.State == Waiting) customer.StationSlot = nextSlot;
        nextSlot = customer.StationSlot + 1;
    }
}

CommandHandlingResult Truck1GameplayRules::CollectTipJar(const std::string&) {
    // The scorekeeper owns the tip jar and gets the reason to use for a refusal.
    return scorekeeper.CollectTips(Reasons::Empty);
}

void Truck1GameplayRules::RemindOfTips(const std::string&, Effects& effects) {
    scorekeeper.RemindOfTips(context->Now(), effects);
}

// The end

RunRuleEffects Truck1GameplayRules::HandleRunEnded(IRunRuleContext&) {
    std::vector<RunEndCustomerObservation> observations;
    for (const auto& customer : customers) {
        const bool walksIn = customer.State == WalkingIn, waits = customer.State == Waiting;
        const bool hasActiveDemand = waits;  // waiting customers always lack a part of their order
        const bool isPartlyServed = waits && (customer.MainDishDelivered || customer.SoftserveDelivered);
        observations.emplace_back(walksIn, waits, hasActiveDemand, isPartlyServed);
    }
    runEndSummary = RunEndCustomerSummary::Count(observations);
    const bool countsWalking = loadout.RunEndAccountingMode == Truck1RunEndAccountingMode::LegacyWalkingAndWaiting;
    // The legacy mode also counts customers who were still walking in: with an UnresolvedCount()
    // of 2 and one customer walking, it gives 3 and the other mode gives 2.
    const auto unresolved = runEndSummary.UnresolvedCount() + (countsWalking ? runEndSummary.WalkingInCount : 0);
    // Stored as well as emitted: Settlement() and CaptureOutcomeCanonical() read it from the
    // member.
    const auto& earned = settlement.emplace(scorekeeper.Settle(deliveredIncomeCoins, unresolved));

    Effects effects;
    effects.Emit("settlement.created", "truck1",
        EventData("order", earned.OrderIncomeCoins, "tip", earned.CollectedTipCoins, "star", earned.StarRewardCoins,
            "total", earned.TotalCoins, "unresolved", unresolved));
    return effects;
}

// The names and order of the fields are part of the result, so changing them gives another text
// for the same run. "settled" appears only once HandleRunEnded has stored a settlement.
std::string Truck1GameplayRules::CaptureOutcomeCanonical() const {
    EventData text("rules", RulesVersion, "loadout", loadout.Canonical(), "cones", coneInventory, "overflow",
        coneOverflowCount, "income", deliveredIncomeCoins, "gross", scorekeeper.GrossScoreUnits(), "debt",
        FailureDebtUnits(), "mistakes", scorekeeper.Mistakes().MistakeCount(), "completed", completedOrderCount,
        "timeouts", timedOutOrderCount, "tips", Tips().CollectedCoins());
    if (settlement) text.Add("settled", settlement->TotalCoins);
    return text.Text();
}

EquipmentWorkloadReport Truck1GameplayRules::CaptureEquipmentWorkloadReport(
    const RunEventList& events, std::int64_t observedUntilMilliseconds) const {
    return Truck1EquipmentWorkloadProjection::Capture(loadout, events, observedUntilMilliseconds);
}

}  // namespace Pelmora::Truck1::Domain
