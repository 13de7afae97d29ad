/*
 * Drives a run from decision to decision until its time is over. Play advances the session to the
 * next decision and calls Decide, which handles unplanned presses and follow-ups before it lets
 * the subclass plan. Act then turns the plan into a press, a loss of time or a wait, and returns
 * when to decide again. Each path also sets `use`, from which Play builds the record of spent
 * time. The presses are collected as commands, so that the finished run can be replayed from its
 * trace.
 */
#include "Pelmora.Research/Simulation/SimulatedPlayer.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using OrderRandomSampler::ModuloChance;
using Platform::CheckedAdd;
using RunProtocol::DurationMilliseconds;

SimulatedRun SimulatedRun::ByScript(
    std::unique_ptr<TruckRun> run, std::vector<TraceCommand> commands, std::int64_t end) {
    // The trace needs the run's session, so it is built before the run is moved into the result.
    RunTrace trace(run->Session(), end, std::move(commands));
    RunReplay::Play(trace, *run);
    return {std::move(run), std::move(trace), {}};
}

RecordedRun SimulatedRun::Record() const {
    return RunReplay::Record(Trace, *Run);
}

RunSettlement SimulatedRun::Earned() const {
    return Run->Settlement().value_or(RunSettlement(0, 0, 0, 0, 0));
}

// The order of the members matters: `run` gives the default seed, and CreateStream needs
// `randomSeed` before the first chance is drawn. The parameter `truckRun` is empty once `run` has
// been set.
SimulatedPlayer::SimulatedPlayer(std::unique_ptr<TruckRun> truckRun, const PlayerAbility& playerAbility,
    const PlayerStrategy& strategy, const std::string& streamKey, const Timing& playerTiming)
    : run(std::move(truckRun)), randomSeed(strategy.RandomSeed.value_or(run->Session().Provenance().RunSeed)),
      ability(playerAbility), usesAdditionalStations(ModuloChance(*CreateStream("capability", streamKey),
                                  ability.AdditionalStationUtilizationPermille)),
      preproduces(strategy.Preproduces(randomSeed)), timing(playerTiming), unplannedAction(strategy.UnplannedAction),
      attentionRandom(CreateStream("attention", streamKey)), errorRandom(CreateStream("error", streamKey)) {
    if (strategy.UsesSharedResourceSchedule) scheduler.emplace(ability.RecognitionMilliseconds);
    if (strategy.HumanBehavior)
        human.emplace(
            *strategy.HumanBehavior, randomSeed, ability.ActionIntervalMilliseconds, ability.RecognitionMilliseconds);
}

std::unique_ptr<IRandomSource> SimulatedPlayer::CreateStream(
    const std::string& purpose, const std::string& streamKey) const {
    // Each purpose has a stream of its own, such as "agent.resolved.attention.skilled", so further
    // draws for one do not shift the others. Changing this text changes what the players do with a
    // given seed.
    return DeterministicRandomStreamFactory::Shared().Create(randomSeed, "agent.resolved." + purpose + '.' + streamKey);
}

SimulatedRun SimulatedPlayer::Play(const ObserveRun& observe) {
    auto& session = run->Session();
    // The loop has no step of its own. Decide must return a time later than the one it got, or the
    // loop would not end.
    for (auto time = timing.FirstDecisionAt; time < DurationMilliseconds;) {
        session.AdvanceBy(time - run->NowMilliseconds());
        const auto next = Decide(time);  // also sets `use`
        // The next decision may lie after the end of the run, so the span is cut off there.
        spent.Spend(use, time, std::min(next, DurationMilliseconds));
        time = next;
        if (observe) observe(*run);
    }
    // The last decision may leave time over, in which the kitchen and the customers go on without
    // the player.
    session.AdvanceBy(session.RemainingMilliseconds());
    if (observe) observe(*run);
    // Without PressDelay, each press came after the run's other events of that millisecond. A replay needs this order.
    RunTrace trace(session, DurationMilliseconds, std::move(commands),
        timing.PressDelay > 0 ? TraceOrder::CommandFirst : TraceOrder::TimeFirst);
    return {std::move(run), std::move(trace), std::move(spent),
        human ? human->Events() : std::vector<HumanBehaviorEvent>()};
}

std::int64_t SimulatedPlayer::Decide(std::int64_t now) {
    if (human) {
        constexpr bool IsMistake = true;
        // Unplanned presses and follow-ups come before CanPlan, so they happen even while the
        // player is unable to plan.
        if (const auto action = unplannedAction ? unplannedAction() : std::nullopt)
            return Press(now, *action, IsMistake);
        // The press that completes a mistake, such as the second of a double press, is a mistake, too.
        if (const auto followup = human->TryFollowup(now)) return Press(now, *followup, IsMistake);
        // At least one millisecond must pass, even if the model names a time that has already
        // come.
        if (!human->CanPlan(now)) return LoseTimeUntil(std::max(now + 1, human->NextDecisionAtMilliseconds()));
    }
    return Act(now, Plan(now));
}

std::int64_t SimulatedPlayer::Act(std::int64_t now, const std::vector<HumanAction>& candidates) {
    // The lower limit of 50 ms keeps time moving for an action interval of 0. With an interval of
    // 400, a distraction below costs 1600 ms and a mistake without a HumanBehaviorModel 800 ms.
    const auto pause =
        std::max(ResourceAwareOrderScheduler::ObservationIntervalMilliseconds, ability.ActionIntervalMilliseconds);
    if (candidates.empty()) {
        // Only the choice of the time use needs the customers, so they are brought up to date here
        // and not at each decision.
        customers.Follow(run->Session().Events());
        use = customers.Count(CustomerFate::StillThere) == 0 ? TimeUse::Resting
            : IsReading(now)                                 ? TimeUse::Reading
                                                             : TimeUse::Waiting;
        return scheduler ? scheduler->NextDecisionAtMilliseconds() : CheckedAdd(now, pause);
    }
    // Chances are drawn only when there is something to press, so idle decisions use up no random
    // numbers. A distracted player does not get as far as the draw for a mistake.
    if (ModuloChance(*attentionRandom, ability.AttentionInterruptionPermille))
        return LoseTimeUntil(CheckedAdd(now, 4 * pause));
    // Simulated players without a HumanBehaviorModel never press a wrong control: a mistake only costs them time.
    if (!human && ModuloChance(*errorRandom, ability.ErrorPermille)) return LoseTimeUntil(CheckedAdd(now, 2 * pause));
    const auto& planned = Choose(candidates);
    if (!human) return Press(now, planned);
    // The model may return the planned action, one of the slips, or none if the player hesitates.
    // LastActionAltered then tells Press whether a refusal is acceptable.
    const auto action = human->ChooseAction(now, planned, SlipsFor(planned));
    if (!action) return LoseTimeUntil(std::max(now + 1, human->NextDecisionAtMilliseconds()));
    return Press(now, *action, human->LastActionAltered());
}

std::int64_t SimulatedPlayer::LoseTimeUntil(std::int64_t end) {
    use = TimeUse::Straying;
    return end;
}

std::int64_t SimulatedPlayer::Press(std::int64_t now, const HumanAction& action, bool isMistake) {
    use = isMistake ? TimeUse::Straying : TimeUse::Acting;
    const auto at = now + timing.PressDelay;
    // Returning a time past the end is enough to stop the loop in Play. No command is recorded.
    if (at >= DurationMilliseconds) return at;  // the run ends before the press
    auto& session = run->Session();
    // The command is recorded before its result is known, so the trace also contains refused
    // mistakes. The reference stays valid because nothing else is added to `commands` in this
    // call.
    const auto& command =
        commands.emplace_back(session.NextCommandSequence(), at, std::string(action.Kind), action.TargetId);
    const auto result =
        session.Apply({session.SessionId(), command.Sequence, SessionTime(at), command.Kind, command.TargetId});
    // A press is marked as a mistake only where `human` exists, so it is used below without a
    // check.
    const bool isAccepted = result.Status == CommandStatus::Accepted;
    // The run may refuse a mistake, but it must accept every planned press.
    if (isMistake) human->ObserveResult(at, isAccepted);
    else if (!isAccepted)
        throw Platform::InvalidOperationException("Resolved Agent planned a rejected command: " + command.Kind + '/' +
            command.TargetId + '/' + result.RejectionReason);
    // With a decision at 1000, a delay of 1 and an interval of 400, the press is at 1001 and the
    // next decision at 1401. The minimum of 1 keeps Play's loop moving.
    return CheckedAdd(at, std::max<std::int64_t>(1, ability.ActionIntervalMilliseconds));
}

}  // namespace Pelmora::Research
