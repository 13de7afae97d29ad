/*
 * Hands samples of the settlement and of a working shop to AddSample. Settlement() completes a
 * model and remembers when it was first drawn and whether the reward was claimed. SampleShop joins
 * a view with its model: Draw() passes a purchase from the view to Buy(), which changes the model
 * for the next draw. Shop() creates such a shop anew for each created sample, so earlier purchases
 * do not carry over.
 */
#include <memory>
#include <set>

#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Settlement/SettlementView.h"
#include "Pelmora.Presentation/Shop/ShopView.h"

// Samples of the settlement after a run and of a truck's shop.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using namespace Core::Application;

// Fills in the fields that the samples have in common, so callers give just the stars and the
// amounts.
Sample Settlement(SettlementViewModel model) {
    model.SessionId = "sample";
    model.TruckIconResourcePath = "Truck0/end-dialogue/icon-truck0";
    return [model] {
        return [model, appeared = std::int64_t(-1)](const Canvas& screen) mutable {
            // A negative value means that nothing was drawn yet. Time counts from the first draw,
            // not from the creation of the sample, so the view starts at 0.
            if (appeared < 0) appeared = Now();
            screen.Art("Truck0/gameplay/truck0-bg", {0, 0, 3840, 2560});
            // The claim changes this sample's own copy of the model, so the next draw shows it,
            // and a newly created sample is unclaimed again.
            if (SettlementView::Draw(screen, model, Now() - appeared) == SettlementAction::ClaimRewarded)
                model.RewardedClaimed = true;
        };
    };
}

// The total is 286 + 62 + 80 = 428. The rewarded amounts below are written out as half of a total:
// 214 of 428, and 143 of 286. They must be adjusted together with these constants.
constexpr int Orders = 286, Tips = 62, Reward = 80;
const AddSample settlement("settlement",
    Settlement({.Stars = 3,
        .OrderIncomeCoins = Orders,
        .CollectedTipCoins = Tips,
        .StarRewardCoins = Reward,
        .TotalCoins = Orders + Tips + Reward,
        .RewardedCoins = 214}));
const AddSample settlementWithoutAds("settlement-without-ads",
    Settlement({.Stars = 2,
        .OrderIncomeCoins = Orders,
        .CollectedTipCoins = Tips,
        .StarRewardCoins = Reward,
        .TotalCoins = Orders + Tips + Reward}));
const AddSample settlementUnsaved("settlement-unsaved",
    Settlement({.Stars = 1,
        .OrderIncomeCoins = Orders,
        .TotalCoins = Orders,
        .RewardedCoins = 143,
        .PersistenceFailed = true}));
// Has no stars and no star reward. The income simply reuses the number 62.
const AddSample settlementFailed("settlement-failed", Settlement({.OrderIncomeCoins = Tips, .TotalCoins = Tips}));

// A shop in which developers can really buy items, with coins and gems that only this sample has.
class SampleShop {
public:
    ShopView View{SampleClock::Shared()};
    ShopViewModel Model{
        .ProductResourceRoot = "Truck0/shop/", .CoinBalance = 1860, .GemBalance = 24, .HasExchange = true};

    // Treats the player as being at level 6: "d6" from level 5 is available, and "d3" from level 9
    // is locked.
    SampleShop() {
        for (const auto& item : Shelf())
            Model.Items.push_back(
                {item, item.AvailableAtLevel > 6 ? TruckShopItemState::LockedByLevel : TruckShopItemState::Available,
                    "shop.item." + item.ItemId + ".description"});
    }

    void Draw(const Canvas& page) {
        // The model is drawn before the purchase is made, so the new balance and state appear at
        // the next draw.
        const auto action = View.Draw(page, Model);
        if (action.Kind == ShopAction::Purchase) Buy(action.ItemId);
    }
    void Buy(const std::string& itemId) {
        for (auto& item : Model.Items) {
            // A reference, so that the subtraction below changes the balance of the item's own
            // currency in the model.
            auto& balance = item.Terms.Currency == TruckWalletCurrency::Gem ? Model.GemBalance : Model.CoinBalance;
            // An unknown item or too low a balance changes nothing, and a balance equal to the
            // price is enough. Buying "e3" for 300 lowers 1860 coins to 1560.
            if (item.Terms.ItemId != itemId || balance < item.Terms.Price) continue;
            balance -= item.Terms.Price;
            item.State = TruckShopItemState::Purchased;
        }
    }

private:
    static const std::vector<TruckShopPurchaseDefinition>& Shelf() {
        constexpr auto Coin = TruckWalletCurrency::Coin, Gem = TruckWalletCurrency::Gem;
        // Built at the first call and then shared by all shops. Its order is also the order of the
        // items in the model.
        static const std::vector<TruckShopPurchaseDefinition> shelf{{"e0-0", Coin, 300, 1}, {"e3", Coin, 300, 3},
            {"e4-0", Coin, 520, 5}, {"e2", Coin, 480, 10}, {"d0", Coin, 380, 1}, {"d1", Gem, 2, 2}, {"e7", Gem, 8, 33},
            {"e8", Gem, 12, 35}, {"d8", Coin, 400, 36}, {"e9", Coin, 470, 12}, {"e10", Coin, 510, 26},
            {"d3", Coin, 290, 9}, {"d6", Coin, 4300, 5}};
        return shelf;
    }
};

// Creates a sample of a shop. Before the shop is first drawn, `prepare` can open an item's popup or buy the item.
Sample Shop(std::function<void(SampleShop&)> prepare) {
    return [prepare] {
        // Created when the sample is, not at registration. The drawing function shares ownership
        // and so keeps the shop alive.
        const auto shop = std::make_shared<SampleShop>();
        shop->View.Open(0);
        prepare(*shop);
        return [shop](const Canvas& page) { shop->Draw(page); };
    };
}

const AddSample shop("shop", Shop([](SampleShop&) {}));
const AddSample shopItem("shop-item", Shop([](SampleShop& entered) { entered.View.OpenItem("e3"); }));
// Costs 4300 coins, more than the 1860 in the model, although its level is reached.
const AddSample shopExpensive("shop-item-expensive", Shop([](SampleShop& entered) { entered.View.OpenItem("d6"); }));
const AddSample shopLocked("shop-item-locked", Shop([](SampleShop& entered) { entered.View.OpenItem("e8"); }));
// The item's popup is opened first and stays with the view while the purchase changes the model.
const AddSample shopPurchase("shop-purchase", Shop([](SampleShop& entered) {
    entered.View.OpenItem("e3");
    entered.Buy("e3");
}));
const AddSample shopStars("shop-stars", Shop([](SampleShop& entered) { entered.Model.StarRating = 3; }));
// Sets the states directly, without Buy(), so locked items are included and the balances stay as
// they are.
const AddSample shopComplete("shop-complete", Shop([](SampleShop& entered) {
    for (auto& item : entered.Model.Items) item.State = TruckShopItemState::Purchased;
}));

}  // namespace

}  // namespace Pelmora::Gallery
