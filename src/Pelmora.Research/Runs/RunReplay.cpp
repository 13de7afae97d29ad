/*
 * Plays a recorded run again and compares the results. Verify hands the trace to Play, which
 * checks that the run fits it, applies the commands in order and lets time pass up to the recorded
 * end. Record then gathers the events and the outcome, and Compare looks for the first difference
 * from the old recording.
 */
#include "Pelmora.Research/Runs/RunReplay.h"

#include <algorithm>

#include "Pelmora.Research/Runs/RunChecks.h"

namespace Pelmora::Research::RunReplay {

using Core::Domain::TruckRun;

namespace {

// Called before the first command, so that a run with another setup or version is refused and not
// reported as a mismatch.
void CheckContract(const RunTrace& trace, const Core::Domain::RunProvenance& run) {
    const auto& recorded = trace.Provenance;
    Require(trace.SchemaVersion == RunTrace::SupportedSchemaVersion, "Unsupported trace schema version.");
    Require(
        trace.DomainProtocolVersion == run.DomainProtocolVersion, "Trace Domain protocol does not match this build.");
    Require(recorded.ConfigFixtureId == run.ConfigFixtureId && recorded.ConfigFingerprint == run.ConfigFingerprint,
        "Trace fixture identity does not match this build.");
    Require(recorded.RngProtocolVersion == run.RngProtocolVersion, "Trace RNG protocol does not match this build.");
}

std::string Compare(const RecordedRun& expected, const RecordedRun& actual) {
    if (actual.OutcomeHash != expected.OutcomeHash) return "outcome-hash-mismatch";
    if (actual.OutcomeCanonical != expected.OutcomeCanonical) return "outcome-canonical-mismatch";
    if (actual.Events.size() != expected.Events.size()) return "event-count-mismatch";
    // The sizes are equal here, so the end of one list is also the end of the other. The index in
    // the message counts from 0.
    const auto different = std::ranges::mismatch(expected.Events, actual.Events).in1;
    if (different == expected.Events.end()) return "verified";
    return "event-mismatch-at-" + std::to_string(different - expected.Events.begin());
}

}  // namespace

RecordedRun Play(RunTrace trace, TruckRun& run) {
    auto& session = run.Session();
    CheckContract(trace, session.Provenance());
    // AdvanceBy takes a duration: to go from 1,200 ms to 1,500, it gets 300.
    const auto advanceTo = [&](std::int64_t time) { session.AdvanceBy(time - run.NowMilliseconds()); };
    for (const auto& command : trace.Commands) {
        // Without this, Apply would handle the command before other events of the same millisecond.
        if (trace.Order == TraceOrder::TimeFirst) advanceTo(command.IssuedAtMs);
        session.Apply({session.SessionId(), command.Sequence, Core::Domain::SessionTime(command.IssuedAtMs),
            command.Kind, command.TargetId, command.Data});
    }
    // What happens between the last command and the end belongs to the recording too.
    advanceTo(trace.FinalAtMs);
    return Record(std::move(trace), run);
}

RecordedRun Record(RunTrace trace, const TruckRun& run) {
    const auto& events = run.Session().Events();
    return {std::move(trace), {events.begin(), events.end()}, run.Rules().CaptureOutcomeCanonical(),
        run.Session().CreateReplayDigest().OutcomeHash};
}

ReplayVerification Verify(const RecordedRun& recorded, TruckRun& run) {
    auto actual = Play(recorded.Trace, run);
    auto message = Compare(recorded, actual);
    // Must be computed before the message is moved into the result.
    const bool succeeded = message == "verified";
    return {succeeded, std::move(message), std::move(actual)};
}

}  // namespace Pelmora::Research::RunReplay
