#include <gtest/gtest.h>

#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Text/Text.h"

#include "Pelmora.Core.Application/Settings/SupportedLocales.h"
#include "Pelmora.Presentation/Home/HomeFailureView.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Settings/SettingsAccountDialogView.h"
#include "Pelmora.Presentation/Settings/SettingsPageView.h"
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

class HomeTests : public testing::TestWithParam<StageScreen> {};
INSTANTIATE_TEST_SUITE_P(Screens, HomeTests, testing::ValuesIn(AllScreens),
    [](const auto& info) { return "Screen" + std::to_string(info.index); });

TEST_P(HomeTests, EveryButtonDoesWhatItSays) {
    auto pressed = TruckHomeAction::None;
    Stage stage([&](const Canvas& page) {
        const auto action = TruckHomeView::Draw(page, {.TruckId = "truck2", .Stars = 2, .Coins = 1860, .Gems = 24,
            .HasDailyRewards = true, .HasTravel = true, .HasExchange = true});
        if (action != TruckHomeAction::None) pressed = action;
    }, GetParam());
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
    Stage stage([](const Canvas& page) { TruckHomeView::Draw(page, {}); });
    for (const char* id : {"home.travel", "home.daily", "wallet.coin"}) EXPECT_FALSE(stage.Shows(id)) << id;
    const float step = stage.Area("home.shop").Y - stage.Area("home.play").Y;
    EXPECT_NEAR(stage.Area("home.trucks").Y - stage.Area("home.shop").Y, step, 0.01);
}

TEST(HomeTests, AFailureCanBeTriedAgain) {
    bool again = false;
    Stage stage([&](const Canvas& page) { again |= HomeFailureView::Draw(page, "IOException: The disk is full."); });
    EXPECT_EQ(stage.Text("home.failure.detail"), "PLAYER SAVE ERROR: IOException: The disk is full.");
    EXPECT_TRUE(stage.Press("home.failure.retry"));
    EXPECT_TRUE(again);
}

// Every text of home and its pages, in every language, lies whole in its place.
TEST(HomeTests, TextsFitInEveryLanguage) {
    auto trucks = Core::Domain::TruckRegistry::CreateM5T().Trucks();
    TrucksPageView fleet, unlock;
    unlock.OpenUnlock("truck1");
    SettingsAccountDialogView account;
    const auto drawTrucks = [&](TrucksPageView& view, const Canvas& page, bool owned) {
        TrucksPageSnapshot snapshot;
        for (const auto& truck : trucks) snapshot.Cards.push_back({.Truck = truck, .Owned = owned});
        view.Draw(page, snapshot);
    };
    for (const std::string_view locale : Core::Application::PlayerSettingsSchema::DefaultSupportedLocales) {
        const std::function<void(const Canvas&)> pages[] = {
            [](const Canvas& page) { TruckHomeView::Draw(page, {.HasTravel = true}); },
            [&](const Canvas& page) { drawTrucks(fleet, page, true); },
            [&](const Canvas& page) { drawTrucks(unlock, page, false); },
            [&](const Canvas& page) {
                SettingsPageView::Draw(page, {.MusicEnabled = false, .Locale = std::string(locale), .HasAccounts = true,
                    .HasHelp = true, .HasLinks = true, .ShowPrivacyChoices = true});
            },
            [&](const Canvas& page) { account.Draw(page, SettingsAccountDialog::Delete, false); },
            [&](const Canvas& page) { account.Draw(page, SettingsAccountDialog::SignOut, false); },
            [&](const Canvas& page) { account.Draw(page, SettingsAccountDialog::Options, false); },
        };
        for (const auto& page : pages) {
            Stage stage(page, Monitor, locale);
            for (const auto& text : stage.Paint()) {
                if (text.Kind != "text" || text.Text.empty()) continue;
                const std::string folder = text.Font.starts_with("Noto") ? "Shared/Fonts/NotoSansCJK/" : "Shared/Fonts/";
                const Platform::TextStyle style{.Face = Platform::Resources::LoadFont(folder + text.Font),
                    .FontSize = text.FontSize, .WordWrap = true, .RichText = true};
                EXPECT_LE(Platform::Text::Height(text.Text, style, text.Rect.Width), text.Rect.Height + 1)
                    << locale << ' ' << text.Id << ": " << text.Text;
            }
        }
    }
}

}  // namespace
}  // namespace Pelmora::Presentation
