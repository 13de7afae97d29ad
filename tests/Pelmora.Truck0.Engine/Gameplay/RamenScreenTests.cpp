#include <gtest/gtest.h>

#include "Pelmora.Truck0.Engine/Support/RamenStage.h"

namespace Pelmora::Truck0::Engine {
namespace {

// Plays a run to its end and waits for the settlement.
void PlayRun(RamenStage& stage) {
    for (int moves = 0; moves < 500 && !stage.Shows("settlement.back"); ++moves) stage.Play();
    ASSERT_TRUE(stage.WaitFor("settlement.back"));
    Platform::MainQueue::PumpUntil([] { return false; }, std::chrono::milliseconds(1500));  // the stars pop up
    stage.Pass();
}

TEST(RamenScreenTests, ACareerGoesOnAfterARestart) {
    RamenPlayerSave save;
    save.Give(1000);
    std::int64_t earned = 0;
    {
        RamenStage stage(save);
        PlayRun(stage);
        earned = save.Wallet().CoinBalance - 1000;
        EXPECT_GT(earned, 0);
        EXPECT_EQ(save.Level(), 2);
        ASSERT_TRUE(stage.Press("settlement.next"));
        stage.Wait(1);
        EXPECT_EQ(stage.Text("hud.data-level"), "2");
    }
    save.Restart();
    EXPECT_EQ(save.Wallet().CoinBalance, 1000 + earned);
    EXPECT_EQ(RamenStage(save).Text("hud.data-level"), "2");
}

}  // namespace
}  // namespace Pelmora::Truck0::Engine
