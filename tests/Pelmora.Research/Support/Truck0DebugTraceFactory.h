/*
 * Builds traces of short Truck 0 runs from lists of timed commands. Each trace function picks a
 * fixture, and Script turns its session id and list into a RunTrace. Nothing is played here: the
 * result holds what is to be done, not what came of it.
 */
#pragma once

#include <initializer_list>

#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

// Small runs that each show one thing.
namespace Pelmora::Research::Truck0DebugTraceFactory {

using namespace Truck0::Domain;
using namespace Truck0CommandKinds;
using Core::Domain::RunProtocol::DurationMilliseconds;
using Fixture = BaseRamenRunFixture;
using Truck0TargetIds::Plate;
using Truck0TargetIds::TeaMachine;
using Truck0TargetIds::TipJar;

struct Deed {
    std::int64_t AtMs;
    const char* Kind;
    const char* Target;
};

// What somebody does in this run from its beginning to `finalAtMs`.
inline RunTrace Script(const Fixture& fixture, std::uint64_t runSeed, const char* sessionId, std::int64_t finalAtMs,
    std::initializer_list<Deed> deeds) {
    std::vector<TraceCommand> commands;
    // The size before the insertion gives the number, so the first deed gets 1 and the second 2.
    // Deeds keep the order of the list, also where their times are equal.
    for (const auto& [time, kind, target] : deeds)
        commands.emplace_back(static_cast<std::int64_t>(commands.size()) + 1, time, kind, target);
    // This run supplies the session for the trace, made from the id, seed and fixture. The deeds
    // are not carried out on it.
    const Truck0BaseRamenRun run(Core::Domain::RunSessionId(sessionId), runSeed, fixture);
    return {run.Session(), finalAtMs, std::move(commands)};
}

// Shared by the two tea traces, so that the same commands can be compared under different
// fixtures.
inline RunTrace ServeRamenAndTea(const Fixture& fixture, std::uint64_t runSeed) {
    return Script(fixture, runSeed, "debug-full-order-tea", 7500,
        {{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate}, {0, StartTeaBatch, TeaMachine},
            {6000, TakeNoodles, "station-0"}, {6000, SubmitPlate, Plate}, {6000, SubmitTea, "tea-cup-0"}});
}

inline RunTrace CreateBaseRamenTrace(std::uint64_t runSeed) {
    return Script(Fixture::CreateDefault(), runSeed, "debug-base-ramen", 7500,
        {{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate},
            {6000, TakeNoodles, "station-0"}, {6000, SubmitPlate, Plate}});
}

// Without commands, the trace shows what the run does by itself up to DurationMilliseconds.
inline RunTrace CreateDynamicArrivalTrace(std::uint64_t runSeed) {
    return Script(Fixture::CreateDynamicTestFixture(), runSeed, "debug-dynamic-arrival", DurationMilliseconds, {});
}

inline RunTrace CreateFullOrderTeaTrace(std::uint64_t runSeed) {
    return ServeRamenAndTea(Fixture::CreateFullOrderTeaTestFixture(), runSeed);
}

// With the slower tea cups of older runs.
inline RunTrace CreateFullOrderTeaTracePreBR100526ForReplay(std::uint64_t runSeed) {
    return ServeRamenAndTea(Fixture::CreateFullOrderTeaTestFixturePreBR100526ForReplay(), runSeed);
}

// Six commands share the time 6000, so the order of the list matters: addons and side go on before
// the plate is submitted, and the tip jar is collected after it.
inline RunTrace CreateRecipeTipSettlementTrace(std::uint64_t runSeed) {
    return Script(Fixture::CreateRecipeTipSettlementTestFixture(), runSeed, "debug-recipe-tip-settlement",
        DurationMilliseconds,
        {{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl1"}, {0, AddBroth, Plate},
            {6000, TakeNoodles, "station-0"}, {6000, AddAddon, "addon2"}, {6000, AddSide, "side0"},
            {6000, AddAddon, "addon0"}, {6000, SubmitPlate, Plate}, {6000, CollectTipJar, TipJar}});
}

}  // namespace Pelmora::Research::Truck0DebugTraceFactory
