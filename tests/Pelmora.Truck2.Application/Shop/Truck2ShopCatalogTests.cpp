/*
 * Checks the shop of the burger truck from its price lists to finished runs: item texts, ids from
 * the first list, the loadout that purchases produce, and the outcome of whole runs with such
 * loadouts. Resolve joins the owned items with the current pace to form a loadout, and the run
 * test plays it. The numbers and hashes belong to one fixed price list and the current defaults,
 * so a change to pace or prices shows up here.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"
#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Truck2::Application {

// The description is stored with the item and also as a player text under a key made from its id.
// The two must be changed together.
TEST(Truck2ShopCatalog, ItemDescriptionsEqualTheEnglishTextsInTheShop) {
    const auto catalog = Truck2ShopCatalog::Newest();
    for (const auto& item : catalog->Items())
        EXPECT_EQ(Core::Application::EnglishText(catalog->DescriptionKey(item.ItemId)), item.Description);
}

TEST(Truck2ShopCatalog, AcceptsToppingsFromTheFirstPriceList) {
    const auto catalog = Truck2ShopCatalog::Newest();
    // The first price list had one item "e2"; the newest has steps, and the old id stands for the
    // first of them, "e2-0".
    EXPECT_EQ(catalog->CanonicalOwnedItemId("e2"), "e2-0");
    EXPECT_EQ(catalog->Require("e5").ItemId, "e5-0");
    // The first list itself still knows the item by its old id and price.
    EXPECT_EQ(Truck2ShopCatalog::Tables()[0]->Require("e5").Price, 7);

    // A second step requires the first. The list names "e2-1" before "e2", so the order of the ids
    // doesn't matter; on its own, "e2-1" is refused.
    const std::vector<std::string> owned{"e2-1", "e2"};
    EXPECT_EQ(catalog->RequireOwned(owned).size(), 2u) << "the second step stands on the topping of old";
    const std::vector<std::string> missing{"e2-1"};
    EXPECT_THROW(catalog->RequireOwned(missing), Platform::InvalidOperationException);
}

namespace {

using Parameters = BurgerRuntimeParameters;

// The price list for which the expected values in these tests were calculated.
const Truck2ShopCatalog& Catalog() {
    // Uses a fixed place in the tables instead of Newest(), so a price list added later leaves the
    // expected values valid.
    return *Truck2ShopCatalog::Tables()[1];
}

Domain::BurgerLoadout Resolve(std::vector<std::string> owned) {
    return Catalog().Resolve(owned, Parameters::CurrentGameplayDefaults());
}

}  // namespace

TEST(Truck2ShopCatalog, AppliesAllPurchasesToTheTruck) {
    SCOPED_TRACE("with the pace in BurgerRuntimeParameters.cpp and the prices in BurgerSalePrices.cpp");
    // Without purchases, the arrival interval and patience are those of the default parameters,
    // 6500 and 15000.
    const auto bare = Resolve({});
    EXPECT_EQ(bare.CookingSlots, 1);
    EXPECT_EQ(bare.ArrivalInterval, 6500);
    EXPECT_EQ(bare.Patience, 15'000);
    EXPECT_FALSE(bare.IsRecipeAvailable({0, {Domain::BurgerAddon::Cheese}}));

    const auto full = Resolve(Catalog().ItemIds());
    EXPECT_EQ(full.CookingSlots, 4);
    EXPECT_EQ(full.ShelfTier, 2);
    // All purchases together shorten the interval by 1150, from 6500 to 5350, and double the
    // patience.
    EXPECT_EQ(full.ArrivalInterval, 5350);
    EXPECT_EQ(full.Patience, 30'000);
    EXPECT_EQ(full.BurgerPrice({0, Domain::BurgerAddons::All()}), 9);

    EXPECT_EQ(Resolve({"e2"}).Canonical(), Resolve({"e2-0"}).Canonical()) << "cheese of old";
    EXPECT_EQ(Resolve({"e2-0", "e2-1"}).AddonTiers.Cheese, 1);
    // In the first list, cheese had no second step, so owning it gives tier 0 even with the old
    // pace.
    const auto older = Truck2ShopCatalog::Tables()[0];
    const std::vector<std::string> cheese{"e2"};
    EXPECT_EQ(older->Resolve(cheese, Parameters::LegacyDevelopmentDefaults()).AddonTiers.Cheese, 0);
}

// The hashes were calculated independently of the game. If this test fails, runs go differently than before.
TEST(BurgerRun, WholeRunsMatchTheKnownHashes) {
    SCOPED_TRACE("with the pace in BurgerRuntimeParameters.cpp and the prices in BurgerSalePrices.cpp");
    // At is the time since the start of the run in milliseconds, not the pause after the previous
    // step.
    struct Step {
        std::int64_t At;
        const char *Kind, *Target;
    };
    // The patty goes on the grill at 1000 and is taken at 7000, when it is done. Steps must stay
    // in order of time, because the loop below turns them into differences.
    const std::vector<Step> script{{1000, "truck2.patty.cook", ""}, {1000, "truck2.fry", ""}, {2000, "truck2.bun", "0"},
        {7000, "truck2.patty.take", "0"}, {7100, "truck2.bun", "0"}, {11'000, "truck2.submit", ""},
        {11'000, "truck2.fries.serve", ""}, {11'100, "truck2.tip.collect", ""}, {11'200, "truck2.submit", ""}};
    struct Run {
        std::vector<std::string> Owned;
        std::vector<Step> Script;
        const char *Fingerprint, *Digest;
    };
    // The first two runs share this fingerprint: it depends on the loadout, while the digest also
    // depends on the commands.
    const char* bare = "c607471607a4c0a27589c09b46e295c7f1cd337bf7b5a8467f54cb2e71094871";
    const Run runs[] = {{{}, {}, bare, "124067493278d2953f4fa3887c0f441590a7a288d16ab0400bc395a176343a9a"},
        {{}, script, bare, "73c4455bd37b9bf7d6c27532f13fbe63a63211bbe5ed75f48305b570d99e9bc9"},
        {Catalog().ItemIds(), {}, "6d504e223834b1abcba02ff774820c687900dc4120e0f65b7ec0f4b25e5e0958",
            "a21f2c560b4968aa9184389b1a79407a4097bb3aece0dd6c3e30633585e1611a"}};
    for (const auto& [owned, steps, fingerprint, digest] : runs) {
        // The id and the number 42 are the same for each run, so only the loadout and the script
        // can make the digests differ.
        Domain::BurgerRun run(Core::Domain::RunSessionId("truck2.run." + std::string(32, '0')), 42, Resolve(owned));
        EXPECT_EQ(run.Session().Provenance().ConfigFingerprint, fingerprint);
        for (const auto& step : steps) {
            // Two steps at the same time give a difference of 0; the step at 7100 after the one at
            // 7000 gives 100. The answer to the command is not checked here, since the digest
            // covers the outcome.
            run.Session().AdvanceBy(step.At - run.NowMilliseconds());
            run.Session().Command(step.Kind, step.Target);
        }
        run.Session().AdvanceBy(120'000);
        EXPECT_EQ(run.Session().CreateReplayDigest().OutcomeHash, digest);
    }
}

TEST(BurgerRuntimeParameters, CanonicalTextContainsAllParameters) {
    const auto& today = Parameters::CurrentGameplayDefaults();
    EXPECT_EQ(today.Canonical(), "truck2-runtime-parameters.v3|6500|15000|14|18|arrival=conserved-random-1-5-wave.v1");
    EXPECT_EQ(Parameters::LegacyDevelopmentDefaults().Canonical(),
        "truck2-runtime-parameters.v2|7500|20000|15|24|arrival=conserved-triplet-wave.v1");
    // A copy, because `today` refers to the shared defaults, which other tests use too.
    auto dearer = today;
    // Prices add a section to the text only when they are set, and it stands before the arrival
    // mode. The default text above has no such section.
    dearer.SalePrices = Domain::BurgerSalePrices(std::vector<std::int32_t>(12, 9));
    EXPECT_EQ(dearer.Canonical(),
        "truck2-runtime-parameters.v3|6500|15000|14|18|burger-sale-prices.v2|9|9|9|9|9|9|9|9|9|9|9|9"
        "|arrival=conserved-random-1-5-wave.v1");
}

}  // namespace Pelmora::Truck2::Application
