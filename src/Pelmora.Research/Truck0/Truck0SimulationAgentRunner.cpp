/*
 * Builds one fixed list of timed commands for a single meal and then replays it on a new run. The
 * agent id decides the pace and whether the tip is collected. For a player with random choices,
 * draws from the run's seed replace these figures, so the same id and seed give the same list.
 */
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRunner.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research::Truck0SimulationAgentRunner {

using namespace Core::Domain;
using namespace Truck0::Domain;
using RunProtocol::DurationMilliseconds;

RecordedRun Run(std::string_view agentId, std::uint64_t runSeed) {
    using namespace Truck0CommandKinds;
    const auto player = Truck0SimulationAgentRegistry::Require(agentId);
    if (player.Strategy.HumanBehavior)
        throw Platform::NotSupportedException("Nobody errs like a person who follows a script.");
    std::int64_t start = player.Ability.RecognitionMilliseconds;
    std::int64_t interval = player.Ability.ActionIntervalMilliseconds;
    // With one customer there is one order to be tipped for, so only a threshold below 2 leads to
    // a press on the jar: "perfect-pipeline" (1) collects, "skilled" (2) does not.
    bool swapsAddons = false, collectsTip = player.Ability.TipCollectThreshold < 2;
    if (player.RandomizeEquivalentChoices) {
        const auto& streams = DeterministicRandomStreamFactory::Shared();
        const auto attention = streams.Create(runSeed, "agent.attention");
        // Start is 0 to 2500 ms and the interval 250 to 2500 ms. Three draws share this stream, so
        // another order of these lines would change the runs of existing seeds. The tip has its
        // own stream and is drawn in one of four cases.
        start = static_cast<std::int64_t>(attention->NextUInt64() % 2501);
        interval = static_cast<std::int64_t>(attention->NextUInt64() % 2251 + 250);
        swapsAddons = attention->NextUInt64() % 2 != 0;
        collectsTip = streams.Create(runSeed, "agent.tip")->NextUInt64() % 4 == 0;
    }

    std::vector<TraceCommand> commands;
    std::int64_t time = start;
    // The time moves on even if the command comes too late and is dropped. As time never goes
    // back, all later commands are dropped too, and the sequence numbers stay without gaps.
    const auto press = [&](const char* kind, const char* target) {
        if (time < DurationMilliseconds) commands.emplace_back(std::ssize(commands) + 1, time, kind, target);
        time += interval;
    };
    press(StartNoodles, "station-0");
    press(PlaceBowl, "bowl1");
    press(AddBroth, Truck0TargetIds::Plate);
    // The noodles went in at `start`, so they are taken one cooking time later at the earliest. A
    // slow player whose three presses took longer than that doesn't wait.
    time = std::max(time, start + BaseRamenRunFixture::NoodleCookMilliseconds);
    press(TakeNoodles, "station-0");
    press(AddAddon, swapsAddons ? "addon0" : "addon2");
    press(AddSide, "side0");
    press(AddAddon, swapsAddons ? "addon2" : "addon0");
    press(SubmitPlate, Truck0TargetIds::Plate);
    if (collectsTip) press(CollectTipJar, Truck0TargetIds::TipJar);

    Truck0BaseRamenRun run(RunSessionId("agent-" + player.AgentId + "-" + std::to_string(runSeed)), runSeed,
        BaseRamenRunFixture::CreateRecipeTipSettlementTestFixture());
    return RunReplay::Play({run.Session(), DurationMilliseconds, std::move(commands)}, run);
}

}  // namespace Pelmora::Research::Truck0SimulationAgentRunner
