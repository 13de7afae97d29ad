/*
 * Drives a run of 120 seconds with scripted rules and checks the events it records. Commands and
 * time steps both move the session clock, and on the way the session handles the scheduled actions
 * that fall due, ordered by time and priority. A command must name the session, carry the next
 * sequence number and not lie in the past. The finished run is condensed into a hash that must
 * stay the same for the same events and outcome. The last tests cover the identifiers and the
 * event text that such events are made of.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/RunSession.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"

namespace Pelmora::Core::Domain {

namespace {

// Rules of a run whose effects are set by the test.
struct ScriptedRules final : IRunKernelRules {
    RunRuleEffects AtStart;
    RunRuleEffects AtEnd;
    std::string Outcome;

    // The actions must be in place before the session is built, since it handles those due at time
    // 0 while starting.
    explicit ScriptedRules(std::vector<ScheduledActionDraft> actions) { AtStart.ScheduledActions = std::move(actions); }
    RunRuleEffects Initialize(IRunRuleContext&) override { return AtStart; }
    CommandHandlingResult HandleCommand(const GameplayCommand& command, IRunRuleContext&) override {
        if (command.Kind == "refuse") return CommandHandlingResult::Rejected("not-now");
        return CommandHandlingResult::Accepted({.Events = {{"command.effect"}}});
    }
    // Even if one large step passes many actions, each must see the clock at its own due time and
    // not at the end of the step.
    RunRuleEffects HandleScheduledAction(const ScheduledAction& action, IRunRuleContext& context) override {
        EXPECT_EQ(context.Now(), action.DueAt);
        return {.Events = {{action.Kind}}};
    }
    RunRuleEffects HandleRunEnded(IRunRuleContext&) override { return AtEnd; }
    std::string CaptureOutcomeCanonical() const override { return Outcome; }
};

struct TestRun {
    // Members are initialised in the order of declaration, so Rules must stay above Session, which
    // receives it. The session keeps using this same object: tests change Rules later and the run
    // follows.
    ScriptedRules Rules;
    RunSession Session;

    explicit TestRun(std::vector<ScheduledActionDraft> actions = {})
        : Rules(std::move(actions)),
          Session(RunSessionId("run-1"), {"fixture.test", std::string(64, '0'), "splitmix64.v1", 0}, Rules,
              DeterministicRandomStreamFactory::Shared()) {}

    // Fills in the right session and sequence number, so that a refusal can come only from the
    // time, the state of the run or the rules.
    CommandResult Command(std::int64_t at, std::string kind = "do", std::string data = {}) {
        return Session.Apply({Session.SessionId(), Session.NextCommandSequence(), SessionTime(at), std::move(kind),
            "target", std::move(data)});
    }
};

// Writes each event as kind@milliseconds, which lets a test compare order and time in one go.
std::vector<std::string> Kinds(const auto& events) {
    std::vector<std::string> kinds;
    for (const auto& event : events) kinds.push_back(event.Kind + "@" + std::to_string(event.OccurredAt.Milliseconds));
    return kinds;
}

using Texts = std::vector<std::string>;

ScheduledActionDraft At(std::int64_t time, std::int32_t priority, std::string kind) {
    return {SessionTime(time), priority, std::move(kind)};
}

}  // namespace

TEST(RunSession, HandlesActionsAndCommandsOfTheSameTimeByPriority) {
    // At 5000 the command falls between priorities 100 and 300. The two actions of priority 300
    // keep the order in which they were given, and "earlier" comes first despite its 500 because
    // time counts before priority.
    TestRun run({At(5000, 500, "arrival"), At(5000, 300, "timeout"), At(5000, 300, "timeout-later"),
        At(5000, 100, "device"), At(4000, 500, "earlier"), At(0, 500, "opening")});
    EXPECT_EQ(Kinds(run.Session.Events()), (Texts{"run.started@0", "opening@0"}));
    EXPECT_EQ(Kinds(run.Command(5000).Events),
        (Texts{"earlier@4000", "device@5000", "command.accepted@5000", "command.effect@5000", "timeout@5000",
            "timeout-later@5000", "arrival@5000"}));
}

TEST(RunSession, GivesTheSameEventsAtEveryFrameRate) {
    const auto play = [](std::int64_t step) {
        // The run ends at 120'000 before an action due at that very moment is handled, while one
        // due a millisecond earlier still is. That leaves five events: the start, a, b, c and the
        // finish.
        TestRun run({At(1, 100, "a"), At(7, 300, "b"), At(119'999, 100, "c"), At(120'000, 100, "never")});
        while (run.Session.Status() == RunStatus::Running) run.Session.AdvanceBy(step);
        EXPECT_EQ(run.Session.Events().back().Kind, "run.finished");
        EXPECT_EQ(run.Session.Events().size(), 5u);
        return run.Session.CreateReplayDigest().OutcomeHash;
    };
    // One step far past the end must match thousands of steps of 7 ms, which do not divide the run
    // evenly.
    EXPECT_EQ(play(1'000'000), play(7));
    EXPECT_EQ(play(119'999), play(33));
}

TEST(RunSession, RefusesCommandsOutOfOrderAndWhilePausedOrFinished) {
    TestRun run;
    run.Session.AdvanceBy(1000);
    const auto reason = [&](const char* session, std::int64_t sequence, std::int64_t at) {
        const auto result = run.Session.Apply({RunSessionId(session), sequence, SessionTime(at), "do"});
        EXPECT_TRUE(result.Events.empty());
        return result.RejectionReason;
    };
    // Several things are wrong in the first two commands, which fixes the order of the checks:
    // session, then sequence number, then time.
    EXPECT_EQ(reason("other", 9, 0), "wrong-session");
    EXPECT_EQ(reason("run-1", 2, 0), "unexpected-sequence");
    EXPECT_EQ(reason("run-1", 1, 999), "time-regression");
    EXPECT_TRUE(run.Session.TryPause());
    EXPECT_FALSE(run.Session.TryPause());
    EXPECT_EQ(reason("run-1", 1, 1000), "run-paused");
    run.Session.AdvanceBy(200'000);
    EXPECT_EQ(run.Session.Now(), SessionTime(1000)) << "a paused run stands still";
    EXPECT_TRUE(run.Session.TryResume());

    const auto refused = run.Command(2000, "refuse", "a=1;b=2");
    EXPECT_EQ(refused.RejectionReason, "not-now");
    // The command's data is copied in unchanged, including its own semicolons and equals signs.
    EXPECT_EQ(refused.Events.back().Data, "sequence=1;kind=refuse;data=a=1;b=2;reason=not-now");
    EXPECT_EQ(run.Session.NextCommandSequence(), 2) << "the rules saw it, so its number is used";

    // The clock moves to the command's time first, and this ends the run. The command is therefore
    // refused, yet its result contains the finish event, and its number stays free because the
    // rules never saw it.
    const auto late = run.Command(120'000);
    EXPECT_EQ(late.RejectionReason, "run-finished");
    EXPECT_EQ(Kinds(late.Events), (Texts{"run.finished@120000"}));
    EXPECT_EQ(run.Session.NextCommandSequence(), 2);
    // Time is still checked before the end of the run: 5000 lies before the final 120'000.
    EXPECT_EQ(reason("run-1", 2, 5000), "time-regression");
    EXPECT_EQ(reason("run-1", 2, 130'000), "run-finished");
}

TEST(RunSession, ThrowsOnInvalidStreamIdsAndActionsAfterTheEnd) {
    EXPECT_THROW(TestRun({At(0, 100, "x")}).Session.GetRandomStream("No Id"), Platform::ArgumentException);
    EXPECT_THROW(TestRun().Session.AdvanceBy(-1), Platform::ArgumentOutOfRangeException);
    TestRun run;
    // Changing the rules after the session was built works because they are asked for their
    // closing effects only when the run ends.
    run.Rules.AtEnd.ScheduledActions.push_back(At(130'000, 100, "after-the-end"));
    EXPECT_THROW(run.Session.AdvanceBy(120'000), Platform::InvalidOperationException);
    EXPECT_EQ(run.Session.Events().size(), 1u) << "refused before any event of the run's end";
}

TEST(RunSession, ReplayHashDependsOnEventsAndOutcome) {
    TestRun run;
    run.Session.AdvanceBy(120'000);
    const auto digest = run.Session.CreateReplayDigest();
    EXPECT_EQ(digest.EventCount, 2);
    // A fixed hash guards against unnoticed changes to the events or to how they are hashed. Such
    // a change would make digests of earlier runs no longer match.
    EXPECT_EQ(digest.OutcomeHash, "6741f212e9e225a4cf6fb32dfb949300fdf13da55e17e96d552738eba5e8aeb2");
    // The outcome is read when the digest is made, so changing it after the run still changes the
    // hash.
    run.Rules.Outcome = "x";
    EXPECT_NE(run.Session.CreateReplayDigest().OutcomeHash, digest.OutcomeHash);
}

TEST(StableIdentifier, ExplainsWhyAnIdIsInvalid) {
    // Dots, dashes and underscores may repeat and may end an id, but ".dot" below shows that they
    // may not begin one.
    for (const char* good : {"truck0.noodle.start", "station-0", "a", "0", "a_", "a..--"})
        EXPECT_EQ(StableIdentifier::Require(good, "id"), good);
    EXPECT_EQ(StableIdentifier::Require(std::string(128, 'a'), "id").size(), 128u);
    EXPECT_EQ(StableIdentifier::RequireOptional("", "id"), "");
    const std::pair<std::string, std::string> wrong[] = {
        {" ", "A stable identifier is required."},
        {std::string(129, 'a'), "A stable identifier cannot exceed 128 characters."},
        {"Upper", "Stable identifiers use lowercase ASCII letters, digits, dots, dashes, and underscores."},
        {".dot", "Stable identifiers use lowercase ASCII letters, digits, dots, dashes, and underscores."},
        {"caf\u00E9", "Stable identifiers use lowercase ASCII letters, digits, dots, dashes, and underscores."},
    };
    // An optional id may be empty, but anything else must meet the full rules, so a single blank
    // is refused. The error also has to name the parameter that was passed in.
    for (const auto& [id, message] : wrong) try {
            StableIdentifier::RequireOptional(id, "kind");
            ADD_FAILURE() << id;
        } catch (const Platform::ArgumentException& error) {
            EXPECT_EQ(error.what(), message);
            EXPECT_EQ(error.Parameter(), "kind");
        }
}

TEST(EventData, FindsItsOwnFieldsButNotThoseInsideARecipe) {
    // The recipe has separators of its own. Find gives back all of it as one value and does not
    // take the "side" inside it for a field of the event.
    const std::string data = EventData("sequence", 3, "full", true, "recipe", "bowl=bowl1;side=side0;addons=");
    EXPECT_EQ(data, "sequence=3;full=1;recipe=bowl=bowl1;side=side0;addons=");
    EXPECT_EQ(EventData::Find(data, "sequence"), "3");
    EXPECT_EQ(EventData::Find(data, "recipe"), "bowl=bowl1;side=side0;addons=");
    EXPECT_EQ(EventData::Find(data, "side"), std::nullopt);
    EXPECT_EQ(EventData::Find("", "side"), std::nullopt);
}

}  // namespace Pelmora::Core::Domain
