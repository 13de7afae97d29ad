/*
 * Carries a player from one run to the next and keeps a small wallet of what the runs paid.
 * Commands and time go to the current controller, and after each of them SynchronizeSettlement
 * looks whether the run has ended, pays its coins once and moves the state to Settlement. The ways
 * out of settlement, shop and home lead through Begin, which replaces run, place and state
 * together. What all runs share sits in source and is not changed after construction, while place
 * holds what differs from run to run. CreateRun reads both, so they must be declared, and thus
 * initialised, before gameplay.
 */
#include "Pelmora.Truck0.Application/Gameplay/Truck0RunFlow.h"

#include <algorithm>

#include "Pelmora.Truck0.Application/Gameplay/Truck0RuntimeRunIdentity.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

using Core::Application::TruckProgressState;
using Platform::ArgumentNullException;
using Platform::InvalidOperationException;
using Platform::RequireRange;
using Flow = Truck0RunFlow;
using FlowState = Truck0RunFlowState;

// Making a flow

Flow::Truck0RunFlow(RunSource runSource, RunPlace start, bool mechanismGraybox)
    : source(std::move(runSource)), place(std::move(start)),
      gameplay(std::make_shared<Truck0GameplayController>(CreateRun(place, mechanismGraybox))) {}

// A default RunSource has no runtime balance, so levels 1 to 5 are accepted here. No loadout is
// set either, which leaves the flow outside the ownership-driven rules.
Flow::Truck0RunFlow(std::int32_t level, std::uint64_t initialSeed, bool mechanismGraybox,
    std::int64_t attemptIndex)
    : Truck0RunFlow({.InitialSeed = initialSeed},
          {.Progress = {RequireRange(level, 1, RunSource().LastLevel(), "level"), 0, attemptIndex}},
          mechanismGraybox) {}

Flow Flow::CreateOwnershipDriven(RunSource source, std::int32_t level, std::int64_t attemptIndex,
    std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout) {
    // The last level depends on the balance inside source, so this check must come before source
    // is moved away below.
    RequireRange(level, 1, source.LastLevel(), "level");
    Platform::RequireAtLeast(attemptIndex, 0, "attemptIndex");
    // The progress takes the endless run before the attempt, the reverse of this method's
    // parameters. Both are 64-bit integers, so a swap would compile without complaint.
    const TruckProgressState progress(level, endlessRunIndex, attemptIndex);
    // IsOwnershipDriven is read off the loadout, so a null one would quietly turn this into a
    // graybox flow.
    if (!gameplayLoadout) throw ArgumentNullException("gameplayLoadout");
    return {std::move(source), {.Progress = progress, .Loadout = std::move(gameplayLoadout)}, false};
}

Flow Flow::CreatePersistent(std::int32_t level, std::uint64_t initialSeed, std::int64_t attemptIndex,
    std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout, RuntimeBalancePtr runtimeBalance) {
    // Without a balance the flow would stop at level 5, and the tutorial branch of CreateRun would
    // dereference null.
    if (!runtimeBalance) throw ArgumentNullException("runtimeBalance");
    return CreateOwnershipDriven(
        {.InitialSeed = initialSeed, .RuntimeBalance = std::move(runtimeBalance), .TutorialLevelOne = true}, level,
        attemptIndex, endlessRunIndex, std::move(gameplayLoadout));
}

// Has no runtime balance, so it is bound to five levels, and its runs are numbered by ordinal
// instead of by level, attempt and endless run.
Flow Flow::CreatePersistent(std::int32_t level, std::uint64_t initialSeed, std::int64_t attemptIndex,
    Truck0ShopGameplayLoadoutPtr gameplayLoadout) {
    return CreateOwnershipDriven({.InitialSeed = initialSeed}, level, attemptIndex, 0, std::move(gameplayLoadout));
}

Flow Flow::CreateResearchPersistent(std::int32_t level, std::uint64_t initialSeed, std::int64_t attemptIndex,
    std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout, RuntimeBalancePtr runtimeBalance,
    Truck0ResearchFixtureTransform researchFixtureTransform) {
    if (!runtimeBalance) throw ArgumentNullException("runtimeBalance");
    // An empty transform would make CreateRun fall through to the ordinary persistent controller.
    if (!researchFixtureTransform) throw ArgumentNullException("researchFixtureTransform");
    return CreateOwnershipDriven({.InitialSeed = initialSeed,
                                     .RuntimeBalance = std::move(runtimeBalance),
                                     .ResearchFixtureTransform = std::move(researchFixtureTransform)},
        level, attemptIndex, endlessRunIndex, std::move(gameplayLoadout));
}

Flow Flow::CreateRepresentativePlaytest(Truck0RepresentativePlaytestScenario scenario, std::uint64_t initialSeed) {
    // Level and loadout are copied out first, because the next line moves the scenario into the
    // source.
    const RunPlace start{.Progress = {scenario.Level, 0, 0}, .Loadout = scenario.GameplayLoadout};
    return {{.InitialSeed = initialSeed, .Scenario = std::move(scenario)}, start, false};
}

std::string Flow::RepresentativePlaytestLabel() const {
    return source.Scenario ? source.Scenario->PlaytestLabel : std::string();
}

// Runs

std::int32_t Flow::RunSource::LastLevel() const {
    // Bounds the starting level in the factories that check it and caps the level in BeginNext, so
    // both follow from whether there is a balance.
    return RuntimeBalance ? TruckProgressState::MaximumLevel : 5;
}

// Picks the controller for a place without changing the flow. The order of the branches matters: a
// scenario wins over everything, then the tutorial, then the kinds of loadout, and the grayboxes
// are left for flows without one.
Truck0GameplayController Flow::CreateRun(const RunPlace& at, bool mechanismGraybox) const {
    using Controller = Truck0GameplayController;
    const auto* balance = source.RuntimeBalance.get();
    const auto& [level, endlessRun, attempt] = at.Progress;
    // With a balance, the id comes from the place alone: level 3, attempt 2 gives
    // "truck0-runtime-level-3-endless-0-attempt-2", however often it is started. Without one it
    // counts starts, so ordinal 0 gives "truck0-graybox-run-1".
    const auto id = balance ? "truck0-runtime-level-" + std::to_string(level) + "-endless-" +
                                  std::to_string(endlessRun) + "-attempt-" + std::to_string(attempt)
                            : "truck0-graybox-run-" + std::to_string(at.RunOrdinal + 1);
    // The seed follows the same split. Without a balance, an initial seed of 42 gives 42, 43, 44
    // for ordinals 0, 1, 2, while with one a replay of the same place gets the same seed again.
    const auto seed = balance
                          ? Truck0RuntimeRunIdentity::CreateSeed(source.InitialSeed, level, attempt, endlessRun)
                          : source.InitialSeed + static_cast<std::uint64_t>(at.RunOrdinal);
    if (source.Scenario) return Controller::CreateRepresentativePlaytest(*source.Scenario, seed, id);
    // Dereferencing balance is allowed here because TutorialLevelOne is set in just one factory,
    // which refuses a null balance.
    if (source.TutorialLevelOne && level == 1)
        return Controller::CreateTutorialPersistent(level, seed, id, at.Loadout, *balance);
    // Must stay ahead of the next two branches, which dereference the balance.
    if (at.Loadout && !balance) return Controller::CreatePersistent(level, seed, id, at.Loadout);
    if (at.Loadout && source.ResearchFixtureTransform)
        return Controller::CreateResearchPersistent(level, seed, id, at.Loadout, *balance,
            source.ResearchFixtureTransform);
    if (at.Loadout) return Controller::CreatePersistent(level, seed, id, at.Loadout, *balance);
    return mechanismGraybox ? Controller::CreateMechanismGraybox(level, seed, id)
                            : Controller::CreateGraybox(level, seed, id);
}

// Outside gameplay a command is an error, whereas AdvanceBy merely ignores time. The command may
// end the run, so the state can already be Settlement when the result comes back.
Core::Domain::CommandResult Flow::Dispatch(std::string kind, std::string targetId, std::string data) {
    if (state != FlowState::Gameplay)
        throw InvalidOperationException("Gameplay commands are accepted only during gameplay.");
    auto result = gameplay->Dispatch(std::move(kind), std::move(targetId), std::move(data));
    SynchronizeSettlement();
    return result;
}

void Flow::AdvanceBy(std::int64_t elapsedMilliseconds) {
    // A caller may go on ticking in the shop or at home; a run left for home stands still
    // meanwhile.
    if (state != FlowState::Gameplay) return;
    gameplay->AdvanceBy(elapsedMilliseconds);
    SynchronizeSettlement();
}

void Flow::SynchronizeSettlement() {
    if (gameplay->Status() != Core::Domain::RunStatus::Finished || !Settlement()) return;
    // The answer is ignored on purpose of the state change below: a run whose id was already paid
    // still moves to Settlement, without a second payment.
    TryCredit(SettlementOperationId(gameplay->SessionId()), "run-settlement", Settlement()->TotalCoins);
    state = FlowState::Settlement;
}

// Ways

bool Flow::OpenShop() {
    if (IsRepresentativePlaytest() || (state != FlowState::Settlement && state != FlowState::Home)) return false;
    // The shop can be entered from two places, and ReturnToSettlement leads back to the one noted
    // here, which may be Home.
    shopReturnState = state;
    state = FlowState::Shop;
    return true;
}

bool Flow::ReturnToSettlement() {
    if (state != FlowState::Shop) return false;
    state = shopReturnState;
    return true;
}

// Works from a running game too. The unfinished run stays in gameplay, but PlayFromHome will start
// it afresh rather than resume it.
bool Flow::EnterHome() {
    if (state == FlowState::Home) return false;
    state = FlowState::Home;
    return true;
}

bool Flow::PlayFromHome(Truck0ShopGameplayLoadoutPtr nextLoadout) {
    if (state != FlowState::Home) return false;
    if (IsOwnershipDriven() && !nextLoadout) throw ArgumentNullException("nextLoadout");
    // A settled run has a result to move on from, so the next place is worked out from it.
    if (Settlement()) return BeginNext(std::move(nextLoadout));
    // The run was left unfinished: it is played again from its beginning.
    auto next = place;
    // IsOwnershipDriven looks at this field, so a loadout given to a flow that had none makes it
    // ownership-driven from this run on.
    if (nextLoadout) next.Loadout = std::move(nextLoadout);
    Begin(std::move(next));
    return true;
}

bool Flow::StartNextRun() {
    if (IsOwnershipDriven())
        throw InvalidOperationException(
            "Ownership-driven flows require the latest durable loadout for the next run.");
    if (state != FlowState::Settlement && state != FlowState::Shop) return false;
    return BeginNext(nullptr);
}

bool Flow::StartNextRun(Truck0ShopGameplayLoadoutPtr nextLoadout) {
    if (!IsOwnershipDriven())
        throw InvalidOperationException("Only ownership-driven flows accept a durable next-run loadout.");
    if (!nextLoadout) throw ArgumentNullException("nextLoadout");
    // Home is refused here, since PlayFromHome is the way from there.
    if (state != FlowState::Settlement && state != FlowState::Shop) return false;
    return BeginNext(std::move(nextLoadout));
}

bool Flow::BeginNext(Truck0ShopGameplayLoadoutPtr nextLoadout) {
    // Reached when the shop was opened from home with an unfinished run: the state is Shop, but
    // there is no result to build on.
    if (!Settlement()) return false;
    auto next = place;
    if (nextLoadout) next.Loadout = std::move(nextLoadout);
    const auto stars = IsRepresentativePlaytest() ? 0 : Settlement()->Stars;  // a playtest keeps its level
    next.Progress = place.Progress.ApplyRunResult(stars);
    // Keeps a win on the last level from leading past it: without a balance, a step from 5 to 6
    // becomes min(6, 5) = 5. A playtest has zero stars here and skips the cap, so its scenario may
    // stand above level 5.
    if (stars > 0) next.Progress.TruckLevel = std::min(next.Progress.TruckLevel, source.LastLevel());
    Begin(std::move(next));
    return true;
}

// The run is built before anything changes: should that fail, the player still stands where they stood.
void Flow::Begin(RunPlace next) {
    // Counts every start after the first, replays included, which gives flows without a balance a
    // new id and seed each time.
    next.RunOrdinal = Platform::CheckedAdd(next.RunOrdinal, 1);
    // An applied debug recipe upgrade takes effect here, as the mechanism flag. CreateRun looks at
    // it just for flows without scenario and loadout.
    auto run = std::make_shared<Truck0GameplayController>(CreateRun(next, debugRecipeUpgradeApplied));
    gameplay = std::move(run);
    place = std::move(next);
    state = FlowState::Gameplay;
}

// Coins

std::string Flow::SettlementOperationId(std::string_view sessionId) {
    // The suffix keeps the two payments of one session apart, so each can be made once.
    return std::string(sessionId) + ":settlement";
}

std::string Flow::RewardedOperationId(std::string_view sessionId) {
    return std::string(sessionId) + ":rewarded-match";
}

bool Flow::HasPaid(std::string_view operationId) const {
    return std::ranges::find(ledgerEntries, operationId, &Truck0RunFlowPayment::OperationId) !=
           ledgerEntries.end();
}

bool Flow::TryCredit(std::string operationId, std::string kind, std::int32_t coins) {
    if (HasPaid(operationId)) return false;
    // The sum is worked out before the ledger is touched, so if it fails, neither ledger nor
    // wallet has changed.
    const auto total = Platform::CheckedAdd(walletCoins, coins);
    ledgerEntries.push_back({std::move(operationId), std::move(kind), coins});
    walletCoins = total;
    return true;
}

bool Flow::RewardedClaimed() const {
    return Settlement() && HasPaid(RewardedOperationId(gameplay->SessionId()));
}

// Pays the settled coins a second time: a run worth 30 leaves 60 in an empty wallet. The callback
// ID must not be blank but is not stored; repeats are stopped by the session's operation id, even
// under another callback ID.
bool Flow::CompleteFakeRewarded(std::string_view sessionId, std::string_view callbackId) {
    if (Platform::IsBlank(callbackId)) throw Platform::ArgumentException("A callback ID is required.", "callbackId");
    // A callback for an earlier run is refused once the next one has begun.
    if (!Settlement() || sessionId != gameplay->SessionId()) return false;
    return TryCredit(RewardedOperationId(sessionId), "fake-rewarded-match", Settlement()->TotalCoins);
}

bool Flow::ApplyDebugRecipeUpgrade() {
    // Works once per flow, and the run already played is not affected.
    if (IsRepresentativePlaytest() || state != FlowState::Shop || debugRecipeUpgradeApplied) return false;
    debugRecipeUpgradeApplied = true;
    return true;
}

}  // namespace Pelmora::Truck0::Application
