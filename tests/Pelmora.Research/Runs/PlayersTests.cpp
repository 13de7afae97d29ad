#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Runs/RunTraceFile.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Research {

namespace {

std::vector<std::string> EverybodyOn(const TruckResearch& truck) {
    auto ids = Players::UsualFor(truck);
    ids.insert(ids.end(), {"distracted", "tireless"});
    for (const auto& player : truck.Players) {
        ids.emplace_back(player.Id);
        if (player.Id.ends_with("-by-rote")) continue;
        for (const auto* habits : {"-scheduled-v2", "-preproduction-v3-p1000"})
            if (const auto id = std::string(player.Id) + habits; truck.FindPlayer(id)) ids.push_back(id);
    }
    return ids;
}

}  // namespace

// Every run can be written down, and read and played again by others.
TEST(Players, CanAllPlayAndBeWrittenDown) {
    for (const auto* truck : Trucks::All())
        for (const auto& id : EverybodyOn(*truck))
            for (const std::int32_t level : {1, 30, 99}) {
                SCOPED_TRACE(id + " at level " + std::to_string(level) + " of the " + std::string(truck->Name));
                RunChoice choice{.TruckId = truck->Id(), .Level = level, .Seed = 3, .PlayerId = id};
                if (level == 99) choice.PurchasedItemIds = truck->Shop().ItemIds();
                if (level == 30 && truck->Id() == "truck0") choice.Balance = "study";
                const auto played = Players::Require(*truck, id)(truck->Begin(choice), truck->Check);
                EXPECT_GT(played.Trace.Commands.size(), 5u);
                auto recorded = played.Record();
                recorded.Choice = choice;
                const auto read = RunTraceFile::Read(RunTraceFile::Write(recorded));
                EXPECT_EQ(RunReplay::Verify(read, *truck->Begin(*read.Choice)).Message, "verified");
            }
}

TEST(Players, AreKnownByName) {
    EXPECT_EQ(Platform::FailureOf([] { Players::Require(Trucks::Require("truck2"), "expert"); }),
        "Nobody called expert plays the burger truck; --help names all who do.");
    const auto help = Players::Describe();
    for (const auto* truck : Trucks::All())
        for (const auto& id : Players::UsualFor(*truck))
            EXPECT_NE(help.find("\n  " + id + " "), std::string::npos) << id;
}

TEST(Players, LeaveTheCustomersAloneWhenTheyAreNobody) {
    const auto& truck = Trucks::Require("truck2");
    const auto played = Players::Require(truck, "nobody")(truck.Begin({.TruckId = truck.Id()}), {});
    RunCustomers customers;
    customers.Follow(played.Run->Session().Events());
    EXPECT_GT(customers.Count(CustomerFate::Left), 5);
    EXPECT_EQ(customers.Count(CustomerFate::Served), 0);
    EXPECT_EQ(customers.All().front().WentAt - customers.All().front().CameAt, 15'000);
}

}  // namespace Pelmora::Research
