/*
 * Starts runs from exported balance documents or from named balances, and checks which are
 * accepted, what they change and how a refusal is worded. Many tests take one path: choose a run,
 * write its figures as text, replace a piece of the text, and begin a run with it. A refusal is
 * read as the message of the failure, and "none" means that the run began. Other tests name a
 * balance and compare seeds, stars, outcome hashes or the text of the rules.
 */
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Truck2/Truck2ResearchProfile.h"
#include "Pelmora.Research/Trucks.h"
#include "Pelmora.Truck0.Engine/Support/RamenStage.h"
#include "Platform.Base/Failure.h"

// Tests runs with other times, prices and rules than the game's, which developers can choose or read from a file.
namespace Pelmora::Research {
namespace {

// Level 20 and seed 5 also end up in the exported documents, where the tests search for pieces
// such as "seed": 5 and "level": 20. Whoever changes them here must change those pieces too.
RunChoice Choose(const TruckResearch& truck) {
    return {.TruckId = truck.Id(), .Level = 20, .Seed = 5, .PurchasedItemIds = PurchasesAt(truck.Shop(), 20)};
}

// Replaces the first match only, in its own copy of the document, so a caller can use one export
// for many edits. The choice is the one that the export was written with, which leaves the edit as
// the only difference. If the piece is not found, the expectation names it before replace()
// throws.
std::string Refusal(const TruckResearch& truck, std::string document, std::string_view from, std::string_view to) {
    const auto at = document.find(from);
    EXPECT_NE(at, std::string::npos) << from;
    auto choice = Choose(truck);
    choice.Balance = "study.json";
    choice.Document = document.replace(at, from.size(), to);
    return Platform::FailureOf([&] { truck.Begin(choice); });
}

TEST(Studies, UnchangedBalanceFilePlaysLikeTheGame) {
    for (const char* id : {"truck2", "truck3"}) {
        SCOPED_TRACE(id);
        const auto& truck = Trucks::Require(id);
        auto choice = Choose(truck);
        // Nobody acts in this run: all of its time passes at once, and the number of events stands
        // for how it went. The choice is captured by reference, so the changes made to it below
        // count in the next call.
        const auto play = [&] {
            const auto run = truck.Begin(choice);
            run->Session().AdvanceBy(run->Session().RemainingMilliseconds());
            return run->Session().Events().size();
        };
        const auto ofTheGame = play();
        choice.Document = truck.WriteFigures(choice);
        choice.Balance = "figures.json";
        EXPECT_EQ(play(), ofTheGame);
        // The document still holds seed 5 while the choice now says 6. The different count shows
        // that the choice's seed decides, and also that the count is fine enough to tell two runs
        // apart.
        ++choice.Seed;
        EXPECT_NE(play(), ofTheGame);
    }
}

TEST(Studies, EditedBalanceFilesAreRefused) {
    const auto &burgers = Trucks::Require("truck2"), &cakes = Trucks::Require("truck3");
    const auto burger = burgers.WriteFigures(Choose(burgers)), cake = cakes.WriteFigures(Choose(cakes));
    // None of these edits renews the fingerprint. Where the message is about something else, as
    // for the item "e2-1", that check therefore comes before the comparison of fingerprints.
    EXPECT_EQ(Refusal(burgers, burger, "\"seed\": 5", "\"seed\": 6"),
        "Burger research fingerprint does not match its contents.");
    EXPECT_EQ(Refusal(burgers, burger, "\"seed\"", "\"Seed\""), "Unknown or noncanonical Burger research field.");
    EXPECT_EQ(Refusal(burgers, burger, "\"e2-0\"", "\"e2-1\""), "Invalid Burger research parameters or ownership.");
    EXPECT_EQ(Refusal(burgers, burger, "profile.v3", "profile.v1"),
        "Burger research source/schema does not match this catalog.");
    // The price 2 becomes 2.5, which is still valid JSON but no longer a whole number of half
    // coins.
    EXPECT_EQ(
        Refusal(cakes, cake, "[6,6,0,2", "[6,6,0,2.5"), "Bundt Cake prices require fourteen integer half-coin units.");
    EXPECT_EQ(
        Refusal(cakes, cake, "independent30", "independent40"), "Bundt Cake research source or policy does not match.");
    EXPECT_EQ(
        Refusal(cakes, cake, "\"level\": 20", "\"level\": 10"), "Invalid Bundt Cake research values or ownership.")
        << "not for sale yet";
    EXPECT_EQ(
        Refusal(cakes, cake, "\"seed\"", "\"Seed\""), "Missing, unknown or noncanonical Bundt Cake research field.");
}

TEST(Studies, BalanceFilesForAnEarlierShopAreRefusedAsOutdated) {
    // Makes two changes: it spoils the shop's fingerprint inside the document, then Refusal makes
    // the edit that was asked for. The message shows which of the two is noticed first.
    const auto refusal = [](const char* truckId, std::string_view from, std::string_view to) {
        const auto& truck = Trucks::Require(truckId);
        auto document = truck.WriteFigures(Choose(truck));
        document.replace(document.find(truck.Shop().Fingerprint()), 1, "?");
        return Refusal(truck, document, from, to);
    };
    // With the right shop, an unknown item is refused for its ownership. Here the shop is wrong as
    // well, and the document must be called outdated rather than blamed for an item that the
    // earlier shop may have sold.
    EXPECT_EQ(refusal("truck2", "\"e2-0\"", "\"no longer sold\""),
        "Burger research source/schema does not match this catalog.");
    EXPECT_EQ(refusal("truck3", "[6,6,0,2", "[6,6,0,999"), "Bundt Cake research source or policy does not match.");

    const auto& cakes = Trucks::Require("truck3");
    auto cake = cakes.WriteFigures(Choose(cakes));
    // The 10 is the length of "profile.v2". The version must be judged before the field names, or
    // the renamed field would be reported as an unknown one.
    cake.replace(cake.find("profile.v2"), 10, "profile.v1");
    EXPECT_TRUE(Refusal(cakes, cake, "cupUpgradePolicy", "cups").starts_with("Bundt Cake research input requires"))
        << "old files may have other fields";
}

TEST(Studies, ARunWithAnUnknownBalanceIsRefused) {
    const auto refusal = [](const char* truckId, const char* balance) {
        return Platform::FailureOf([&] { Trucks::Require(truckId).Begin({.Level = 12, .Balance = balance}); });
    };
    // A name can carry its own numbers, and this one begins a run without a failure.
    EXPECT_EQ(refusal("truck0", "study.a6500.p15000.d20"), "none");
    EXPECT_EQ(refusal("truck0", "early"),
        "The ramen truck has no balance early here: tools/runs --help tells which there are, and how far they go.");
    // These are near misses: game.v3 and game.s900 do exist for this truck. The number after "s"
    // becomes the softserve permille, so 1001 would be more than the whole.
    for (const char* balance : {"study", "game.v4", "game.s1001"})
        EXPECT_TRUE(refusal("truck1", balance).starts_with("The ice-cream truck has no balance ")) << balance;
}

TEST(Studies, TheRamenScreenCanShowDemonstrationRuns) {
    const Truck0::Engine::RamenPlayerSave save;
    for (const char* balance : {"base-ramen.v1", "dynamic-base-ramen.v1", "full-order-tea.v2", "full-unlock.v2"}) {
        SCOPED_TRACE(balance);
        // The stage takes its run from this callback, which ignores the arguments it gets and
        // begins one with the balance under test.
        Truck0::Engine::RamenStage stage({.Player = save.Source(),
            .CreateRun = [&](const auto&, auto) { return Trucks::Require("truck0").Begin({.Balance = balance}); }});
        stage.Wait(2);
        EXPECT_TRUE(stage.Shows("Truck0/gameplay/maindish/main1")) << "a bowl of soup";
    }
}

TEST(Studies, OtherScoringChangesTheStarsButNotTheCustomers) {
    for (const char* id : {"truck0", "truck1"}) {
        SCOPED_TRACE(id);
        // Level and player are the same for the three balances, and no seed is given. The equal
        // seeds below show that the other scoring leaves the seed alone, so the stars differ by
        // the rules and not by the luck of the run.
        const auto play = [&](const char* balance) {
            return Trucks::Require(id).Play({.Level = 12, .PlayerId = "casual", .Balance = balance});
        };
        const auto game = play("game"), generous = play("game.o30.t0"), harsh = play("game.o1.t100");
        EXPECT_EQ(game.Run->Session().Provenance().RunSeed, generous.Run->Session().Provenance().RunSeed);
        EXPECT_EQ(generous.Run->Score().Stars, 3);
        EXPECT_EQ(harsh.Run->Score().Stars, 0);
    }
}

TEST(Studies, EachOldRamenBalancePlaysDifferently) {
    const auto& truck = Trucks::Require("truck0");
    // Boils a whole run down to its outcome hash. Level, purchases and player stay the same, so a
    // different hash comes from the balance.
    const auto play = [&](const char* balance) {
        return truck
            .Play({.Level = 30,
                .PurchasedItemIds = PurchasesAt(truck.Shop(), 30),
                .PlayerId = "casual-3",
                .Balance = balance})
            .Run->Session()
            .CreateReplayDigest()
            .OutcomeHash;
    };
    std::set<std::string> outcomes;
    for (const char* balance : {"game", "game.v3", "game.v2", "game.v1", "game.p18000"}) outcomes.insert(play(balance));
    // A set keeps equal hashes once, so five entries mean that no two of the five balances played
    // alike.
    EXPECT_EQ(outcomes.size(), 5u);
    EXPECT_EQ(play("game.p15000"), play("game")) << "the patience in truck0-runtime-balance.v2.mjs";
    // Opening an export that nobody edited must give back the very same text. The last check makes
    // sure that the export differs from the usual one, since otherwise the 18000 could have been
    // lost unnoticed.
    const auto patient = truck.WriteFigures({.Balance = "game.p18000"});
    EXPECT_EQ(truck.OpenStudy({.Balance = "figures.json", .Document = patient}).Document, patient);
    EXPECT_NE(patient, truck.WriteFigures({}));
}

TEST(Studies, OldIceCreamBalancesKeepTheirRules) {
    SCOPED_TRACE("with the prices in Truck1Loadout.cpp");
    const auto& truck = Trucks::Require("truck1");
    // The second event of a run holds its rules as text. It is there as soon as the run begins, so
    // no time has to pass.
    const auto setup = [&](const RunChoice& choice) { return truck.Begin(choice)->Session().Events()[1].Data; };
    const std::string start =
        "rules=truck1-ice-cream.v10;loadout=truck1-loadout.v7;bowls=bowl0:0,;mains=main0:1,;sides=;"
        "addons=;softserves=softserve0:1,;main-tiers=main0:0,;makers=1;maker-upgrade=0;"
        "small-dish-tier=OneConeMaker;cone-tier=0;softserve-permille=500;";
    // The versions build on each other: game.v1 has exactly this text, game.v2 adds how orders are
    // drawn, and game.v3 adds the rule for lost products. Comparing the whole text also catches a
    // rule that slips into an older version.
    const std::string old = start + "patience=15000;arrival=7500";
    EXPECT_EQ(setup({.Balance = "game.v1"}), old);
    EXPECT_EQ(setup({.Balance = "game.v2"}), old + ";order-random=independent-modulo.v1");
    EXPECT_EQ(
        setup({.Balance = "game.v3"}), old + ";order-random=independent-modulo.v1;product-loss-debt=timeout-only.v1");
    // The numbers in the name go into the rules: a6000 becomes arrival=6000 and p9000 becomes
    // patience=9000, while the prices before them stay the same.
    EXPECT_TRUE(setup({.Balance = "game.a6000.p9000"}).starts_with(start + "patience=9000;arrival=6000;"));
    EXPECT_NE(setup({.Balance = "game.s900"}).find(";softserve-permille=900;"), std::string::npos);

    auto prices = truck.WriteFigures({});
    EXPECT_EQ(prices,
        "truck1-order-element-prices.v1;BowlLv1=0;BowlLv2=1;MainLv1=1;MainLv2=2;SideLv1=1;AddonLv1=1;"
        "SoftserveConecoverLv1=1;SoftserveConecoverLv2=2\n");
    // The 9 is the length of "MainLv1=1". The new price must show up in the rules as main0:7,
    // where the game has main0:1.
    prices.replace(prices.find("MainLv1=1"), 9, "MainLv1=7");
    EXPECT_NE(setup({.Balance = "prices.txt", .Document = prices}).find("mains=main0:7,"), std::string::npos);
}

TEST(Studies, PreviewRunsOfTheBurgerTruckPayNothing) {
    const auto run = Trucks::Require("truck2").Begin({.Seed = 42, .Balance = "preview"});
    // Lets the whole run pass first, so the lack of a settlement below is not just that of an
    // unfinished run.
    run->Session().AdvanceBy(run->Session().RemainingMilliseconds());
    EXPECT_EQ(run->SessionId(), "burger-preview-42");
    EXPECT_FALSE(run->Settlement());
    EXPECT_TRUE(run->Rules().CaptureOutcomeCanonical().starts_with(
        "truck2-burger.preview.v4|1|0|False|False|False|7000|15000||owned.v1|7|True|False|14|18||"
        "economy=truck2-burger.economy.v2|arrival=conserved-triplet-wave.v1|"));
}

TEST(Studies, OpeningAnEditedBalanceFileRenewsItsFingerprint) {
    for (const char* id : {"truck0", "truck2", "truck3"}) {
        SCOPED_TRACE(id);
        const auto& truck = Trucks::Require(id);
        RunChoice choice{.TruckId = id, .Level = 20, .Seed = 5, .PurchasedItemIds = {"d0"}};
        choice.Document = truck.WriteFigures(choice);
        choice.Balance = "figures.json";
        const std::string patience = "atienceMilliseconds\": ";  // also "basePatience…"
        // Sets each patience in the document to 16001. After a match, "at" stands on the value,
        // which ends at the next comma or line break: "15000," becomes "16001,". The new value
        // does not contain the key, so the search moves on and comes to an end.
        for (std::size_t at = 0; (at = choice.Document.find(patience, at)) != std::string::npos;) {
            at += patience.size();
            choice.Document.replace(at, choice.Document.find_first_of(",\n", at) - at, "16001");
        }
        // The edited text is refused at first and accepted once OpenStudy has returned it. So it
        // is OpenStudy that renews the fingerprint, and beginning a run never does.
        EXPECT_NE(Platform::FailureOf([&] { truck.Begin(choice); }), "none");
        const auto study = truck.OpenStudy(choice);
        choice.Document = study.Document;
        EXPECT_EQ(Platform::FailureOf([&] { truck.Begin(choice); }), "none");
        // A study may come without a subject. Where there is one, it must name the level, seed and
        // purchases that the document was written with.
        if (!study.Subject) continue;
        EXPECT_EQ(study.Subject->Level, 20);
        EXPECT_EQ(study.Subject->Seed, 5);
        EXPECT_EQ(study.Subject->PurchasedItemIds, choice.PurchasedItemIds);
    }
}

TEST(Studies, ABurgerBalanceIsUnchangedAfterExportAndImport) {
    using namespace Truck2::Application;
    using Truck2::Domain::BurgerArrivalMode;
    for (const auto mode : {BurgerArrivalMode::LegacyFixed, BurgerArrivalMode::ConservedTriplet}) {
        constexpr bool LegacyEconomy = true;
        // Builds the profile directly with the older economy, since the trucks' own export is not
        // asked for it here. Equal fingerprints stand for equal contents, and the arrival mode is
        // also checked by itself in the loadout that the import leads to.
        const Truck2ResearchProfile old(
            {30, 9, {"e2", "e0-0"}}, BurgerRuntimeParameters(7500, 20'000, 15, 24, {}, mode, LegacyEconomy));
        const auto again = Truck2ResearchProfile::ImportJson(old.ExportJson());
        EXPECT_EQ(again.Fingerprint(), old.Fingerprint());
        EXPECT_EQ(again.EffectiveLoadout().ArrivalMode, mode);
    }
}

}  // namespace
}  // namespace Pelmora::Research
