/*
 * Draws the travel page and turns the player's presses into at most one action per call.
 * TravelPageView::Draw() goes from the cards and the back button to the wallet, and then to either
 * the unlock popup or the error message; a later press replaces an earlier one. The unlock button
 * of a card only opens the popup, and the popup's own button then leads to an Unlock or Retry
 * action. The page changes nothing in the snapshot: between calls it keeps just the scroll
 * position and the popup.
 */
#include "Pelmora.Presentation/Travel/TravelPageView.h"

#include <algorithm>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;
using Platform::TextAnchor;
using TravelPageArtwork::Common;

constexpr Rect Card{0, 0, 1165, 1395};
// The step leaves a gap of 1250 - 1165 = 85 between two cards.
constexpr float FirstCard = 81, CardStep = 1250, CardTop = 640;
constexpr float LockedOpacity = 0.3f;

// The areas from here to `Here` are measured from the corner of a card, because DrawCards() gives
// DrawCard() a canvas that begins there.
constexpr Rect Title{91, 59, 835, 160}, Calendar{952, 74, 120, 120};
constexpr Rect Preview{93, 247, 967, 732}, PreviewBorder{89, 235, 985, 759};
constexpr Rect Days{91, 1060, 490, 120}, DaysHere{91, 1170, 490, 100};
constexpr Rect Visit{617, 1093, 478, 163}, VisitText{800, 1091, 270, 163};
constexpr Rect Unlock{589, 1094, 479, 162}, UnlockText{732, 1091, 320, 163};
constexpr Rect Car{645, 1132, 107, 83}, Here{785, 1115, 300, 120};
constexpr Rect Checkbox{0, 576, 138, 138}, Requirement{187, 534, 970, 215};  // DrawUnlock() centres them
constexpr Vec2 RetrySize{602, 140};
constexpr float FeedbackHeight = 256;  // free height below the cards, for an error message
constexpr float FeedbackMargin = 36;   // free height below the error message

constexpr Color TextColor = Color::Bytes(125, 56, 44);
constexpr LabelStyle TitleStyle{
    .Size = 90, .Alignment = TextAnchor::MiddleLeft, .Font = LabelFont::SemiBold, .Color = TextColor};
constexpr LabelStyle DaysStyle{.Size = 100, .Alignment = TextAnchor::MiddleLeft, .Color = TextColor};
constexpr LabelStyle DaysHereStyle{
    .Size = 76, .Alignment = TextAnchor::MiddleLeft, .Color = Color::Bytes(217, 137, 123)};
constexpr LabelStyle ActionStyle{.Size = 78, .Alignment = TextAnchor::MiddleLeft, .Color = TextColor};
constexpr LabelStyle UnlockStyle{.Size = 70.2f, .Alignment = TextAnchor::MiddleLeft, .Color = TextColor};
constexpr LabelStyle Body{.Alignment = TextAnchor::MiddleLeft, .WordWrap = true, .Color = TextColor};
constexpr LabelStyle RetryStyle{.Color = TextColor};

std::string Name(const TravelLocationCard& card) {
    return Resolve(card.Location.DisplayNameKey, card.Location.FallbackDisplayName);
}

// `index` may also be the number of cards, which gives the end of the row. With three cards that
// is 81 + 3 * 1250 = 3831, which is 85 to the right of the last card.
Vec2 CardCorner(std::size_t index) {
    return {FirstCard + CardStep * static_cast<float>(index), CardTop};
}

// Tells tests what the page passes to PlayerWalletView.
void RecordWallet(const Canvas& page, const TravelPageSnapshot& travel) {
    const auto record = [&](std::string_view kind, std::string_view id, const Rect& area, std::string_view text) {
        GameplayDrawObservation::Emit(page.Observer(), kind, id, area, text);
    };
    // Mapped to the screen, so that these areas are in the same units as the viewport and the safe
    // area.
    const auto area = [&](auto currency) { return page.Map(PlayerWalletView::Area(page, currency)); };
    record("module-call", "travel.wallet", page.Viewport(), "PlayerWalletView");
    record("module-argument", "travel.wallet.safeArea", page.SafeArea(), "");
    record("module-argument", "travel.wallet.coins", area(TruckWalletCurrency::Coin), std::to_string(travel.Coins));
    record("module-argument", "travel.wallet.gems", area(TruckWalletCurrency::Gem), std::to_string(travel.Gems));
}

TravelPageAction DrawCard(const Canvas& card, const TravelLocationCard& location) {
    const std::string id = "travel." + location.Location.StableId;
    const auto index = location.Location.LocationIndex;
    if (location.Unlocked) card.Art(Common("box-fill"), Card);
    card.Art(Common("box-line"), Card);
    {
        // The block ends the tint right after the preview, so the border, the title and the
        // buttons of a locked card keep their full opacity.
        const Gui::TintScope tint(PlayerColors::Opacity(location.Unlocked ? 1 : LockedOpacity));
        card.Art(TravelPageArtwork::LocationPreview(index), Preview);
    }
    card.Art(Common("smallbox-line"), PreviewBorder);
    card.Label(id + ".title", Title, Name(location), TitleStyle);
    card.Art(Common("btn-calendar"), Calendar);

    TravelPageAction action;
    // Comes before the branch for locked cards, so that the player can also look at the calendar
    // of a location that is still locked.
    if (card.Button(id + ".calendar", Calendar) || card.Button(id + ".preview", Preview))
        action = {TravelPageAction::OpenCalendar, index};
    if (!location.Unlocked) {
        card.Art(Common("btn-locked"), Unlock);
        card.Label(id + ".action.text", UnlockText, Resolve("travel.unlock"), UnlockStyle);
        if (card.Button(id + ".unlock", Unlock)) action = {TravelPageAction::Unlock, index};
        return action;
    }
    card.Label(id + ".days", Days, std::to_string(location.VisitDays), DaysStyle);
    card.Label(id + ".days.text", DaysHere,
        Resolve(location.VisitDays == 1 ? "travel.daysHere.one" : "travel.daysHere"), DaysHereStyle);
    // The current location shows the car in place of the button, so this page never asks for a
    // visit to the place where the truck already is.
    if (location.Current) {
        card.Art(Common("icon-car"), Car);
        card.Label(id + ".here", Here, Resolve("travel.here"), ActionStyle);
    } else {
        card.Art(Common("btn-visit"), Visit);
        card.Label(id + ".action.text", VisitText, Resolve("travel.visit"), ActionStyle);
        // CostlyButton() ignores the second press of a double click, so that the truck does not leave by accident.
        if (card.CostlyButton(id + ".visit", Visit)) action = {TravelPageAction::Visit, index};
    }
    return action;
}

// Draws the error message, if any. Returns true when the player presses "Try again".
bool DrawFeedback(const Canvas& page, const TravelPageSnapshot& travel) {
    if (travel.Feedback.empty()) return false;
    // The safe area is in screen units, but everything below is laid out in the units of the page.
    const Rect safe = page.Unmap(page.SafeArea());
    // Stays inside both the safe area and the page, with the margin of the first card. A safe area
    // that begins at 120 gives 201, and one that begins at -50 gives 81.
    const float left = std::max(safe.X, 0.f) + FirstCard, right = std::min(safe.XMax(), page.DesignSize.X) - FirstCard;
    // The button begins 140 + 36 = 176 above the end of the safe area, which is less than the 256
    // that DrawCards() keeps free.
    const Rect retry{right - RetrySize.X, safe.YMax() - RetrySize.Y - FeedbackMargin, RetrySize.X, RetrySize.Y};
    const float textEnd = travel.CanRetry ? retry.X - 60 : right;
    page.Label("travel.feedback", {left, retry.Y, textEnd - left, retry.Height}, travel.Feedback, Body);
    if (!travel.CanRetry) return false;
    page.Art("Truck0/UI/btn-grey", retry);
    page.Label("travel.retry", retry, Resolve("travel.retry"), RetryStyle);
    return page.Button("travel.retry", retry);
}

}  // namespace

TravelPageAction TravelPageView::Draw(const Canvas& page, const TravelPageSnapshot& travel) {
    popup.Update();
    // Looked up again in each call, because the popup remembers only a stable id and the snapshot
    // may have other cards than before.
    const auto openCard = std::ranges::find(
        travel.Cards, popup.Subject(), [](const auto& card) { return std::string_view(card.Location.StableId); });
    if (openCard == travel.Cards.end()) popup.Close();

    page.Fill("travel.background", PlayerColors::Page);
    TravelPageAction action;
    {
        // `CanRetry`: the wallet or the result of the last visit or purchase is unknown. The player can still visit
        // locations.
        const Gui::EnabledScope below((travel.CanAct || travel.CanRetry) && !popup.IsOpen());
        action = DrawCards(page, travel);
        if (BackButton(page, "travel.back")) action = {.Kind = TravelPageAction::Back};
    }
    PlayerWalletView::Draw(page, travel.Coins, travel.Gems);
    RecordWallet(page, travel);
    // The scope `below` has ended, so it does not disable this button while the popup is open; the
    // button depends on `CanAct` instead.
    if (PlayerWalletView::Button(page, TruckWalletCurrency::Coin, travel.CanAct))
        action = {.Kind = TravelPageAction::Exchange};
    // If DrawCards() has just opened the popup, `openCard` is not set yet. The next call of Draw() draws the popup.
    if (openCard != travel.Cards.end() && popup.IsOpen()) {
        // While the popup is drawn, the error message is not. A press in the popup takes
        // precedence over one on the page.
        const auto unlock = DrawUnlock(page, travel, *openCard);
        return unlock.Kind == TravelPageAction::None ? action : unlock;
    }
    return DrawFeedback(page, travel) ? TravelPageAction{.Kind = TravelPageAction::Retry} : action;
}

TravelPageAction TravelPageView::DrawCards(const Canvas& page, const TravelPageSnapshot& travel) {
    // The row ends where a further card would begin. So its margins on the left and right are about equal.
    const float width = CardCorner(travel.Cards.size()).X;
    // The cap at the design width keeps the fitted area from growing with each further card. Cards
    // beyond it are reached by scrolling.
    const Canvas cards = page.Fitting(
        {0, CardTop, std::min(width, Canvas::DesignSize.X), Card.Height}, AreaBelowBackButton(page, FeedbackHeight));
    const Rect& screen = page.Viewport();
    // The edges of the unscrolled row, measured from the left edge of the screen.
    const float left = cards.Map({}).X - screen.X, right = cards.Map({width, 0, 0, 0}).X - screen.X;
    row.Update(screen, right);
    // The row is centred if all cards fit on the screen, and scrolls otherwise.
    const bool isCentred = right < screen.Width;
    // Makes the space on both sides equal: on a screen 2000 wide, a row from 100 to 1500 moves by
    // 200 and then has 300 on each side.
    const Canvas scrolled = cards.Moved({isCentred ? (screen.Width - left - right) / 2 : -row.Offset(), 0});
    TravelPageAction action;
    for (std::size_t index = 0; index < travel.Cards.size(); ++index) {
        const auto& card = travel.Cards[index];
        const auto pressed = DrawCard(scrolled.At(CardCorner(index)), card);
        if (pressed.Kind == TravelPageAction::Unlock) {
            // An unlock press ends here and is not returned as an action. The check is needed
            // because the cards also accept presses when only `CanRetry` is true.
            if (travel.CanAct) popup.Open(card.Location.StableId);
        } else if (pressed.Kind != TravelPageAction::None) {
            action = pressed;
        }
    }
    return action;
}

TravelPageAction TravelPageView::DrawUnlock(
    const Canvas& page, const TravelPageSnapshot& travel, const TravelLocationCard& card) {
    const auto price = card.Location.UnlockPriceCoins;
    const auto stars = card.Location.RequiredOwnedTruckStars;
    // `CanPurchase` leaves out `HasEligibleTruck` on purpose: without such a truck the button only
    // looks dim, and must still take the press that leads to ShowRefused() below.
    UnlockOffer offer{
        .Title = ResolveFormatted("travel.unlock.title", {Name(card)}),
        .ButtonText = std::to_string(price),
        .ButtonOpacity = card.HasEligibleTruck ? CurrencyPurchasePresentation::Alpha(travel.Coins, price)
                                               : CurrencyPurchasePresentation::InsufficientFundsOpacity,
        .CanPurchase = travel.CanAct && !card.Unlocked,
        .CanClose = travel.CanAct,
    };
    // While the wallet or the result of the last purchase is unknown, the price button says "Try again".
    if (travel.CanRetry) {
        offer.ButtonText = Resolve("travel.retry");
        offer.ButtonOpacity = 1;
        offer.CanPurchase = true;
    }
    const bool pressed = popup.Draw(page, offer, [&](const Canvas& inside) {
        const std::string text = Resolve("travel.unlock.requirements") + "\n" +
            ResolveFormatted(stars == 1 ? "travel.unlock.requirement.one" : "travel.unlock.requirement.many",
                {std::to_string(stars)});
        // The width of the checkbox and the text together, so that both are centred as one group.
        // Text 413 wide gives 187 + 413 = 600; longer text counts as 970 at most, the width at
        // which it wraps.
        const float width = Requirement.X + std::min(inside.TextWidth(text, Body), Requirement.Width);
        const Canvas row = inside.At({(UnlockPopup::Width - width) / 2, 0});
        row.Art(Common("checkbox"), Checkbox);
        if (card.HasEligibleTruck) row.Art(Common("checkbox-checked"), Checkbox);
        row.Label("travel.unlock.requirement", Requirement, text, Body);
    });
    if (!pressed) return {};
    // A retry skips this check, because it concerns an earlier operation and not a new purchase.
    if (!travel.CanRetry && !card.HasEligibleTruck) {
        popup.ShowRefused(Resolve("travel.requirementNotMet"));
        return {};
    }
    return {travel.CanRetry ? TravelPageAction::Retry : TravelPageAction::Unlock, card.Location.LocationIndex};
}

}  // namespace Pelmora::Presentation
