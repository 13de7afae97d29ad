/*
 * Runs the kitchen side of a ramen run as a set of state machines for stations, tea cups and the
 * plate. HandleCommand passes a player's command to its handler, which makes its checks before it
 * changes any state, so a rejected command leaves the kitchen as it was. Work that takes time is
 * returned as a scheduled action, which comes back through HandleScheduledAction with the id of
 * the station or cup and moves its state on. A finished plate or cup goes to the first matching
 * demand; without one it is recorded in mistakeLedger, which feeds the satisfaction. Initialize
 * must run first, because Now() reads the context that it stores.
 */
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

#include <algorithm>
#include <cassert>
#include <utility>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Checked.h"

// The kitchen: the player's commands, noodles, the plate and tea. Truck0BaseRamenCustomers.cpp has the customers,
// Truck0BaseRamenSettlement.cpp the tips and the end of the run.
namespace Pelmora::Truck0::Domain {

using namespace Core::Domain;
using namespace Truck0RejectionReasons;
using Platform::CheckedAdd;
using Handling = CommandHandlingResult;

namespace {

// The range covers locked stations too, so that a command for one gets StationLocked and not
// WrongTarget. Commands test the result, while CompleteNoodles calls value() on it and so throws
// if the id names no station.
std::optional<std::int32_t> ParseStation(std::string_view target) {
    return IndexedId::Parse(target, Truck0TargetIds::StationPrefix, Truck0BaseRamenRules::NoodleStationCount);
}

// As with the stations, the limit is the size of the array and not the number of unlocked cups.
std::optional<std::int32_t> ParseTeaCup(std::string_view target) {
    return IndexedId::Parse(target, Truck0TargetIds::TeaCupPrefix, Truck0BaseRamenRules::TeaCupCount);
}

// The counterpart of ParseTeaCup. Both must use the same prefix, because ids made here return
// through CompleteTeaCup when a pour is done.
std::string TeaCupId(std::int32_t index) {
    return IndexedId::Make(Truck0TargetIds::TeaCupPrefix, index);
}

// A command may omit its target if there is only one, such as the plate.
bool IsOrEmpty(const std::string& target, std::string_view id) {
    return target.empty() || target == id;
}

}  // namespace

// The parameter is moved into the member first, so mistakeLedger must read its settings from the
// member. This works because fixture is declared before mistakeLedger in the class.
Truck0BaseRamenRules::Truck0BaseRamenRules(BaseRamenRunFixture runFixture)
    : fixture(std::move(runFixture)), mistakeLedger(fixture.ProductLossDebtMode(), fixture.TimeoutScoreDebtUnits()) {
    // Without tea a customer may have at most one demand. A fixture that breaks this is refused
    // here, before a run can start.
    const auto& tea = fixture.Tea();
    if (!tea && std::ranges::any_of(fixture.Customers(), [](const auto& it) { return it.Demands().size() > 1; }))
        throw Platform::ArgumentException(
            "A fixture cannot generate a tea demand without an unlocked tea machine.", "fixture");
    // If there is no dynamic arrival, arrivalIntervals stays empty and Initialize spawns the
    // fixture's own customers.
    if (fixture.DynamicArrival()) arrivalIntervals = fixture.DynamicArrival()->CreateIntervalSequence();
    // A customer must have walked out before the next one takes the position.
    assert(!fixture.DynamicArrival() ||
        fixture.ReactionMilliseconds() + fixture.WalkingOutMilliseconds() <=
            CustomerArrivalTimeline::PlaceKeptMilliseconds);

    // Lock everything, then open the first stations: with two unlocked, indices 0 and 1 become
    // Empty and any others stay Locked. The unlocked count must not exceed the array size, because
    // fill_n does not check it.
    noodleStations.fill(NoodleStationState::Locked);
    std::fill_n(noodleStations.begin(), fixture.UnlockedNoodleStationCount(), NoodleStationState::Empty);
    teaCups.fill(TeaCupState::Locked);
    // A fixture without tea opens no cups, so all of them stay Locked.
    std::fill_n(teaCups.begin(), tea ? tea->UnlockedCupCount : 0, TeaCupState::Empty);
}

// Must be called before any command or scheduled action. The context is kept as a plain pointer,
// so it has to outlive its use by these rules.
RunRuleEffects Truck0BaseRamenRules::Initialize(IRunRuleContext& context) {
    runContext = &context;
    const auto& arrivals = fixture.DynamicArrival();
    // Fixed customers are spawned at once, while dynamic ones start with a single scheduled
    // arrival.
    if (!arrivals) return SpawnFixtureCustomers();
    RunRuleEffects effects;
    // A first arrival at or after the end of the run is not scheduled, and the returned effects
    // are then empty.
    if (arrivals->FirstArrivalAtMs < RunProtocol::DurationMilliseconds)
        effects.Schedule(arrivals->FirstArrivalAtMs, ScheduledActionPriorities::Arrival, "customer.arrival-intent",
            "arrival-intent");
    return effects;
}

// Looks the command up by its kind and calls the member function in the same row. The context
// parameter is not needed, because the handlers use the one stored by Initialize.
Handling Truck0BaseRamenRules::HandleCommand(const GameplayCommand& command, IRunRuleContext&) {
    using Rules = Truck0BaseRamenRules;
    // A new command needs a row here; without one it is rejected as unsupported. Handlers receive
    // only the target id, so they all share one signature.
    static constexpr std::pair<std::string_view, Handling (Rules::*)(const std::string&)> handlers[] = {
        {Truck0CommandKinds::StartNoodles, &Rules::StartNoodles},
        {Truck0CommandKinds::PlaceBowl, &Rules::PlaceBowl},
        {Truck0CommandKinds::AddBroth, &Rules::AddBroth},
        {Truck0CommandKinds::TakeNoodles, &Rules::TakeNoodles},
        {Truck0CommandKinds::SubmitPlate, &Rules::SubmitPlate},
        {Truck0CommandKinds::DiscardPlate, &Rules::DiscardPlate},
        {Truck0CommandKinds::StartTeaBatch, &Rules::StartTeaBatch},
        {Truck0CommandKinds::SubmitTea, &Rules::SubmitTea},
        {Truck0CommandKinds::AddSide, &Rules::AddSide},
        {Truck0CommandKinds::AddAddon, &Rules::AddAddon},
        {Truck0CommandKinds::CollectTipJar, &Rules::CollectTipJar},
    };
    for (const auto& [kind, handler] : handlers)
        if (command.Kind == kind) return (this->*handler)(command.TargetId);
    return Handling::Rejected(UnsupportedCommand);
}

// The counterpart of HandleCommand for work that has come due. The subject id given to Schedule
// arrives here as the handler's parameter.
RunRuleEffects Truck0BaseRamenRules::HandleScheduledAction(const ScheduledAction& action, IRunRuleContext&) {
    using Rules = Truck0BaseRamenRules;
    // Each kind must be spelled exactly as in the Schedule call that creates it. A mismatch shows
    // only when the action comes due, as the exception below.
    static constexpr std::pair<std::string_view, RunRuleEffects (Rules::*)(const std::string&)> handlers[] = {
        {"noodle.complete", &Rules::CompleteNoodles},
        {"tea.complete-cup", &Rules::CompleteTeaCup},
        {"tea.restore-cup", &Rules::RestoreTeaCup},
        {"tip-jar.reminder", &Rules::RemindFullTipJar},
        {"customer.patience-timeout", &Rules::TimeOutCustomer},
        {"customer.start-walking-out", &Rules::StartWalkingOut},
        {"customer.release", &Rules::ReleaseCustomer},
        {"customer.refresh-walking-targets", &Rules::RefreshWalkingTargets},
        {"customer.activate", &Rules::ActivateCustomer},
        {"customer.arrival-intent", &Rules::HandleArrivalIntent},
    };
    for (const auto& [kind, handler] : handlers)
        if (action.Kind == kind) return (this->*handler)(action.SubjectId);
    // Unlike an unknown command, which is merely rejected, an unknown action stops with an
    // exception.
    throw Platform::InvalidOperationException("Unsupported Truck 0 scheduled action: " + action.Kind);
}

// Noodles

Handling Truck0BaseRamenRules::StartNoodles(const std::string& stationId) {
    const auto station = ParseStation(stationId);
    if (!station) return Handling::Rejected(WrongTarget);
    auto& state = noodleStations[static_cast<std::size_t>(*station)];
    // Locked is tested first to give it its own reason. Cooking and Ready both count as not empty,
    // so finished noodles must be taken before the station can cook again.
    if (state == NoodleStationState::Locked) return Handling::Rejected(StationLocked);
    if (state != NoodleStationState::Empty) return Handling::Rejected(StationNotEmpty);
    // The station is occupied from this moment, so a second command before the noodles are done is
    // rejected.
    state = NoodleStationState::Cooking;
    constexpr auto CookTime = BaseRamenRunFixture::NoodleCookMilliseconds;
    RunRuleEffects effects;
    effects.Emit("noodle.cooking", stationId, EventData("ready-in-ms", CookTime));
    effects.Schedule(Now() + CookTime, ScheduledActionPriorities::DeviceCompletion, "noodle.complete", stationId);
    return Handling::Accepted(std::move(effects));
}

// Ends the cooking begun by StartNoodles. The noodles then stay Ready until TakeNoodles fetches
// them.
RunRuleEffects Truck0BaseRamenRules::CompleteNoodles(const std::string& stationId) {
    auto& state = noodleStations[static_cast<std::size_t>(ParseStation(stationId).value())];
    RunRuleEffects effects;
    // An action that finds the station in another state changes nothing and emits nothing.
    if (state != NoodleStationState::Cooking) return effects;
    state = NoodleStationState::Ready;
    effects.Emit("noodle.ready", stationId);
    return effects;
}

// Moves noodles from a station to the plate. The plate needs a bowl, but broth may come before or
// after the noodles.
Handling Truck0BaseRamenRules::TakeNoodles(const std::string& stationId) {
    const auto station = ParseStation(stationId);
    if (!station) return Handling::Rejected(WrongTarget);
    auto& state = noodleStations[static_cast<std::size_t>(*station)];
    if (state == NoodleStationState::Locked) return Handling::Rejected(StationLocked);
    if (state != NoodleStationState::Ready) return Handling::Rejected(StationNotReady);
    // Both plate checks come before the two state changes below, so a refused command leaves the
    // noodles at their station.
    if (!plate.HasBowl()) return Handling::Rejected(PlateMissingBowl);
    if (plate.HasNoodles) return Handling::Rejected(PlateAlreadyHasNoodles);
    plate.HasNoodles = true;
    state = NoodleStationState::Empty;
    RunRuleEffects effects;
    effects.Emit("plate.noodles-added", Truck0TargetIds::Plate);
    effects.Emit("noodle.station-empty", stationId);
    return Handling::Accepted(std::move(effects));
}

// The plate

Handling Truck0BaseRamenRules::PlaceBowl(const std::string& bowlId) {
    if (!Truck0RamenRecipeFixture::IsKnownBowlId(bowlId)) return Handling::Rejected(WrongTarget);
    const auto& loadout = fixture.RecipeLoadout();
    // Without a recipe loadout bowl0 is the only bowl that can be used; with one, the loadout
    // decides.
    if (loadout ? !loadout->IsBowlUnlocked(bowlId) : bowlId != "bowl0") return Handling::Rejected(IngredientLocked);
    if (plate.HasBowl()) return Handling::Rejected(PlateOccupied);
    plate.BowlId = bowlId;
    return Handling::Accepted({"plate.bowl-placed", bowlId});
}

// Broth needs only a bowl and is not subject to the recipe loadout.
Handling Truck0BaseRamenRules::AddBroth(const std::string& target) {
    if (!IsOrEmpty(target, Truck0TargetIds::Plate)) return Handling::Rejected(WrongTarget);
    if (!plate.HasBowl()) return Handling::Rejected(PlateMissingBowl);
    if (plate.HasBroth) return Handling::Rejected(PlateAlreadyHasBroth);
    plate.HasBroth = true;
    return Handling::Accepted({"plate.broth-added", Truck0TargetIds::Plate});
}

Handling Truck0BaseRamenRules::AddSide(const std::string& sideId) {
    if (!Truck0RamenRecipeFixture::IsKnownSideId(sideId)) return Handling::Rejected(WrongTarget);
    const auto& loadout = fixture.RecipeLoadout();
    // Without a loadout every side is locked, whereas PlaceBowl still allows its basic bowl in
    // that case.
    if (!loadout || !loadout->IsSideUnlocked(sideId)) return Handling::Rejected(IngredientLocked);
    // Sides and add-ons come last: the plate needs both broth and noodles first.
    if (!plate.HasBroth || !plate.HasNoodles) return Handling::Rejected(PlateMissingRequiredMain);
    // There is room for one side only, so even a different second side is refused.
    if (plate.HasSide()) return Handling::Rejected(PlateAlreadyHasSide);
    plate.SideId = sideId;
    return Handling::Accepted({"plate.side-added", Truck0TargetIds::Plate, EventData("item", sideId)});
}

Handling Truck0BaseRamenRules::AddAddon(const std::string& addonId) {
    if (!Truck0RamenRecipeFixture::IsKnownAddonId(addonId)) return Handling::Rejected(WrongTarget);
    const auto& loadout = fixture.RecipeLoadout();
    if (!loadout || !loadout->IsAddonUnlocked(addonId)) return Handling::Rejected(IngredientLocked);
    if (!plate.HasBroth || !plate.HasNoodles) return Handling::Rejected(PlateMissingRequiredMain);
    // A plate may carry several add-ons, but each only once.
    if (plate.HasAddon(addonId)) return Handling::Rejected(PlateAlreadyHasAddon);
    plate.AddAddon(addonId);
    return Handling::Accepted({"plate.addon-added", Truck0TargetIds::Plate, EventData("item", addonId)});
}

// Hands the ramen over to a matching customer or throws it away. The command is accepted in both
// cases, so the player learns about a wrong ramen from the events and not from a rejection.
Handling Truck0BaseRamenRules::SubmitPlate(const std::string& target) {
    // An empty target is refused here, although AddBroth and DiscardPlate accept one.
    if (target != Truck0TargetIds::Plate) return Handling::Rejected(WrongTarget);
    if (!plate.IsComplete()) return Handling::Rejected(PlateIncomplete);
    // The recipe must be captured before the plate is cleared, since it serves both the search for
    // a demand and the event for a discarded plate.
    const auto recipeKey = plate.CaptureRecipeCanonical();
    plate.Clear();
    RunRuleEffects effects;
    if (const auto match = FindFirstMatchingDemand(Truck0ItemIds::BaseRamen, recipeKey)) {
        DeliverDemand(match, effects);
        return Handling::Accepted(std::move(effects));
    }
    // Reached only if no customer wants this recipe. The ramen is counted as discarded and as an
    // unmatched delivery.
    discardedRamenCount = CheckedAdd(discardedRamenCount, 1);
    mistakeLedger.Record(RunMistakeKind::UnmatchedDelivery, "truck0.plate");
    EventData data("reason", "no-matching-demand");
    if (fixture.RecipeLoadout()) data.Add("recipe", recipeKey);
    effects.Emit("plate.discarded", target, std::move(data));
    // Built after the ledger entry, so that the event carries the new debt.
    effects.Events.push_back(SatisfactionChanged(target));
    return Handling::Accepted(std::move(effects));
}

// Emptying a plate that is already empty is accepted and emits an event, but it costs nothing.
Handling Truck0BaseRamenRules::DiscardPlate(const std::string& target) {
    if (!IsOrEmpty(target, Truck0TargetIds::Plate)) return Handling::Rejected(WrongTarget);
    // Has to be read before Clear, which would make the answer false each time.
    const bool hadContents = !plate.IsEmpty();
    plate.Clear();
    RunRuleEffects effects;
    effects.Emit(
        "plate.discarded", Truck0TargetIds::Plate, EventData("reason", "player-trash", "had-contents", hadContents));
    // A bowl alone already counts as contents, so throwing it away is recorded as a mistake.
    if (hadContents) {
        discardedRamenCount = CheckedAdd(discardedRamenCount, 1);
        mistakeLedger.Record(RunMistakeKind::PlayerTrash, "truck0.plate");
        effects.Events.push_back(SatisfactionChanged(Truck0TargetIds::Plate));
    }
    return Handling::Accepted(std::move(effects));
}

// Tea

Handling Truck0BaseRamenRules::StartTeaBatch(const std::string& target) {
    if (!fixture.SupportsTea()) return Handling::Rejected(TeaUnavailable);
    if (!IsOrEmpty(target, Truck0TargetIds::TeaMachine)) return Handling::Rejected(WrongTarget);
    // One batch at a time. This check also guarantees that teaBatch is empty when the loop below
    // starts to fill it.
    if (IsTeaBatchRunning()) return Handling::Rejected(TeaBatchAlreadyRunning);
    std::string cupIds;
    for (std::int32_t cup = 0; cup < TeaCupCount; ++cup) {
        // Cups that are full, recovering or locked are skipped. One that becomes empty later has
        // to wait for the next batch.
        if (teaCups[static_cast<std::size_t>(cup)] != TeaCupState::Empty) continue;
        // The test must come before push_back: teaBatch is still empty for the first cup, so no
        // comma precedes it. If cups 0 and 1 are empty, teaBatch becomes {0, 1} and the text holds
        // their two ids with one comma between them.
        if (!teaBatch.empty()) cupIds += ',';
        cupIds += TeaCupId(cup);
        teaBatch.push_back(cup);
    }
    if (teaBatch.empty()) return Handling::Rejected(TeaNoEmptyCups);
    RunRuleEffects effects;
    effects.Emit("tea.batch-started", Truck0TargetIds::TeaMachine,
        EventData("cups", cupIds, "per-cup-ms", fixture.Tea()->PerCupPourMilliseconds));
    PourNextTeaCup(effects);
    return Handling::Accepted(std::move(effects));
}

// Starts the first cup in teaBatch, which must not be empty. Cups fill one after another: at 500
// ms per cup, a batch of three started at 2000 is due at 2500, 3000 and 3500.
void Truck0BaseRamenRules::PourNextTeaCup(RunRuleEffects& effects) {
    const auto cup = teaBatch.front();
    teaCups[static_cast<std::size_t>(cup)] = TeaCupState::Pouring;
    effects.Emit("tea.cup-pouring", TeaCupId(cup));
    effects.Schedule(Now() + fixture.Tea()->PerCupPourMilliseconds, ScheduledActionPriorities::DeviceCompletion,
        "tea.complete-cup", TeaCupId(cup));
}

RunRuleEffects Truck0BaseRamenRules::CompleteTeaCup(const std::string& cupId) {
    RunRuleEffects effects;
    const auto cup = ParseTeaCup(cupId).value();
    // Only the cup at the front is being poured, so an action for another cup, or without a batch,
    // is ignored.
    if (teaBatch.empty() || teaBatch.front() != cup) return effects;
    teaCups[static_cast<std::size_t>(cup)] = TeaCupState::Full;
    effects.Emit("tea.cup-full", cupId);
    // The finished cup must leave the batch before PourNextTeaCup takes the front again. Removing
    // the last one ends the batch and allows a new one.
    teaBatch.erase(teaBatch.begin());
    if (teaBatch.empty()) effects.Emit("tea.batch-completed", Truck0TargetIds::TeaMachine);
    else PourNextTeaCup(effects);
    return effects;
}

Handling Truck0BaseRamenRules::SubmitTea(const std::string& cupId) {
    if (!fixture.SupportsTea()) return Handling::Rejected(TeaUnavailable);
    const auto cup = ParseTeaCup(cupId);
    if (!cup) return Handling::Rejected(WrongTarget);
    auto& state = teaCups[static_cast<std::size_t>(*cup)];
    if (state == TeaCupState::Locked) return Handling::Rejected(TeaCupLocked);
    if (state != TeaCupState::Full) return Handling::Rejected(TeaCupNotFull);
    // The cup is used up whether or not a customer wants the tea, so it starts to recover before
    // the search for a demand.
    state = TeaCupState::Recovering;
    RunRuleEffects effects;
    effects.Schedule(Now() + fixture.Tea()->RecoveryMilliseconds, ScheduledActionPriorities::DeviceCompletion,
        "tea.restore-cup", cupId);
    // Tea has no recipe, so the item id alone decides the match.
    if (const auto match = FindFirstMatchingDemand(Truck0ItemIds::Tea, std::nullopt)) {
        DeliverDemand(match, effects);
    } else {
        discardedTeaCount = CheckedAdd(discardedTeaCount, 1);
        mistakeLedger.Record(RunMistakeKind::UnmatchedDelivery, "truck0.tea");
        effects.Emit("tea.discarded", cupId, EventData("reason", "no-matching-demand"));
        effects.Events.push_back(SatisfactionChanged(cupId));
    }
    // Always 1000, because recorded runs contain this number. The real duration is RecoveryMilliseconds.
    effects.Emit("tea.cup-recovering", cupId, EventData("ready-in-ms", 1000));
    return Handling::Accepted(std::move(effects));
}

// Makes a submitted cup available to the next batch. A cup that is not recovering is left alone.
RunRuleEffects Truck0BaseRamenRules::RestoreTeaCup(const std::string& cupId) {
    auto& state = teaCups[static_cast<std::size_t>(ParseTeaCup(cupId).value())];
    RunRuleEffects effects;
    if (state != TeaCupState::Recovering) return effects;
    state = TeaCupState::Empty;
    effects.Emit("tea.cup-empty", cupId);
    return effects;
}

// Score

std::int32_t Truck0BaseRamenRules::Satisfaction() const {
    // Worked out anew from the score and the debt on each call, so there is no stored value to
    // keep up to date.
    return SharedRunScoringPolicy::ProjectSatisfaction(grossScoreUnits, FailureDebtUnits());
}

// In the LegacyPenalized mode any recorded mistake counts. In other modes only timed-out orders
// do, so a run with a discarded plate can still be free of mistakes.
bool Truck0BaseRamenRules::IsMistakeFree() const {
    return fixture.ProductLossDebtMode() == ProductLossDebtMode::LegacyPenalized ? mistakeLedger.MistakeCount() == 0
                                                                                 : timedOutOrderCount == 0;
}

// Takes its values at the moment of the call, so call it after the score or the ledger has
// changed. The raw units may be negative: 300 gross units and 500 debt units give -200, while
// Satisfaction stays within its range.
RunEventDraft Truck0BaseRamenRules::SatisfactionChanged(std::string subjectId) const {
    return {"satisfaction.changed", std::move(subjectId),
        EventData("value", Satisfaction(), "gross-units", grossScoreUnits, "debt-units", FailureDebtUnits(),
            "raw-units", RawScoreUnits(), "mistake-free", IsMistakeFree())};
}

}  // namespace Pelmora::Truck0::Domain
