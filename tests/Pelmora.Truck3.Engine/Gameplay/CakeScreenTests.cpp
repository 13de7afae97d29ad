/*
 * Runs the cake truck's screen from presses and drawn pictures. CakeStage supplies a simple player
 * for whole runs, who reads the screen before each move and needs no access to the rules. The
 * other tests press single controls and look at sounds, layers and positions. Each stage takes its
 * progress, wallet and truck from a MemoryPlayer, so a test can compare the wallet before and
 * after a run.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Research/Player/MemoryPlayer.h"
#include "Pelmora.Truck3.Engine/Gameplay/Truck3GameplayBinding.h"
#include "Pelmora.Truck3.Engine/Truck3Description.h"

namespace Pelmora::Truck3::Engine {
namespace {

using Research::MemoryPlayer;

// The bundt-cake truck's screen, with a simulated player who has one pan and bakes vanilla cakes.
class CakeStage : public Bootstrap::TruckStage {
public:
    explicit CakeStage(const MemoryPlayer& save)
        : TruckStage(Truck3Description(), {.Player = {save.Progress(), save.Wallet(), save.Truck(), nullptr}}) {}

private:
    std::string NextMove() const override {
        // The same picture serves for a filled cup on the counter and for one in an order. Only
        // those away from the counter are wishes.
        const bool wantsDrink = std::ranges::any_of(Drawn(),
            [](const auto& art) { return art.Id == "Truck3/gameplay/smalldish/cup-fill" && !IsOnCounter(art); });
        if (Shows("Truck0/gameplay/tipjar/tipjar-coin0")) return "tip-jar";
        if (Shows("serve.0") && wantsDrink) return "serve.0";
        // A new cup is started only if none is ready and none is being filled.
        if (!Shows("serve.0") && !Shows("Truck3/gameplay/smalldish/fill0")) return "ingredient.cup";
        if (Shows("Truck3/gameplay/main/pot")) return "ingredient.main0";
        // A filled pan has to wait until the oven is open.
        if (Shows("Truck3/gameplay/main/pot0-0") && Shows("Truck3/gameplay/oven/oven-open")) return "bake.0";
        const auto boards = Dishes("Truck3/gameplay/maindish/", "main0", true);
        // With no cake on the board, the next step is to take a baked one, or to wait for it.
        if (boards.empty()) return Shows("take.0") ? "take.0" : "";
        if (boards[0].size() == 1) return "ingredient.side";  // the cake has no cream yet
        // A finished cake stays on the board until somebody wants one, since submitting it earlier
        // would waste it.
        return Dishes("Truck3/gameplay/maindish/", "main0", false).empty() ? "" : "assembly.submit";
    }
};

TEST(CakeScreenTests, ARunCountsHalfCoinsAndPaysWholeOnes) {
    const MemoryPlayer save(Truck3Description().Content, 10, {"e3-0"});  // drinks in this cup cost 2.5 coins
    const auto before = save.Wallet().CoinBalance;
    CakeStage stage(save);
    bool sawHalfACoin = false;
    // The limit keeps a stuck player from looping forever. WaitFor below then reports the failure.
    for (int moves = 0; moves < 500 && !stage.Shows("settlement.back"); ++moves) {
        stage.Play();
        // A half is remembered from any moment of the run, because the next drink can make it
        // whole again: 2.5 + 2.5 = 5.
        sawHalfACoin |= stage.Text("UI/data-money.value").ends_with(".5");
    }
    EXPECT_TRUE(stage.WaitFor("settlement.back"));
    EXPECT_TRUE(sawHalfACoin);
    // The wallet must have grown by exactly the whole coins that the settlement shows.
    EXPECT_EQ(stage.Text("settlement.total"), "Total: " + std::to_string(save.Wallet().CoinBalance - before));
    EXPECT_GT(save.Wallet().CoinBalance, before);
    stage.Wait(1.5);
    stage.Press("settlement.shop");
    stage.Pass();
    EXPECT_TRUE(stage.Shows("Truck3/shop/e0-0"));
}

TEST(CakeScreenTests, FullyEquippedRunsSurviveRandomPresses) {
    std::vector<std::string> items{"e0-0", "e1", "e2-0", "e3-0", "e4-0", "e5-0", "e6-0", "e7", "e8"};
    const auto play = [&] {
        const MemoryPlayer save(Truck3Description().Content, 99, items);
        // Makes sure that the save really holds as many items as the run is meant to be played
        // with.
        EXPECT_EQ(save.Wallet().PurchasedItemIds.size(), items.size());
        CakeStage(save).PlayCarelessly();
    };
    play();
    // The second tiers come on top of the first ones, which must stay in the list.
    items.insert(items.end(), {"e0-1", "e2-1", "e3-1", "e4-1", "e5-1", "e6-1"});
    play();
}

TEST(CakeScreenTests, APressedTipJarHopsBehindTheFrontDecoration) {
    const MemoryPlayer save(Truck3Description().Content, 99, {"d9", "d10"});
    CakeStage stage(save);
    const std::string jar = "Truck0/gameplay/tipjar/tipjar-cover";
    // Gives the place of a picture in the drawing order. What comes earlier is drawn first and so
    // lies further back.
    const auto layer = [&](const std::string& picture) {
        return std::ranges::find(stage.Drawn(), picture, &Presentation::GameplayDrawObservation::Id);
    };
    EXPECT_LT(layer("Truck3/gameplay/deco/t3-d9"), layer(jar));
    EXPECT_GT(layer("Truck3/gameplay/deco/t3-d10"), layer(jar));
    // Y grows downwards, so a smaller value after the press means that the jar has risen. The
    // short wait catches it in the middle of its hop.
    const auto height = layer(jar)->Rect.Y;
    stage.Press("tip-jar");
    stage.Wait(0.15);
    EXPECT_LT(layer(jar)->Rect.Y, height) << "though there is nothing in it";
}

TEST(CakeScreenTests, PressingTheTrashWithAnEmptyBoardIsNotForbidden) {
    const MemoryPlayer save(Truck3Description().Content, 1, {});
    CakeStage stage(save);
    stage.Press("hud.trash");
    // There is nothing to throw away, yet the press sounds like an ordinary one.
    EXPECT_EQ(stage.Cues, std::vector{Bootstrap::PelmoraSfxCue::TapGame});
}

TEST(CakeScreenTests, TheOvenLightPulsesOnceASecond) {
    EXPECT_EQ(Truck3GameplayBinding::OvenLight(0), 0);
    EXPECT_EQ(Truck3GameplayBinding::OvenLight(500), 1);
    // 1250 is 250 ms into the second pulse, halfway between dark at 1000 and full light at 1500.
    EXPECT_FLOAT_EQ(Truck3GameplayBinding::OvenLight(1250), 0.5f);
}

}  // namespace
}  // namespace Pelmora::Truck3::Engine
