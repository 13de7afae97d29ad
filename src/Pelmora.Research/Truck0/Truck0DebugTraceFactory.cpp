/*
 * Writes down short ramen runs as traces: a session, an end time and a numbered list of commands.
 * Each public function chooses a fixture, a session id and the deeds, and Script builds the trace
 * from them. No command is played here, so a wrong time or target shows only when the trace is
 * played. The seed comes from the caller, while the deeds are the same for each seed.
 */
#include "Pelmora.Research/Truck0/Truck0DebugTraceFactory.h"

#include <initializer_list>

#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Research::Truck0DebugTraceFactory {

using namespace Truck0::Domain;
using namespace Truck0CommandKinds;
using Core::Domain::RunProtocol::DurationMilliseconds;
using Fixture = BaseRamenRunFixture;
using Truck0TargetIds::Plate;
using Truck0TargetIds::TeaMachine;
using Truck0TargetIds::TipJar;

namespace {

// Deeds are listed in the order in which they are done, also when their times are equal.
struct Deed {
    std::int64_t AtMs;
    const char* Kind;
    const char* Target;
};

// What somebody does in this run from its beginning to `finalAtMs`.
RunTrace Script(const Fixture& fixture, std::uint64_t runSeed, const char* sessionId, std::int64_t finalAtMs,
    std::initializer_list<Deed> deeds) {
    std::vector<TraceCommand> commands;
    // Numbers start at 1, since the size is read before the command is added.
    for (const auto& [time, kind, target] : deeds)
        commands.emplace_back(static_cast<std::int64_t>(commands.size()) + 1, time, kind, target);
    // Built only to give the trace its session; time doesn't advance in it and no command is sent
    // to it.
    const Truck0BaseRamenRun run(Core::Domain::RunSessionId(sessionId), runSeed, fixture);
    return {run.Session(), finalAtMs, std::move(commands)};
}

// Shared by both tea traces, so they have the same deeds and session id and differ only through
// their fixture. Noodles, plate and tea are all handled at 6000 ms, and the run goes on for
// another 1500 ms.
RunTrace ServeRamenAndTea(const Fixture& fixture, std::uint64_t runSeed) {
    return Script(fixture, runSeed, "debug-full-order-tea", 7500,
        {{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate}, {0, StartTeaBatch, TeaMachine},
            {6000, TakeNoodles, "station-0"}, {6000, SubmitPlate, Plate}, {6000, SubmitTea, "tea-cup-0"}});
}

}  // namespace

// The noodles start at 0 and are taken at 6000 ms. These times are written out, so a change of the
// cooking time in the rules doesn't reach them.
RunTrace CreateBaseRamenTrace(std::uint64_t runSeed) {
    return Script(Fixture::CreateDefault(), runSeed, "debug-base-ramen", 7500,
        {{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate},
            {6000, TakeNoodles, "station-0"}, {6000, SubmitPlate, Plate}});
}

// Has no deeds: the trace shows only what the run does by itself over its full duration.
RunTrace CreateDynamicArrivalTrace(std::uint64_t runSeed) {
    return Script(Fixture::CreateDynamicTestFixture(), runSeed, "debug-dynamic-arrival", DurationMilliseconds, {});
}

RunTrace CreateFullOrderTeaTrace(std::uint64_t runSeed) {
    return ServeRamenAndTea(Fixture::CreateFullOrderTeaTestFixture(), runSeed);
}

RunTrace CreateFullOrderTeaTracePreBR100526ForReplay(std::uint64_t runSeed) {
    return ServeRamenAndTea(Fixture::CreateFullOrderTeaTestFixturePreBR100526ForReplay(), runSeed);
}

// The large bowl and its extras go onto the plate before it is submitted, and the tip jar is
// emptied after that, when there can be a tip. Unlike the ramen and tea traces, this one lasts the
// full duration.
RunTrace CreateRecipeTipSettlementTrace(std::uint64_t runSeed) {
    return Script(Fixture::CreateRecipeTipSettlementTestFixture(), runSeed, "debug-recipe-tip-settlement",
        DurationMilliseconds,
        {{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl1"}, {0, AddBroth, Plate},
            {6000, TakeNoodles, "station-0"}, {6000, AddAddon, "addon2"}, {6000, AddSide, "side0"},
            {6000, AddAddon, "addon0"}, {6000, SubmitPlate, Plate}, {6000, CollectTipJar, TipJar}});
}

}  // namespace Pelmora::Research::Truck0DebugTraceFactory
