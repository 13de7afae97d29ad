/*
 * Pins what purchases do to the second truck's settings and how whole runs turn out. Items are
 * resolved into a Truck1Loadout, whose prices, times and order rates are compared with fixed
 * numbers. The last test feeds such loadouts to a Truck1Run, replays timed commands and compares
 * its digest. Most numbers hold for one fixed price list, so another entry in Tables() does not
 * alter them.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Truck1::Application {

using namespace Domain;
using namespace Domain::Truck1CommandKinds;
using Core::Domain::RunSessionId;

namespace {

// The price list for which the expected values in these tests were calculated.
const Truck1ShopCatalog& Catalog() {
    return *Truck1ShopCatalog::Tables()[1];
}

Truck1Loadout TruckWith(std::vector<std::string> items) {
    return Catalog().Resolve(items);
}

}  // namespace

TEST(Truck1ShopCatalog, ItemDescriptionsEqualTheEnglishTextsInTheShop) {
    // Uses the newest list, unlike the other tests, because that is the one whose texts must agree
    // with the shop.
    for (const auto& item : Truck1ShopCatalog::Newest()->Items())
        EXPECT_EQ(Core::Application::EnglishText("truck1.shop." + item.ItemId + ".description"), item.Description);
}

TEST(Truck1ShopCatalog, AppliesAllPurchasesToTheTruck) {
    SCOPED_TRACE("with the pace in Truck1ShopCatalog.h and the prices in Truck1Loadout.cpp");
    const auto bare = TruckWith({});
    EXPECT_EQ(bare.SoftserveOrderPermille, 500);
    EXPECT_EQ(bare.ConeCookingMilliseconds(), 4000);

    const auto full = Catalog().Resolve(Catalog().ItemIds());
    EXPECT_EQ(full.RecipeRevenue({"bowl1", {"main0", "main3", "main3"}, "side2", {"addon0", "addon1"}}), 10);
    EXPECT_EQ(full.SoftserveRevenue(), 2);
    EXPECT_EQ(full.SoftserveOrderPermille, 800);
    EXPECT_EQ(full.ConeCookingMilliseconds(), 3000);
    EXPECT_EQ(full.CustomerPatienceMilliseconds, 27'000);
    EXPECT_EQ(full.ArrivalIntervalMilliseconds, 4115);

    EXPECT_EQ(TruckWith({"e10-0"}).SoftserveOrderPermille, 700);
    // The upgrade e0-1 stands before e0-0, the item it builds on, and still works: the order of
    // the list does not matter. Without e0-0 it throws, as the next check shows.
    EXPECT_EQ(TruckWith({"e0-1", "e0-0"}).Mains, (Truck1Menu{{"main0", 0}, {"main2", 1}}));
    EXPECT_THROW(TruckWith({"e0-1"}), Platform::InvalidOperationException) << "it raises what is not there";
    // The older list stays available with its own values: all its items give 20,000 milliseconds
    // of patience, not 27,000.
    const auto earlier = Truck1ShopCatalog::Tables()[0];
    EXPECT_EQ(earlier->Resolve(earlier->ItemIds()).CustomerPatienceMilliseconds, 20'000);
}

TEST(Truck1ShopCatalog, RefusesAPaceWithoutPatienceOrInterval) {
    // Changes one setting and leaves the rest at their defaults, so the name in the failure shows
    // which value was refused.
    const auto refusal = [](const Truck1Pace& pace) {
        return Platform::FailureOf([&] { Catalog().Resolve(Catalog().ItemIds(), pace); });
    };
    EXPECT_EQ(refusal({.PatienceMilliseconds = 0}), "basePatienceMilliseconds") << "even if decorations add patience";
    EXPECT_EQ(refusal({.ArrivalIntervalMilliseconds = 0}), "baseArrivalIntervalMilliseconds");
}

// If a hash differs, runs go differently than before, and recorded runs no longer match.
TEST(Truck1Run, WholeRunsMatchTheKnownHashes) {
    SCOPED_TRACE("with the pace in Truck1ShopCatalog.h and the prices in Truck1Loadout.cpp");
    struct Step {
        std::int64_t Time;
        const char* Kind;
        const char* Target;
        bool IsAccepted = true;
    };
    // Times count from the start of the run. The cone begun at 6000 is in stock by 10,600; the
    // softserve begun then is ready 4000 later, at 14,600. The second delivery is refused because
    // the first took it, and bowl1 because it was not bought.
    const std::vector<Step> serving{{6000, StartConeMaker, "maker-0"}, {6000, PlaceBowl, "bowl0"},
        {6000, AddScoop, "main0"}, {10'600, SubmitMainDish, "assembly"}, {10'600, StartSoftserve, "softserve0"},
        {12'300, PlaceBowl, "bowl0"}, {12'300, AddScoop, "main0"}, {12'300, SubmitMainDish, "assembly"},
        {14'600, SubmitSoftserve, "softserve0"}, {14'600, SubmitSoftserve, "softserve0", false},
        {15'000, DiscardMainDish, "assembly"}, {16'000, CollectTipJar, "tip-jar"}, {16'000, PlaceBowl, "bowl1", false}};
    // The first and third run share a configuration hash, since they use the same truck and differ
    // only in the player's commands. Their event counts and outcomes differ.
    const struct {
        const char* What;
        std::vector<std::string> Items;
        std::vector<Step> Steps;
        const char* Configuration;
        std::int32_t EventCount;
        const char* Outcome;
    } runs[] = {
        {"nothing bought, nobody served", {}, {}, "5ae7304fbf0a7c241e77faee5ac95a1125dc187e124036c95fdf4ae398a9c690",
            80, "76a978d2cbc2231ebc250d8924cdcbccc92a15affa9ef3ece6182879f5d6f071"},
        {"everything bought, nobody served", Catalog().ItemIds(), {},
            "0694803bb5a85fd3bd4b57cb5714fff6a4f3baeef2cd6abcf21c06181923de96", 54,
            "7528888ccbf2725a2fcd20719836784b5af0778a89791ba3cbaa12969eee9fdb"},
        {"nothing bought, the first customers served", {}, serving,
            "5ae7304fbf0a7c241e77faee5ac95a1125dc187e124036c95fdf4ae398a9c690", 109,
            "a540edb675dd8ca4552c9cf12d8704102fc3b682e931936ef13db8c3f06363f9"},
    };
    for (const auto& expected : runs) {
        SCOPED_TRACE(expected.What);
        // The seed and the session id are fixed, so that a run repeats exactly.
        Truck1Run run(RunSessionId("run-1"), 42, TruckWith(expected.Items));
        for (const auto& step : expected.Steps) {
            // Turns the step's time into a distance from now; steps at the same time advance by 0.
            run.Session().AdvanceBy(step.Time - run.NowMilliseconds());
            EXPECT_EQ(run.Session().Command(step.Kind, step.Target).IsAccepted(), step.IsAccepted) << step.Time;
        }
        // A run lasts 120 seconds, so this reaches its end from wherever the last step left it.
        run.Session().AdvanceBy(120'000);
        EXPECT_EQ(run.Session().Provenance().ConfigFingerprint, expected.Configuration);
        const auto digest = run.Session().CreateReplayDigest();
        EXPECT_EQ(digest.EventCount, expected.EventCount);
        EXPECT_EQ(digest.OutcomeHash, expected.Outcome);
    }
}

}  // namespace Pelmora::Truck1::Application
