#include "Pelmora.Research/Runs/RandomPlay.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Research::RandomPlay {

using namespace Core::Domain;
using OrderRandomSampler::RejectionIndex;
using RunProtocol::DurationMilliseconds;

namespace {

void Require(bool condition, const std::string& message) {
    if (!condition) throw Platform::InvalidOperationException(message);
}

const char* PickAny(std::span<const char* const> words, IRandomSource& random) {
    return words[static_cast<std::size_t>(RejectionIndex(random, static_cast<std::int32_t>(words.size())))];
}

}  // namespace

void CheckHistory(const RecordedRun& recorded) {
    const auto& events = recorded.Events;
    Require(
        !events.empty() && events.back().Kind == "run.finished" && events.back().OccurredAtMs == DurationMilliseconds,
        "The run did not end when its time was up.");
    std::int64_t sequence = 0, time = 0, answered = 0;
    for (const auto& event : events) {
        Require(event.Sequence == ++sequence && event.OccurredAtMs >= time, "The events are out of order.");
        time = event.OccurredAtMs;
        answered += event.Kind == "command.accepted" || event.Kind == "command.rejected";
    }
    Require(answered == std::ssize(recorded.Trace.Commands), "A command was not answered once.");
}

PlayedRun Play(const ITruckResearch& truck, const BeginRun& begin, IRandomSource& random) {
    const auto run = begin();
    auto& session = run->Session();
    std::vector<TraceCommand> commands;
    const Press press = [&](const std::string& kind, const std::string& target) {
        commands.emplace_back(session.NextCommandSequence(), run->NowMilliseconds(), kind, target);
        session.Command(kind, target);
    };
    const auto carelessness = 10 * RejectionIndex(random, 4);
    const auto longestPause = 400 << RejectionIndex(random, 7);
    while (session.Status() == RunStatus::Running) {
        if (RejectionIndex(random, 100) < carelessness) {
            const auto* kind = PickAny(truck.CommandKinds(), random);
            press(kind, PickAny(truck.Targets(), random));
        } else {
            truck.PlayWell(*run, press);
        }
        session.AdvanceBy(1 + RejectionIndex(random, longestPause));
        truck.Check(*run);
    }
    Require(run->Settlement().has_value(), "The run was not settled.");

    auto recorded =
        RunReplay::TakeDown({session, DurationMilliseconds, std::move(commands), TraceOrder::TimeFirst}, *run);
    CheckHistory(recorded);
    // The replay goes from command to command in one step: a run must not depend on how its time is cut.
    const auto replay = RunReplay::Verify(recorded, *begin());
    Require(replay.Succeeded, "The run replays differently: " + replay.Message);
    return {std::move(recorded), *run->Settlement()};
}

RecordedRun PlayLevel(const ITruckResearch& truck, std::int32_t level, std::uint64_t seed) {
    SplitMix64RandomSource random(seed);
    return Play(truck, truck.AtLevel(level, seed), random).Recorded;
}

RandomPlaySummary PlaySeeds(
    const ITruckResearch& truck, std::uint64_t firstSeed, std::uint64_t count, const Progress& progress) {
    struct Outcome {
        std::int32_t Stars;
        std::string Hash;
    };
    std::vector<Outcome> outcomes(count);
    const auto play = [&](std::size_t number) {
        const auto seed = firstSeed + number;
        try {
            SplitMix64RandomSource random(seed);
            const auto level = 1 + RejectionIndex(random, 99);
            const auto items = PurchaseAtRandom(*truck.Content().Catalog, random);
            const RunSessionId id("fuzz-level-" + std::to_string(level) + "-" + std::to_string(seed));
            const auto played = Play(truck, [&] { return truck.Create(id, seed, level, items); }, random);
            outcomes[number] = {played.Settlement.Stars, played.Recorded.OutcomeHash};
        } catch (const std::exception& error) {
            throw Platform::InvalidOperationException(
                "Seed " + std::to_string(seed) + ": " + error.what(), std::current_exception());
        }
    };
    ForEachInParallel(count, play, progress);

    RandomPlaySummary summary;
    Platform::Sha256 hash;
    for (const auto& outcome : outcomes) {
        hash.Add(outcome.Hash);
        ++summary.RunsByStars.at(static_cast<std::size_t>(outcome.Stars));
    }
    summary.OutcomeHash = Platform::ToHex(hash.Finish());
    return summary;
}

}  // namespace Pelmora::Research::RandomPlay
