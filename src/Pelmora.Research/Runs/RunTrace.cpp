/*
 * Builds the parts of a recorded run and refuses numbers that do not fit one. Commands and events
 * check their own sequence and time; RunTrace then checks the commands against each other and
 * against the end time, so that a replay can apply them from first to last without sorting.
 */
#include "Pelmora.Research/Runs/RunTrace.h"

#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Research {

using Core::Domain::RunProtocol::DurationMilliseconds;
using Platform::RequireAtLeast;
using Platform::RequireRange;

// A command must come before the end of the run, at DurationMilliseconds - 1 at the latest, while
// an event or the final time may lie on the end itself.
TraceCommand::TraceCommand(
    std::int64_t sequence, std::int64_t issuedAtMs, std::string kind, std::string targetId, std::string data)
    : Sequence(RequireAtLeast(sequence, 1, "sequence")),
      IssuedAtMs(RequireRange(issuedAtMs, 0, DurationMilliseconds - 1, "issuedAtMs")), Kind(std::move(kind)),
      TargetId(std::move(targetId)), Data(std::move(data)) {}

RunTrace::RunTrace(std::int32_t schemaVersion, std::string domainProtocolVersion,
    Core::Domain::RunProvenance provenance, std::string sessionId, std::int64_t finalAtMs,
    std::vector<TraceCommand> commands, TraceOrder order)
    : SchemaVersion(schemaVersion), DomainProtocolVersion(std::move(domainProtocolVersion)),
      Provenance(std::move(provenance)), SessionId(std::move(sessionId)),
      FinalAtMs(RequireRange(finalAtMs, 0, DurationMilliseconds, "finalAtMs")), Commands(std::move(commands)),
      Order(order) {
    const auto require = [](bool condition, const char* message) {
        if (!condition) throw Platform::ArgumentException(message, "values");
    };
    std::int64_t sequence = 0, time = 0;
    for (const auto& command : Commands) {
        // The numbers 1, 2, 3 pass; 1, 3 fail at the second command, where 2 is expected. An empty
        // list passes.
        require(command.Sequence == ++sequence, "Trace command sequence must be contiguous and one-based.");
        // Equal times are allowed: several commands may share a millisecond, and their place in
        // the list decides.
        require(command.IssuedAtMs >= time, "Trace command time cannot regress.");
        require(command.IssuedAtMs <= FinalAtMs, "Trace commands cannot occur after finalAtMs.");
        time = command.IssuedAtMs;
    }
}

// Delegates to the constructor above, so a run that was just played passes the same checks as one
// read from a file.
RunTrace::RunTrace(const Core::Domain::RunSession& session, std::int64_t finalAtMs, std::vector<TraceCommand> commands,
    TraceOrder order)
    : RunTrace(SupportedSchemaVersion, std::string(Core::Domain::RunProtocol::Version), session.Provenance(),
          session.SessionId().Value, finalAtMs, std::move(commands), order) {}

std::string ComputeCommandTraceHash(const RunTrace& trace) {
    // Each command adds one line, such as "3|1500|kind|target|data". The session, the seed and the
    // trace order are left out.
    Platform::Sha256 hash;
    for (const auto& command : trace.Commands)
        hash.Add(std::to_string(command.Sequence) + '|' + std::to_string(command.IssuedAtMs) + '|' + command.Kind +
            '|' + command.TargetId + '|' + command.Data + '\n');
    return Platform::ToHex(hash.Finish());
}

TraceEvent::TraceEvent(
    std::int64_t sequence, std::int64_t occurredAtMs, std::string kind, std::string subjectId, std::string data)
    : Sequence(RequireAtLeast(sequence, 1, "sequence")),
      OccurredAtMs(RequireRange(occurredAtMs, 0, DurationMilliseconds, "occurredAtMs")), Kind(std::move(kind)),
      SubjectId(std::move(subjectId)), Data(std::move(data)) {}

TraceEvent::TraceEvent(const Core::Domain::RunEvent& event)
    : TraceEvent(event.Sequence, event.OccurredAt.Milliseconds, event.Kind, event.SubjectId, event.Data) {}

}  // namespace Pelmora::Research
