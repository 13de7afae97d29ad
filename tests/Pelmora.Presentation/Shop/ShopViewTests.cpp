/*
 * Drives a ShopView through a Stage and checks what it has drawn and which action it has returned.
 * Visit ties the parts together: a test changes Model or Clock, the next painting hands them to
 * the view, and Action keeps the view's answer. The seller's messages follow Clock, which moves
 * only in Wait(), while the pause before a press belongs to the separate time of Gui. Pressing
 * controls therefore does not disturb the timing of the messages.
 */
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"
#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Pelmora.Presentation/Shop/ShopView.h"
#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

using Core::Application::TruckShopItemState;
using Core::Application::TruckShopPurchaseDefinition;
using Core::Domain::TruckWalletCurrency;
using enum TruckShopItemState;

constexpr StageScreen LongPhone{"phone 21:9", {2520, 1080}, {100, 0, 2320, 1040}};

// A shop with twelve items. After a purchase, the test must call Set() to change the item's state.
struct Visit {
    std::vector<TruckShopPurchaseDefinition> Catalog;
    ShopViewModel Model{
        .ProductResourceRoot = "Truck0/shop/", .CoinBalance = 500, .GemBalance = 5, .HasExchange = true};
    StageClock Clock;
    // View is made from Clock, so Clock must be declared first. The painting function of Screen
    // holds `this`, so a Visit must stay where it was made: a copy would still paint the first
    // one.
    ShopView View{Clock};
    ShopAction Action;
    Stage Screen;

    explicit Visit(const StageScreen& screen = Monitor, std::string_view locale = "en")
        : Screen(
              [this](const Canvas& page) {
                  // One press paints the page several times. A pass that returns None must not
                  // wipe out the action of an earlier pass.
                  if (auto action = View.Draw(page, Model); action.Kind != ShopAction::None) Action = std::move(action);
              },
              screen, locale) {
        // 500 coins are enough for a price of 300 but 5 gems are not, so d1, the one item sold for
        // gems, is the one that costs too much.
        constexpr int Price = 300, Level = 7;
        for (int item = 0; item < 12; ++item)
            Catalog.emplace_back("d" + std::to_string(item),
                item == 1 ? TruckWalletCurrency::Gem : TruckWalletCurrency::Coin, Price, Level);
        // Runs after the catalog has reached its full size, so no entry moves in memory once an
        // item has been made from it.
        for (const auto& item : Catalog)
            Model.Items.push_back({item, Available, "shop.item." + item.ItemId + ".description"});
    }

    void Set(int item, TruckShopItemState state) { Model.Items[item].State = state; }
    // Wait(0) paints once without moving the clock, so that the view notices a changed model at a
    // known time.
    void Wait(int milliseconds) {
        Clock.Milliseconds += milliseconds;
        Screen.Paint();
    }
    bool IsItemOpen() { return Screen.Shows("shop.close"); }
    // Returns the action that this press alone has caused. The old action is cleared first, so a
    // press that nothing accepts gives None.
    int Press(std::string_view control) {
        Action = {};
        Screen.Press(control);
        return Action.Kind;
    }
};

TEST(ShopViewTests, PlayerCanBuyItemsOnEveryScreenSize) {
    for (const auto& screen : {Tablet, Monitor, Phone, LongPhone}) {
        SCOPED_TRACE(screen.Name);
        Visit visit(screen, "ja");
        // A shelf holds three items: d0 to d2 are on the first one, and d9 begins the fourth.
        EXPECT_TRUE(visit.Screen.Shows("shop.shelf.d9")) << "the fourth shelf tells that there is more below";
        ASSERT_TRUE(visit.Screen.Press("shop.shelf.d2"));
        ASSERT_TRUE(visit.IsItemOpen());
        EXPECT_EQ(visit.Press("shop.purchase"), ShopAction::Purchase);
        EXPECT_EQ(visit.Action.ItemId, "d2");

        // On the page below the popup, only the wallet accepts presses.
        visit.Press("shop.shelf.d0");
        EXPECT_EQ(visit.Press("shop.back"), ShopAction::None);
        EXPECT_EQ(visit.Press("wallet.coin"), ShopAction::Exchange);
        ASSERT_TRUE(visit.IsItemOpen());

        const Rect close = visit.Screen.Area("shop.close");
        // Taps two pixels below the upper edge instead of the middle, so the button must react
        // almost up to its border.
        visit.Screen.Tap({close.Center().X, close.Y + 2});
        EXPECT_FALSE(visit.IsItemOpen());
        EXPECT_EQ(visit.Press("shop.back"), ShopAction::Back);
    }
}

// Stage fails the test if a text does not fit.
TEST(ShopViewTests, DescriptionsAndThanksFitInEveryLanguage) {
    for (const auto locale : Core::Application::PlayerSettingsSchema::DefaultSupportedLocales) {
        Visit visit(Phone, locale);
        int descriptions = 0;
        for (const auto& [key, text] : Core::Application::PlayerTextCatalogs::English()) {
            if (key.find("shop.") == key.npos || !key.ends_with(".description")) continue;
            // Gives d11 one key after another, so that a single popup shows every shop description
            // in the catalog, not just those of twelve items.
            visit.Model.Items[11].DescriptionKey = key;
            visit.View.OpenItem("d11");
            visit.Screen.Paint();
            ++descriptions;
        }
        // If the filter above matched no key, the loop would check nothing and the test would
        // still pass without this line.
        EXPECT_GT(descriptions, 100);
        std::set<std::string> thanks;
        for (int item = 0; item < 4; ++item) {
            visit.View.OpenItem("d" + std::to_string(item));
            visit.Set(item, Purchased);
            // The first painting shows the purchase to the view. The second comes 1500 ms later,
            // within the thanks, which start after 1000 ms and are over after 3000 ms.
            visit.Wait(0);
            visit.Wait(1500);
            thanks.insert(visit.Screen.Text("shop.seller.message"));
        }
        // A repeated text does not enlarge the set, so four entries mean four different messages.
        EXPECT_EQ(thanks.size(), 4u);
    }
}

TEST(ShopViewTests, ShelfDistinguishesTapsFromDrags) {
    Visit visit;
    const Vec2 product = visit.Screen.Area("shop.shelf.d3").Center();
    const auto top = [&] { return visit.Screen.Area("shop.shelf.d3").Y; };
    const float before = top();

    visit.Screen.Drag(product, product - Vec2{0, 60});
    EXPECT_EQ(top(), before - 60);
    EXPECT_FALSE(visit.IsItemOpen());
    // Brings the shelf back to its start, so that `product` lies over d3 again for the next drag.
    visit.Screen.Wheel(product, -5);
    EXPECT_EQ(top(), before);

    // A movement of 6 pixels still counts as a tap and opens the item, whereas 60 pixels moved the
    // shelf and opened nothing.
    visit.Screen.Drag(product, product - Vec2{0, 6});
    EXPECT_EQ(top(), before);
    ASSERT_TRUE(visit.IsItemOpen());
    visit.Screen.Wheel(product, 1);
    EXPECT_EQ(top(), before) << "the shelf stands still behind a popup";
}

TEST(ShopViewTests, HidesPurchasedItemsAndItemsWithAMissingPrerequisite) {
    Visit visit;
    visit.Set(0, Purchased);
    visit.Set(2, HiddenByPrerequisite);
    visit.Set(3, LockedByLevel);
    EXPECT_FALSE(visit.Screen.Shows("shop.shelf.d0"));
    EXPECT_FALSE(visit.Screen.Shows("shop.shelf.d2"));
    EXPECT_EQ(visit.Screen.Text("shop.shelf.price.d1"), "300");
    EXPECT_EQ(visit.Screen.Text("shop.shelf.price.d3"), "Lv.7");
    // Without d0 and d2, the first shelf holds d1, d3 and d4, and d5 starts the second. The locked
    // d3 keeps its place and shows its level instead of a price.
    EXPECT_EQ(visit.Screen.Area("shop.shelf.d1").Y, visit.Screen.Area("shop.shelf.d4").Y) << "later items move up";
    EXPECT_GT(visit.Screen.Area("shop.shelf.d5").Y, visit.Screen.Area("shop.shelf.d4").Y);

    visit.Screen.Press("shop.shelf.d3");
    EXPECT_EQ(visit.Screen.Text("shop.popup.action"), "Unlocks at Lv. 7");
    EXPECT_EQ(visit.Press("shop.purchase"), ShopAction::None);

    // Opens d1 directly, because the popup of d3 still covers the shelf.
    visit.View.OpenItem("d1");
    EXPECT_FLOAT_EQ(visit.Screen.Find("Shared/UI/purchase-g")->Color.A, 0.3f) << "300 gems are more than 5";
    EXPECT_FLOAT_EQ(visit.Screen.Find("shop.purchase.price")->Color.A, 1) << "and can still be read";
    EXPECT_EQ(visit.Press("shop.purchase"), ShopAction::Purchase) << "the truck says what is missing";
}

TEST(ShopViewTests, SellerWavesAndSaysThanks) {
    Visit visit;
    visit.View.Open(1);
    const auto seller = [&](std::string_view picture) {
        return visit.Screen.Shows("Shared/ShopUI/" + std::string(picture));
    };
    // The wave starts exactly 1000 ms after opening, changes its picture by 1200 ms and is over by
    // 2600 ms.
    visit.Wait(999);
    EXPECT_TRUE(seller("seller0"));
    visit.Wait(1);
    EXPECT_TRUE(seller("seller1-0"));
    visit.Wait(200);
    EXPECT_TRUE(seller("seller1-1"));
    visit.Wait(1400);
    EXPECT_TRUE(seller("seller0"));

    visit.Screen.Press("shop.shelf.d3");
    visit.Set(3, Purchased);
    // The count for the purchase starts at this painting: "Purchased!" still stands at 999 ms, and
    // the thanks begin at 1000 ms.
    visit.Wait(0);
    EXPECT_FALSE(visit.IsItemOpen()) << "the shelf is free for the next item";
    visit.Wait(999);
    EXPECT_EQ(visit.Screen.Text("shop.seller.message"), "Purchased!");
    EXPECT_EQ(visit.View.ThankedItemId(), "");
    visit.Wait(1);
    EXPECT_EQ(visit.View.ThankedItemId(), "d3");
    EXPECT_EQ(visit.Screen.Text("shop.seller.message"), "THANK YOU");
    visit.Wait(2000);
    EXPECT_EQ(visit.View.ThankedItemId(), "");
    EXPECT_TRUE(seller("seller0"));
}

TEST(ShopViewTests, SellerCelebratesNewStarsAndOwningAllItems) {
    Visit visit;
    visit.Model.StarRating = 3;
    visit.View.Open(3);
    visit.Wait(0);
    EXPECT_FALSE(visit.Screen.Shows("shop.seller.message"));

    visit.Screen.Press("shop.shelf.d3");
    visit.Set(3, Purchased);
    // The purchase and the fourth star reach the view in the same painting. The star message then
    // replaces the thanks, so ThankedItemId() stays empty.
    visit.Model.StarRating = 4;
    visit.Wait(0);
    visit.Wait(1500);
    EXPECT_EQ(visit.Screen.Text("shop.seller.message"), "4 STARS\nREACHED");
    EXPECT_EQ(visit.View.ThankedItemId(), "");
    visit.Wait(1500);
    EXPECT_FALSE(visit.Screen.Shows("shop.seller.message"));

    for (auto& item : visit.Model.Items) item.State = Purchased;
    // The clock moves before the painting, so the view first sees the complete collection a minute
    // later and must show the message at once.
    visit.Wait(60'000);
    EXPECT_EQ(visit.Screen.Text("shop.seller.message"), "ALL ITEMS\nPURCHASED");
}

}  // namespace
}  // namespace Pelmora::Presentation
