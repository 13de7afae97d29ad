/*
 * Draws a list of commands from the seed, replays it on a small fixed run and checks the recorded
 * history before counting the refused commands. Right and wrong targets are mixed, so a run meets
 * both useful and senseless commands. The same seed gives the same list.
 */
#include "Pelmora.Research/Truck0/Truck0SimulationFuzzRunner.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Runs/RandomPlay.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Research {

using namespace Truck0::Domain;
using namespace Truck0CommandKinds;
using Core::Domain::RunProtocol::DurationMilliseconds;

namespace {

// A target for a random command, right or wrong as the draw has it.
const char* ChooseTarget(std::string_view kind, std::uint64_t draw) {
    // For example, draw 9 gives "bowl9", 5 gives "bowl1" and 4 gives "bowl0". Add-ons use the
    // remainder by 4 instead: 4 gives "addon4", 5 gives "addon2" and 6 gives "addon0".
    const bool isThird = draw % 3 == 0, isOdd = draw % 2 != 0;
    if (kind == StartNoodles || kind == TakeNoodles) return isThird ? "station-99" : "station-0";
    if (kind == AddBroth || kind == SubmitPlate || kind == DiscardPlate)
        return isThird ? "wrong-plate" : Truck0TargetIds::Plate;
    if (kind == AddSide) return isThird ? "side2" : "side0";
    if (kind == PlaceBowl) return isThird ? "bowl9" : isOdd ? "bowl1" : "bowl0";
    if (kind == AddAddon) return draw % 4 == 0 ? "addon4" : isOdd ? "addon2" : "addon0";
    if (kind == CollectTipJar) return isOdd ? "wrong-tip" : Truck0TargetIds::TipJar;
    // Of the kinds that Run() draws, only "truck0.unknown" gets here.
    return "unknown-target";
}

}  // namespace

Truck0SimulationFuzzResult Truck0SimulationFuzzRunner::Run(std::uint64_t runSeed) {
    static constexpr const char* Kinds[] = {StartNoodles, TakeNoodles, PlaceBowl, AddBroth, AddSide, AddAddon,
        SubmitPlate, DiscardPlate, CollectTipJar, "truck0.unknown"};
    const auto random = Core::Domain::DeterministicRandomStreamFactory::Shared().Create(runSeed, "agent.error");
    std::vector<TraceCommand> commands{{1, 0, AddAddon, "addon4"}};  // there is none: always refused
    for (std::int64_t sequence = 2, time = 0; sequence <= 24; ++sequence) {
        // Each step is 0 to 5000 ms, so several commands can share one time, but none goes back.
        // Late ones gather at the run's last millisecond instead of falling outside it.
        time = std::min(time + static_cast<std::int64_t>(random->NextUInt64() % 5001), DurationMilliseconds - 1);
        const auto* kind = Kinds[random->NextUInt64() % std::size(Kinds)];
        // Each command uses three draws in a fixed order: time step, kind, target. An extra draw
        // would shift all commands after it.
        commands.emplace_back(sequence, time, kind, ChooseTarget(kind, random->NextUInt64()));
    }
    Truck0BaseRamenRun run(Core::Domain::RunSessionId("fuzz-" + std::to_string(runSeed)), runSeed,
        BaseRamenRunFixture::CreateRecipeTipSettlementTestFixture());
    auto recorded = RunReplay::Play({run.Session(), DurationMilliseconds, std::move(commands)}, run);
    RandomPlay::CheckHistory(recorded);
    const auto rejected =
        static_cast<std::int32_t>(std::ranges::count(recorded.Events, "command.rejected", &TraceEvent::Kind));
    // 24 is the fixed first command plus the 23 from the loop, so it must change together with the
    // loop's limit.
    return {std::move(recorded), 24 - rejected, rejected};
}

}  // namespace Pelmora::Research
