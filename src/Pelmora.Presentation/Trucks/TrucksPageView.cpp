/*
 * Draws the truck page anew from a snapshot on each call and returns what the player chose as a
 * TrucksPageAction. Draw() runs the steps in order: background, the scrolling row of cards,
 * wallet, back button, and last the popup on top of them. Selecting or unlocking a truck changes
 * no data here; the caller gets the truck's id and must act on it. Between calls the view keeps
 * just the scroll position and the popup, whose subject is the id of the truck on offer.
 */
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

#include <algorithm>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Pages/PlayerWalletView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

using Core::Domain::TruckRegistration;

constexpr Vec2 CardSize{1134, 1396};
constexpr float FirstCard = 122, CardStep = 1240, CardTop = 639;
// Dims two different things: the background of an owned truck that is not the current one, and the
// picture of a truck not yet owned.
constexpr float PreviewOpacity = 0.4f;
// These areas are in units of one card, from its upper left corner. ComingSoonArea leaves 40 units
// on both sides: 40 + 1054 + 40 = 1134.
constexpr Rect Picture{118, 66, 898, 794}, Lock{399, 923, 343, 342}, ComingSoonArea{40, 1034, CardSize.X - 80, 100};

constexpr LabelStyle CardTitle{.Size = 104, .Font = LabelFont::SemiBold, .Color = Color::Bytes(125, 56, 44)};
constexpr LabelStyle ComingSoon{.Size = 86, .Font = LabelFont::SemiBold, .Color = Color::Bytes(188, 160, 153)};

constexpr Color Dimmer{0.25f, 0.12f, 0.1f, 0.45f};
constexpr LabelStyle Description{.WordWrap = true, .Color = Color::Bytes(121, 50, 41)};

// The upper left corner of a card. In the page's layout, the first two cards are 1240 units apart, and all others 1239
// units.
Vec2 CardCorner(int index) {
    // Gives x = 122, 1362, 2601 and 3840 for the first four cards: from the third card on, each
    // step loses one unit.
    return {FirstCard + CardStep * index - std::max(0, index - 1), CardTop};
}

std::string Name(const TruckRegistration& truck) {
    return Resolve("trucks." + truck.TruckId + ".name", truck.DisplayName);
}

void DrawCard(const Canvas& card, const TruckCardSnapshot& truck) {
    const Rect whole{0, 0, CardSize.X, CardSize.Y};
    if (truck.Owned) {
        // The tint must end with this block, or it would also dim the picture and the frame drawn
        // after it.
        const Gui::TintScope tint(PlayerColors::Opacity(truck.Current ? 1 : PreviewOpacity));
        card.Art("Shared/Trucks/linebox-bg", whole);
    }
    {
        const Gui::TintScope tint(PlayerColors::Opacity(truck.Owned ? 1 : PreviewOpacity));
        card.Art(truck.PicturePath, Picture);
    }
    card.Art("Shared/Trucks/linebox", whole);
    // A truck that is not owned shows a lock if it can be bought, otherwise the "coming soon"
    // text. Title and stars are left out, since they would overlap that space.
    if (!truck.Owned) {
        if (truck.Interactive) card.Art("Shared/Trucks/btn-lock", Lock);
        else
            card.Label(
                "trucks.coming-soon." + truck.Truck.TruckId, ComingSoonArea, Resolve("home.coming-soon"), ComingSoon);
        return;
    }
    card.Label("trucks.title." + truck.Truck.TruckId, {60, 928, CardSize.X - 120, 120}, Name(truck.Truck), CardTitle);
    // Draws five stars in any case. With Stars = 3, stars 0 to 2 are yellow and 3 and 4 are grey.
    for (int star = 0; star < 5; ++star)
        card.Art(
            star < truck.Stars ? "Shared/UI/star-yellow" : "Shared/UI/star-grey", {243.f + 132 * star, 1093, 119, 118});
}

}  // namespace

TrucksPageAction TrucksPageView::Draw(const Canvas& page, const TrucksPageSnapshot& trucks) {
    popup.Update();
    // Looks the truck up again on each call, because the snapshot may have changed while the popup
    // was open. If its card is gone or no longer interactive, the popup closes.
    const auto openCard = std::ranges::find_if(
        trucks.Cards, [&](const auto& card) { return card.Interactive && card.Truck.TruckId == popup.Subject(); });
    if (openCard == trucks.Cards.end()) popup.Close();

    page.Fill("trucks.background", PlayerColors::Page);
    TrucksPageAction action;
    {
        // Keeps taps on the popup from also reaching the cards beneath it. The scope ends before
        // the wallet, whose button therefore stays outside it.
        const Gui::EnabledScope below(!popup.IsOpen());
        action = DrawCards(page, trucks);
    }
    PlayerWalletView::Draw(page, trucks.Coins, trucks.Gems);
    // Each later press replaces an earlier action, so Back wins over Exchange, and Exchange over
    // Select.
    if (PlayerWalletView::Button(page, TruckWalletCurrency::Coin)) action = {TrucksPageAction::Exchange, {}};
    if (BackButton(page, "trucks.back", {26, 15}, !popup.IsOpen())) action = {TrucksPageAction::Back, {}};
    // If DrawCards() has just opened the popup, `openCard` is not set yet: the next call of Draw() shows the popup.
    if (openCard != trucks.Cards.end() && popup.IsOpen()) {
        const auto unlock = DrawUnlock(page, trucks, openCard->Truck);
        if (unlock.Kind != TrucksPageAction::None) return unlock;
    }
    return action;
}

TrucksPageAction TrucksPageView::DrawCards(const Canvas& page, const TrucksPageSnapshot& trucks) {
    const int last = static_cast<int>(trucks.Cards.size());  // index of the last card, "coming soon"
    // Shrinks the cards if the screen is too small for three of them.
    constexpr float BottomMargin = 60;
    const Canvas cards =
        page.Fitting({0, CardTop, Canvas::DesignSize.X, CardSize.Y}, AreaBelowBackButton(page, BottomMargin));
    // Measures up to the right edge of the last card, in the coordinates of the viewport. It uses
    // `cards` rather than `scrolled`, so that the width does not depend on how far the row has
    // moved.
    const float content = cards.Map({CardCorner(last).X + CardSize.X, 0, 0, 0}).X - page.Viewport().X;
    // Must come before Offset() is read, so that the cards are drawn at the position of this call.
    row.Update(page.Viewport(), content);
    const Canvas scrolled = cards.Moved({-row.Offset(), 0});

    TrucksPageAction action;
    constexpr Rect whole{0, 0, CardSize.X, CardSize.Y};
    for (int index = 0; index < last; ++index) {
        const auto& truck = trucks.Cards[index];
        const auto& id = truck.Truck.TruckId;
        const Canvas card = scrolled.At(CardCorner(index));
        DrawCard(card, truck);
        if (!truck.Interactive) continue;
        if (truck.Owned) {
            // The current truck gets no button, as there is nothing to select.
            if (!truck.Current && card.CostlyButton("trucks.select." + id, whole))
                action = {TrucksPageAction::Select, id};
        } else if (card.Button("trucks.unlock." + id, whole)) {
            // Opening the popup is not an action for the caller; Unlock follows when the price in
            // the popup is pressed.
            popup.Open(id);
        }
    }
    // The extra card stands one place behind the trucks. With no trucks at all, it takes the first
    // place.
    const Canvas card = scrolled.At(CardCorner(last));
    card.Art("Shared/Trucks/icon-comingsoon", Picture);
    card.Art("Shared/Trucks/linebox", {0, 1, CardSize.X, CardSize.Y});
    card.Label("trucks.coming-soon", ComingSoonArea, Resolve("trucks.coming-soon"), ComingSoon);
    return action;
}

TrucksPageAction TrucksPageView::DrawUnlock(
    const Canvas& page, const TrucksPageSnapshot& trucks, const TruckRegistration& truck) {
    const auto [currency, price] = truck.UnlockPrice();
    // The balance affects just the opacity of the price button. Whether the player can buy comes
    // from CanPurchase, and this method does not compare balance and price itself.
    const auto balance = currency == TruckWalletCurrency::Gem ? trucks.Gems : trucks.Coins;
    const UnlockOffer offer{
        .Title = ResolveFormatted("trucks.unlock.title", {Name(truck)}),
        .Currency = currency,
        .ButtonText = std::to_string(price),
        .ButtonOpacity = CurrencyPurchasePresentation::Alpha(balance, price),
        .CanPurchase = trucks.CanPurchase,
        .HasTapSound = false,  // the purchase has a sound of its own
        .CanClose = trucks.CanClose,
        .Dimmer = Dimmer,
    };
    const bool isPricePressed = popup.Draw(page, offer, [&](const Canvas& inside) {
        inside.Label("trucks.unlock.body", {112, 535, 1450, 225},
            Resolve("trucks." + truck.TruckId + ".description", truck.UnlockDescription), Description);
    });
    return isPricePressed ? TrucksPageAction{TrucksPageAction::Unlock, truck.TruckId} : TrucksPageAction{};
}

}  // namespace Pelmora::Presentation
