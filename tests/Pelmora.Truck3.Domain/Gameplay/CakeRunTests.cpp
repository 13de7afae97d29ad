/*
 * Tests the rules of a cake run without a screen: commands go in as text, and time moves only when
 * a test advances it. Refusals are compared by their reason, and income is counted in half coins
 * until the settlement rounds it. Further tests pin a whole run to known hashes and check which
 * loadouts and prices are accepted.
 */
#include <gtest/gtest.h>

#include "Pelmora.Truck3.Domain/Gameplay/CakeCommands.h"
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"

namespace Pelmora::Truck3::Domain {

using namespace Core::Domain;
using namespace CakeCommands;

namespace {

struct Game : CakeRun {
    explicit Game(CakeLoadoutFields fields, const char* id = "test-run", std::uint64_t seed = 1)
        : CakeRun(RunSessionId(id), seed, std::move(fields)) {}

    // Sends a command. Returns the reason for a refusal, or "" if accepted.
    std::string Do(const char* kind, std::string target = {}) {
        return Session().Command(kind, std::move(target)).RejectionReason;
    }
    // Goes to a point in time, while AdvanceBy takes a step: from 5000, At(11'000) advances by
    // 6000.
    void At(std::int64_t time) { Session().AdvanceBy(time - NowMilliseconds()); }
};

// The third addon stays at -1, so that the tests can meet a locked ingredient.
const CakeLoadoutFields Everything{.PanCount = 3,
    .OvenCount = 2,
    .FastOven = true,
    .ChocolateUnlocked = true,
    .DrinkSlotCount = 3,
    .AddonTiers = {0, 1, -1},
    .DrinkAddons = ChocolateAddons::All()};

}  // namespace

TEST(CakeRun, RefusesCakeAndDrinkStepsOutOfSequence) {
    Game game(Everything);
    const auto steps = [&](std::vector<std::tuple<const char*, const char*, const char*>> list) {
        for (const auto& [kind, target, reason] : list) EXPECT_EQ(game.Do(kind, target), reason) << kind << target;
    };
    // The target of FillPan is a flavor, while that of BakePan is a pan. Three fills use up the
    // three pans, and baking two of them uses up both ovens, so the third has to wait. A baked pan
    // is empty again and can't be baked twice.
    steps({{FillPan, "2", "invalid-flavor"}, {FillPan, "1", ""}, {FillPan, "0", ""}, {FillPan, "0", ""},
        {FillPan, "0", "no-empty-pan"}, {BakePan, "3", "invalid-pan"}, {BakePan, "0", ""},
        {BakePan, "0", "pan-not-filled"}, {BakePan, "1", ""}, {BakePan, "2", "no-empty-oven"},
        {TakeCake, "0", "oven-not-ready"}, {Cream, "", "cream-requires-cake"}, {Discard, "", "empty-assembly"},
        {FillCup, "", ""}, {DrinkAddon, "0", "no-eligible-ready-cup"}, {ServeDrink, "0", "cup-not-ready"}});
    // By now both cakes and the cup are ready.
    game.At(5000);
    // The first cake is submitted before any customer has come, which is accepted but wastes it.
    // The second is thrown away by hand. The drink is also served to nobody, hence one discarded
    // chocolate below.
    steps({{TakeCake, "0", ""}, {TakeCake, "1", "assembly-occupied"}, {Addon, "0", "cream-required"},
        {Submit, "", "incomplete"}, {Cream, "", ""}, {Addon, "2", "ingredient-locked"}, {Addon, "1", ""},
        {Addon, "0", "addon-already-added"}, {Submit, "", ""}, {TakeCake, "1", ""}, {Discard, "", ""},
        {DrinkAddon, "0", ""}, {DrinkAddon, "0", "no-eligible-ready-cup"}, {DrinkAddon, "1", ""},
        {ServeDrink, "0", ""}});
    EXPECT_EQ(game.Rules().DiscardedCakeCount(), 2)
        << "nobody had come yet for the first, and the player threw away the second";
    // Only the cake thrown away by hand counts as this mistake, not the one submitted to nobody.
    EXPECT_EQ(game.Rules().MistakeReport(game.Session().Events()).Count(RunMistakeKind::PlayerTrash), 1);
    EXPECT_EQ(game.Rules().DiscardedChocolateCount(), 1);
    EXPECT_EQ(game.Do("truck3.unknown"), "unsupported-command");
}

TEST(CakeRun, RoundsHalfCoinsOnceAtTheEnd) {
    // With two slots, a hot chocolate costs 2.5 coins.
    Game game({.DrinkSlotCount = 2, .ScriptedOrders = {{CakeRecipe(0), true, {}}}});
    game.Do(FillPan, "0");
    game.Do(BakePan, "0");
    game.Do(FillCup);
    // Late enough for the scripted customer to be there and for the cake and the drink to be
    // ready.
    game.At(11'000);
    EXPECT_EQ(game.Do(ServeDrink, "0"), "");
    // The drink brought 5 half units: 2 whole coins and a half.
    EXPECT_EQ(game.Score().Coins, 2);
    EXPECT_TRUE(game.Score().AndHalfACoin);
    game.Do(TakeCake, "0");
    game.Do(Cream);
    game.Do(Submit);
    // The cake adds 6 half units to the 5 of the drink.
    EXPECT_EQ(game.Rules().OrderIncome(), 11);
    EXPECT_EQ(game.Do(CollectTips), "");
    game.At(120'000);
    // 11 half units are 5.5 coins, rounded up to 6. The tip of 2 is added after that, which makes
    // 8.
    EXPECT_EQ(game.Settlement()->OrderIncomeCoins, 6);
    EXPECT_EQ(game.Settlement()->TotalCoins, 8);
    // The settlement is the last event but one, and still records the income before rounding.
    EXPECT_EQ(
        game.Session().Events()[game.Session().Events().size() - 2].Data, "order-half-units=11;tip=2;star=0;total=8");
}

// If this test fails, runs go differently than before. If that is intended, as in a new truck, replace both hashes.
TEST(CakeRun, AWholeRunMatchesTheKnownHash) {
    // No command is sent, so the outcome comes from the settings, the seed and the passing of time
    // alone. The fingerprint is checked first: if it differs, the settings have changed, and not
    // just the way a run goes.
    Game game({.RunPurpose = CakeRunPurpose::IsolatedResearch}, "truck3-preview-42", 42);
    EXPECT_EQ(game.Session().Provenance().ConfigFingerprint,
        "33ac4cde0130903aa1776d2fc2c3583e0eefd2b2564912fbc424e8eb4759281f");
    game.At(120'000);
    EXPECT_EQ(game.Session().CreateReplayDigest().OutcomeHash,
        "217f67be5f85f7f752735480d8b016707d7efe17fece6a7afabcd45e1f22bb46");
}

TEST(CakeLoadout, RefusesInvalidSettings) {
    // Gives the name of the parameter that the loadout complains about, so that a refusal for
    // another reason doesn't pass.
    const auto refused = [](CakeLoadoutFields fields) {
        try {
            const CakeLoadout loadout(std::move(fields));
        } catch (const Platform::ArgumentException& error) {
            return error.Parameter();
        }
        return std::string("nothing");
    };
    EXPECT_EQ(refused({.OvenCount = 2}), "ovenCount");
    EXPECT_EQ(refused({.AddonTiers = {0, 2, -1}}), "cakeAddonTiers");
    EXPECT_EQ(refused({.ArrivalInterval = 20'001}), "arrivalInterval");
    EXPECT_EQ(refused({.Patience = 120'001}), "patience");
    // The recipe is built before refused is entered, so it is the loadout that turns it down, not
    // the recipe.
    EXPECT_EQ(refused({.ScriptedOrders = {{CakeRecipe(1)}}}), "scriptedOrders");
    EXPECT_THROW(CakeRecipe(0, 3), Platform::ArgumentException);
    EXPECT_THROW(CakeSalePrices({1}), Platform::ArgumentException);
}

TEST(CakeLoadout, PricesDependOnTheTierOfEachPart) {
    const auto& prices = CakeSalePrices::ProductionDefaults();
    // The recipe has the third addon, whose tier is 1. The price of 12 half units is 6 coins.
    EXPECT_EQ(prices.CakePriceHalfUnits(CakeRecipe(1, 2), {-1, -1, 1}), 12);
    EXPECT_EQ(prices.DrinkPriceHalfUnits(ChocolateAddons::All(), 1), 9);
}

}  // namespace Pelmora::Truck3::Domain
