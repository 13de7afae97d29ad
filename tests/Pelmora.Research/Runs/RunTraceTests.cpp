/*
 * Records runs of the ramen truck, replays them and checks that the same commands give the same
 * events and outcome. Demonstrate plays a fixture and returns its trace. From a trace, the
 * registry begins a new run with the same setup, and RunReplay plays the commands on it.
 * RunTraceFile carries recordings to text and back. Tests of refusals start from a good trace or
 * recording and change one thing at a time, so that each message belongs to that change.
 */
#include <filesystem>
#include <functional>

#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Runs/RunTraceFile.h"
#include "Pelmora.Research/Truck0/BaseRamenReferenceFixtures.h"
#include "Pelmora.Research/Truck0/ScriptedRuns.h"
#include "Pelmora.Research/Truck0/Truck0TraceFixtureRegistry.h"
#include "Platform.Base/Failure.h"
#include "Platform.Base/Files.h"

namespace Pelmora::Research {

using namespace BaseRamenReferenceFixtures;
using Platform::FailureOf;

namespace {

constexpr std::int64_t End = Core::Domain::RunProtocol::DurationMilliseconds;

// Plays this small run with its scripted commands and returns the trace.
RunTrace Demonstrate(const BaseRamenRunFixture& fixture) {
    const Core::Domain::RunSessionId id("script");
    return ScriptedRuns::PlayDemonstration(std::make_unique<Truck0::Domain::Truck0BaseRamenRun>(id, 42, fixture)).Trace;
}

RunTrace ServeRamen() {
    return Demonstrate(CreateDefault());
}

bool Has(const RecordedRun& recorded, std::string_view kind) {
    return std::ranges::any_of(recorded.Events, [&](const auto& event) { return event.Kind == kind; });
}

// Begins a new run for each replay, found through the trace itself and not through the fixture
// that produced it.
RecordedRun Play(const RunTrace& trace) {
    return RunReplay::Play(trace, *Truck0TraceFixtureRegistry::Begin(trace));
}

ReplayVerification Verify(const RecordedRun& recorded) {
    return RunReplay::Verify(recorded, *Truck0TraceFixtureRegistry::Begin(recorded.Trace));
}

}  // namespace

// An early build wrote recorded-run.json. If this test fails, the same commands now give another result.
TEST(RunTrace, RecordingOfAnOldBuildReplaysIdentically) {
    // The compiler may have been given a path relative to the build folder, so the program's own
    // folder is put in front. If __FILE__ is absolute, the path operator drops that part, and both
    // cases work.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const auto file = (build / __FILE__).parent_path() / "recorded-run.json";
    const auto text = Platform::Files::Read(file).value();
    const auto recorded = RunTraceFile::Read(text);
    // The recording holds a refused command and a collected tip jar, so that these are replayed as
    // well.
    EXPECT_TRUE(Has(recorded, "command.rejected"));
    EXPECT_TRUE(Has(recorded, "tip-jar.collected"));
    EXPECT_EQ(Verify(recorded).Message, "verified");
    // Writing the recording again must give the same text to the last character, which also keeps
    // the file format from changing unnoticed.
    EXPECT_EQ(RunTraceFile::Write(recorded), text);
}

TEST(RunTrace, DemonstrationRunsReplayIdentically) {
    // Each setup comes with an event that its run must contain. A demonstration that no longer
    // shows it fails, even if it replays well.
    const std::pair<BaseRamenRunFixture, const char*> cases[] = {
        {CreateDefault(), "customer.satisfied"},
        {CreateDynamicTestFixture(), "customer.timed-out"},
        {CreateFullOrderTeaTestFixture(), "order.completed"},
        {CreateFullOrderTeaTestFixturePreBR100526ForReplay(), "order.completed"},
        {CreateRecipeTipSettlementTestFixture(), "tip-jar.collected"},
    };
    for (const auto& [fixture, event] : cases) {
        const auto trace = Demonstrate(fixture);
        SCOPED_TRACE(trace.Provenance.ConfigFixtureId);
        const auto recorded = Play(trace);
        EXPECT_TRUE(Has(recorded, event));
        EXPECT_FALSE(Has(recorded, "command.rejected"));
        // A run that stops before the full duration must not report that it has finished.
        EXPECT_EQ(Has(recorded, "run.finished"), trace.FinalAtMs == End);
        EXPECT_TRUE(Verify(recorded).Succeeded);
    }
}

TEST(RunTrace, VerifyNamesTheFirstDifference) {
    const auto recorded = Play(Demonstrate(CreateRecipeTipSettlementTestFixture()));
    const auto verify = [&](const std::function<void(RecordedRun&)>& change) {
        auto changed = recorded;
        change(changed);
        return Verify(changed).Message;
    };
    // The recorded outcome belongs to seed 42, so it no longer fits a replay of the changed trace.
    EXPECT_EQ(verify([](auto& run) { run.Trace.Provenance.RunSeed = 2; }), "outcome-hash-mismatch");
    // The stored hash is untouched and still agrees, so the difference is found in the text of the
    // outcome.
    EXPECT_EQ(verify([](auto& run) { run.OutcomeCanonical += ";"; }), "outcome-canonical-mismatch");
    EXPECT_EQ(verify([](auto& run) { run.Events.pop_back(); }), "event-count-mismatch");
    // The position counts from 0. The number of events is compared before, as the missing last
    // event above is reported as a wrong count.
    EXPECT_EQ(verify([](auto& run) { run.Events[2].Data += ";"; }), "event-mismatch-at-2");
}

// The player serves the ramen at 11,000 ms, exactly when the customer loses patience. The recorded run's TraceOrder
// says which of the two happens first.
TEST(RunTrace, ServesCustomerOnlyIfCommandPrecedesTimeout) {
    const auto serve = [](TraceOrder order) {
        auto trace = ServeRamen();
        // The run must go on past 11,000 ms, or it would end before the command and the timeout
        // can meet. Commands after the end are not allowed.
        trace.FinalAtMs = 12'000;
        trace.Commands.back().IssuedAtMs = 11'000;
        trace.Order = order;
        return Play(trace);
    };
    EXPECT_TRUE(Has(serve(TraceOrder::CommandFirst), "customer.satisfied"));
    EXPECT_TRUE(Has(serve(TraceOrder::TimeFirst), "customer.timed-out"));
}

TEST(RunTrace, FixtureIdAloneRestoresTheRunsSetup) {
    const auto find = [](std::string id) {
        return Truck0TraceFixtureRegistry::Find("fixture.truck0.resolved-" + id + ".v1");
    };
    const auto timing = *find("timing.level-12.a4500.p28000.d26");
    EXPECT_EQ(timing.FixtureId(), "fixture.truck0.resolved-timing.level-12.a4500.p28000.d26.v1");
    // The warm-up interval is not the 4500 in the id but a longer one, 5400.
    EXPECT_EQ(timing.DynamicArrival()->WarmupMeanIntervalMilliseconds, 5400);
    const auto phased = *find("phased.level-12.w5000.m4500.f4000.p28000.d26");
    // Here the finale has a number of its own in the id, f4000, and it comes back unchanged. So
    // does t200 below, as the patience bonus for tea.
    EXPECT_EQ(phased.DynamicArrival()->FinaleMeanIntervalMilliseconds, 4000);
    const auto compensated = *find("compensated.level-12.w5000.m4500.f4000.p28000.d26.c100.t200");
    EXPECT_EQ(compensated.DynamicOrder()->TeaPatienceBonusMilliseconds, 200);
    // These ids have a level out of range, a missing or extra part, a negative number or a wrong
    // letter. Find returns nothing for them.
    for (const auto* id :
        {"candidate.level-0", "candidate.level-100", "candidate.level-", "timing.level-12.a1.p1.d1.x1",
            "timing.level-12.a-1.p28000.d26", "timing.level-12.m4500.p28000.d26", "phased.level-12"})
        EXPECT_FALSE(find(id)) << id;
    // With a level out of range, a timing id that is otherwise well formed throws, whereas a
    // candidate id gives an empty result.
    EXPECT_THROW(find("timing.level-100.a4500.p28000.d26"), Platform::ArgumentOutOfRangeException);
}

TEST(RunTrace, RefusesTracesOfOtherVersions) {
    const auto play = [](const std::function<void(RunTrace&)>& change) {
        auto trace = ServeRamen();
        change(trace);
        return FailureOf([&] { Play(trace); });
    };
    EXPECT_EQ(play([](auto& trace) { trace.SchemaVersion = 2; }), "Unsupported trace schema version.");
    EXPECT_EQ(play([](auto& trace) { trace.DomainProtocolVersion = "run-kernel.v2"; }),
        "Trace Domain protocol does not match this build.");
    EXPECT_EQ(play([](auto& trace) { trace.Provenance.ConfigFingerprint = std::string(64, '0'); }),
        "Trace fixture identity does not match this build.");
    // The zero before the 7 is refused as a mismatch, not as an unknown fixture: an id has exactly
    // one accepted spelling.
    const auto* badlySpelled = "fixture.truck0.resolved-candidate.level-07.v1";
    EXPECT_EQ(play([&](auto& trace) { trace.Provenance.ConfigFixtureId = badlySpelled; }),
        "Trace fixture identity does not match this build.");
    EXPECT_EQ(play([](auto& trace) { trace.Provenance.RngProtocolVersion = "splitmix64.v2"; }),
        "Trace RNG protocol does not match this build.");

    EXPECT_EQ(play([](auto& trace) { trace.Provenance.ConfigFixtureId = "fixture.m3ch.full-unlock.v3"; }),
        "Trace fixture is not registered in this build.");
}

TEST(RunTrace, RefusesCommandsOutOfOrder) {
    const auto build = [](std::vector<TraceCommand> commands) {
        const auto run = Truck0TraceFixtureRegistry::Begin(ServeRamen());
        return FailureOf([&] { RunTrace(run->Session(), 6000, std::move(commands)); });
    };
    // Two commands may share a time, as long as their numbers go up. FailureOf returns "none" when
    // nothing is thrown.
    EXPECT_EQ(build({{1, 5, "a", ""}, {2, 5, "a", ""}}), "none");
    EXPECT_EQ(build({{1, 5, "a", ""}, {2, 4, "a", ""}}), "Trace command time cannot regress.");
    EXPECT_EQ(build({{2, 5, "a", ""}}), "Trace command sequence must be contiguous and one-based.");
    // The end given above is 6000 ms, so 6001 is the first time that is too late.
    EXPECT_EQ(build({{1, 6001, "a", ""}}), "Trace commands cannot occur after finalAtMs.");
    // A single command has a limit of its own, whatever the trace: 119,999 ms is the last time
    // allowed.
    EXPECT_NO_THROW(TraceCommand(1, 119'999, "a", ""));
    EXPECT_THROW(TraceCommand(1, 120'000, "a", ""), Platform::ArgumentOutOfRangeException);
}

TEST(RunTraceFile, ReadNamesTheFaultOfADamagedFile) {
    auto trace = ServeRamen();
    // The largest 64-bit number must survive the file. The seed is written as quoted text, since
    // many JSON readers lose digits of numbers this large.
    trace.Provenance.RunSeed = ~0ull;
    const auto text = RunTraceFile::Write(Play(trace));
    EXPECT_EQ(RunTraceFile::Read(text).Trace.Provenance.RunSeed, ~0ull);
    const auto read = [&](const std::string& part, const std::string& replacement) {
        auto changed = text;
        // Changes the first place where the part occurs. The part must be in the text, or replace
        // throws std::out_of_range and the test fails.
        changed.replace(changed.find(part), part.size(), replacement);
        return FailureOf([&] { RunTraceFile::Read(changed); });
    };
    EXPECT_EQ(read("\"runSeed\":\"", "\"runSeed\":\"-"), "Recorded run runSeed must be a whole number.");
    EXPECT_EQ(read("\"commands\"", "\"orders\""), "Recorded run commands must be an array.");
    // Without its time, the event has three entries instead of four.
    EXPECT_EQ(read("[0,\"run.started\"", "[\"run.started\""),
        "Recorded run events must each be a time, a kind, a subject and data.");
    // The text is well formed here, but a command cannot have a negative time. The message is just
    // the name of the refused value.
    EXPECT_EQ(read("[6000,", "[-1,"), "issuedAtMs");
}

}  // namespace Pelmora::Research
