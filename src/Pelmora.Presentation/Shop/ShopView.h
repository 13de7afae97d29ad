#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Canvas/Scroller.h"

namespace Pelmora::Presentation {

// An item of the shop and its state for this player.
struct ShopViewItem {
    const Core::Application::TruckShopPurchaseDefinition& Terms;  // owned by the truck's catalog
    Core::Application::TruckShopItemState State;
    std::string DescriptionKey;
};

struct ShopViewModel {
    std::vector<ShopViewItem> Items;  // all items of the truck, also purchased ones, in the order of the shelf
    std::string ProductResourceRoot;  // folder of the items' pictures, such as "Truck0/shop/"
    std::int64_t CoinBalance = 0, GemBalance = 0;
    int StarRating = 0;        // the truck's stars, 0 to 5
    bool HasExchange = false;  // pressing the coins opens the exchange of gems for coins
};

struct ShopAction {
    enum { None, Back, Purchase, Exchange } Kind = None;
    std::string ItemId;  // id of the item that the player wants to buy
};

// The shop of a truck: a shelf to scroll, a popup for each item, and a seller who says thanks for each purchase.
class ShopView {
public:
    static constexpr Vec2 ProductSize{406, 374};  // size of every item's picture

    explicit ShopView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock), opening(clock) {}

    // The caller must call this when the player enters the shop. The seller cheers when the truck gets more stars than
    // `starRating`.
    void Open(int starRating);
    ShopAction Draw(const Canvas& page, const ShopViewModel& model);

    // Opens the popup of an item, as a tap on the shelf does.
    void OpenItem(std::string itemId);
    // The id of the item for which the seller is saying thanks; empty at all other times.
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
    // When these events last happened, in milliseconds of `clock`; none for never.
    std::optional<std::int64_t> enteredAt, purchasedAt, starsReachedAt;
    Mood mood = Mood::Calm;
};

}  // namespace Pelmora::Presentation
