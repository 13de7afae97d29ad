/*
 * Checks the descriptions of trucks and travel places against what they refer to: price lists,
 * texts, picture files and travel tags. The later tests draw whole kitchens and inspect the drawn
 * parts, first for missing decorations, then for controls that leave the screen or lie under the
 * settlement buttons. AllTrucks feeds the checks that must already hold for the truck outside the
 * fleet, while the others go over Fleet::Trucks alone. The two tests of screen sizes change the
 * phone's screen, which is shared, so each notes the usual size first and puts it back at its end.
 */
#include <filesystem>
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Ads/FleetCards.h"
#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Presentation/Settlement/SettlementView.h"
#include "Pelmora.Presentation/Support/Stage.h"
#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"
#include "Pelmora.Research/Player/MemoryPlayer.h"
#include "Pelmora.Truck3.Engine/Truck3Description.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Bootstrap {
namespace {

// All trucks, including the one that is not in the fleet yet.
std::vector<Presentation::TruckDescription> AllTrucks() {
    // This is a separate vector, so adding a truck below does not change the fleet itself.
    auto trucks = Fleet::Trucks();
    trucks.push_back(Truck3::Engine::Truck3Description());
    return trucks;
}

TEST(FleetTests, EveryItemEverSoldIsStillForSale) {
    for (const auto& truck : AllTrucks())
        for (const auto& table : truck.Content.ShopTables) {
            std::set<std::string_view> kept;  // today's ids of the items in `table`, which may be an old price list
            for (const auto& itemId : table->ItemIds())
                kept.insert(truck.Content.Catalog->RequirePurchase(itemId).ItemId);
            // A set drops duplicates, so the sizes differ if two ids of one table lead to the same
            // item of today: three ids of which two share an item give 2 against 3.
            EXPECT_EQ(kept.size(), table->ItemIds().size());
        }
    EXPECT_THROW(Fleet::Require("truck9"), Platform::KeyNotFoundException);
}

TEST(FleetTests, EveryTruckItemAndLocationHasItsTextsAndPictures) {
    const auto expectText = [](const std::string& key) {
        EXPECT_TRUE(Core::Application::PlayerTextCatalogs::English().contains(key)) << "resources/texts lacks " << key;
    };
    const auto expectPicture = [](const std::string& path) {
        EXPECT_TRUE(std::filesystem::exists(Platform::Resources::Root() / (path + ".png")))
            << "resources/pictures lacks " << path;
    };
    const auto expectCard = [&](const std::string& card) {
        expectText("services.card." + card);
        for (const auto* picture : {"", "-banner"}) expectPicture("Services/cards/" + card + picture);
    };
    for (const auto& truck : Fleet::Trucks()) {
        SCOPED_TRACE("The description of " + truck.Id() + " names its texts and pictures.");
        expectText("trucks." + truck.Id() + ".name");
        if (!truck.Content.Registration.InitiallyOwned) expectText("trucks." + truck.Id() + ".description");
        EXPECT_NO_THROW(Core::Domain::TravelCatalog::Newest()->RequireTruckTag(truck.Id()))
            << truck.Id() << " cannot travel: it needs a tag in the next table of TravelCatalog";
        const auto& registration = truck.Content.Registration;
        // A truck without a screen passes at once. One with a screen needs both gameplay and shop
        // to be ready.
        EXPECT_TRUE(!truck.CreateScreen || (registration.GameplayReady() && registration.ShopReady()))
            << "Home answers COMING SOON: set the ReleaseState in the truck's ContentDescriptor to EntryApproved";
        for (const auto& path : {truck.Home.BackgroundPath, truck.Home.TitlePath, truck.CardPath}) expectPicture(path);
    }
    // This loop includes the truck outside the fleet, so its icon and its shop must be complete
    // before it joins. Its home pictures and its card are not looked for yet.
    for (const auto& truck : AllTrucks()) {
        expectPicture(truck.SettlementIconPath);
        for (const auto& itemId : truck.Content.Catalog->ItemIds()) {
            expectText(truck.Content.Catalog->DescriptionKey(itemId));
            expectPicture(truck.Pictures + "/shop/" + itemId);
        }
    }
    for (const auto& place : Core::Domain::TravelCatalog::Newest()->Locations()) {
        for (const auto* key : {".name", ".description"}) expectText("travel." + place.StableId + key);
        // A place with the id x must name the key travel.x.name, the same key whose text was
        // looked up above.
        EXPECT_EQ(place.DisplayNameKey, "travel." + place.StableId + ".name");
        expectCard(FleetCards::CardOf(place));
    }
    // Also covers cards that no place of the newest catalog leads to.
    for (const auto& card : FleetCards::Cards) expectCard(std::string(card.Name));
    for (const auto& problem : Presentation::TravelPageArtwork::Sizes().Problems()) ADD_FAILURE() << problem;
}

TEST(FleetTests, EveryTruckShowsAllItsDecorations) {
    for (const auto& truck : Fleet::Trucks()) {
        TruckPlayerSave save(truck);
        save.BuyEverything();
        // Makes sure that the save really holds the whole catalog. With too few items, the loop
        // below would pass without having looked for the missing ones.
        EXPECT_EQ(save.Items().size(), static_cast<std::size_t>(truck.Content.Registration.CatalogItemCount));
        EXPECT_EQ(save.Level(), 99) << truck.Id();

        const TruckStage stage(truck, {.Player = save.Source()});
        std::set<std::string> shown;
        for (const auto& one : stage.Drawn()) shown.insert(one.Id);
        for (const auto& itemId : save.Items()) {
            if (!itemId.starts_with('d')) continue;
            // Cuts the word truck off the id: truck1 gives 1, so an item d0 would be looked for as
            // gameplay/deco/t1-d0 below the truck's pictures.
            const auto truckNumber = truck.Id().substr(std::string_view("truck").size());
            const auto picture = truck.Pictures + "/gameplay/deco/t" + truckNumber + "-" + itemId;
            EXPECT_TRUE(shown.contains(picture)) << "The kitchen has no place for " << picture;
        }
    }
}

TEST(FleetTests, EveryKitchenControlFitsOnEveryScreen) {
    const auto usual = Platform::Phone::Screen().Size();
    // The first screen is 1.25 times as wide as high, the second 2.4 times, so the controls are
    // tried on a narrow and on a wide screen.
    for (const Platform::Vec2 size : {Platform::Vec2{1280, 1024}, {2400, 1000}}) {
        Platform::Phone::SetScreen(size);
        for (const auto& truck : Fleet::Trucks()) {
            TruckPlayerSave save(truck);
            save.BuyEverything();
            const TruckStage stage(truck, {.Player = save.Source()});
            for (const auto& one : stage.Drawn()) {
                if (one.Kind != "hit") continue;
                // Two opposite corners are enough as long as the matrix only moves and enlarges or
                // shrinks. A turned control would need all four.
                const auto from = one.Matrix.Apply(one.Rect.Position());
                const auto to = one.Matrix.Apply({one.Rect.XMax(), one.Rect.YMax()});
                EXPECT_TRUE(from.X >= 0 && from.Y >= 0 && to.X <= size.X && to.Y <= size.Y)
                    << truck.Id() << " " << one.Id << " at " << size.X << "x" << size.Y;
            }
        }
    }
    // EXPECT goes on after a failure, so this line is reached even if a control does not fit.
    // ASSERT would leave the test early and keep the wrong screen for later tests.
    Platform::Phone::SetScreen(usual);
}

// A player who goes on pressing when the run ends must not press a button of the settlement page by mistake.
TEST(FleetTests, SettlementButtonsDoNotOverlapKitchenControls) {
    const auto usual = Platform::Phone::Screen().Size();
    // Serves both the settlement page and the kitchen. Controls whose id starts with "hud." are
    // left out, so the buttons may lie over those.
    const auto controls = [](const auto& drawn) {
        std::vector<std::pair<std::string, Platform::Rect>> found;
        for (const auto& one : drawn)
            if (one.Kind == "hit" && !one.Id.starts_with("hud."))
                found.emplace_back(one.Id, Presentation::Stage::OnScreen(one));
        return found;
    };
    for (const Platform::Vec2 size :
        {Platform::Vec2{2340, 1080}, {2400, 1000}, {2048, 1536}, {1280, 1024}, {480, 320}}) {
        Platform::Phone::SetScreen(size);
        const auto draw = [](const Presentation::Canvas& screen) {
            constexpr int Elapsed = 5000;  // by then all buttons have appeared
            Presentation::SettlementView::Draw(screen,
                {.Stars = 3, .RewardedCoins = 50, .TruckIconResourcePath = "Truck0/end-dialogue/icon-truck0"}, Elapsed);
        };
        Presentation::Stage result(draw, {"", size, {0, 0, size.X, size.Y}});
        const auto buttons = controls(result.Paint());
        // Without this check, a page that draws no buttons would pass the comparison below,
        // because there would be nothing to compare.
        EXPECT_EQ(buttons.size(), 4u);
        for (const auto& truck : AllTrucks()) {
            const auto& content = truck.Content;
            const Research::MemoryPlayer player(content, 99, content.Catalog->ItemIds());
            const TruckStage kitchen(truck, {.Player = {player.Progress(), player.Wallet(), player.Truck(), nullptr}});
            // The smaller side of the shared area must be 0. Areas that touch along an edge share
            // perhaps 30 by 0 and pass, while an overlap of 30 by 2 gives 2 and fails.
            for (const auto& [control, place] : controls(kitchen.Drawn()))
                for (const auto& [button, area] : buttons)
                    EXPECT_EQ(std::min(area.Intersection(place).Width, area.Intersection(place).Height), 0)
                        << button << " lies over " << control << " of " << truck.Id() << " at " << size.X << "x"
                        << size.Y;
        }
    }
    Platform::Phone::SetScreen(usual);
}

}  // namespace
}  // namespace Pelmora::Bootstrap
