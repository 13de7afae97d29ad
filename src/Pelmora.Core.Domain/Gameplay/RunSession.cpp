/*
 * Drives a run along one clock. Commands and elapsed time move it forward, and scheduled actions
 * that fall due on the way go to the rules first. The rules answer with effects, which
 * ApplyEffects turns into numbered events and further actions. Once EndRun has set the status to
 * Finished, neither time nor commands change the run.
 */
#include "Pelmora.Core.Domain/Gameplay/RunSession.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"

namespace Pelmora::Core::Domain {

namespace {

constexpr SessionTime RunEnd{RunProtocol::DurationMilliseconds};

}  // namespace

RunSession::RunSession(
    RunSessionId id, RunProvenance origin, IRunKernelRules& runRules, const IRandomStreamFactory& streams)
    : sessionId(std::move(id)), provenance(std::move(origin)), rules(runRules), randomStreamFactory(streams) {
    if (sessionId.Value.empty())
        throw Platform::ArgumentException("A non-default run session ID is required.", "sessionId");
    // A seed repeats the same numbers only with the same generator protocol.
    if (provenance.RngProtocolVersion != randomStreamFactory.ProtocolVersion())
        throw Platform::ArgumentException(
            "Run provenance RNG protocol does not match the injected random stream factory.", "randomStreamFactory");
    // Emitted before the rules are initialized, so that it is event 1.
    Emit({"run.started", sessionId.Value, EventData("duration-ms", RunProtocol::DurationMilliseconds)});
    ApplyEffects(rules.Initialize(*this));
    RunThrough(now);
}

CommandResult RunSession::Apply(const GameplayCommand& command) {
    const auto eventStart = events.size();
    // This refusal adds no event and uses up no sequence number, so the next command must carry
    // the same number.
    if (const auto refusal = EnvelopeRefusal(command); !refusal.empty())
        return ResultSince(eventStart, CommandStatus::Rejected, std::string(refusal));
    // A command at 120,000 ms or later ends the run. It is rejected, but its result holds the
    // closing events.
    if (command.IssuedAt >= RunEnd) {
        EndRun();
        return ResultSince(eventStart, CommandStatus::Rejected, std::string(RunRejectionReasons::RunFinished));
    }

    while (const auto action = scheduler.TryTakeBeforeCommand(command.IssuedAt)) Dispatch(*action);
    // Set after the earlier actions, because Dispatch moves the clock to each action's due time.
    now = command.IssuedAt;
    auto handled = rules.HandleCommand(command, *this);
    ++nextCommandSequence;  // also if the rules reject the command
    EventData data("sequence", command.Sequence, "kind", command.Kind, "data", command.Data);
    if (handled.Status == CommandStatus::Rejected) {
        data.Add("reason", handled.RejectionReason);
        Emit({"command.rejected", command.TargetId, std::move(data)});
    } else {
        // Comes before the effects, so the command's own event precedes the events it causes.
        Emit({"command.accepted", command.TargetId, std::move(data)});
        ApplyEffects(std::move(handled.Effects));
    }
    // Runs what is still due at this moment, including actions the command has just scheduled for
    // it.
    RunThrough(now);
    return ResultSince(eventStart, handled.Status, std::move(handled.RejectionReason));
}

CommandResult RunSession::Command(std::string kind, std::string targetId, std::string data) {
    return Apply({sessionId, nextCommandSequence, now, std::move(kind), std::move(targetId), std::move(data)});
}

// The first failing check gives the reason: a paused run reports a wrong sequence number before
// the pause. After the end the clock stands at 120,000 ms, so a command with an earlier time is
// refused as a time regression.
std::string_view RunSession::EnvelopeRefusal(const GameplayCommand& command) const {
    if (command.SessionId != sessionId) return RunRejectionReasons::WrongSession;
    if (command.Sequence != nextCommandSequence) return RunRejectionReasons::UnexpectedSequence;
    if (command.IssuedAt < now) return RunRejectionReasons::TimeRegression;
    if (status == RunStatus::Finished) return RunRejectionReasons::RunFinished;
    if (status == RunStatus::Paused) return RunRejectionReasons::RunPaused;
    return {};
}

// Copies the events added since `eventStart`; the list is empty if there were none.
CommandResult RunSession::ResultSince(std::size_t eventStart, CommandStatus commandStatus, std::string reason) const {
    return {commandStatus, std::move(reason), {events.begin() + static_cast<std::ptrdiff_t>(eventStart), events.end()}};
}

void RunSession::AdvanceBy(std::int64_t elapsedMilliseconds) {
    if (elapsedMilliseconds < 0)
        throw Platform::ArgumentOutOfRangeException("elapsedMilliseconds", "Elapsed session time cannot be negative.");
    if (elapsedMilliseconds == 0 || status != RunStatus::Running) return;
    // Compares with the remaining time, so a huge step cannot overflow. At 119,990 ms, a step of
    // 10 ends the run.
    if (elapsedMilliseconds >= RunEnd.Milliseconds - now.Milliseconds) {
        EndRun();
        return;
    }
    const auto target = now.Add(elapsedMilliseconds);
    // The clock jumps to the target only afterwards, so that each action runs at its own due time.
    // The last one may lie before the target.
    RunThrough(target);
    now = target;
}

void RunSession::EndRun() {
    while (const auto action = scheduler.TryTakeBefore(RunEnd)) Dispatch(*action);
    // Set before the rules are called, so that they and the last events see the end time.
    now = RunEnd;
    auto effects = rules.HandleRunEnded(*this);
    if (!effects.ScheduledActions.empty())
        throw Platform::InvalidOperationException("Run-end effects cannot schedule new actions.");
    ApplyEffects(std::move(effects));
    status = RunStatus::Finished;
    // Drops the actions that were not due before the end.
    scheduler.Clear();
    Emit({"run.finished", sessionId.Value, EventData("reason", "time-expired")});
}

bool RunSession::TryPause() {
    if (status != RunStatus::Running) return false;
    status = RunStatus::Paused;
    // Pause events enter the digest, so a run with a pause hashes differently from one without.
    Emit({"run.paused", sessionId.Value});
    return true;
}

bool RunSession::TryResume() {
    if (status != RunStatus::Paused) return false;
    status = RunStatus::Running;
    Emit({"run.resumed", sessionId.Value});
    return true;
}

IRandomSource& RunSession::GetRandomStream(std::string_view streamId) {
    // A known id returns the same stream, which goes on from where it was left.
    if (const auto found = randomStreams.find(streamId); found != randomStreams.end()) return *found->second;
    auto id = StableIdentifier::Require(std::string(streamId), "streamId");
    auto stream = randomStreamFactory.Create(provenance.RunSeed, id);
    return *randomStreams.emplace(std::move(id), std::move(stream)).first->second;
}

RunReplayDigest RunSession::CreateReplayDigest() const {
    return RunReplayDigest::Create(provenance, sessionId, events, rules.CaptureOutcomeCanonical());
}

void RunSession::Emit(RunEventDraft draft) {
    // Events are only ever appended, so size plus one gives numbers without gaps.
    const auto sequence = static_cast<std::int64_t>(events.size()) + 1;
    events.push_back(
        {sessionId, sequence, now, std::move(draft.Kind), std::move(draft.SubjectId), std::move(draft.Data)});
}

void RunSession::ApplyEffects(RunRuleEffects effects) {
    for (auto& event : effects.Events) Emit(std::move(event));
    for (auto& action : effects.ScheduledActions) scheduler.Schedule(std::move(action), now);
}

void RunSession::Dispatch(const ScheduledAction& action) {
    // Moved first, so that the rules and their events get the action's due time.
    now = action.DueAt;
    ApplyEffects(rules.HandleScheduledAction(action, *this));
}

// Asks the scheduler again after each action, so one that a handler adds within `time` runs in the
// same pass.
void RunSession::RunThrough(SessionTime time) {
    while (const auto action = scheduler.TryTakeThrough(time)) Dispatch(*action);
}

}  // namespace Pelmora::Core::Domain
