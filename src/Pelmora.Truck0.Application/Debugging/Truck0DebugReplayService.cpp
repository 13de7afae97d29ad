/*
 * Plays a trace in a new run and compares the result with what was recorded earlier. Record checks
 * that the trace fits this build and the fixture, feeds its commands to the session in order, and
 * captures events and outcome. Verify records the same trace again and reports the first
 * difference. A trace that does not fit throws before anything is played, while a run that goes
 * differently comes back as an unsuccessful verification.
 */
#include "Pelmora.Truck0.Application/Debugging/Truck0DebugReplayService.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Truck0.Application/Debugging/Truck0TraceFixtureRegistry.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck0::Application {

namespace {

using Domain::BaseRamenRunFixture;

void CheckContract(const Truck0DebugTrace& trace, const BaseRamenRunFixture& fixture) {
    const auto require = [](bool condition, const char* message) {
        if (!condition) throw Platform::InvalidOperationException(message);
    };
    require(trace.SchemaVersion == Truck0DebugTrace::SupportedSchemaVersion, "Unsupported trace schema version.");
    require(trace.DomainProtocolVersion == Core::Domain::RunProtocol::Version,
        "Trace Domain protocol does not match this build.");
    // The id alone is not enough: a fixture may keep its id while its content changes, and the
    // fingerprint shows that.
    require(trace.FixtureId == fixture.FixtureId() && trace.FixtureFingerprint == fixture.Fingerprint(),
        "Trace fixture identity does not match this build.");
    require(trace.RngProtocolVersion == Core::Domain::DeterministicRandomStreamFactory::Version,
        "Trace RNG protocol does not match this build.");
}

// Outcome differences are reported before event differences, so a hash mismatch says nothing about
// whether the events match.
std::string Compare(const Truck0RecordedTrace& expected, const Truck0RecordedTrace& actual) {
    if (actual.OutcomeHash != expected.OutcomeHash) return "outcome-hash-mismatch";
    if (actual.OutcomeCanonical != expected.OutcomeCanonical) return "outcome-canonical-mismatch";
    if (actual.Events.size() != expected.Events.size()) return "event-count-mismatch";
    // Both lists have the same length here, so reaching the end of one means that all events are
    // equal.
    const auto different = std::ranges::mismatch(expected.Events, actual.Events).in1;
    if (different == expected.Events.end()) return "verified";
    // The position counts from 0: a difference in the third event gives "event-mismatch-at-2".
    return "event-mismatch-at-" + std::to_string(different - expected.Events.begin());
}

}  // namespace

Truck0RecordedTrace Truck0DebugReplayService::Record(Truck0DebugTrace trace) {
    const auto fixture = Truck0TraceFixtureRegistry::Require(trace.FixtureId);
    return Record(std::move(trace), fixture);
}

Truck0RecordedTrace Truck0DebugReplayService::Record(Truck0DebugTrace trace, const BaseRamenRunFixture& fixture) {
    CheckContract(trace, fixture);
    Domain::Truck0BaseRamenRun run(Core::Domain::RunSessionId(trace.SessionId), trace.RunSeed, fixture);
    auto& session = run.Session();
    // AdvanceBy takes a duration, so the target time is turned into its distance from the
    // session's present time.
    const auto advanceTo = [&](std::int64_t time) { session.AdvanceBy(time - session.Now().Milliseconds); };
    for (const auto& command : trace.Commands) {
        // With CommandFirst the session receives the command before this loop has moved it to the
        // command's time.
        if (trace.Order == Truck0TraceOrder::TimeFirst) advanceTo(command.IssuedAtMs);
        session.Apply({session.SessionId(), command.Sequence, Core::Domain::SessionTime(command.IssuedAtMs),
            command.Kind, command.TargetId, command.Data});
    }
    // Plays on after the last command, so that later events up to the end of the trace are
    // captured too.
    advanceTo(trace.FinalAtMs);
    return Record(std::move(trace), run);
}

Truck0RecordedTrace Truck0DebugReplayService::Record(Truck0DebugTrace trace, const Domain::Truck0BaseRamenRun& run) {
    const auto& events = run.Session().Events();
    // Each event is copied into a Truck0TraceEvent, so the result does not depend on the run,
    // which may end with the caller.
    return {std::move(trace), {events.begin(), events.end()}, run.Rules().CaptureOutcomeCanonical(),
        run.Session().CreateReplayDigest().OutcomeHash};
}

Truck0ReplayVerification Truck0DebugReplayService::Verify(const Truck0RecordedTrace& recorded) {
    return Verify(recorded, Truck0TraceFixtureRegistry::Require(recorded.Trace.FixtureId));
}

Truck0ReplayVerification Truck0DebugReplayService::Verify(
    const Truck0RecordedTrace& recorded, const BaseRamenRunFixture& fixture) {
    // Record gets a copy of the trace, which leaves the recorded one intact for the comparison.
    auto actual = Record(recorded.Trace, fixture);
    auto message = Compare(recorded, actual);
    const bool succeeded = message == "verified";
    return {succeeded, std::move(message), std::move(actual)};
}

}  // namespace Pelmora::Truck0::Application
