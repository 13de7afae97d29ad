/*
 * Takes a player through whole sequences of runs: play, settlement, shop, home and the next run.
 * Truck0RunFlow owns the current controller and the state; time and commands go through it to the
 * controller, and the settlement decides whether the level goes up or the attempt is repeated.
 * Calls that do not fit the state return false or throw and leave the flow where it was. The tests
 * also pin session ids and seeds, which follow from level, attempt and endless round.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Gameplay/SettlementFailureQuotes.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0RunFlow.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0RuntimeRunIdentity.h"
#include "Pelmora.Truck0.Application/Simulation/RamenPlayer.h"

namespace Pelmora::Truck0::Application {

namespace {

using enum Truck0RunFlowState;
using Flow = Truck0RunFlow;

// Level 1 gets the same values here as in the balance tests, which is why the tutorial fingerprint
// below is the same too.
Flow::RuntimeBalancePtr Balance() {
    return std::make_shared<const Truck0RuntimeBalanceConfiguration>(
        Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(15'000, [](std::int32_t) { return 20; }));
}

Truck0ShopGameplayLoadoutPtr Everything() {
    const auto catalog = Truck0ShopCatalog::CreateV1();
    return std::make_shared<const Truck0ShopGameplayLoadout>(*catalog, catalog->ItemIds());
}

Truck0ShopGameplayLoadoutPtr Nothing() {
    return std::make_shared<const Truck0ShopGameplayLoadout>(*Truck0ShopCatalog::CreateV1(),
        std::vector<std::string>());
}

// Plays the run to its settlement, well enough for stars.
void PlayWell(Flow& flow) {
    // Commands go out before the time moves, in steps of 200 ms. The loop ends when an advance
    // reaches the end of the run and the flow changes to settlement.
    while (flow.State() == Gameplay) {
        RamenPlayer::Act(flow.Gameplay()->Rules(),
            [&](const char* kind, const std::string& target) { flow.Dispatch(kind, target); });
        flow.AdvanceBy(200);
    }
    // A failed assertion leaves this helper only; the calling test goes on.
    ASSERT_TRUE(flow.Settlement()->AdvancesLevel());
}

}  // namespace

TEST(RamenFlow, LeadsFromRunToRun) {
    // The numbers are level, player seed, attempt and endless round, in this order.
    auto flow = Flow::CreatePersistent(1, 42, 0, 0, Nothing(), Balance());
    const auto first = flow.Gameplay();
    EXPECT_EQ(first->SessionId(), "truck0-runtime-level-1-endless-0-attempt-0-level-1");
    EXPECT_EQ(first->ConfigurationStatus(), "truck0-first-run-tutorial.v1");
    EXPECT_EQ(first->CandidateFingerprint(), "dad24330becb8de969c56baf7af3ac261097fe943fc818578b34d2f8d3c7b651");
    EXPECT_EQ(first->TutorialStep(), Domain::Truck0TutorialStep::StartNoodles);
    // The start of the run is already waiting as an event, and draining hands it out once.
    EXPECT_EQ(first->DrainEvents().size(), 1u);
    EXPECT_TRUE(first->DrainEvents().empty());
    // Neither the shop nor the next run is open while a run is being played.
    EXPECT_FALSE(flow.OpenShop());
    EXPECT_FALSE(flow.StartNextRun(Nothing()));

    // Far more time than the run has left: the rest is dropped, and the flow settles once with a
    // single ledger entry.
    flow.AdvanceBy(500'000);
    EXPECT_EQ(flow.State(), Settlement);
    EXPECT_EQ(flow.SettledSessionId(), first->SessionId());
    EXPECT_EQ(first->RemainingMilliseconds(), 0);
    EXPECT_THROW(flow.Dispatch("truck0.broth.add"), Platform::InvalidOperationException);
    ASSERT_EQ(flow.LedgerEntries().size(), 1u);
    // The entry is named after the session, so the same settlement can be recognized if it is seen
    // again.
    EXPECT_EQ(flow.LedgerEntries()[0].OperationId, first->SessionId() + ":settlement");

    EXPECT_TRUE(flow.OpenShop());
    EXPECT_TRUE(flow.ReturnToSettlement());
    EXPECT_EQ(flow.State(), Settlement);
    // A persistent flow needs to be told what the player owns now, since the shop may have changed
    // it; the call without a loadout belongs to the development runs.
    EXPECT_THROW(flow.StartNextRun(), Platform::InvalidOperationException);
    EXPECT_TRUE(flow.StartNextRun(Everything()));
    EXPECT_EQ(flow.RunNumber(), 2);
    EXPECT_EQ(flow.AttemptIndex(), 1) << "no star: the level is played again";
    EXPECT_EQ(flow.Gameplay()->SessionId(), "truck0-runtime-level-1-endless-0-attempt-1-level-1");
    EXPECT_EQ(first->Status(), Core::Domain::RunStatus::Finished) << "who held on to the old run still has it";

    PlayWell(flow);
    const auto coins = flow.Settlement()->TotalCoins;
    // The reward doubles the coins of this run and can be claimed once per settlement. The idle
    // first run earned nothing, so the wallet holds exactly 2 * coins.
    EXPECT_TRUE(flow.CompleteFakeRewarded(flow.SettledSessionId(), "callback"));
    EXPECT_FALSE(flow.CompleteFakeRewarded(flow.SettledSessionId(), "callback"));
    EXPECT_TRUE(flow.RewardedClaimed());
    EXPECT_EQ(flow.WalletCoins(), 2 * coins);
    EXPECT_TRUE(flow.EnterHome());
    EXPECT_TRUE(flow.OpenShop());
    EXPECT_TRUE(flow.ReturnToSettlement());
    EXPECT_EQ(flow.State(), Home) << "the shop was opened from there";
    EXPECT_TRUE(flow.PlayFromHome(Everything()));
    EXPECT_EQ(flow.CurrentLevel(), 2);
    EXPECT_EQ(flow.AttemptIndex(), 0);
    EXPECT_EQ(flow.Gameplay()->TutorialStep(), Domain::Truck0TutorialStep::Disabled);

    // Going home gives up the run. Playing again makes a new controller for the same level and
    // attempt, hence another object with the same session id: a run given up does not count as an
    // attempt.
    const auto abandoned = flow.Gameplay();
    flow.AdvanceBy(60'000);
    flow.EnterHome();
    flow.AdvanceBy(60'000);
    EXPECT_EQ(abandoned->NowMilliseconds(), 60'000) << "nobody plays at home";
    EXPECT_TRUE(flow.PlayFromHome(Everything()));
    EXPECT_NE(flow.Gameplay(), abandoned);
    EXPECT_EQ(flow.Gameplay()->SessionId(), abandoned->SessionId());
}

TEST(RamenFlow, GoesOnAfterTheLastLevel) {
    auto flow = Flow::CreatePersistent(99, 42, 3, 0, Everything(), Balance());
    PlayWell(flow);
    EXPECT_TRUE(flow.StartNextRun(Everything()));
    EXPECT_EQ(flow.CurrentLevel(), 99);
    // Level 99 is the last, so a win raises the endless round from 0 to 1 instead, and the
    // attempts start again from 0.
    EXPECT_EQ(flow.Gameplay()->SessionId(), "truck0-runtime-level-99-endless-1-attempt-0-level-99");
}

TEST(RamenFlow, StaysWhereItWasWhenTheNextRunCannotBegin) {
    auto flow = Flow::CreateResearchPersistent(7, 42, 0, 0, Everything(), Balance(),
        [fail = std::make_shared<int>(0)](Domain::BaseRamenRunFixture fixture, const auto&) {
            if ((*fail)++ == 1) throw Platform::InvalidDataException("broken study");
            return fixture;
        });
    PlayWell(flow);
    const auto settled = flow.Gameplay();
    EXPECT_THROW(flow.StartNextRun(Nothing()), Platform::InvalidDataException);
    EXPECT_EQ(flow.State(), Settlement);
    EXPECT_EQ(flow.CurrentLevel(), 7);
    EXPECT_EQ(flow.Gameplay(), settled);
    // The loadout of the failed start must not stick: four stations belong to the full loadout,
    // while an empty one has a single station.
    EXPECT_EQ(flow.OwnershipDrivenLoadout()->NoodleStationCount, 4);
    EXPECT_TRUE(flow.StartNextRun(Nothing()));
    EXPECT_EQ(flow.CurrentLevel(), 8) << "a second press raises the level once only";
}

TEST(RamenFlow, HasSimplerRunsForDevelopment) {
    Flow graybox(5);
    EXPECT_EQ(graybox.Gameplay()->SessionId(), "truck0-graybox-run-1-level-5");
    EXPECT_EQ(graybox.Gameplay()->Rules().Fixture().FixtureId(),
        "fixture.candidate.truck0.early-v1.level-5.a4500.p28000.d26");
    // Exactly the length of a run, so the flow is settled and the shop opens.
    graybox.AdvanceBy(120'000);
    EXPECT_TRUE(graybox.OpenShop());
    EXPECT_TRUE(graybox.ApplyDebugRecipeUpgrade());
    // The upgrade can be applied once; the next run then uses the fully unlocked fixture in place
    // of the one for level 5.
    EXPECT_FALSE(graybox.ApplyDebugRecipeUpgrade());
    EXPECT_TRUE(graybox.StartNextRun());
    EXPECT_EQ(graybox.Gameplay()->Rules().Fixture().FixtureId(), "fixture.m3ch.full-unlock.v2");
    EXPECT_EQ(Flow::CreatePersistent(1, 42, 0, Everything()).Gameplay()->ConfigurationStatus(),
        "candidate-not-approved-ownership-driven");
    EXPECT_THROW(Flow(6), Platform::ArgumentOutOfRangeException);

    const Truck0RepresentativePlaytestBand band("band", 6, 99, "integer-uniform-inclusive",
        {7500, 7500, 7500, 20'000, 20}, 1500, 2000, 0, 0);
    auto playtest = Flow::CreateRepresentativePlaytest({50, band, Everything(), "candidate", "evidence", "status", "L"},
        42);
    EXPECT_EQ(playtest.Gameplay()->Rules().Fixture().DynamicArrival()->MaximumIntervalMilliseconds, 8335);
    PlayWell(playtest);
    // A playtest stays with its band and level: there is no shop, and even a won run is followed
    // by level 50 again with a higher attempt.
    EXPECT_FALSE(playtest.OpenShop());
    EXPECT_TRUE(playtest.StartNextRun(Everything()));
    EXPECT_EQ(playtest.CurrentLevel(), 50);
    EXPECT_EQ(playtest.AttemptIndex(), 1);
}

TEST(RamenFlow, KnowsRunsByWhereThePlayerStands) {
    using namespace Truck0RuntimeRunIdentity;
    // With seed 0 at the very first position this is the first output of SplitMix64 for seed 0, so
    // the position adds nothing there.
    EXPECT_EQ(CreateSeed(0, 1, 0, 0), 0xE220A8397B1DCDAFu);
    EXPECT_EQ(CreateSeed(42, 1, 0, 0), 0xBDD732262FEB6E95u);
    EXPECT_EQ(CreateSeed(42, 1, 1, 0), 0xF28682F4AD19B897u);
    EXPECT_EQ(CreateSeed(42, 99, 0, 1), 0x175F6F48AB9CFBFDu);
    // An endless round other than 0 exists at level 99 only.
    EXPECT_THROW(CreateSeed(42, 98, 0, 1), Platform::ArgumentException);
    EXPECT_EQ(PostCapTemplateIndex(9, 8), 0);
    EXPECT_THROW(PostCapTemplateIndex(1, 17), Platform::ArgumentOutOfRangeException);
    using namespace Core::Domain;
    EXPECT_EQ(SettlementFailureQuotes::DeterministicKey("truck0-runtime-level-1-endless-0-attempt-0-level-1"),
        "settlement.failure.quote.5");
    EXPECT_THROW(SettlementFailureQuotes::DeterministicKey(" "), Platform::ArgumentException);
}

}  // namespace Pelmora::Truck0::Application
