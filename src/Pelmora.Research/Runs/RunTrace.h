#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunSession.h"
#include "Pelmora.Research/Runs/RunChoice.h"

namespace Pelmora::Research {

// One command of the player in a recorded run, accepted or not.
struct TraceCommand {
    std::int64_t Sequence;  // from 1, without gaps
    std::int64_t IssuedAtMs;
    std::string Kind;
    std::string TargetId;
    std::string Data;

    TraceCommand(
        std::int64_t sequence, std::int64_t issuedAtMs, std::string kind, std::string targetId, std::string data = {});
};

// Whether a run handles a player's command before or after the events of the same millisecond, such as a customer who
// leaves. The game's screen uses TimeFirst. A replay must use the order of the recorded run.
enum class TraceOrder { CommandFirst, TimeFirst };

// All that is needed to replay a run of any truck.
struct RunTrace {
    static constexpr std::int32_t SupportedSchemaVersion = 1;

    std::int32_t SchemaVersion;
    std::string DomainProtocolVersion;
    Core::Domain::RunProvenance Provenance;
    std::string SessionId;
    std::int64_t FinalAtMs;  // when the replay stops
    std::vector<TraceCommand> Commands;
    TraceOrder Order;

    RunTrace(std::int32_t schemaVersion, std::string domainProtocolVersion, Core::Domain::RunProvenance provenance,
        std::string sessionId, std::int64_t finalAtMs, std::vector<TraceCommand> commands, TraceOrder order);
    // The trace of a run that was played with this build.
    RunTrace(const Core::Domain::RunSession& session, std::int64_t finalAtMs, std::vector<TraceCommand> commands,
        TraceOrder order = TraceOrder::CommandFirst);
};

// A hash of the commands alone: equal for two runs if the player did the same at the same times.
// So far only tests use it.
std::string ComputeCommandTraceHash(const RunTrace& trace);

// An event in a recorded run.
struct TraceEvent {
    std::int64_t Sequence;
    std::int64_t OccurredAtMs;
    std::string Kind;
    std::string SubjectId;
    std::string Data;

    TraceEvent(
        std::int64_t sequence, std::int64_t occurredAtMs, std::string kind, std::string subjectId, std::string data);
    explicit TraceEvent(const Core::Domain::RunEvent& event);
    friend bool operator==(const TraceEvent&, const TraceEvent&) = default;
};

// A trace and the result of its run. A later build must get the same result when it replays the trace.
struct RecordedRun {
    RunTrace Trace;
    std::vector<TraceEvent> Events;
    std::string OutcomeCanonical;
    std::string OutcomeHash;
    std::optional<RunChoice> Choice = {};  // setup of the run; old recordings have only its id, in Provenance
};

}  // namespace Pelmora::Research
