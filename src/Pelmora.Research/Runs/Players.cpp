#include "Pelmora.Research/Runs/Players.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Research/Simulation/PreproductionStrategy.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using OrderRandomSampler::RejectionIndex;

namespace {

// People do one thing after the other, most of them cook ahead, and they err and notice it later.
const std::pair<PlayerInfo, SharedVisibleAbilityProfile> People[] = {
    {{"beginner", "reads an order in 2 s, presses something every 1.6 s, and errs and dreams a lot"},
        {"beginner", {2000, 1600, 120, 180, 4}}},
    {{"unhurried", "needs 0.8 s for both"}, {"unhurried", {800, 800, 30, 80, 3}}},
    {{"casual", "reads in 0.5 s and presses every 0.6 s"}, {"casual", {500, 600, 30, 80, 3}}},
    {{"regular", "reads in 0.25 s and presses every 0.4 s, on a single stove as a rule"},
        SharedVisibleAbilityProfile::Typical()},
    {{"expert", "reads in 0.1 s, presses every 0.15 s, and hardly errs"}, SharedVisibleAbilityProfile::Skilled()},
};

constexpr std::pair<PlayerInfo, GlancingPlayer> Glancing[] = {
    {{"distracted", "looks up every 4 s on average, and each fifth time presses just anything"}, {20, 2000, 6000}},
    {{"relaxed", "looks up every 2 s, and each tenth time presses just anything"}, {10, 1000, 3000}},
    {{"attentive", "looks up every second and does everything right"}, {0, 500, 1500}},
    {{"tireless", "looks up ten times a second: shows what is possible at all"}, {0, 100, 100}},
};
constexpr std::size_t GlancingPeople = 3;  // the last one is none

constexpr PlayerInfo Nobody{"nobody", "lets the customers come and go: shows what the level asks for"};

SimulatedRun PlayNothing(std::unique_ptr<TruckRun> run, const ObserveRun&) {
    run->Session().AdvanceBy(run->Session().RemainingMilliseconds());
    RunTrace trace(run->Session(), run->NowMilliseconds(), {});
    return {std::move(run), std::move(trace), {}};
}

void Add(std::string& text, const PlayerInfo& player) {
    text += "  " + std::string(player.Id);
    text.append(player.Id.size() < 20 ? 20 - player.Id.size() : 1, ' ').append(player.About) += '\n';
}

const char* PickAny(std::span<const char* const> words, IRandomSource& random) {
    return words[static_cast<std::size_t>(RejectionIndex(random, static_cast<std::int32_t>(words.size())))];
}

}  // namespace

GlancingPlayer GlancingPlayer::Draw(IRandomSource& random) {
    const auto carelessness = 10 * RejectionIndex(random, 4);
    return {carelessness, 1, 400 << RejectionIndex(random, 7)};
}

SimulatedRun GlancingPlayer::Play(
    const TruckResearch& truck, std::unique_ptr<TruckRun> run, IRandomSource& random, const ObserveRun& observe) const {
    auto& session = run->Session();
    std::vector<TraceCommand> commands;
    RunCustomers customers;
    PlayerTime time;
    const Press press = [&](const std::string& kind, const std::string& target) {
        commands.emplace_back(session.NextCommandSequence(), run->NowMilliseconds(), kind, target);
        session.Command(kind, target);
    };
    std::int64_t lookedAt = 0;
    while (session.Status() == RunStatus::Running) {
        const bool isNeeded = customers.Count(CustomerFate::StillThere) > 0;
        const auto done = commands.size();
        if (RejectionIndex(random, 100) < CarelessPercent) {
            const auto* kind = PickAny(truck.CommandKinds, random);
            press(kind, PickAny(truck.Targets, random));
        } else {
            truck.PlayWell(*run, press);
        }
        // Whoever finds something to do could have looked up earlier.
        const auto now = run->NowMilliseconds();
        const bool isLate = commands.size() > done;
        time.Spend(!isNeeded ? TimeUse::Resting : isLate ? TimeUse::Straying : TimeUse::Waiting, lookedAt, now);
        if (isLate) time.Spend(TimeUse::Acting, now, now);
        lookedAt = now;
        customers.Follow(session.Events());
        session.AdvanceBy(ShortestPauseMilliseconds +
            RejectionIndex(random, LongestPauseMilliseconds - ShortestPauseMilliseconds + 1));
        if (observe) observe(*run);
    }
    RunTrace trace(session, RunProtocol::DurationMilliseconds, std::move(commands), TraceOrder::TimeFirst);
    return {std::move(run), std::move(trace), std::move(time)};
}

std::vector<std::string> Players::UsualFor(const TruckResearch& truck) {
    std::vector<std::string> ids;
    if (truck.PlayAs)
        for (const auto& [info, ability] : People) ids.emplace_back(info.Id);
    else
        for (const auto& [info, player] : std::span(Glancing).first(GlancingPeople)) ids.emplace_back(info.Id);
    return ids;
}

PlayRun Players::Require(const TruckResearch& truck, const std::string& id) {
    if (id == Nobody.Id) return PlayNothing;
    for (const auto& [info, player] : Glancing)
        if (info.Id == id)
            return [&truck, player](std::unique_ptr<TruckRun> run, const ObserveRun& observe) {
                SplitMix64RandomSource random(run->Session().Provenance().RunSeed);
                return player.Play(truck, std::move(run), random, observe);
            };
    for (const auto& [info, ability] : People)
        if (info.Id == id && truck.PlayAs)
            return [&truck, &ability](std::unique_ptr<TruckRun> run, const ObserveRun& observe) {
                const auto habits = ability.CreateHuman(
                    run->Session().Provenance().RunSeed, PreproductionStrategy::DefaultAdoptionPermille);
                return truck.PlayAs(std::move(run), ability, PlayerStrategy::Human(habits), observe);
            };
    if (auto player = truck.FindPlayer(id)) return player;
    throw Platform::ArgumentException(
        "Nobody called " + id + " plays the " + std::string(truck.Name) + "; --help names all who do.");
}

std::string Players::Describe() {
    std::string text = "People, on";
    for (const auto* truck : Trucks::All())
        if (truck->PlayAs) text += ' ' + truck->Id();
    text += "; each run is played by another of them:\n";
    for (const auto& [info, ability] : People) Add(text, info);
    text += "Players of every truck, who do at once all there is to do whenever they look up:\n";
    for (const auto& [info, player] : Glancing) Add(text, info);
    Add(text, Nobody);
    for (const auto* truck : Trucks::All()) {
        if (truck->Players.empty()) continue;
        text += "Older models, on " + truck->Id() + ":\n";
        for (const auto& player : truck->Players) Add(text, player);
    }
    return text + R"(Behind the name of an older model:
  -scheduled-v2              does one thing after the other, as people do
  -preproduction-v3-p900     and in 900 of 1000 runs cooks ahead
  -human-v4-p7-a900-e30-r10  and errs: person 7 presses wrong 30 times in 1000 and misreads 10 orders
)";
}

}  // namespace Pelmora::Research
