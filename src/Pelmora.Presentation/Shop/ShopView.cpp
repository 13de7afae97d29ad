#include "Pelmora.Presentation/Shop/ShopView.h"

#include <algorithm>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Pages/PlayerWalletView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using Core::Application::TruckShopItemState;
using Core::Domain::TruckWalletCurrency;
using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

constexpr int ThanksFrom = 1000, ThanksUntil = 3000;  // milliseconds since a purchase
constexpr int WavesFrom = 1000, WavesUntil = 2600, WaveMilliseconds = 200;
constexpr int StarsMilliseconds = 3000;

constexpr Rect Seller{2408, 956, 897, 844}, Table{2262, 1213, 1308, 1151};
constexpr Rect ThanksBubble{2957, 773, 546, 433}, StarsBubble{2922.5f, 759.5f, 615, 460};
constexpr Rect ThanksText{3000, 755, 460, 433}, StarsText{3042, 759.5f, 425, 430};  // inside the bubbles
constexpr float ThanksDegrees = 15;

constexpr Vec2 ProductSize = ShopView::ProductSize, TagSize{357, 151};
constexpr Vec2 TagOffset{24, 371};
constexpr Rect Board{294, 389, 1905, 83};  // the board below a row of products; Y counts from the top of the row
constexpr float Columns[] = {439, 1034, 1655};
constexpr float RowHeight = 570, BelowLastBoard = 180;
constexpr float LeastRows = 3.35f;  // at least 3.35 rows are visible: the cut row shows that the shelf scrolls
constexpr int LeastBoards = 4;  // the shelf has at least 4 boards, so that it fills every screen

constexpr Rect Panel{912, 624, 2016, 1313};
constexpr PopupFrame ItemFrame{.Id = "shop.item", .Panel = Panel, .Group = {912, 584, 2030, 1353}};
constexpr Rect PopupProduct{805, 194, ProductSize.X, ProductSize.Y};
constexpr Rect Description{300, 645, 1416, 270}, Action{668, 965, 680, 170};

constexpr LabelStyle TagText{.Size = 81};
constexpr LabelStyle SellerText{.Size = 72};  // not wrapped, since the texts contain line breaks
constexpr LabelStyle DescriptionText{.Size = 90, .WordWrap = true};
constexpr LabelStyle PriceText{.Size = 80};
constexpr LabelStyle NoteText{.Size = 90, .Color = PlayerColors::Note};

// The Y position of the first row of products, which begins lower on wide screens.
float FirstRow(const Canvas& page) {
    const Rect visible = page.Unmap(page.Viewport());
    // 0 for screens of about 4:3, 1 for about 13:6.
    const float wider = std::clamp((visible.Width / visible.Height - 1.3335937f) / 0.83344924f, 0.f, 1.f);
    return std::max(164 + 287 * wider, visible.Y + 44);
}

// The zoom of the products: 1, or a little less on wide screens.
float ProductZoom(const Canvas& page) {
    return std::min(1.f, (page.Unmap(page.Viewport()).YMax() - FirstRow(page)) / (LeastRows * RowHeight));
}

bool IsOnShelf(const ShopViewItem& item) {
    return item.State == TruckShopItemState::Available || item.State == TruckShopItemState::LockedByLevel;
}

bool IsGem(const ShopViewItem& item) {
    return item.Terms.Currency == TruckWalletCurrency::Gem;
}

bool ExchangeButton(const Canvas& page, const ShopViewModel& model) {
    return model.HasExchange && PlayerWalletView::Button(page, TruckWalletCurrency::Coin);
}

// Adds line breaks to an item's description: after a prefix such as "[Decoration]", and in place of a dot (" · ").
std::string InLines(std::string text) {
    constexpr std::string_view Dot = " · ";
    if (const auto at = text.find(Dot); at != std::string::npos) text.replace(at, Dot.size(), "\n");
    if (const auto at = text.find("] "); at != std::string::npos) text[at + 1] = '\n';
    constexpr std::string_view Bracket = "】";  // ends the prefix in some languages, without a space after it
    if (const auto at = text.find(Bracket); at != std::string::npos) text.insert(at + Bracket.size(), "\n");
    return text;
}

// Draws a product with its price or, if it is locked, with the level that unlocks it.
void DrawProduct(const Canvas& slot, const ShopViewModel& model, const ShopViewItem& item) {
    const auto& terms = item.Terms;
    const bool locked = item.State == TruckShopItemState::LockedByLevel;
    const Rect tag{TagOffset.X, TagOffset.Y, TagSize.X, TagSize.Y};
    slot.Art(model.ProductResourceRoot + terms.ItemId, {0, 0, ProductSize.X, ProductSize.Y});
    slot.Art(std::string("Shared/ShopUI/pricetag-") + (locked ? "locked" : IsGem(item) ? "g" : "c"), tag);
    slot.Label("shop.shelf.price." + terms.ItemId, {tag.X + 0.3f * tag.Width, tag.Y, 0.63f * tag.Width, tag.Height},
        locked ? ResolveFormatted("shop.price.level", {std::to_string(terms.AvailableAtLevel)})
               : std::to_string(terms.Price),
        TagText);
}

}  // namespace

void ShopView::Open(int starRating) {
    CloseItem();
    enteredAt = clock.Now().Milliseconds;
    knownStars = starRating;
    starsReachedAt.reset();
    purchasedAt.reset();
}

void ShopView::OpenItem(std::string itemId) {
    openItem = std::move(itemId);
    opening.SetIdentity(openItem);
    purchasedAt.reset();
}

void ShopView::CloseItem() {
    openItem.clear();
    opening.Reset();
}

ShopAction ShopView::Draw(const Canvas& page, const ShopViewModel& model) {
    Notice(model);
    Gui::Cover("shop");
    page.Art("Shared/ShopUI/bg", {0, 0, Canvas::DesignSize.X, Canvas::DesignSize.Y});
    DrawSeller(page);
    page.Art("Shared/ShopUI/table", Table);
    PlayerWalletView::Draw(page, model.CoinBalance, model.GemBalance, model.HasExchange);

    ShopAction action;
    const auto* item = FindOpenItem(model);
    {
        const Gui::EnabledScope below(!item);
        const Rect back = BackButtonArea(page, {24, 32});
        // Called before DrawShelf(): the back button overlaps the shelf and must get the press.
        if (page.BackButton("shop.back", back)) action.Kind = ShopAction::Back;
        // While an item's popup is open, DrawItem() makes this button.
        if (!item && ExchangeButton(page, model)) action.Kind = ShopAction::Exchange;
        DrawShelf(page, model);
        page.Art("Truck0/UI/btn-back", back);
    }
    return item ? DrawItem(page, model, *item) : action;
}

// Finds out what the player has purchased since the last pass, and chooses the seller's mood.
void ShopView::Notice(const ShopViewModel& model) {
    if (!enteredAt) Open(model.StarRating);
    const auto now = clock.Now().Milliseconds;
    if (model.StarRating > knownStars) {
        knownStars = model.StarRating;
        starsReachedAt = now;
    }
    // Closes the popup at once, so that the player can look at the next item while the seller says thanks.
    if (const auto* item = FindOpenItem(model); item && item->State == TruckShopItemState::Purchased) {
        purchasedItem = openItem;
        purchasedAt = now;
        CloseItem();
    }

    const auto isPurchased = [](const ShopViewItem& one) { return one.State == TruckShopItemState::Purchased; };
    if (!model.Items.empty() && std::ranges::all_of(model.Items, isPurchased)) mood = Mood::AllPurchased;
    else if (IsBetween(starsReachedAt, 0, StarsMilliseconds)) mood = Mood::StarsReached;
    else if (IsBetween(purchasedAt, 0, ThanksFrom)) mood = Mood::Selling;
    else if (IsBetween(purchasedAt, ThanksFrom, ThanksUntil)) mood = Mood::Thankful;
    else if (IsBetween(enteredAt, WavesFrom, WavesUntil)) mood = Mood::Waving;
    else mood = Mood::Calm;
}

bool ShopView::IsBetween(std::optional<std::int64_t> start, int from, int until) const {
    if (!start) return false;
    const auto elapsed = clock.Now().Milliseconds - *start;
    return elapsed >= from && elapsed < until;
}

const ShopViewItem* ShopView::FindOpenItem(const ShopViewModel& model) const {
    const auto item =
        std::ranges::find_if(model.Items, [&](const ShopViewItem& one) { return one.Terms.ItemId == openItem; });
    return item == model.Items.end() ? nullptr : &*item;
}

void ShopView::DrawSeller(const Canvas& page) const {
    if (mood == Mood::Calm) return page.Art("Shared/ShopUI/seller0", Seller);
    if (mood == Mood::Waving) {
        const auto wavingFor = clock.Now().Milliseconds - *enteredAt - WavesFrom;
        const bool up = wavingFor / WaveMilliseconds % 2 == 0;
        return page.Art(up ? "Shared/ShopUI/seller1-0" : "Shared/ShopUI/seller1-1", Seller);
    }
    if (mood == Mood::Selling || mood == Mood::Thankful) {
        page.Art("Shared/ShopUI/seller2", Seller);
        page.Art("Shared/ShopUI/dialogue0", ThanksBubble);
        const Gui::TransformScope turned(Platform::Matrix::Rotation(ThanksDegrees, page.Map(ThanksText).Center()));
        const auto key = mood == Mood::Selling
            ? "shop.purchase.purchased"
            : Core::Application::TruckShopPolicy::DeterministicThankKey(purchasedItem);
        return page.Label("shop.seller.message", ThanksText, Resolve(key), SellerText);
    }
    page.Art("Shared/ShopUI/seller3", Seller);
    const Canvas bubble = page.Fitting(StarsBubble);
    bubble.Art("Shared/ShopUI/dialogue1", StarsBubble);
    const std::string message = mood == Mood::AllPurchased
        ? Resolve("shop.seller.all-purchased")
        : ResolveFormatted(knownStars == 1 ? "shop.seller.stars-reached.one" : "shop.seller.stars-reached",
              {std::to_string(knownStars)});
    bubble.Label("shop.seller.message", StarsText, message, SellerText);
}

void ShopView::DrawShelf(const Canvas& page, const ShopViewModel& model) {
    const Rect& view = page.Viewport();
    const float top = FirstRow(page), zoom = ProductZoom(page), rowHeight = RowHeight * zoom;
    const int products = static_cast<int>(std::ranges::count_if(model.Items, IsOnShelf));
    const int rows = std::max(1, (products + 2) / 3);  // three products a row
    const float lowerEdge = top + rowHeight * (rows - 1) + Board.Y * zoom + Board.Height + BelowLastBoard;
    const Vec2 lowerRight = page.Map({Board.XMax(), lowerEdge, 0, 0}).Position();  // of the whole shelf, in pixels
    shelf.Update({view.X, view.Y, lowerRight.X - view.X, view.Height}, lowerRight.Y - view.Y);

    const Canvas scrolled = page.Moved({0, -shelf.Offset()});
    for (int row = 0; row < std::max(rows, LeastBoards); ++row)
        scrolled.Art(
            "Shared/ShopUI/shelf", {Board.X, top + rowHeight * row + Board.Y * zoom, Board.Width, Board.Height});
    int index = 0;
    for (const auto& item : model.Items) {
        if (!IsOnShelf(item)) continue;
        const int row = index / 3, column = index % 3;
        ++index;
        const Rect corner{Columns[column] + ProductSize.X * (1 - zoom) / 2, top + rowHeight * row};
        const Canvas slot = scrolled.Placed(scrolled.Map(corner).Position(), scrolled.Scale() * zoom);
        const Rect area{0, 0, ProductSize.X, TagOffset.Y + TagSize.Y};
        // Products outside the screen are skipped: their pictures are loaded when the player scrolls there.
        if (slot.Map(area).Intersection(view).Height <= 0) continue;
        DrawProduct(slot, model, item);
        if (slot.Button("shop.shelf." + item.Terms.ItemId, area)) OpenItem(item.Terms.ItemId);
    }
}

ShopAction ShopView::DrawItem(const Canvas& page, const ShopViewModel& model, const ShopViewItem& item) {
    const PopupScope popup(page, ItemFrame, opening);
    const Canvas inside = popup.At(Panel.Position());
    const auto& terms = item.Terms;
    inside.Art("Shared/ShopUI/shop-pop", {0, 0, Panel.Width, Panel.Height});
    inside.Art(model.ProductResourceRoot + terms.ItemId, PopupProduct);
    inside.Label("shop.popup.description", Description, InLines(Resolve(item.DescriptionKey)), DescriptionText);

    ShopAction action;
    if (item.State == TruckShopItemState::LockedByLevel) {
        inside.Label("shop.popup.action", Action,
            ResolveFormatted("shop.purchase.unlocks-at-level", {std::to_string(terms.AvailableAtLevel)}), NoteText);
    } else if (item.State == TruckShopItemState::Available) {
        const auto balance = IsGem(item) ? model.GemBalance : model.CoinBalance;
        CurrencyPurchasePresentation::DrawButton(
            inside, terms.Currency, Action, CurrencyPurchasePresentation::Alpha(balance, terms.Price));
        inside.Label("shop.purchase.price", Action, std::to_string(terms.Price), PriceText);
        // The button makes no tap sound, since a purchase and a refusal have their own.
        if (inside.Silent().CostlyButton("shop.purchase", Action)) action = {ShopAction::Purchase, terms.ItemId};
    }
    if (popup.CloseButton("shop.close", {1850, -40})) CloseItem();
    // On very wide screens, the exchange button overlaps the close button, which comes first and so gets the press.
    if (ExchangeButton(page, model)) action.Kind = ShopAction::Exchange;
    return action;
}

}  // namespace Pelmora::Presentation
