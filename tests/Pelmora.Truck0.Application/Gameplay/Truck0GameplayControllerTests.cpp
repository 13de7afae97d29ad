/*
 * Starts single runs from a player's progress and purchases and looks at what the controller
 * derives from them. Progress gives the session id, the seed and whether there is a tutorial,
 * while purchases shape the fixture that the rules work with. Events pile up in the run until they
 * are drained.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Truck0::Application {

using Core::Application::TruckProgressState;
using Domain::Truck0TutorialStep;

namespace {

Truck0GameplayController Begin(const TruckProgressState& progress, const std::vector<std::string>& owned = {}) {
    // Built once on first use and kept until the program ends, so it outlives the controllers made
    // from it.
    static const auto balance =
        Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(15'000, [](std::int32_t) { return 20; });
    return {progress, {*Truck0ShopCatalog::Tables()[2], owned}, balance};
}

}  // namespace

TEST(RamenRun, SessionIdAndSeedDependOnThePlayersProgress) {
    // Progress is level, endless round and attempt, so {1, 0, 1} is the second attempt at level 1.
    // The seeds equal those that CreateSeed gives for player seed 42.
    const struct {
        TruckProgressState Progress;
        const char* SessionId;
        std::uint64_t Seed;
    } cases[] = {
        {{1, 0, 0}, "truck0-runtime-level-1-endless-0-attempt-0-level-1", 0xBDD732262FEB6E95},
        {{1, 0, 1}, "truck0-runtime-level-1-endless-0-attempt-1-level-1", 0xF28682F4AD19B897},
        {{99, 1, 0}, "truck0-runtime-level-99-endless-1-attempt-0-level-99", 0x175F6F48AB9CFBFD},
    };
    for (const auto& [progress, sessionId, seed] : cases) {
        const auto run = Begin(progress);
        EXPECT_EQ(run.SessionId(), sessionId);
        EXPECT_EQ(run.Session().Provenance().RunSeed, seed) << sessionId;
    }
}

TEST(RamenRun, HasATutorialAtLevelOneOnly) {
    auto first = Begin({1, 0, 0});
    // This is the fingerprint of level 1 with the tutorial's patience and no purchases, so the
    // tutorial changes the fixture as well as the steps shown.
    EXPECT_EQ(first.Session().Provenance().ConfigFingerprint,
        "dad24330becb8de969c56baf7af3ac261097fe943fc818578b34d2f8d3c7b651");
    EXPECT_EQ(first.TutorialStep(), Truck0TutorialStep::StartNoodles);
    // The tutorial moves on with the accepted command itself; no time has to pass.
    EXPECT_TRUE(first.Session().Command(Domain::Truck0CommandKinds::StartNoodles, "station-0").IsAccepted());
    EXPECT_EQ(first.TutorialStep(), Truck0TutorialStep::PlaceBowl);
    EXPECT_EQ(Begin({2, 0, 0}).TutorialStep(), Truck0TutorialStep::Disabled);
}

TEST(RamenRun, DrainEventsReturnsEachEventOnce) {
    auto run = Begin({7, 0, 0});
    // The start of the run is drained first, so that the count below covers the pauses alone.
    EXPECT_EQ(run.DrainEvents().size(), 1u);
    EXPECT_TRUE(run.DrainEvents().empty());
    run.SetPaused(true);
    // Pausing a paused run adds no event, which leaves two for the three calls: one pause and one
    // resumption.
    run.SetPaused(true);
    run.SetPaused(false);
    const auto events = run.DrainEvents();
    ASSERT_EQ(events.size(), 2u);
    EXPECT_EQ(events[1].Kind, "run.resumed");
}

TEST(RamenRun, UsesTheEquipmentThatThePlayerBought) {
    const auto& catalog = Truck0ShopCatalog::Tables()[2];
    // The whole catalog brings four noodle stations; a player without purchases still has one.
    EXPECT_EQ(Begin({7, 0, 0}, catalog->ItemIds()).Rules().Fixture().UnlockedNoodleStationCount(), 4);
    EXPECT_EQ(Begin({7, 0, 0}).Rules().Fixture().UnlockedNoodleStationCount(), 1);
}

}  // namespace Pelmora::Truck0::Application
