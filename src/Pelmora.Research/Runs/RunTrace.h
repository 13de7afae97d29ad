#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunSession.h"
#include "Pelmora.Research/Runs/RunChoice.h"

namespace Pelmora::Research {

// One deed of the player in a recorded run, whether the rules allowed it or not.
struct TraceCommand {
    std::int64_t Sequence;  // from 1, without gaps
    std::int64_t IssuedAtMs;
    std::string Kind;
    std::string TargetId;
    std::string Data;

    TraceCommand(
        std::int64_t sequence, std::int64_t issuedAtMs, std::string kind, std::string targetId, std::string data = {});
};

// What comes first when a command and something else fall on the same millisecond, a customer's last moment for
// example: in a run planned in advance the command, on a screen the frame that brought the run to that moment.
enum class TraceOrder { CommandFirst, TimeFirst };

// All that it takes to play a run of any truck again.
struct RunTrace {
    static constexpr std::int32_t SupportedSchemaVersion = 1;

    std::int32_t SchemaVersion;
    std::string DomainProtocolVersion;
    Core::Domain::RunProvenance Provenance;
    std::string SessionId;
    std::int64_t FinalAtMs;  // where the replay stops
    std::vector<TraceCommand> Commands;
    TraceOrder Order;

    RunTrace(std::int32_t schemaVersion, std::string domainProtocolVersion, Core::Domain::RunProvenance provenance,
        std::string sessionId, std::int64_t finalAtMs, std::vector<TraceCommand> commands, TraceOrder order);
    // Of a run that this build has made.
    RunTrace(const Core::Domain::RunSession& session, std::int64_t finalAtMs, std::vector<TraceCommand> commands,
        TraceOrder order = TraceOrder::CommandFirst);
};

// Over the commands alone: equal for runs in which the player did the same.
// So far only tests use it.
std::string ComputeCommandTraceHash(const RunTrace& trace);

// Something that happened in a recorded run.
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

// A trace and all that came of it: a later build that plays the same run gives the same.
struct RecordedRun {
    RunTrace Trace;
    std::vector<TraceEvent> Events;
    std::string OutcomeCanonical;
    std::string OutcomeHash;
    std::optional<RunChoice> Choice = {};  // of which run it is; none where the trace's configuration tells it
};

}  // namespace Pelmora::Research
