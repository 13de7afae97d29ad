/*
 * Makes sure that no button of the settlement result lies where a truck's own controls were, so a
 * late tap while cooking cannot press it. For each screen size the test paints the result, then
 * draws every truck at that size and compares all pairs of areas. Both sides go through Controls,
 * which gives them in screen coordinates and so makes them comparable.
 */
#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Presentation/Settlement/SettlementView.h"
#include "Pelmora.Presentation/Support/Stage.h"
#include "Pelmora.Research/Player/IsolatedPlayer.h"
#include "Pelmora.Truck3.Engine/Truck3Description.h"
#include "Platform.Engine/Phone/Phone.h"

// Players tap on when the screen has changed. Nothing that costs them something lies where they did.
namespace Pelmora::Bootstrap {
namespace {

using Platform::Rect;
using Platform::Vec2;
using Presentation::Stage;

const Vec2 Screens[] = {{2340, 1080}, {2048, 1536}, {1280, 1024}, {2400, 1000}, {800, 533}, {480, 320}};

// Keeps the areas that take presses and drops whatever else was drawn. The id stays with its area
// so that a failure can name both controls.
std::vector<std::pair<std::string, Rect>> Controls(const std::vector<Presentation::GameplayDrawObservation>& drawn) {
    std::vector<std::pair<std::string, Rect>> controls;
    for (const auto& one : drawn)
        if (one.Kind == "hit") controls.emplace_back(one.Id, Stage::OnScreen(one));
    return controls;
}

TEST(StrayPressTests, WhoeverStillCooksDoesNotSkipTheResult) {
    const auto usual = Platform::Phone::Screen().Size();
    auto trucks = Fleet::Trucks();
    trucks.push_back(Truck3::Engine::Truck3Description());
    for (const Vec2 size : Screens) {
        Platform::Phone::SetScreen(size);
        for (const int stars : {0, 3}) {
            Stage result(
                [&](const auto& page) {
                    Presentation::SettlementView::Draw(page,
                        {.SessionId = "run",
                            .Stars = stars,
                            .RewardedCoins = 100,
                            .TruckIconResourcePath = "Truck0/end-dialogue/icon-truck0"},
                        5000);
                },
                {"", size, {0, 0, size.X, size.Y}});
            const auto buttons = Controls(result.Paint());
            // Without buttons the loops below would compare nothing and the test would pass.
            EXPECT_GE(buttons.size(), 2u);
            for (const auto& truck : trucks) {
                const auto& content = truck.Content;
                const Research::IsolatedPlayer player(content, 99, content.Catalog->ItemIds());
                const TruckStage stage(
                    truck, {.Player = {player.Progress(), player.Wallet(), player.Truck(), nullptr}});
                // The product is the area that both share: an overlap of 10 by 4 gives 40 and
                // fails, while a common edge gives 0 and passes. Controls whose id starts with
                // "hud." may be covered.
                for (const auto& [control, place] : Controls(stage.Drawn()))
                    for (const auto& [button, area] : buttons)
                        if (!control.starts_with("hud."))
                            EXPECT_EQ(area.Intersection(place).Width * area.Intersection(place).Height, 0)
                                << truck.Id() << ": " << button << " lies over " << control << " at " << size.X << "x"
                                << size.Y;
            }
        }
    }
    // The screen size belongs to the whole process, so later tests need the old one back. EXPECT
    // does not leave the test, so this also runs after an overlap was found.
    Platform::Phone::SetScreen(usual);
}

}  // namespace
}  // namespace Pelmora::Bootstrap
