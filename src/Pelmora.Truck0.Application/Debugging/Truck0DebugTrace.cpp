/*
 * Builds the parts of a recorded run and refuses values that could not belong to one. Commands and
 * events check their own numbers, and the trace then checks its commands as a sequence. A trace
 * can take its identity from stored values or from a fixture and this build's versions. Stored
 * versions and fingerprints are kept as given here, since Truck0DebugReplayService compares them
 * before a replay.
 */
#include "Pelmora.Truck0.Application/Debugging/Truck0DebugTrace.h"

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck0::Application {

using Core::Domain::RunProtocol::DurationMilliseconds;
using Platform::RequireAtLeast;
using Platform::RequireRange;

// A command must come before the end of the run: its last possible time is DurationMilliseconds -
// 1, while a trace or an event may reach DurationMilliseconds itself.
Truck0TraceCommand::Truck0TraceCommand(std::int64_t sequence, std::int64_t issuedAtMs, std::string kind,
    std::string targetId, std::string data)
    : Sequence(RequireAtLeast(sequence, 1, "sequence")),
      IssuedAtMs(RequireRange(issuedAtMs, 0, DurationMilliseconds - 1, "issuedAtMs")), Kind(std::move(kind)),
      TargetId(std::move(targetId)), Data(std::move(data)) {}

Truck0DebugTrace::Truck0DebugTrace(std::int32_t schemaVersion, std::string domainProtocolVersion,
    std::string fixtureId, std::string fixtureFingerprint, std::string rngProtocolVersion, std::uint64_t runSeed,
    std::string sessionId, std::int64_t finalAtMs, std::vector<Truck0TraceCommand> commands, Truck0TraceOrder order)
    : SchemaVersion(schemaVersion), DomainProtocolVersion(std::move(domainProtocolVersion)),
      FixtureId(std::move(fixtureId)), FixtureFingerprint(std::move(fixtureFingerprint)),
      RngProtocolVersion(std::move(rngProtocolVersion)), RunSeed(runSeed), SessionId(std::move(sessionId)),
      FinalAtMs(RequireRange(finalAtMs, 0, DurationMilliseconds, "finalAtMs")), Commands(std::move(commands)),
      Order(order) {
    const auto require = [](bool condition, const char* message) {
        if (!condition) throw Platform::ArgumentException(message, "values");
    };
    // The loop reads the members, because the parameter `commands` has already been moved from.
    std::int64_t sequence = 0, time = 0;
    for (const auto& command : Commands) {
        // The counter rises before the comparison, so the first command must be 1. Sequences 1, 2,
        // 4 fail at the third command, where 3 is expected.
        require(command.Sequence == ++sequence, "Trace command sequence must be contiguous and one-based.");
        // Equal times are allowed, and the sequence then decides which command comes first.
        require(command.IssuedAtMs >= time, "Trace command time cannot regress.");
        require(command.IssuedAtMs <= FinalAtMs, "Trace commands cannot occur after finalAtMs.");
        time = command.IssuedAtMs;
    }
}

// Delegates to the constructor above, so the same checks apply. The identity comes from the
// fixture and this build, which is what CheckContract later compares.
Truck0DebugTrace::Truck0DebugTrace(const Domain::BaseRamenRunFixture& fixture, std::uint64_t runSeed,
    std::string sessionId, std::int64_t finalAtMs, std::vector<Truck0TraceCommand> commands, Truck0TraceOrder order)
    : Truck0DebugTrace(SupportedSchemaVersion, std::string(Core::Domain::RunProtocol::Version), fixture.FixtureId(),
          fixture.Fingerprint(), std::string(Core::Domain::DeterministicRandomStreamFactory::Version), runSeed,
          std::move(sessionId), finalAtMs, std::move(commands), order) {}

Truck0TraceEvent::Truck0TraceEvent(std::int64_t sequence, std::int64_t occurredAtMs, std::string kind,
    std::string subjectId, std::string data)
    : Sequence(RequireAtLeast(sequence, 1, "sequence")),
      OccurredAtMs(RequireRange(occurredAtMs, 0, DurationMilliseconds, "occurredAtMs")), Kind(std::move(kind)),
      SubjectId(std::move(subjectId)), Data(std::move(data)) {}

// Goes through the checking constructor, so an event from a run must meet the same limits as one
// given by its values.
Truck0TraceEvent::Truck0TraceEvent(const Core::Domain::RunEvent& event)
    : Truck0TraceEvent(event.Sequence, event.OccurredAt.Milliseconds, event.Kind, event.SubjectId, event.Data) {}

}  // namespace Pelmora::Truck0::Application
