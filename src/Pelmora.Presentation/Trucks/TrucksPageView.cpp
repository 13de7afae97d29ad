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
using Core::Domain::TruckUnlockCurrency;

constexpr Vec2 CardSize{1134, 1396};
constexpr float FirstCard = 122, CardStep = 1240, CardTop = 639;
constexpr float PreviewOpacity = 0.4f;
constexpr Rect Lock{399, 923, 343, 342}, ComingSoonArea{40, 1034, CardSize.X - 80, 100};

constexpr LabelStyle CardTitle{.Size = 104, .Font = LabelFont::SemiBold, .Color = Color::Bytes(125, 56, 44)};
constexpr LabelStyle ComingSoon{.Size = 86, .Font = LabelFont::SemiBold, .Color = Color::Bytes(188, 160, 153)};

constexpr Rect Panel{1082, 696, 1675, 1167};
constexpr Rect PurchaseButton{1580 - Panel.X, 1569 - Panel.Y, 680, 170};
constexpr Color PopupText = Color::Bytes(121, 50, 41);
constexpr LabelStyle Title{.Size = 86, .Color = PopupText}, Price{.Color = PopupText};
constexpr LabelStyle Body{.WordWrap = true, .Color = PopupText};
constexpr LabelStyle Purchased{.Size = 75, .Color = Color::Bytes(196, 122, 125)};

// The second and third card touch their neighbours' frames by one unit.
Vec2 CardCorner(const Canvas& page, int index) {
    const float left = std::max(0.f, page.Unmap(page.Viewport()).X);
    return {left + FirstCard + CardStep * index - std::max(0, index - 1), CardTop};
}

std::string Name(const TruckRegistration& truck) {
    return Resolve("trucks." + truck.TruckId + ".name", truck.DisplayName);
}

void DrawCard(const Canvas& card, const TruckCardSnapshot& truck) {
    const Rect whole{0, 0, CardSize.X, CardSize.Y};
    if (truck.Owned) {
        const Gui::TintScope tint(PlayerColors::Opacity(truck.Current ? 1 : PreviewOpacity));
        card.Art("Shared/Trucks/linebox-bg", whole);
    }
    {
        const Gui::TintScope tint(PlayerColors::Opacity(truck.Owned ? 1 : PreviewOpacity));
        card.Art(truck.PicturePath, {89, 66, 898, 794});
    }
    card.Art("Shared/Trucks/linebox", whole);
    if (!truck.Owned) {
        if (truck.Interactive) card.Art("Shared/Trucks/btn-lock", Lock);
        else
            card.Label(
                "trucks.coming-soon." + truck.Truck.TruckId, ComingSoonArea, Resolve("home.coming-soon"), ComingSoon);
        return;
    }
    card.Label("trucks.title." + truck.Truck.TruckId, {60, 928, CardSize.X - 120, 120}, Name(truck.Truck), CardTitle);
    for (int star = 0; star < 5; ++star)
        card.Art(
            star < truck.Stars ? "Shared/UI/star-yellow" : "Shared/UI/star-grey", {225.f + 132 * star, 1093, 119, 118});
}

}  // namespace

TrucksPageAction TrucksPageView::Draw(const Canvas& page, const TrucksPageSnapshot& trucks) {
    if (confirmation.Tick()) ClosePopup();
    const auto open = std::ranges::find_if(
        trucks.Cards, [&](const auto& card) { return card.Interactive && card.Truck.TruckId == popupTruckId; });
    if (open == trucks.Cards.end()) ClosePopup();

    page.Fill("trucks.background", PlayerColors::Page);
    TrucksPageAction action;
    {
        const Gui::EnabledScope below(!PopupOpen());
        action = DrawCards(page, trucks);
    }
    PlayerWalletView::Draw(page, trucks.Coins, trucks.Gems, trucks.HasExchange);
    if (trucks.HasExchange && PlayerWalletView::Button(page, PurchaseCurrency::Coin))
        action = {TrucksPageAction::Exchange, {}};
    if (BackButton(page, "trucks.back", {26, 15}, !PopupOpen())) action = {TrucksPageAction::Back, {}};
    // A popup that this very press opened waits for the next pass.
    if (open != trucks.Cards.end() && PopupOpen()) return DrawUnlock(page, trucks, open->Truck);
    return action;
}

TrucksPageAction TrucksPageView::DrawCards(const Canvas& page, const TrucksPageSnapshot& trucks) {
    const int last = static_cast<int>(trucks.Cards.size());
    const float content = page.Map({CardCorner(page, last).X + CardSize.X, 0, 0, 0}).X - page.Viewport().X;
    row.Update(page.Viewport(), content);
    const Canvas scrolled = page.Moved({-row.Offset(), 0});

    TrucksPageAction action;
    for (int index = 0; index < last; ++index) {
        const auto& truck = trucks.Cards[index];
        const auto& id = truck.Truck.TruckId;
        const Canvas card = scrolled.At(CardCorner(page, index));
        DrawCard(card, truck);
        if (!truck.Interactive) continue;
        if (truck.Owned) {
            if (!truck.Current && card.Button("trucks.select." + id, {0, 0, CardSize.X, CardSize.Y}))
                action = {TrucksPageAction::Select, id};
        } else if (card.Button("trucks.unlock." + id, Lock)) {
            OpenUnlock(id);
        }
    }
    const Canvas card = scrolled.At(CardCorner(page, last));
    card.Art("Shared/Trucks/icon-comingsoon", {118, 66, 898, 794});
    card.Art("Shared/Trucks/linebox", {0, 1, CardSize.X, CardSize.Y});
    card.Label("trucks.coming-soon", ComingSoonArea, Resolve("trucks.coming-soon"), ComingSoon);
    return action;
}

TrucksPageAction TrucksPageView::DrawUnlock(
    const Canvas& page, const TrucksPageSnapshot& trucks, const TruckRegistration& truck) {
    const PopupScope popup(page, {"trucks.unlock", Panel, Panel, {0.25f, 0.12f, 0.10f, 0.45f}}, opening);
    const Canvas inside = popup.At(Panel.Position());
    inside.Art("Truck0/UI/popup-small", {0, 0, Panel.Width, Panel.Height});
    inside.Label(
        "trucks.unlock.title", {210, 410, 1195, 120}, ResolveFormatted("trucks.unlock.title", {Name(truck)}), Title);
    inside.Label("trucks.unlock.body", {112, 575, 1450, 225},
        Resolve("trucks." + truck.TruckId + ".description", truck.UnlockDescription), Body);

    TrucksPageAction action;
    if (confirmation.IsShowing()) {
        inside.Label("trucks.unlock.purchased", PurchaseButton, Resolve("purchase.purchased"), Purchased);
    } else {
        const bool gems = truck.UnlockCurrency() == TruckUnlockCurrency::Gem;
        const auto price = truck.UnlockPrice.Amount;
        {
            const Gui::TintScope tint(
                PlayerColors::Opacity(CurrencyPurchasePresentation::Alpha(gems ? trucks.Gems : trucks.Coins, price)));
            inside.Art(gems ? "Shared/UI/purchase-g" : "Shared/UI/purchase-c", PurchaseButton);
            inside.Label("trucks.unlock.price",
                {PurchaseButton.X + 157, PurchaseButton.Y + 1, 420, PurchaseButton.Height}, std::to_string(price),
                Price);
        }
        if (inside.Button("trucks.unlock.purchase", PurchaseButton, trucks.CanPurchase))
            action = {TrucksPageAction::Unlock, truck.TruckId};
        inside.Label("trucks.unlock.feedback", {250, 1050, 1175, 90}, feedback, Body);
    }
    if (popup.CloseButton("trucks.unlock.close", {1526, 104}, trucks.CanClosePopup)) ClosePopup();
    return action;
}

void TrucksPageView::OpenUnlock(std::string truckId) {
    ClosePopup();
    popupTruckId = std::move(truckId);
    opening.SetIdentity(popupTruckId);
}

void TrucksPageView::ClosePopup() {
    popupTruckId.clear();
    feedback.clear();
    confirmation.Clear();
    opening.Reset();
}

void TrucksPageView::ShowPurchased() {
    if (!PopupOpen()) return;
    feedback.clear();
    confirmation.Start("truck-unlock/" + popupTruckId);
}

void TrucksPageView::ShowRefused(std::string message) {
    if (PopupOpen() && !confirmation.IsShowing()) feedback = std::move(message);
}

}  // namespace Pelmora::Presentation
