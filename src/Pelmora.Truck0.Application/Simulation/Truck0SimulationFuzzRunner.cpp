/*
 * Plays runs from a seed and tests the recorded history against rules that hold whatever was
 * pressed. Run writes a list of random commands beforehand and has it recorded, while RunAnyLevel
 * and RunResolvedLevel choose a fixture and let Play decide move by move on a live session. Both
 * ways end in Check; Play also tests the queue after each step, the settlement at the end, and
 * that a replay agrees. RunSeeds joins the outcomes of many seeds into one hash. Random draws are
 * taken in a fixed order, because a seed repeats its run only if that order stays.
 */
#include "Pelmora.Truck0.Application/Simulation/Truck0SimulationFuzzRunner.h"

#include <algorithm>
#include <set>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"
#include "Pelmora.Truck0.Application/Debugging/Truck0DebugReplayService.h"
#include "Pelmora.Truck0.Application/Simulation/RamenPlayer.h"
#include "Pelmora.Truck0.Application/Simulation/Truck0ResolvedLevelTable.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

using namespace Core::Domain;
using namespace Domain::Truck0CommandKinds;
using Domain::BaseRamenRunFixture;
using Domain::Truck0BaseRamenRules;
using RunProtocol::DurationMilliseconds;
using Replay = Truck0DebugReplayService;
using Runner = Truck0SimulationFuzzRunner;

namespace {

void Require(bool condition, std::string_view message) {
    if (!condition) throw Platform::InvalidOperationException(std::string(message));
}

// What holds for the history of every finished run.
Truck0SimulationFuzzResult Check(Truck0RecordedTrace recorded) {
    const auto& events = recorded.Events;
    const auto count = [&](std::string_view kind) {
        return static_cast<std::int32_t>(std::ranges::count(events, kind, &Truck0TraceEvent::Kind));
    };
    Require(!events.empty() && events.back().Kind == "run.finished" &&
                events.back().OccurredAtMs == DurationMilliseconds,
        "Fuzz run did not reach the deterministic run boundary.");
    Require(count("settlement.created") > 0, "Fuzz run did not create settlement exactly through Domain finalization.");
    std::int64_t sequence = 0, time = 0;
    for (const auto& event : events) {
        // Sequence numbers must run 1, 2, 3 without a gap, while neighbouring events may share a
        // time.
        Require(event.Sequence == ++sequence && event.OccurredAtMs >= time, "Fuzz event ordering invariant failed.");
        time = event.OccurredAtMs;
    }
    const auto accepted = count("command.accepted"), rejected = count("command.rejected");
    // Each command must have been either accepted or rejected, once: with 24 commands, 20 accepted
    // leave exactly 4 rejected.
    Require(accepted + rejected == std::ssize(recorded.Trace.Commands), "Fuzz command accounting invariant failed.");
    // The events above are a reference into the recorded trace, so the counts have to be taken
    // before it is moved away.
    return {std::move(recorded), accepted, rejected};
}

// No two customers on one place, and nobody overtakes.
void CheckQueue(const Truck0BaseRamenRules& rules, std::int64_t now) {
    std::set<std::int32_t> places;
    float previousX = 0;
    for (const auto& customer : rules.Customers()) {
        // Someone released has given up the place, which another customer may already hold.
        if (customer.State == Domain::BaseRamenCustomerState::Released) continue;
        Require(customer.PositionIndex < CustomerArrivalTimeline::SlotCount, "A customer has no place.");
        Require(places.insert(customer.PositionIndex).second, "Two customers stand on one place.");
        if (customer.State != Domain::BaseRamenCustomerState::WalkingIn) continue;
        // Customers further back have a larger x, so going through the list it may stay equal or
        // grow, never shrink. The timeline is read without a test: whoever is walking in must have
        // one.
        const auto x = customer.ArrivalTimeline->XAt(now);
        Require(x >= previousX, "A customer overtakes another.");
        previousX = x;
    }
}

void CheckSettlement(const Truck0BaseRamenRules& rules, const RunEventList& events) {
    std::int32_t income = 0;
    // The income is added up again from the events, so that the settlement is compared with a
    // second source and not with itself.
    for (const auto& event : events)
        if (event.Kind == "income.confirmed")
            income += Platform::ParseInteger<std::int32_t>(EventData::Find(event.Data, "coins").value()).value();
    const auto& settlement = rules.Settlement().value();
    // A star is worth 5 coins here: an income of 20, 3 collected tips and 2 stars must give a
    // total of 33.
    Require(settlement.OrderIncomeCoins == income &&
                settlement.TotalCoins == income + rules.CollectedTipCoins() + 5 * rules.StarRating(),
        "The settlement is not what the customers paid.");
    Require(rules.CaptureEquipmentWorkloadReport(events, DurationMilliseconds).TotalCompletedCount > 0,
        "The kitchen made nothing.");
}

// Gives an index from 0 to count - 1. The callers share one stream, so adding, dropping or moving
// a call changes what the same seed plays from there on.
std::int32_t Pick(IRandomSource& random, std::size_t count) {
    return OrderRandomSampler::RejectionIndex(random, static_cast<std::int32_t>(count));
}

// Somebody who now and then presses anything, as fast as a hand can or slowly, plays the run to its end.
Truck0SimulationFuzzResult Play(
    const BaseRamenRunFixture& fixture, std::uint64_t seed, const std::string& sessionId, IRandomSource& random) {
    static constexpr const char* Kinds[] = {StartNoodles, PlaceBowl, AddBroth, TakeNoodles, SubmitPlate, DiscardPlate,
        StartTeaBatch, SubmitTea, AddSide, AddAddon, CollectTipJar};
    static constexpr const char* Targets[] = {"", "station-0", "station-3", "bowl0", "bowl1", "assembly-plate",
        "tea-machine", "tea-cup-0", "tea-cup-2", "side1", "addon0", "addon3", "tip-jar"};
    Domain::Truck0BaseRamenRun run(RunSessionId(sessionId), seed, fixture);
    auto& session = run.Session();
    std::vector<Truck0TraceCommand> commands;
    const auto dispatch = [&](const char* kind, const std::string& target) {
        // The command is noted with its number and time before the session carries it out, since
        // the replay needs the moment at which it was given.
        commands.emplace_back(session.NextCommandSequence(), session.Now().Milliseconds, kind, target);
        session.Command(kind, target);
    };
    // The share of careless moves is 0, 10, 20 or 30 percent, fixed for the whole run. At 0 the
    // comparison below is never true and RamenPlayer makes each move.
    const auto carelessness = 10 * Pick(random, 4);
    while (session.Status() == RunStatus::Running) {
        if (Pick(random, 100) < carelessness) {
            // The kind is drawn in a statement of its own: as two arguments of one call, kind and
            // target could be drawn in either order, depending on the compiler.
            const auto* kind = Kinds[Pick(random, std::size(Kinds))];
            dispatch(kind, Targets[Pick(random, std::size(Targets))]);
        } else {
            RamenPlayer::Act(run.Rules(), dispatch);
        }
        // A step lasts 1 to 400 milliseconds. It is never 0, so time moves on even when nothing
        // was pressed.
        session.AdvanceBy(1 + Pick(random, 400));
        CheckQueue(run.Rules(), session.Now().Milliseconds);
    }
    CheckSettlement(run.Rules(), session.Events());

    auto result = Check(Replay::Record(
        {fixture, seed, sessionId, DurationMilliseconds, std::move(commands), Truck0TraceOrder::TimeFirst}, run));
    // The replay goes from command to command in one step: a run must not depend on how its time is cut.
    const auto replay = Replay::Verify(result.RecordedTrace, fixture);
    Require(replay.Succeeded, "The run replays differently: " + replay.Message);
    return result;
}

// Some of the shop's items, each after the one that it needs.
Truck0ShopGameplayLoadout PurchaseAtRandom(IRandomSource& random) {
    static const auto catalog = Truck0ShopCatalog::CreateV1();
    // The chance for an item is 10 to 100 percent, drawn once per shop visit.
    const auto percent = 10 * (1 + Pick(random, 10));
    std::vector<std::string> owned;
    for (const auto& item : catalog->Items()) {
        const auto& needed = item.PrerequisiteItemId;
        // An item whose prerequisite is not owned is skipped without a draw. There is a single
        // pass, so an item can be bought only if the catalog lists what it needs before it.
        if ((needed.empty() || std::ranges::find(owned, needed) != owned.end()) && Pick(random, 100) < percent)
            owned.push_back(item.ItemId);
    }
    return {*catalog, owned};
}

// A target for a random command, right or wrong as the draw has it.
const char* ChooseTarget(std::string_view kind, std::uint64_t draw) {
    // For a bowl, a draw of 9 gives "bowl9", 7 gives "bowl1" and 4 gives "bowl0": the test for
    // three comes first.
    const bool isThird = draw % 3 == 0, isOdd = draw % 2 != 0;
    if (kind == StartNoodles || kind == TakeNoodles) return isThird ? "station-99" : "station-0";
    if (kind == AddBroth || kind == SubmitPlate || kind == DiscardPlate)
        return isThird ? "wrong-plate" : Domain::Truck0TargetIds::Plate;
    if (kind == AddSide) return isThird ? "side2" : "side0";
    if (kind == PlaceBowl) return isThird ? "bowl9" : isOdd ? "bowl1" : "bowl0";
    if (kind == AddAddon) return draw % 4 == 0 ? "addon4" : isOdd ? "addon2" : "addon0";
    if (kind == CollectTipJar) return isOdd ? "wrong-tip" : Domain::Truck0TargetIds::TipJar;
    return "unknown-target";
}

}  // namespace

Truck0SimulationFuzzResult Runner::Run(std::uint64_t runSeed) {
    static constexpr const char* Kinds[] = {StartNoodles, TakeNoodles, PlaceBowl, AddBroth, AddSide, AddAddon,
        SubmitPlate, DiscardPlate, CollectTipJar, "truck0.unknown"};
    const auto random = DeterministicRandomStreamFactory::Shared().Create(runSeed, "agent.error");
    // This command takes number 1, so the loop starts at 2 and the list ends with 24. It also
    // ensures the rejected command that is required below.
    std::vector<Truck0TraceCommand> commands{{1, 0, AddAddon, "addon4"}};  // there is none: always refused
    for (std::int64_t sequence = 2, time = 0; sequence <= 24; ++sequence) {
        // The gap is 0 to 5000 milliseconds, so commands may fall on the same moment but never go
        // back. The cap keeps them before the end of the run.
        time = std::min(time + static_cast<std::int64_t>(random->NextUInt64() % 5001), DurationMilliseconds - 1);
        const auto* kind = Kinds[random->NextUInt64() % std::size(Kinds)];
        commands.emplace_back(sequence, time, kind, ChooseTarget(kind, random->NextUInt64()));
    }
    auto result = Check(Replay::Record({BaseRamenRunFixture::CreateRecipeTipSettlementTestFixture(), runSeed,
        "fuzz-" + std::to_string(runSeed), DurationMilliseconds, std::move(commands)}));
    Require(result.RejectedCommands > 0, "Fuzz command accounting invariant failed.");
    return result;
}

Truck0SimulationFuzzResult Runner::RunAnyLevel(std::uint64_t runSeed) {
    static const auto balance = Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(
        15'000, [](std::int32_t level) { return level < 5 ? 20 : 26; });
    SplitMix64RandomSource random(runSeed);
    // Level, purchases and then the moves come from the same stream in this order.
    const auto level = 1 + Pick(random, 99);
    const auto loadout = PurchaseAtRandom(random);
    return Play(balance.RequireLevel(level).CreateFixture(loadout), runSeed,
        "fuzz-level-" + std::to_string(level) + "-" + std::to_string(runSeed), random);
}

Truck0SimulationFuzzResult Runner::RunResolvedLevel(std::int32_t level, std::uint64_t runSeed) {
    // No level or purchases are drawn here, so the moves start at the beginning of the stream and
    // differ from those of RunAnyLevel for the same seed.
    SplitMix64RandomSource random(runSeed);
    return Play(Truck0ResolvedLevelTable::CreateCandidateRow(level).CreateRepresentativeSimulationFixture(), runSeed,
        "fuzz-resolved-level-" + std::to_string(level) + "-" + std::to_string(runSeed), random);
}

Truck0SimulationFuzzSummary Runner::RunSeeds(std::uint64_t firstSeed, std::uint64_t count) {
    Truck0SimulationFuzzSummary summary;
    Platform::Sha256 hash;
    for (std::uint64_t i = 0; i < count; ++i) {
        const auto seed = firstSeed + i;
        try {
            // The hash depends on order: for each seed the small run comes first, then the full
            // one.
            hash.Add(Run(seed).RecordedTrace.OutcomeHash);
            const auto recorded = RunAnyLevel(seed).RecordedTrace;
            hash.Add(recorded.OutcomeHash);
            const auto stars = EventData::Find(recorded.OutcomeCanonical, "stars").value();
            // Only the full runs are counted. The array has places for 0 to 3 stars, and at()
            // throws for anything higher.
            ++summary.RunsByStars.at(Platform::ParseInteger<std::size_t>(stars).value());
        } catch (const std::exception& error) {
            // The first failure ends the batch. The new error names the seed to repeat and keeps
            // the original as its cause.
            throw Platform::InvalidOperationException(
                "Seed " + std::to_string(seed) + ": " + error.what(), std::current_exception());
        }
    }
    summary.OutcomeHash = Platform::ToHex(hash.Finish());
    return summary;
}

}  // namespace Pelmora::Truck0::Application
