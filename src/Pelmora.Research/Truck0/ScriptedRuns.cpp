/*
 * Plays ramen runs from command lists that are complete before the run starts, so the player
 * doesn't react to what happens. PlayDemonstration picks a fixed list by the id of the run's
 * setup, while PlayBigRamen works out the times from a player profile or from the run's seed. Both
 * hand their steps to Play, which numbers them and passes them on with the run and its end time.
 */
#include "Pelmora.Research/Truck0/ScriptedRuns.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Research::ScriptedRuns {

using namespace Core::Domain;
using namespace Truck0::Domain::Truck0CommandKinds;
using namespace Truck0::Domain::Truck0TargetIds;
using Platform::CheckedAdd;
using RunProtocol::DurationMilliseconds;
using Truck0::Domain::BaseRamenRunFixture;

namespace {

// Taken from the rules, so the scripts still wait long enough if the cooking time changes.
constexpr auto Cooked = BaseRamenRunFixture::NoodleCookMilliseconds;
constexpr const char *Station = "station-0", *Cup = "tea-cup-0";

struct Step {
    std::int64_t At;
    const char *Kind, *Target;
};
// Steps with the same time are sent in the order of the list. Here the noodles must be taken
// before the plate is submitted.
constexpr Step Ramen[] = {{0, StartNoodles, Station}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate},
    {Cooked, TakeNoodles, Station}, {Cooked, SubmitPlate, Plate}};
constexpr Step RamenAndTea[] = {{0, StartNoodles, Station}, {0, PlaceBowl, "bowl0"}, {0, AddBroth, Plate},
    {0, StartTeaBatch, TeaMachine}, {Cooked, TakeNoodles, Station}, {Cooked, SubmitPlate, Plate},
    {Cooked, SubmitTea, Cup}};
// The tip jar comes last because there is no tip before the ramen is served.
constexpr Step BigRamen[] = {{0, StartNoodles, Station}, {0, PlaceBowl, "bowl1"}, {0, AddBroth, Plate},
    {Cooked, TakeNoodles, Station}, {Cooked, AddAddon, "addon2"}, {Cooked, AddSide, "side0"},
    {Cooked, AddAddon, "addon0"}, {Cooked, SubmitPlate, Plate}, {Cooked, CollectTipJar, TipJar}};

constexpr std::int64_t Served = 7500;
struct Demonstration {
    std::string_view IdPart;  // a run whose configuration id contains this text plays Steps
    std::span<const Step> Steps;
    std::int64_t End;
};
// The dots keep similar names apart: "fixture.m2b.dynamic-base-ramen.v1" contains "-base-ramen."
// but not ".base-ramen.", so it finds its own entry. That entry has no steps, so nobody serves its
// customers during the whole run.
constexpr Demonstration Demonstrations[] = {
    {".base-ramen.", Ramen, Served},
    {".dynamic-base-ramen.", {}, DurationMilliseconds},
    {".full-order-tea.", RamenAndTea, Served},
    {".recipe-tip-settlement.", BigRamen, DurationMilliseconds},
    {".full-unlock.", BigRamen, DurationMilliseconds},
};

SimulatedRun Play(std::unique_ptr<TruckRun> run, std::span<const Step> steps, std::int64_t end) {
    std::vector<TraceCommand> commands;
    // Leaves out steps at or after the end of the run, as a slow player may not finish in time.
    // Numbers are given only to the steps that stay, so they run from 1 without gaps.
    for (const auto& [at, kind, target] : steps)
        if (at < DurationMilliseconds) commands.emplace_back(std::ssize(commands) + 1, at, kind, target);
    return SimulatedRun::ByScript(std::move(run), std::move(commands), end);
}

}  // namespace

SimulatedRun PlayDemonstration(std::unique_ptr<TruckRun> run) {
    const auto& id = run->Session().Provenance().ConfigFixtureId;
    const auto* const found = std::ranges::find_if(
        Demonstrations, [&](const Demonstration& it) { return id.find(it.IdPart) != std::string::npos; });
    // An unknown id still gets a script: ramen and tea, played for the full duration.
    return found == std::end(Demonstrations) ? Play(std::move(run), RamenAndTea, DurationMilliseconds)
                                             : Play(std::move(run), found->Steps, found->End);
}

SimulatedRun PlayBigRamen(std::unique_ptr<TruckRun> run, const Truck0SimulationAgentProfile& player) {
    auto start = player.Ability.RecognitionMilliseconds, interval = player.Ability.ActionIntervalMilliseconds;
    // The player serves only one ramen, so the tip jar never contains more than one tip.
    bool swapsAddons = false, collectsTips = player.Ability.TipCollectThreshold < 2;
    // Replaces all four values from the profile. The start becomes 0 to 2500 ms and the interval
    // 250 to 2500 ms; half of the draws swap the add-ons and a quarter collect the tip.
    if (player.RandomizeEquivalentChoices) {
        const auto seed = run->Session().Provenance().RunSeed;
        const auto& streams = DeterministicRandomStreamFactory::Shared();
        // The order of the three draws from this stream is part of the result: another order would
        // give the same seed another run. The tip has its own stream, so its draw doesn't shift
        // the others.
        const auto attention = streams.Create(seed, "agent.attention");
        start = static_cast<std::int64_t>(attention->NextUInt64() % 2501);
        interval = static_cast<std::int64_t>(attention->NextUInt64() % 2251) + 250;
        swapsAddons = attention->NextUInt64() % 2 == 1;
        collectsTips = streams.Create(seed, "agent.tip")->NextUInt64() % 4 == 0;
    }
    std::vector<Step> steps;
    auto at = start;
    // Records a step at the current time and then moves on by one interval, so the calls below
    // must stay in playing order.
    const auto press = [&](const char* kind, const char* target) {
        steps.push_back({at, kind, target});
        at = CheckedAdd(at, interval);
    };
    press(StartNoodles, Station);
    press(PlaceBowl, "bowl1");
    press(AddBroth, Plate);
    // The noodles were started at `start`, so they can't be taken before `start` + Cooked. With a
    // start of 1000 and an interval of 500, the hands are free at 2500, and the later of the two
    // times counts. For a slow player that can be the hands.
    at = std::max(at, CheckedAdd(start, Cooked));
    press(TakeNoodles, Station);
    press(AddAddon, swapsAddons ? "addon0" : "addon2");
    press(AddSide, "side0");
    press(AddAddon, swapsAddons ? "addon2" : "addon0");
    press(SubmitPlate, Plate);
    if (collectsTips) press(CollectTipJar, TipJar);
    return Play(std::move(run), steps, DurationMilliseconds);
}

}  // namespace Pelmora::Research::ScriptedRuns
