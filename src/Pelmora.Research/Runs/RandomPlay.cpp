/*
 * Plays random but repeatable runs and checks each one. A seed determines the level, the items,
 * the player and the random presses, all drawn from one source in a fixed order. Each run is then
 * checked for its history and replayed from its record. The runs are spread over threads, but
 * their results are stored and hashed in the order of the seeds, so the summary does not depend on
 * which run ends first.
 */
#include "Pelmora.Research/Runs/RandomPlay.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Runs/RunChecks.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Research {

using namespace Core::Domain;

namespace {

// What is kept of each run until all are done.
struct Outcome {
    // Used as an index into RunsByStars, so it must be 0 to 3.
    std::int32_t Stars;
    std::string Hash;
};

// Checks the events of a finished run for rules that hold on every truck.
void CheckHistory(const RecordedRun& recorded) {
    const auto& events = recorded.Events;
    // The last event must be the end, at exactly the full duration of a run.
    Require(!events.empty() && events.back().Kind == "run.finished" &&
            events.back().OccurredAtMs == RunProtocol::DurationMilliseconds,
        "The run did not end when its time was up.");
    std::int64_t sequence = 0, time = 0, answered = 0;
    for (const auto& event : events) {
        // Sequence numbers are 1, 2, 3 and so on without gaps. Several events may share one time.
        Require(event.Sequence == ++sequence && event.OccurredAtMs >= time, "The events are out of order.");
        time = event.OccurredAtMs;
        answered += event.Kind == "command.accepted" || event.Kind == "command.rejected";
    }
    // Compares totals: as many answers, accepted or rejected, as there are commands in the trace.
    Require(answered == std::ssize(recorded.Trace.Commands), "A command was not answered once.");
}

// Plays the run with a player of random speed. In up to 30 % of the decisions, the player presses a random control.
SimulatedRun PlayRandomly(const TruckResearch& truck, std::unique_ptr<TruckRun> run, IRandomSource& random) {
    using OrderRandomSampler::RejectionIndex;
    // 100 to 1099 ms to read an order.
    const auto recognition = 100 + RejectionIndex(random, 1000);
    // Shifts by 0 to 5, so each step doubles the interval: 100, 200, 400, 800, 1600 or 3200 ms.
    const auto interval = 100 << RejectionIndex(random, 6);  // 0.1 to 3.2 s
    // 0, 10, 20 or 30 percent.
    const auto unplannedPercent = 10 * RejectionIndex(random, 4);
    const SharedVisibleAbilityProfile hands("anybody",
        {.RecognitionMilliseconds = recognition,
            .ActionIntervalMilliseconds = interval,
            .ErrorPermille = 30,
            .AttentionInterruptionPermille = 30,
            .TipCollectThreshold = 3});
    constexpr std::int32_t CooksAheadPermille = 500;
    auto habits = PlayerStrategy::Human(hands.CreateHuman(random.NextUInt64(), CooksAheadPermille));
    // Keeps references to the truck and the random source, which both outlive the call of PlayAs
    // below. Returning nothing leaves the decision to the player's normal strategy.
    habits.UnplannedAction = [&, unplannedPercent]() -> std::optional<HumanAction> {
        if (RejectionIndex(random, 100) >= unplannedPercent) return std::nullopt;
        const auto pick = [&](auto words) {
            return words[static_cast<std::size_t>(RejectionIndex(random, static_cast<std::int32_t>(words.size())))];
        };
        // Kind and target are drawn independently, so the pair may make no sense on this truck.
        // Such commands are wanted here, since a rejected command must be answered too.
        const std::string_view kind = pick(truck.CommandKinds);
        return HumanAction{kind, pick(truck.SampleTargets)};
    };
    return truck.PlayAs(std::move(run), hands, habits, truck.Check);
}

// The order of the draws is part of what a seed means: another order or an extra draw changes the
// runs of all seeds and so the summary's hash.
Outcome Play(const TruckResearch& truck, std::int64_t seed) {
    SplitMix64RandomSource random(static_cast<std::uint64_t>(seed));
    RunChoice choice{.TruckId = truck.Id(), .Level = 1 + OrderRandomSampler::RejectionIndex(random, 99), .Seed = seed};
    // 10 to 100 percent in steps of 10.
    const auto ownedPercent = 10 * (1 + OrderRandomSampler::RejectionIndex(random, 10));
    // Chooses from the items of all levels, so the player may own some that the shop does not offer at this level yet.
    constexpr auto LastLevel = Core::Application::TruckProgressState::MaximumLevel;
    choice.PurchasedItemIds = PurchaseAtRandom(truck.Shop(), random, ownedPercent, LastLevel);
    const auto played = PlayRandomly(truck, truck.Begin(choice), random);
    const auto& earned = played.Run->Settlement();
    Require(earned.has_value(), "The run was not settled.");
    const auto recorded = played.Record();
    CheckHistory(recorded);
    // The replay advances the time in larger steps. The result must still be the same.
    const auto replay = RunReplay::Verify(recorded, *truck.Begin(choice));
    // Compares with a second run, begun from the same choice.
    Require(replay.Succeeded, "The run replays differently: " + replay.Message);
    return {earned->Stars, recorded.OutcomeHash};
}

}  // namespace

RandomPlaySummary PlayAtRandom(
    const TruckResearch& truck, std::int64_t firstSeed, std::int64_t count, const Progress& progress) {
    // Each run has its own element, so the threads write their results without a lock.
    std::vector<Outcome> outcomes(static_cast<std::size_t>(count));
    const auto play = [&](std::size_t number) {
        const auto seed = firstSeed + static_cast<std::int64_t>(number);
        // Adds the seed to the message, so that the failed run can be played again alone. The
        // original exception is kept as the cause.
        try {
            outcomes[number] = Play(truck, seed);
        } catch (const std::exception& error) {
            throw Platform::InvalidOperationException(
                "Seed " + std::to_string(seed) + ": " + error.what(), std::current_exception());
        }
    };
    ForEachInParallel(outcomes.size(), play, progress);

    RandomPlaySummary summary;
    Platform::Sha256 hash;
    for (const auto& outcome : outcomes) {
        // The hash depends on the order, which here is that of the seeds.
        hash.Add(outcome.Hash);
        // A number of stars outside 0 to 3 throws instead of writing past the array.
        ++summary.RunsByStars.at(static_cast<std::size_t>(outcome.Stars));
    }
    summary.OutcomeHash = Platform::ToHex(hash.Finish());
    return summary;
}

}  // namespace Pelmora::Research
