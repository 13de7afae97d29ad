/*
 * Leads the player through gameplay, settlement, shop and home, and keeps the coins earned on the
 * way. The source holds what stays the same for the whole flow, and the place says which run is
 * being played. Dispatch and AdvanceBy drive the run; once it has finished, its settlement is
 * credited and the state changes. BeginNext works out the following place, and Begin builds the
 * run for it. The ledger is keyed by session and kind of payment, so repeated calls do not pay
 * twice.
 */
#include "Pelmora.Truck0.Application/Gameplay/Truck0GrayboxFlowController.h"

#include <algorithm>

#include "Pelmora.Truck0.Application/Gameplay/Truck0RuntimeRunIdentity.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

using Platform::ArgumentNullException;
using Platform::ArgumentOutOfRangeException;
using Platform::InvalidOperationException;
using Flow = Truck0GrayboxFlowController;
using FlowState = Truck0GrayboxFlowState;

namespace {

// The last level with a runtime balance; without one, flows end at LastGrayboxLevel.
constexpr std::int32_t LastLevel = 99;
constexpr std::int32_t LastGrayboxLevel = 5;

}  // namespace

// Making a flow

Flow::Truck0GrayboxFlowController(RunSource runSource, RunPlace start, bool mechanismGraybox)
    : source(std::move(runSource)), place(std::move(start)),
      gameplay(std::make_shared<Truck0GameplayController>(CreateRun(place, mechanismGraybox))) {}

// Makes a flow without loadout or balance. The lambda checks the numbers while the arguments are
// evaluated, so bad values throw before a run is built.
Flow::Truck0GrayboxFlowController(std::int32_t level, std::uint64_t initialSeed, bool mechanismGraybox,
    std::int64_t attemptIndex)
    : Truck0GrayboxFlowController(RunSource{.InitialSeed = initialSeed},
          [&] {
              if (level < 1 || level > LastGrayboxLevel) throw ArgumentOutOfRangeException("level");
              if (attemptIndex < 0) throw ArgumentOutOfRangeException("attemptIndex");
              return RunPlace{.Level = level, .AttemptIndex = attemptIndex};
          }(),
          mechanismGraybox) {}

// The persistent and research factories all pass through here, so the limits on level, attempt and
// endless run are kept in one place.
Flow Flow::CreateOwnershipDriven(RunSource source, RunPlace place) {
    if (place.Level < 1 || place.Level > (source.RuntimeBalance ? LastLevel : LastGrayboxLevel))
        throw ArgumentOutOfRangeException("level");
    if (place.AttemptIndex < 0) throw ArgumentOutOfRangeException("attemptIndex");
    if (place.EndlessRunIndex < 0) throw ArgumentOutOfRangeException("endlessRunIndex");
    // Without a balance the level is at most 5, so any endless index other than 0 ends here.
    if (place.EndlessRunIndex != 0 && place.Level != LastLevel)
        throw Platform::ArgumentException("Endless progress is valid only at Lv.99.", "endlessRunIndex");
    if (!place.Loadout) throw ArgumentNullException("gameplayLoadout");
    return {std::move(source), std::move(place), false};
}

// The only factory here that sets TutorialLevelOne. The balance is checked first, because
// CreateRun dereferences it for the tutorial.
Flow Flow::CreatePersistent(std::int32_t level, std::uint64_t initialSeed, std::int64_t attemptIndex,
    std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout, RuntimeBalancePtr runtimeBalance) {
    if (!runtimeBalance) throw ArgumentNullException("runtimeBalance");
    return CreateOwnershipDriven(
        {.InitialSeed = initialSeed, .RuntimeBalance = std::move(runtimeBalance), .TutorialLevelOne = true},
        {level, attemptIndex, endlessRunIndex, std::move(gameplayLoadout)});
}

// Without a balance, the flow stays within the graybox levels and takes ids and seeds from the
// run's ordinal.
Flow Flow::CreatePersistent(std::int32_t level, std::uint64_t initialSeed, std::int64_t attemptIndex,
    Truck0ShopGameplayLoadoutPtr gameplayLoadout) {
    return CreateOwnershipDriven({.InitialSeed = initialSeed}, {level, attemptIndex, 0, std::move(gameplayLoadout)});
}

// Leaves TutorialLevelOne unset, so level 1 also goes through the research transform.
Flow Flow::CreateResearchPersistent(std::int32_t level, std::uint64_t initialSeed, std::int64_t attemptIndex,
    std::int64_t endlessRunIndex, Truck0ShopGameplayLoadoutPtr gameplayLoadout, RuntimeBalancePtr runtimeBalance,
    Truck0ResearchFixtureTransform researchFixtureTransform) {
    if (!runtimeBalance) throw ArgumentNullException("runtimeBalance");
    if (!researchFixtureTransform) throw ArgumentNullException("researchFixtureTransform");
    return CreateOwnershipDriven({.InitialSeed = initialSeed,
                                     .RuntimeBalance = std::move(runtimeBalance),
                                     .ResearchFixtureTransform = std::move(researchFixtureTransform)},
        {level, attemptIndex, endlessRunIndex, std::move(gameplayLoadout)});
}

Flow Flow::CreateRepresentativePlaytest(Truck0RepresentativePlaytestScenario scenario, std::uint64_t initialSeed) {
    // Level and loadout are copied out before the scenario is moved into the source.
    const RunPlace start{.Level = scenario.Level, .Loadout = scenario.GameplayLoadout};
    return {{.InitialSeed = initialSeed, .Scenario = std::move(scenario)}, start, false};
}

std::string Flow::RepresentativePlaytestLabel() const {
    return source.Scenario ? source.Scenario->PlaytestLabel : std::string();
}

// Runs

Truck0GameplayController Flow::CreateRun(const RunPlace& at, bool mechanismGraybox) const {
    using Controller = Truck0GameplayController;
    // Null means that the flow has no balance, which changes the id, the seed and the kind of run.
    const auto* balance = source.RuntimeBalance.get();
    // The ordinal counts from 0 and the id from 1, so the first run without a balance is
    // "truck0-graybox-run-1".
    const auto id = balance ? "truck0-runtime-level-" + std::to_string(at.Level) + "-endless-" +
                                  std::to_string(at.EndlessRunIndex) + "-attempt-" + std::to_string(at.AttemptIndex)
                            : "truck0-graybox-run-" + std::to_string(at.RunOrdinal + 1);
    // With a balance, the seed depends on the place and not on how many runs were begun. Without
    // one, an initial seed of 42 gives 42, 43, 44 for successive runs.
    const auto seed = balance ? Truck0RuntimeRunIdentity::CreateSeed(source.InitialSeed, at.Level, at.AttemptIndex,
                                    at.EndlessRunIndex)
                              : source.InitialSeed + static_cast<std::uint64_t>(at.RunOrdinal);
    // The order of these cases matters: a scenario wins over all others, and the tutorial comes
    // before the research and ordinary runs, which would otherwise take level 1.
    if (source.Scenario) return Controller::CreateRepresentativePlaytest(*source.Scenario, seed, id);
    if (source.TutorialLevelOne && at.Level == 1)
        return Controller::CreateTutorialPersistent(at.Level, seed, id, at.Loadout, *balance);
    // From here on, a loadout implies a balance, so the next two cases can dereference it.
    if (at.Loadout && !balance) return Controller::CreatePersistent(at.Level, seed, id, at.Loadout);
    if (at.Loadout && source.ResearchFixtureTransform)
        return Controller::CreateResearchPersistent(at.Level, seed, id, at.Loadout, *balance,
            source.ResearchFixtureTransform);
    if (at.Loadout) return Controller::CreatePersistent(at.Level, seed, id, at.Loadout, *balance);
    // Only runs without a loadout get this far, and only for them does `mechanismGraybox` make a
    // difference.
    return mechanismGraybox ? Controller::CreateMechanismGraybox(at.Level, seed, id)
                            : Controller::CreateGraybox(at.Level, seed, id);
}

// Throws outside gameplay, while AdvanceBy quietly does nothing there.
Core::Domain::CommandResult Flow::Dispatch(std::string kind, std::string targetId, std::string data) {
    if (state != FlowState::Gameplay)
        throw InvalidOperationException("Gameplay commands are accepted only during gameplay.");
    auto result = gameplay->Dispatch(std::move(kind), std::move(targetId), std::move(data));
    // The command may have finished the run. Its own result is already stored and is returned even
    // if the state changes now.
    SynchronizeSettlement();
    return result;
}

void Flow::AdvanceBy(std::int64_t elapsedMilliseconds) {
    if (state != FlowState::Gameplay) return;
    gameplay->AdvanceBy(elapsedMilliseconds);
    SynchronizeSettlement();
}

// Called after each step of the run; does nothing until the run has finished and has a settlement.
void Flow::SynchronizeSettlement() {
    if (gameplay->Status() != Core::Domain::RunStatus::Finished || !Settlement()) return;
    // Kept so that CompleteFakeRewarded can later tell whether a reward belongs to this run.
    settledSessionId = gameplay->SessionId();
    TryCredit(SettlementOperationId(settledSessionId), "run-settlement", Settlement()->TotalCoins);
    state = FlowState::Settlement;
}

// Ways

bool Flow::OpenShop() {
    if (IsRepresentativePlaytest() || (state != FlowState::Settlement && state != FlowState::Home)) return false;
    // The shop opens from two places, and ReturnToSettlement needs to know which one to go back
    // to.
    shopReturnState = state;
    state = FlowState::Shop;
    return true;
}

// Returns to where the shop was opened, which is Home if the player came from there.
bool Flow::ReturnToSettlement() {
    if (state != FlowState::Shop) return false;
    state = shopReturnState;
    return true;
}

// Works from gameplay too. The run is kept but stands still, because AdvanceBy ignores time in
// other states.
bool Flow::EnterHome() {
    if (state == FlowState::Home) return false;
    state = FlowState::Home;
    return true;
}

bool Flow::PlayFromHome(Truck0ShopGameplayLoadoutPtr nextLoadout) {
    if (state != FlowState::Home) return false;
    if (IsOwnershipDriven() && !nextLoadout) throw ArgumentNullException("nextLoadout");
    // A settled run counts as played, so the flow moves on to the following place instead of
    // repeating this one.
    if (Settlement()) return BeginNext(std::move(nextLoadout));
    // The run was left unfinished: it is played again from its beginning.
    auto next = place;
    // Level, attempt and endless index stay the same. With a balance, the repeated run therefore
    // has the same id and the same inputs for its seed.
    if (nextLoadout) next.Loadout = std::move(nextLoadout);
    Begin(std::move(next));
    return true;
}

// For flows without ownership. Calling the wrong overload throws in any state, since that check
// comes before the test of the state.
bool Flow::StartNextRun() {
    if (IsOwnershipDriven())
        throw InvalidOperationException(
            "Ownership-driven flows require the latest durable loadout for the next run.");
    if (state != FlowState::Settlement && state != FlowState::Shop) return false;
    // Null keeps the loadout of the present place, if it has one.
    return BeginNext(nullptr);
}

// The caller must hand over the loadout, so that purchases made since the last run count in the
// next one.
bool Flow::StartNextRun(Truck0ShopGameplayLoadoutPtr nextLoadout) {
    if (!IsOwnershipDriven())
        throw InvalidOperationException("Only ownership-driven flows accept a durable next-run loadout.");
    if (!nextLoadout) throw ArgumentNullException("nextLoadout");
    if (state != FlowState::Settlement && state != FlowState::Shop) return false;
    return BeginNext(std::move(nextLoadout));
}

// Chooses the next place from the settlement. At level 3, attempt 2, a run that does not advance
// leads to level 3, attempt 3; one that does leads to level 4, attempt 0.
bool Flow::BeginNext(Truck0ShopGameplayLoadoutPtr nextLoadout) {
    if (!Settlement()) return false;
    auto next = place;
    if (nextLoadout) next.Loadout = std::move(nextLoadout);
    // A playtest stays on its scenario's level whatever the result, and only its attempt rises.
    if (IsRepresentativePlaytest() || !Settlement()->AdvancesLevel) {
        next.AttemptIndex = Platform::CheckedAdd(next.AttemptIndex, 1);
    } else {
        next.AttemptIndex = 0;
        // At level 99 with a balance, the endless index rises and the level stays. Without a
        // balance, min holds the level at 5.
        if (source.RuntimeBalance && next.Level == LastLevel)
            next.EndlessRunIndex = Platform::CheckedAdd(next.EndlessRunIndex, 1);
        else
            next.Level = std::min(next.Level + 1, source.RuntimeBalance ? LastLevel : LastGrayboxLevel);
    }
    Begin(std::move(next));
    return true;
}

// The run is built before anything changes: should that fail, the player still stands where they stood.
void Flow::Begin(RunPlace next) {
    // Rises for every run begun, repeated ones included, so ids without a balance do not recur
    // within a flow.
    next.RunOrdinal = Platform::CheckedAdd(next.RunOrdinal, 1);
    // The debug upgrade takes effect here, with the next run, and not in the one already built.
    auto run = std::make_shared<Truck0GameplayController>(CreateRun(next, debugRecipeUpgradeApplied));
    gameplay = std::move(run);
    place = std::move(next);
    // Until the new run is settled, no reward can be claimed and RewardedClaimed returns false.
    settledSessionId.clear();
    state = FlowState::Gameplay;
}

// Coins

std::string Flow::SettlementOperationId(std::string_view sessionId) {
    // The suffix keeps this payment apart from the reward of the same session, so each can be paid
    // once.
    return std::string(sessionId) + ":settlement";
}

std::string Flow::RewardedOperationId(std::string_view sessionId) {
    return std::string(sessionId) + ":rewarded-match";
}

bool Flow::HasPaid(std::string_view operationId) const {
    return std::ranges::find(ledgerEntries, operationId, &Truck0GrayboxLedgerEntry::OperationId) !=
           ledgerEntries.end();
}

// Pays once per operation id and returns false for a repeat, leaving coins and ledger alone.
bool Flow::TryCredit(std::string operationId, std::string kind, std::int32_t coins) {
    if (HasPaid(operationId)) return false;
    // Computed before the ledger is touched: if the sum overflows, the exception leaves no entry
    // without its coins.
    const auto total = Platform::CheckedAdd(walletCoins, coins);
    ledgerEntries.push_back({std::move(operationId), std::move(kind), coins});
    walletCoins = total;
    return true;
}

bool Flow::RewardedClaimed() const {
    return !settledSessionId.empty() && HasPaid(RewardedOperationId(settledSessionId));
}

// The callback id must not be blank but is not stored. Repeats are recognised by the session, so a
// second callback with another id returns false as well.
bool Flow::CompleteFakeRewarded(std::string_view sessionId, std::string_view callbackId) {
    if (Platform::IsBlank(callbackId)) throw Platform::ArgumentException("A callback ID is required.", "callbackId");
    // A late callback for an earlier run ends here, because Begin has cleared or a newer
    // settlement has replaced the id.
    if (!Settlement() || sessionId != settledSessionId) return false;
    return TryCredit(RewardedOperationId(sessionId), "fake-rewarded-match", Settlement()->RewardedMatchCoins);
}

// Works once per flow and only in the shop. It takes no coins and sets a flag that Begin reads.
bool Flow::ApplyDebugRecipeUpgrade() {
    if (IsRepresentativePlaytest() || state != FlowState::Shop || debugRecipeUpgradeApplied) return false;
    debugRecipeUpgradeApplied = true;
    return true;
}

}  // namespace Pelmora::Truck0::Application
