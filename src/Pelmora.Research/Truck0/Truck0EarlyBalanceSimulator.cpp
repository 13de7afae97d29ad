/*
 * Writes down all of a player's commands before the run is played, then passes them to
 * SimulatedRun::ByScript. PlanCommands keeps its own clock, which moves on with each press and
 * each wait. The plan depends on the ability, the station count and the run's seed, not on what
 * happens in the run.
 */
#include "Pelmora.Research/Truck0/Truck0EarlyBalanceSimulator.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Research::Truck0EarlyBalanceSimulator {

using namespace Core::Domain;
using namespace Truck0::Domain;
using OrderRandomSampler::ModuloChance;
using RunProtocol::DurationMilliseconds;

namespace {

constexpr std::int64_t LastRoundBeginsBefore = 110'000;
constexpr std::int64_t TeaMilliseconds = 8000, ShortestRoundOfTwoStations = 10'000;

std::vector<TraceCommand> PlanCommands(const PlayerAbility& ability, std::int32_t stationCount, std::uint64_t seed) {
    using namespace Truck0CommandKinds;
    const auto& streams = DeterministicRandomStreamFactory::Shared();
    // Attention and errors draw from separate streams, so draws for one do not shift the results
    // of the other.
    const auto attentionRandom = streams.Create(seed, "agent.early.attention");
    const auto errorRandom = streams.Create(seed, "agent.early.error");
    // The floor of 1 ms gives successive presses rising times even when the action interval is 0.
    const auto click = std::max<std::int64_t>(1, ability.ActionIntervalMilliseconds);

    std::vector<TraceCommand> commands;
    std::int64_t time = ability.RecognitionMilliseconds;
    const auto press = [&](const char* kind, std::string target) {
        // A mistake costs only time: the right command still follows, two clicks late. With a
        // click of 400, a press due at 1000 happens at 1800 and the next is due at 2200.
        if (ModuloChance(*errorRandom, ability.ErrorPermille)) time += 2 * click;
        const auto at = time;
        // A round may begin shortly before LastRoundBeginsBefore and run past the end. Presses
        // that late are dropped, but the clock still moves on, and the command numbers stay
        // without gaps.
        if (at < DurationMilliseconds) commands.emplace_back(std::ssize(commands) + 1, at, kind, std::move(target));
        time += click;
        return at;
    };
    while (time < LastRoundBeginsBefore) {
        if (ModuloChance(*attentionRandom, ability.AttentionInterruptionPermille)) time += 4 * click;
        const auto start = time;
        const auto station = [](std::int32_t index) { return IndexedId::Make(Truck0TargetIds::StationPrefix, index); };
        for (std::int32_t i = 0; i < stationCount; ++i) press(StartNoodles, station(i));
        const auto teaStart = press(StartTeaBatch, Truck0TargetIds::TeaMachine);
        // The wait counts from the start of the round, not from each station's own press. That is
        // enough: station 1 starts at most five clicks after `start`, mistakes included, and its
        // noodles are taken at least six clicks after this wait.
        time = std::max(time, start + BaseRamenRunFixture::NoodleCookMilliseconds);
        for (std::int32_t i = 0; i < stationCount; ++i) {
            press(PlaceBowl, "bowl0");
            press(AddBroth, Truck0TargetIds::Plate);
            press(TakeNoodles, station(i));
            press(SubmitPlate, Truck0TargetIds::Plate);
        }
        // The tea wait counts from the actual press, which a mistake may have delayed. If serving
        // took longer than the tea, the clock stays as it is.
        time = std::max(time, teaStart + TeaMilliseconds);
        press(SubmitTea, IndexedId::Make(Truck0TargetIds::TeaCupPrefix, 0));
        if (stationCount == 2) time = std::max(time, start + ShortestRoundOfTwoStations);
    }
    return commands;
}

}  // namespace

SimulatedRun Play(std::unique_ptr<TruckRun> run, const PlayerAbility& ability) {
    // The cast is unchecked, so the run must have been created with Truck0BaseRamenRules.
    const auto stationCount =
        static_cast<const Truck0BaseRamenRules&>(run->Rules()).Fixture().UnlockedNoodleStationCount();
    // The seed must be read before the next line moves `run` away.
    auto commands = PlanCommands(ability, stationCount, run->Session().Provenance().RunSeed);
    return SimulatedRun::ByScript(std::move(run), std::move(commands));
}

}  // namespace Pelmora::Research::Truck0EarlyBalanceSimulator
