/*
 * Records runs from a trace, which holds a fixture, a seed and timed commands, and plays them
 * again to compare outcome and events. Record turns a trace into a recorded run, Verify repeats it
 * and names the first difference, and Truck0TraceFile carries it to text and back. A fixture is
 * found again by its id in the registry unless the caller hands it over. Before anything is
 * played, the schema, the protocol versions and the fixture's identity have to match this build.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <functional>

#include "Pelmora.Truck0.Application/Debugging/Truck0DebugReplayService.h"
#include "Pelmora.Truck0.Application/Debugging/Truck0DebugTraceFactory.h"
#include "Pelmora.Truck0.Application/Debugging/Truck0TraceFile.h"
#include "Pelmora.Truck0.Application/Debugging/Truck0TraceFixtureRegistry.h"
#include "Platform.Base/Failure.h"
#include "Platform.Base/Files.h"

namespace Pelmora::Truck0::Application {

using Replay = Truck0DebugReplayService;
using Fixture = Domain::BaseRamenRunFixture;
using Platform::FailureOf;

namespace {

bool Has(const Truck0RecordedTrace& recorded, std::string_view kind) {
    return std::ranges::any_of(recorded.Events, [&](const auto& event) { return event.Kind == kind; });
}

}  // namespace

// The file was written by `tools/runs record 60 3` when the ramen truck was new. If this fails, runs go differently
// than they did.
TEST(Truck0Trace, OfAnOlderBuildStillGoesAsRecorded) {
    // The recording lies beside this source file, so the test needs the source tree at the path it
    // was compiled from.
    const auto file = std::filesystem::path(__FILE__).parent_path() / "recorded-run.json";
    const auto text = Platform::Files::Read(file).value();
    const auto recorded = Truck0TraceFile::Read(text);
    // These two checks keep the recording useful: a new one without a refused command or a
    // collected tip jar would cover less.
    EXPECT_TRUE(Has(recorded, "command.rejected"));
    EXPECT_TRUE(Has(recorded, "tip-jar.collected"));
    EXPECT_EQ(Replay::Verify(recorded).Message, "verified");
    // Writing must give back the same text byte for byte, so a change in the format shows up here
    // even if the run itself still verifies.
    EXPECT_EQ(Truck0TraceFile::Write(recorded), text);
}

TEST(Truck0Trace, ShowsEachPartOfTheTruck) {
    using namespace Truck0DebugTraceFactory;
    // Each trace is paired with an event that proves it reached the part of the truck it is meant
    // to show.
    const struct {
        Truck0DebugTrace Trace;
        const char* Event;
    } cases[] = {
        {CreateBaseRamenTrace(42), "customer.satisfied"},
        {CreateDynamicArrivalTrace(42), "customer.timed-out"},
        {CreateFullOrderTeaTracePreBR100526ForReplay(42), "order.completed"},
        {CreateRecipeTipSettlementTrace(42), "tip-jar.collected"},
    };
    for (const auto& [trace, event] : cases) {
        SCOPED_TRACE(trace.SessionId);
        const auto recorded = Replay::Record(trace);
        EXPECT_TRUE(Has(recorded, event));
        EXPECT_FALSE(Has(recorded, "command.rejected"));
        // A run lasts 120,000 ms, so a trace that stops earlier must not contain the finishing
        // event.
        EXPECT_EQ(Has(recorded, "run.finished"), trace.FinalAtMs == 120'000);
        EXPECT_TRUE(Replay::Verify(recorded).Succeeded);
    }
}

TEST(Truck0Trace, TellsWhatDiffers) {
    const auto recorded = Replay::Record(Truck0DebugTraceFactory::CreateRecipeTipSettlementTrace(1));
    const auto verify = [&](const std::function<void(Truck0RecordedTrace&)>& change) {
        // The change is made to a copy, so each case differs from the good recording in one thing.
        auto changed = recorded;
        change(changed);
        return Replay::Verify(changed).Message;
    };
    // The replay with seed 2 ends differently from the recorded run with seed 1, and the hash is
    // compared first.
    EXPECT_EQ(verify([](auto& run) { run.Trace.RunSeed = 2; }), "outcome-hash-mismatch");
    // The stored hash is untouched here, so it still equals that of the replay and the comparison
    // goes on to the full outcome text.
    EXPECT_EQ(verify([](auto& run) { run.OutcomeCanonical += ";"; }), "outcome-canonical-mismatch");
    EXPECT_EQ(verify([](auto& run) { run.Events.pop_back(); }), "event-count-mismatch");
    // The number in the message is the zero-based index of the event.
    EXPECT_EQ(verify([](auto& run) { run.Events[2].Data += ";"; }), "event-mismatch-at-2");
}

// The only customer loses patience at 11,000 ms, and the ramen is served at just that moment.
TEST(Truck0Trace, KnowsWhetherTimeOrTheCommandCameFirst) {
    const auto serve = [](Truck0TraceOrder order) {
        auto trace = Truck0DebugTraceFactory::CreateBaseRamenTrace(1);
        // The end has to move along with the command, because a command may not come after
        // finalAtMs.
        trace.FinalAtMs = 12'000;
        // The last command of this trace is the one that serves the ramen.
        trace.Commands.back().IssuedAtMs = 11'000;
        trace.Order = order;
        return Replay::Record(trace);
    };
    EXPECT_TRUE(Has(serve(Truck0TraceOrder::CommandFirst), "customer.satisfied"));
    EXPECT_TRUE(Has(serve(Truck0TraceOrder::TimeFirst), "customer.timed-out"));
}

TEST(Truck0Trace, FindsARunsConfigurationByItsId) {
    const auto find = [](std::string id) {
        return Truck0TraceFixtureRegistry::Require("fixture.truck0.resolved-" + id + ".v1");
    };
    const auto timing = find("timing.level-12.a4500.p28000.d26");
    EXPECT_EQ(timing.FixtureId(), "fixture.truck0.resolved-timing.level-12.a4500.p28000.d26.v1");
    // The timing id gives one mean, a4500, from which the warmup mean follows as 4500 * 1.2 =
    // 5400. The phased id below states its means one by one, so f4000 is used as it stands.
    EXPECT_EQ(timing.DynamicArrival()->WarmupMeanIntervalMilliseconds, 5400);
    const auto phased = find("phased.level-12.w5000.m4500.f4000.p28000.d26");
    EXPECT_EQ(phased.DynamicArrival()->FinaleMeanIntervalMilliseconds, 4000);
    const auto compensated = find("compensated.level-12.w5000.m4500.f4000.p28000.d26.c100.t200");
    EXPECT_EQ(compensated.DynamicOrder()->TeaPatienceBonusMilliseconds, 200);
    // An id must match its pattern completely: an extra part, a minus sign, a wrong letter or an
    // absent number makes it unknown. The candidate ids also end at level 99.
    for (const auto* id : {"candidate.level-0", "candidate.level-100", "candidate.level-",
             "timing.level-12.a1.p1.d1.x1", "timing.level-12.a-1.p28000.d26", "timing.level-12.m4500.p28000.d26",
             "phased.level-12"})
        EXPECT_THROW(find(id), Platform::InvalidOperationException) << id;
    // This id is well formed, so it gets past the pattern and fails on the range of the level,
    // with another type of exception.
    EXPECT_THROW(find("timing.level-100.a4500.p28000.d26"), Platform::ArgumentOutOfRangeException);
}

TEST(Truck0Trace, RefusesWhatThisBuildCannotPlay) {
    const auto play = [](const std::function<void(Truck0DebugTrace&)>& change) {
        auto trace = Truck0DebugTraceFactory::CreateBaseRamenTrace(1);
        change(trace);
        // The unchanged trace is playable, so the message belongs to the one field that was
        // changed.
        return FailureOf([&] { Replay::Record(trace); });
    };
    EXPECT_EQ(play([](auto& trace) { trace.SchemaVersion = 2; }), "Unsupported trace schema version.");
    EXPECT_EQ(play([](auto& trace) { trace.DomainProtocolVersion = "run-kernel.v2"; }),
        "Trace Domain protocol does not match this build.");
    EXPECT_EQ(play([](auto& trace) { trace.FixtureFingerprint = std::string(64, '0'); }),
        "Trace fixture identity does not match this build.");
    // The level with a leading zero is not reported as unregistered; it fails on the comparison of
    // the identity.
    EXPECT_EQ(play([](auto& trace) { trace.FixtureId = "fixture.truck0.resolved-candidate.level-07.v1"; }),
        "Trace fixture identity does not match this build.");
    EXPECT_EQ(play([](auto& trace) { trace.RngProtocolVersion = "splitmix64.v2"; }),
        "Trace RNG protocol does not match this build.");

    // A fixture outside the registry can be recorded and verified as long as the caller passes it
    // both times. Without it, Verify has the id alone and cannot find the fixture.
    const auto outside = Fixture::CreateFullUnlockAcceptanceFixture();
    const auto recorded = Replay::Record({outside, 1, "outside", 7500, {}}, outside);
    EXPECT_TRUE(Replay::Verify(recorded, outside).Succeeded);
    EXPECT_EQ(FailureOf([&] { Replay::Verify(recorded); }), "Trace fixture is not registered in this build.");
}

TEST(Truck0Trace, HoldsCommandsInOrder) {
    const auto build = [](std::vector<Truck0TraceCommand> commands) {
        return FailureOf([&] { Truck0DebugTrace(Fixture::CreateDefault(), 1, "run", 6000, std::move(commands)); });
    };
    // Two commands may share a time; their sequence numbers then tell the order.
    EXPECT_EQ(build({{1, 5, "a", ""}, {2, 5, "a", ""}}), "none");
    EXPECT_EQ(build({{1, 5, "a", ""}, {2, 4, "a", ""}}), "Trace command time cannot regress.");
    EXPECT_EQ(build({{2, 5, "a", ""}}), "Trace command sequence must be contiguous and one-based.");
    EXPECT_EQ(build({{1, 6001, "a", ""}}), "Trace commands cannot occur after finalAtMs.");
    // The command checks its own time, whatever trace it goes into: the last millisecond before
    // the end of a run is allowed, the end itself is not.
    EXPECT_NO_THROW(Truck0TraceCommand(1, 119'999, "a", ""));
    EXPECT_THROW(Truck0TraceCommand(1, 120'000, "a", ""), Platform::ArgumentOutOfRangeException);
}

TEST(Truck0TraceFile, TellsWhatIsWrongWithIt) {
    // The largest 64-bit seed is more than a double can hold exactly, so it is written as a string
    // and must come back without loss.
    const auto text = Truck0TraceFile::Write(Replay::Record(Truck0DebugTraceFactory::CreateBaseRamenTrace(~0ull)));
    EXPECT_EQ(Truck0TraceFile::Read(text).Trace.RunSeed, ~0ull);
    const auto read = [&](const std::string& part, const std::string& replacement) {
        auto changed = text;
        changed.replace(changed.find(part), part.size(), replacement);
        return FailureOf([&] { Truck0TraceFile::Read(changed); });
    };
    EXPECT_EQ(read("\"runSeed\":\"", "\"runSeed\":\"-"), "Recorded run runSeed must be a whole number.");
    EXPECT_EQ(read("\"commands\"", "\"orders\""), "Recorded run commands must be an array.");
    // Dropping the time leaves three values where an event needs four.
    EXPECT_EQ(read("[0,\"run.started\"", "[\"run.started\""),
        "Recorded run events must each be a time, a kind, a subject and data.");
    // The first entry at 6000 ms is a command, so the negative time is refused under the command's
    // field name.
    EXPECT_EQ(read("[6000,", "[-1,"), "issuedAtMs");
}

}  // namespace Pelmora::Truck0::Application
