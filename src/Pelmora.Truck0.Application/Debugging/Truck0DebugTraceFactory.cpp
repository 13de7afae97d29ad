/*
 * Builds small traces from fixed scripts, each tied to a fixture made for it. Script numbers the
 * deeds in the order in which they are listed, and the caller's seed is passed on unchanged. The
 * traces use the default CommandFirst order. Nothing is played here: whether the rules accept a
 * command shows only when the trace is recorded.
 */
#include "Pelmora.Truck0.Application/Debugging/Truck0DebugTraceFactory.h"

#include <initializer_list>

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Truck0::Application::Truck0DebugTraceFactory {

using Core::Domain::RunProtocol::DurationMilliseconds;
using Fixture = Domain::BaseRamenRunFixture;
using namespace Domain::Truck0CommandKinds;
using Domain::Truck0TargetIds::Plate;
using Domain::Truck0TargetIds::TeaMachine;
using Domain::Truck0TargetIds::TipJar;

namespace {

struct Deed {
    std::int64_t AtMs;
    const char* Kind;
    const char* Target;
};

// The list order becomes the command order, so deeds must be listed by rising time or the trace
// constructor throws.
std::vector<Truck0TraceCommand> Script(std::initializer_list<Deed> deeds) {
    std::vector<Truck0TraceCommand> commands;
    for (const auto& [time, kind, target] : deeds)
        commands.emplace_back(static_cast<std::int64_t>(commands.size()) + 1, time, kind, target);
    // Data stays empty in these commands, because a Deed has no field for it.
    return commands;
}

// Both tea traces share this script and session id, so their fixtures are what sets them apart.
// Noodles and tea start at 0, both are handed over at 6000, and the replay goes on until 7500.
Truck0DebugTrace ServeRamenAndTea(const Fixture& fixture, std::uint64_t runSeed) {
    return {fixture, runSeed, "debug-full-order-tea", 7500,
        Script({{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate},
            {0, StartTeaBatch, TeaMachine}, {6000, TakeNoodles, "station-0"}, {6000, SubmitPlate, Plate},
            {6000, SubmitTea, "tea-cup-0"}})};
}

}  // namespace

Truck0DebugTrace CreateBaseRamenTrace(std::uint64_t runSeed) {
    return {Fixture::CreateDefault(), runSeed, "debug-base-ramen", 7500,
        Script({{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate},
            {6000, TakeNoodles, "station-0"}, {6000, SubmitPlate, Plate}})};
}

// Without commands, only the passing of time drives this run, and it is played for its full
// duration.
Truck0DebugTrace CreateDynamicArrivalTrace(std::uint64_t runSeed) {
    return {Fixture::CreateDynamicTestFixture(), runSeed, "debug-dynamic-arrival", DurationMilliseconds, {}};
}

Truck0DebugTrace CreateFullOrderTeaTrace(std::uint64_t runSeed) {
    return ServeRamenAndTea(Fixture::CreateFullOrderTeaTestFixture(), runSeed);
}

Truck0DebugTrace CreateFullOrderTeaTracePreBR100526ForReplay(std::uint64_t runSeed) {
    return ServeRamenAndTea(Fixture::CreateFullOrderTeaTestFixturePreBR100526ForReplay(), runSeed);
}

// Six commands fall on 6000, so their listed order matters: the addons and the side come before
// SubmitPlate, and CollectTipJar comes last.
Truck0DebugTrace CreateRecipeTipSettlementTrace(std::uint64_t runSeed) {
    return {Fixture::CreateRecipeTipSettlementTestFixture(), runSeed, "debug-recipe-tip-settlement",
        DurationMilliseconds,
        Script({{0, StartNoodles, "station-0"}, {0, PlaceBowl, "bowl1"}, {0, AddBroth, Plate},
            {6000, TakeNoodles, "station-0"}, {6000, AddAddon, "addon2"}, {6000, AddSide, "side0"},
            {6000, AddAddon, "addon0"}, {6000, SubmitPlate, Plate}, {6000, CollectTipJar, TipJar}})};
}

}  // namespace Pelmora::Truck0::Application::Truck0DebugTraceFactory
