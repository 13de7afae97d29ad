#include <gtest/gtest.h>

#include "Pelmora.Presentation/Home/HomeFailureView.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"

#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

const TruckHomeArtwork Burger{{}, "Truck2/Home/truck2-bg", "Truck2/Home/truck2-title"};

class HomeTests : public testing::TestWithParam<StageScreen> {};
INSTANTIATE_TEST_SUITE_P(Screens, HomeTests, testing::ValuesIn(AllScreens),
    [](const auto& info) { return "Screen" + std::to_string(info.index); });

TEST_P(HomeTests, EveryButtonDoesWhatItSays) {
    auto pressed = TruckHomeAction::None;
    Stage stage(
        [&](const Canvas& page) {
            const auto action = TruckHomeView::Draw(page, Burger,
                {.Stars = 2,
                    .Coins = 1860,
                    .Gems = 24,
                    .HasDailyRewards = true,
                    .HasTravel = true,
                    .HasExchange = true});
            if (action != TruckHomeAction::None) pressed = action;
        },
        GetParam());
    const std::pair<const char*, TruckHomeAction> buttons[] = {{"home.play", TruckHomeAction::Play},
        {"home.shop", TruckHomeAction::Shop}, {"home.travel", TruckHomeAction::Travel},
        {"home.trucks", TruckHomeAction::Trucks}, {"home.settings", TruckHomeAction::Settings},
        {"home.daily", TruckHomeAction::DailyRewards}, {"wallet.coin", TruckHomeAction::Exchange}};
    for (const auto& [id, action] : buttons) {
        EXPECT_TRUE(stage.Press(id)) << id;
        EXPECT_EQ(pressed, action) << id;
        const Rect area = stage.Area(id), screen{0, 0, GetParam().Size.X, GetParam().Size.Y};
        EXPECT_EQ(area.Intersection(screen), area) << id << " is cut off";
    }
    const auto& drawn = stage.Paint();
    EXPECT_EQ(std::ranges::count(drawn, "Shared/UI/star-yellow", &GameplayDrawObservation::Id), 2);
}

TEST(HomeTests, WhatTheGameDoesNotHaveLeavesNoGap) {
    Stage stage([](const Canvas& page) { TruckHomeView::Draw(page, Burger, {}); });
    for (const char* id : {"home.travel", "home.daily", "wallet.coin"}) EXPECT_FALSE(stage.Shows(id)) << id;
    const float step = stage.Area("home.shop").Y - stage.Area("home.play").Y;
    EXPECT_NEAR(stage.Area("home.trucks").Y - stage.Area("home.shop").Y, step, 0.01);
}

TEST(HomeTests, AFailureCanBeTriedAgain) {
    bool again = false;
    Stage stage([&](const Canvas& page) { again |= HomeFailureView::Draw(page, "IOException: The disk is full."); });
    EXPECT_EQ(stage.Text("home.failure.detail"), "IOException: The disk is full.");
    EXPECT_TRUE(stage.Press("home.failure.retry"));
    EXPECT_TRUE(again);
}

}  // namespace
}  // namespace Pelmora::Presentation
