#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Truck1/Truck1Research.h"
#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"

namespace Pelmora::Research {

using namespace Truck1::Domain;

TEST(HumanLatencyProfile, IsNamedByItsFigures) {
    EXPECT_EQ(HumanLatencyProfile::CentralHuman().CaptureCanonical(),
        "truck1-agent.latency-only.v1;id=central;recognition-ms=500;tap-ms=600;one-command-per-tap;"
        "visible-waiting-only;error-rate=0");
    EXPECT_EQ(HumanLatencyProfile("hoarder", {300, 400, 0, 0, 4}, 6).CaptureCanonical(),
        "truck1-agent.latency-full-cone.v1;id=hoarder;recognition-ms=300;tap-ms=400;one-command-per-tap;"
        "visible-waiting-only;error-rate=0;cone-reserve=6");
    EXPECT_EQ(HumanLatencyProfile::Find("shared-typical-preproduction-v3-p900")->CaptureCanonical(),
        "truck1-agent.typical-bridge.v1;id=shared-typical-preproduction-v3-p900;recognition-ms=250;tap-ms=400;"
        "one-command-per-tap;visible-waiting-only;error-rate=profiled;cone-reserve=6;error-permille=30;"
        "attention-permille=50;tip-threshold=3;additional-maker-utilization-permille=200;shared-ability-fingerprint="
        "2faf7cf1d241772f5bf85d0269de6a4bf6bccff04274856b46574f5a12f6b558;schedule=once-per-order-resource-schedule."
        "v1;strategy=visible-preproduction.v1;preproduction-adoption-permille=900");
    EXPECT_FALSE(HumanLatencyProfile::Find("shared-novice"));
}

TEST(Truck1SimulationAgent, LetsEverybodyPlayWithNothingAndEverything) {
    const auto catalog = Truck1::Application::Truck1ShopCatalog::CreateV1();
    using Truck1::Application::Truck1ShopGameplayResolver::Resolve;
    const auto check = [](const Core::Domain::TruckRun& run) { Truck1Research().Check(run); };
    for (const auto& truck : {Resolve(*catalog, {}), Resolve(*catalog, catalog->ItemIds())}) {
        const auto verify = [&](const SimulatedRun& played) {
            EXPECT_GT(played.Run->Settlement()->OrderIncomeCoins, 0);
            Truck1Run again(Core::Domain::RunSessionId("truck1-sim-3"), 3, truck);
            EXPECT_EQ(RunReplay::Verify(played.Record(), again).Message, "verified");
        };
        verify(Truck1SimulationAgent::Run(3, truck, check));
        for (const auto* id : {"fast", "central", "slow", "shared-typical", "shared-typical-scheduled-v2",
                 "shared-skilled-preproduction-v3-p1000", "shared-typical-human-v4-p7-a900-e300-r300"}) {
            SCOPED_TRACE(id);
            verify(Truck1SimulationAgent::RunWithHumanLatency(3, truck, *HumanLatencyProfile::Find(id), check));
        }
    }
}

TEST(Truck1SimulationAgent, DrawsTheSameCommandsForever) {
    const auto play = [](const char* player) {
        return ComputeCommandTraceHash(
            Truck1SimulationAgent::RunWithHumanLatency(1, Truck1Loadout({}), *HumanLatencyProfile::Find(player)).Trace);
    };
    EXPECT_EQ(play("shared-typical"), "32690a670eb52e2c91ffd7723e52998b93c20170989b84864a06e4dcf33aa4ec");
    EXPECT_EQ(play("shared-typical-human-v4-p7-a900-e100-r100"),
        "5e23388dbe802609931577110709f9a14814c7d854a8f44cf3dbd266be1c3e58");
}

// A new customer is read for half a second, and then there is one command in 600 ms.
TEST(Truck1SimulationAgent, HasThePaceOfAPerson) {
    const auto played =
        Truck1SimulationAgent::RunWithHumanLatency(1, Truck1Loadout({}), HumanLatencyProfile::CentralHuman());
    const auto& events = played.Run->Session().Events();
    const auto waiting = std::ranges::find(events, "customer.waiting", &Core::Domain::RunEvent::Kind)->OccurredAt;
    const auto& commands = played.Trace.Commands;
    const auto bowl = std::ranges::find(commands, "truck1.bowl.place", &TraceCommand::Kind);
    EXPECT_GE(bowl->IssuedAtMs, waiting.Milliseconds + 500);
    EXPECT_LT(bowl->IssuedAtMs, waiting.Milliseconds + 700);
    for (std::size_t i = 1; i < commands.size(); ++i)
        EXPECT_GE(commands[i].IssuedAtMs - commands[i - 1].IssuedAtMs, 600);
}

}  // namespace Pelmora::Research
