#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunEvent.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Truck0::Application {

// One deed of the player in a recorded run, whether the rules allowed it or not.
struct Truck0TraceCommand {
    std::int64_t Sequence;  // from 1, without gaps
    std::int64_t IssuedAtMs;
    std::string Kind;
    std::string TargetId;
    std::string Data;

    Truck0TraceCommand(std::int64_t sequence, std::int64_t issuedAtMs, std::string kind, std::string targetId,
        std::string data = {});
};

// What comes first when a command and something else fall on the same millisecond, a customer's last moment for
// example: in a run planned in advance the command, on a screen the frame that brought the run to that moment.
enum class Truck0TraceOrder { CommandFirst, TimeFirst };

// All that it takes to play a ramen run again.
struct Truck0DebugTrace {
    static constexpr std::int32_t SupportedSchemaVersion = 1;

    std::int32_t SchemaVersion;
    std::string DomainProtocolVersion;
    std::string FixtureId;
    std::string FixtureFingerprint;
    std::string RngProtocolVersion;
    std::uint64_t RunSeed;
    std::string SessionId;
    std::int64_t FinalAtMs;  // where the replay stops
    std::vector<Truck0TraceCommand> Commands;
    Truck0TraceOrder Order;

    Truck0DebugTrace(std::int32_t schemaVersion, std::string domainProtocolVersion, std::string fixtureId,
        std::string fixtureFingerprint, std::string rngProtocolVersion, std::uint64_t runSeed, std::string sessionId,
        std::int64_t finalAtMs, std::vector<Truck0TraceCommand> commands,
        Truck0TraceOrder order = Truck0TraceOrder::CommandFirst);
    // A run of this build.
    Truck0DebugTrace(const Domain::BaseRamenRunFixture& fixture, std::uint64_t runSeed, std::string sessionId,
        std::int64_t finalAtMs, std::vector<Truck0TraceCommand> commands,
        Truck0TraceOrder order = Truck0TraceOrder::CommandFirst);
};

// Something that happened in a recorded run.
struct Truck0TraceEvent {
    std::int64_t Sequence;
    std::int64_t OccurredAtMs;
    std::string Kind;
    std::string SubjectId;
    std::string Data;

    Truck0TraceEvent(std::int64_t sequence, std::int64_t occurredAtMs, std::string kind, std::string subjectId,
        std::string data);
    explicit Truck0TraceEvent(const Core::Domain::RunEvent& event);
    friend bool operator==(const Truck0TraceEvent&, const Truck0TraceEvent&) = default;
};

// A trace and all that came of it: a later build that plays the same run gives the same.
struct Truck0RecordedTrace {
    Truck0DebugTrace Trace;
    std::vector<Truck0TraceEvent> Events;
    std::string OutcomeCanonical;
    std::string OutcomeHash;
};

}  // namespace Pelmora::Truck0::Application
