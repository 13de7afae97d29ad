/*
 * Tests the simulated player of Truck 1 and the profiles that set its speed. The profile test
 * compares canonical texts. The run tests hand a new run to the agent, which plays it and gives
 * back the run with its commands; these are held against a recorded hash or the time at which the
 * first customer began to wait.
 */
#include <algorithm>

#include <gtest/gtest.h>

#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"

namespace Pelmora::Research {

TEST(HumanLatencyProfile, CanonicalTextListsItsFigures) {
    EXPECT_EQ(HumanLatencyProfile::CentralHuman().CaptureCanonical(),
        "truck1-agent.latency-only.v1;id=central;recognition-ms=500;tap-ms=600;one-command-per-tap;"
        "visible-waiting-only;error-rate=0");
    // Of the five figures in braces, the text shows only the 300 and the 400. The reserve of 6
    // adds cone-reserve, and the format has another name than that of the profile without it.
    EXPECT_EQ(HumanLatencyProfile("hoarder", {300, 400, 0, 0, 4}, 6).CaptureCanonical(),
        "truck1-agent.latency-full-cone.v1;id=hoarder;recognition-ms=300;tap-ms=400;one-command-per-tap;"
        "visible-waiting-only;error-rate=0;cone-reserve=6");
    // The p900 of the id comes back as preproduction-adoption-permille=900.
    EXPECT_EQ(HumanLatencyProfile::Find("shared-typical-preproduction-v3-p900")->CaptureCanonical(),
        "truck1-agent.typical-bridge.v1;id=shared-typical-preproduction-v3-p900;recognition-ms=250;tap-ms=400;"
        "one-command-per-tap;visible-waiting-only;error-rate=profiled;cone-reserve=6;error-permille=30;"
        "attention-permille=50;tip-threshold=3;additional-maker-utilization-permille=200;shared-ability-fingerprint="
        "2faf7cf1d241772f5bf85d0269de6a4bf6bccff04274856b46574f5a12f6b558;schedule=once-per-order-resource-schedule."
        "v1;strategy=visible-preproduction.v1;preproduction-adoption-permille=900");
    // For an unknown id, Find gives back an empty result and does not throw.
    EXPECT_FALSE(HumanLatencyProfile::Find("shared-novice"));
}

namespace {

// Id, seed and loadout are fixed so that the recorded hashes hold. The caller gets ownership and
// passes it on to the agent, so each play needs a new run.
std::unique_ptr<Core::Domain::TruckRun> Begin() {
    return std::make_unique<Truck1::Domain::Truck1Run>(
        Core::Domain::RunSessionId("truck1-sim-1"), 1, Truck1::Domain::Truck1Loadout({}));
}

SimulatedRun Play(const HumanLatencyProfile& player) {
    return Truck1SimulationAgent::RunWithHumanLatency(Begin(), player);
}

}  // namespace

TEST(Truck1SimulationAgent, GivesTheSameCommandsInEveryBuild) {
    const auto play = [](const char* player) {
        return ComputeCommandTraceHash(Play(*HumanLatencyProfile::Find(player)).Trace);
    };
    EXPECT_EQ(play("shared-typical"), "32690a670eb52e2c91ffd7723e52998b93c20170989b84864a06e4dcf33aa4ec");
    EXPECT_EQ(play("shared-typical-human-v4-p7-a900-e100-r100"),
        "5e23388dbe802609931577110709f9a14814c7d854a8f44cf3dbd266be1c3e58");
}

// The player reads a new order for 500 ms and then presses once every 600 ms.
TEST(Truck1SimulationAgent, ReadsAndPressesAtTheSpeedOfItsProfile) {
    const auto played = Play(HumanLatencyProfile::CentralHuman());
    const auto& events = played.Run->Session().Events();
    const auto waiting = std::ranges::find(events, "customer.waiting", &Core::Domain::RunEvent::Kind)->OccurredAt;
    const auto& commands = played.Trace.Commands;
    const auto bowl = std::ranges::find(commands, "truck1.bowl.place", &TraceCommand::Kind);
    // Reading takes 500 ms, so the first bowl may not come earlier. The upper limit leaves less
    // than 200 ms on top, which is shorter than one press of 600 ms.
    EXPECT_GE(bowl->IssuedAtMs, waiting.Milliseconds + 500);
    EXPECT_LT(bowl->IssuedAtMs, waiting.Milliseconds + 700);
    // Starts at 1 to compare each command with the one before it, also where a new order begins.
    for (std::size_t i = 1; i < commands.size(); ++i)
        EXPECT_GE(commands[i].IssuedAtMs - commands[i - 1].IssuedAtMs, 600);
}

TEST(Truck1SimulationAgent, ReferencePlayerServesWithin100MsOfTheCustomersArrival) {
    const auto played = Truck1SimulationAgent::Run(Begin());
    const auto& events = played.Run->Session().Events();
    const auto waiting =
        std::ranges::find(events, "customer.waiting", &Core::Domain::RunEvent::Kind)->OccurredAt.Milliseconds;
    // Run is given no profile with times for reading and pressing. The first command of each of
    // these three kinds must therefore fall within the same 100 ms.
    for (const auto* kind : {"truck1.bowl.place", "truck1.scoop.add", "truck1.maindish.submit"}) {
        const auto at = std::ranges::find(played.Trace.Commands, kind, &TraceCommand::Kind)->IssuedAtMs;
        EXPECT_GE(at, waiting);
        EXPECT_LT(at, waiting + 100);
    }
}

}  // namespace Pelmora::Research
