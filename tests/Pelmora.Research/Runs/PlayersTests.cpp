/*
 * Lets the simulated players play on every truck and checks how they behave from the traces of
 * their runs. Play returns the finished run with its commands. These are written as text, read
 * back and replayed, or hashed to tell players apart, or measured for the time between presses.
 * RunCustomers follows the events of a run to find out what became of each customer.
 */
#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Runs/RunReplay.h"
#include "Pelmora.Research/Runs/RunTraceFile.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Research {

namespace {

// Collects the usual players, two more, and the truck's own. Habits are added to a name where the
// truck knows the combination, so the list differs from truck to truck.
std::vector<std::string> EverybodyOn(const TruckResearch& truck) {
    auto ids = Players::Usual();
    ids.insert(ids.end(), {"casual-7", "tireless"});
    for (const auto& player : truck.Players) {
        ids.emplace_back(player.Name);
        if (player.Name.ends_with("-by-rote")) continue;
        for (const auto* habits : {"-scheduled-v2", "-preproduction-v3-p1000"})
            if (const auto id = std::string(player.Name) + habits; truck.FindPlayer(id)) ids.push_back(id);
    }
    return ids;
}

}  // namespace

TEST(Players, EveryPlayersRunCanBeRecordedAndReplayed) {
    for (const auto* truck : Trucks::All())
        for (const auto& id : EverybodyOn(*truck))
            for (const std::int32_t level : {1, 30, 99}) {
                SCOPED_TRACE(id + " at level " + std::to_string(level) + " of the " + std::string(truck->Name));
                RunChoice choice{.TruckId = truck->Id(), .Level = level, .Seed = 3, .PlayerId = id};
                // Level 99 is played with the whole shop and level 30 of truck0 with another
                // balance, so that recordings of such runs are tried too.
                if (level == 99) choice.PurchasedItemIds = truck->Shop().ItemIds();
                if (level == 30 && truck->Id() == "truck0") choice.Balance = "study";
                const auto played = truck->Play(choice, truck->Check);
                EXPECT_GT(played.Trace.Commands.size(), 5u);
                auto recorded = played.Record();
                // The replay below begins its run from the choice it reads in the file. Without
                // this line, the recording might not hold the choice that was played.
                recorded.Choice = choice;
                const auto read = RunTraceFile::Read(RunTraceFile::Write(recorded));
                EXPECT_EQ(RunReplay::Verify(read, *truck->Begin(*read.Choice)).Message, "verified");
            }
}

TEST(Players, UnknownPlayersAreRefusedAndHelpListsTheKnownOnes) {
    EXPECT_EQ(Platform::FailureOf([] { Trucks::Require("truck2").Play({.PlayerId = "central"}); }),
        "Nobody called central plays the burger truck; --help names all who do.");
    const auto help = Players::Describe();
    // The line break, the indent and the space after the name make sure that a whole entry is
    // found. Otherwise "casual" would also be found inside "casual-1".
    for (const auto& id : Players::Usual()) EXPECT_NE(help.find("\n  " + id + " "), std::string::npos) << id;
}

// Both players meet the same customers.
TEST(Players, Casual1AndCasual2ActDifferently) {
    for (const auto* truck : Trucks::All()) {
        const auto play = [&](const char* id) { return ComputeCommandTraceHash(truck->Play({.PlayerId = id}).Trace); };
        // A name without a number means the first person of that kind.
        EXPECT_EQ(play("casual"), play("casual-1")) << truck->Id();
        EXPECT_NE(play("casual"), play("casual-2")) << truck->Id();
    }
}

TEST(Players, CasualPlayersNeed600MsBetweenPresses) {
    for (const auto* truck : Trucks::All()) {
        const auto played =
            truck->Play({.Level = 99, .PurchasedItemIds = truck->Shop().ItemIds(), .PlayerId = "casual"});
        const auto& commands = played.Trace.Commands;
        // Makes sure that there are enough presses for the loop below to mean something.
        EXPECT_GT(commands.size(), 80u);
        for (std::size_t i = 1; i < commands.size(); ++i)
            EXPECT_GE(commands[i].IssuedAtMs - commands[i - 1].IssuedAtMs, 600) << truck->Id();
    }
}

TEST(Players, AnIdlePlayerServesNoCustomers) {
    const auto played = Trucks::Require("truck2").Play({.PlayerId = "nobody"});
    RunCustomers customers;
    customers.Follow(played.Run->Session().Events());
    EXPECT_GT(customers.Count(CustomerFate::Left), 5);
    EXPECT_EQ(customers.Count(CustomerFate::Served), 0);
    // The first customer goes after exactly 15,000 ms without being served.
    EXPECT_EQ(customers.All().front().WentAt - customers.All().front().CameAt, 15'000);
}

}  // namespace Pelmora::Research
