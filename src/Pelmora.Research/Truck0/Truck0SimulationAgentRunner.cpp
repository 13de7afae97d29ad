#include "Pelmora.Research/Truck0/Truck0SimulationAgentRunner.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgent.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research::Truck0SimulationAgentRunner {

using namespace Core::Domain;
using namespace Truck0::Application;
using namespace Truck0::Domain;
using Platform::ToText;
using RunProtocol::DurationMilliseconds;

namespace {

constexpr std::int64_t NoodleCookMilliseconds = BaseRamenRunFixture::NoodleCookMilliseconds;

Truck0SimulationAgentProfile RequireWithoutHumanBehavior(std::string_view agentId) {
    auto player = Truck0SimulationAgentRegistry::Require(agentId);
    if (player.Strategy.HumanBehavior)
        throw Platform::NotSupportedException(
            "human-v4 requires RunOwnershipJourneyFixture with behavior evidence; historical entries remain "
            "unchanged.");
    return player;
}

SimulatedRun Play(const BaseRamenRunFixture& fixture, const std::string& sessionPrefix,
    const Truck0SimulationAgentProfile& player, std::uint64_t runSeed, const ObserveRun& observe = {}) {
    const RunSessionId id(player.SessionId(sessionPrefix, runSeed));
    return Truck0SimulationAgent(std::make_unique<Truck0BaseRamenRun>(id, runSeed, fixture), player).Play(observe);
}

SimulatedRun PlayLevel(
    std::int32_t level, const BaseRamenRunFixture& fixture, std::string_view agentId, std::uint64_t runSeed) {
    return Play(fixture, "resolved-l" + ToText(level) + '-', RequireWithoutHumanBehavior(agentId), runSeed);
}

std::string FixtureId(const char* form, std::int32_t level, const std::string& numbers) {
    return "fixture.truck0.resolved-" + std::string(form) + ".level-" + ToText(level) + numbers + ".v1";
}

std::string NumbersOf(const Truck0ResolvedTimingProfile& timing) {
    return ".w" + ToText(timing.WarmupMeanIntervalMilliseconds) + ".m" + ToText(timing.MainMeanIntervalMilliseconds) +
        ".f" + ToText(timing.FinaleMeanIntervalMilliseconds) + ".p" + ToText(timing.PatienceMilliseconds) + ".d" +
        ToText(timing.TimeoutPenalty);
}

Truck0ResolvedLevelRow RowAt(std::int32_t level, const Truck0ResolvedTimingProfile& timing) {
    return Truck0ResolvedLevelTable::CreateTimingCandidateRow(
        level, timing.MainMeanIntervalMilliseconds, timing.PatienceMilliseconds, timing.TimeoutPenalty);
}

}  // namespace

RecordedRun Run(std::string_view agentId, std::uint64_t runSeed) {
    using namespace Truck0CommandKinds;
    const auto player = RequireWithoutHumanBehavior(agentId);
    std::int64_t start = player.Ability.RecognitionMilliseconds;
    std::int64_t interval = player.Ability.ActionIntervalMilliseconds;
    bool swapsAddons = false, collectsTip = player.Ability.TipCollectThreshold < 2;
    if (player.RandomizeEquivalentChoices) {
        const auto& streams = DeterministicRandomStreamFactory::Shared();
        const auto attention = streams.Create(runSeed, "agent.attention");
        start = static_cast<std::int64_t>(attention->NextUInt64() % 2501);
        interval = static_cast<std::int64_t>(attention->NextUInt64() % 2251 + 250);
        swapsAddons = attention->NextUInt64() % 2 != 0;
        collectsTip = streams.Create(runSeed, "agent.tip")->NextUInt64() % 4 == 0;
    }

    std::vector<TraceCommand> commands;
    std::int64_t time = start;
    const auto press = [&](const char* kind, const char* target) {
        if (time < DurationMilliseconds) commands.emplace_back(std::ssize(commands) + 1, time, kind, target);
        time += interval;
    };
    press(StartNoodles, "station-0");
    press(PlaceBowl, "bowl1");
    press(AddBroth, Truck0TargetIds::Plate);
    time = std::max(time, start + NoodleCookMilliseconds);
    press(TakeNoodles, "station-0");
    press(AddAddon, swapsAddons ? "addon0" : "addon2");
    press(AddSide, "side0");
    press(AddAddon, swapsAddons ? "addon2" : "addon0");
    press(SubmitPlate, Truck0TargetIds::Plate);
    if (collectsTip) press(CollectTipJar, Truck0TargetIds::TipJar);

    Truck0BaseRamenRun run(RunSessionId(player.SessionId("agent-", runSeed)), runSeed,
        BaseRamenRunFixture::CreateRecipeTipSettlementTestFixture());
    return RunReplay::Play({run.Session(), DurationMilliseconds, std::move(commands)}, run);
}

SimulatedRun RunOwnershipJourneyFixture(const BaseRamenRunFixture& fixture, std::int32_t level,
    const Truck0SimulationAgentProfile& profile, std::uint64_t runSeed, const ObserveRun& observe) {
    Platform::RequireRange(level, 1, 99, "level");
    return Play(fixture, "ownership-l" + ToText(level) + '-', profile, runSeed, observe);
}

SimulatedRun RunResolvedLevel(const Truck0ResolvedLevelRow& row, std::string_view agentId, std::uint64_t runSeed) {
    return PlayLevel(row.Level, row.CreateRepresentativeSimulationFixture(), agentId, runSeed);
}

SimulatedRun RunResolvedTimingCandidate(
    const Truck0ResolvedLevelRow& row, std::string_view agentId, std::uint64_t runSeed) {
    const auto numbers = ".a" + ToText(row.MainArrivalMeanMilliseconds) + ".p" + ToText(row.PatienceMilliseconds) +
        ".d" + ToText(row.TimeoutPenalty);
    return PlayLevel(row.Level, row.CreateRepresentativeSimulationFixture(FixtureId("timing", row.Level, numbers)),
        agentId, runSeed);
}

SimulatedRun RunResolvedPhasedTimingCandidate(
    std::int32_t level, const Truck0ResolvedTimingProfile& timing, std::string_view agentId, std::uint64_t runSeed) {
    const auto id = FixtureId("phased", level, NumbersOf(timing));
    return PlayLevel(level, RowAt(level, timing).CreateRepresentativeSimulationFixture(id, timing), agentId, runSeed);
}

SimulatedRun RunResolvedCompensatedTimingCandidate(std::int32_t level, const Truck0ResolvedTimingProfile& timing,
    std::int64_t recipeComponentPatienceBonusMilliseconds, std::int64_t teaPatienceBonusMilliseconds,
    std::string_view agentId, std::uint64_t runSeed) {
    const auto id = FixtureId("compensated", level,
        NumbersOf(timing) + ".c" + ToText(recipeComponentPatienceBonusMilliseconds) + ".t" +
            ToText(teaPatienceBonusMilliseconds));
    const auto fixture = RowAt(level, timing)
                             .CreateRepresentativeSimulationFixture(
                                 id, timing, recipeComponentPatienceBonusMilliseconds, teaPatienceBonusMilliseconds);
    return PlayLevel(level, fixture, agentId, runSeed);
}

}  // namespace Pelmora::Research::Truck0SimulationAgentRunner
