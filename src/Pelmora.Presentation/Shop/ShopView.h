#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Canvas/Scroller.h"

namespace Pelmora::Presentation {

// An item as the player finds it.
struct ShopViewItem {
    const Core::Application::TruckShopPurchaseDefinition& Terms;  // the catalog's own
    Core::Application::TruckShopItemState State;
    std::string DescriptionKey;  // the text key of what it does
};

struct ShopViewModel {
    std::vector<ShopViewItem> Items;  // the whole catalog in shelf order, whatever the state
    std::string ProductResourceRoot;  // "Truck0/shop/": an item's picture is named after the item
    std::int64_t CoinBalance = 0, GemBalance = 0;
    int StarRating = 0;        // of the truck, 0 to 5
    bool HasExchange = false;  // the coins lead to the exchange
};

struct ShopAction {
    enum { None, Back, Purchase, Exchange } Kind = None;
    std::string ItemId;  // what to purchase, whether the player can pay for it or not
};

// The shop of any truck: a shelf to scroll, a popup for each item, and a seller who is glad about every purchase. The
// view learns from the next model that something was bought.
class ShopView {
public:
    static constexpr Vec2 ProductSize{406, 374};  // of every item's picture

    explicit ShopView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock), opening(clock) {}

    // The player enters: the seller waves, and the truck's present stars are no news.
    void Open(int starRating);
    ShopAction Draw(const Canvas& page, const ShopViewModel& model);

    // Opens the popup of an item, as a tap on the shelf does.
    void OpenItem(std::string itemId);
    // The item that the seller is saying thanks for; empty when he is not.
    std::string ThankedItemId() const { return mood == Mood::Thankful ? purchasedItem : std::string(); }

private:
    enum class Mood { Calm, Waving, Selling, Thankful, StarsReached, AllPurchased };

    void Notice(const ShopViewModel& model);
    bool IsBetween(std::optional<std::int64_t> start, int from, int until) const;
    const ShopViewItem* FindOpenItem(const ShopViewModel& model) const;
    void CloseItem();
    void DrawSeller(const Canvas& page) const;
    void DrawShelf(const Canvas& page, const ShopViewModel& model);
    ShopAction DrawItem(const Canvas& page, const ShopViewModel& model, const ShopViewItem& item);

    const Core::Domain::ISessionClock& clock;
    PopupOpeningAnimation opening;
    Scroller shelf{"shop.shelf", Scroller::Axis::Vertical};
    std::string openItem;
    std::string purchasedItem;
    int knownStars = 0;
    // In milliseconds of the clock.
    std::optional<std::int64_t> enteredAt, purchasedAt, starsReachedAt;
    Mood mood = Mood::Calm;
};

}  // namespace Pelmora::Presentation
