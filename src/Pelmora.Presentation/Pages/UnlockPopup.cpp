/*
 * Runs a purchase popup for one subject at a time. Open stores the subject; the caller then draws
 * the popup, starts the purchase when Draw returns true, and reports the result through
 * ShowPurchased or ShowRefused. Update closes the popup once the confirmation is over.
 */
#include "Pelmora.Presentation/Pages/UnlockPopup.h"

#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

constexpr Rect Panel{1082, 696, UnlockPopup::Width, 1167};
// These areas count from the panel's upper left corner, not from that of the page.
constexpr Rect Title{240, 370, 1195, 120}, Feedback{250, 978, 1175, 90};
constexpr Rect PurchaseButton{498, 793, 680, 170}, Price{655, 794, 420, 170};

constexpr Color TextColor = Color::Bytes(121, 50, 41);
constexpr LabelStyle TitleText{.Size = 86, .Color = TextColor}, PriceText{.Color = TextColor};
constexpr LabelStyle FeedbackText{.WordWrap = true, .Color = TextColor};
constexpr LabelStyle PurchasedText{.Size = 75, .Color = PlayerColors::Note};

}  // namespace

void UnlockPopup::Open(std::string subjectId) {
    // Removes the previous subject's feedback and confirmation. It also resets the animation, so
    // it must come before SetIdentity.
    Close();
    subject = std::move(subjectId);
    opening.SetIdentity(subject);
}

void UnlockPopup::Close() {
    subject.clear();
    feedback.clear();
    confirmation.Clear();
    opening.Reset();
}

void UnlockPopup::ShowPurchased() {
    // A result that arrives after the popup was closed is ignored.
    if (!IsOpen()) return;
    feedback.clear();
    confirmation.Start(subject);
}

void UnlockPopup::ShowRefused(std::string message) {
    // A refusal cannot replace a confirmation that is already showing.
    if (IsOpen() && !confirmation.IsShowing()) feedback = std::move(message);
}

void UnlockPopup::Update() {
    // Without regular calls, the popup would stay open after a purchase.
    if (confirmation.Tick()) Close();
}

bool UnlockPopup::Draw(
    const Canvas& page, const UnlockOffer& offer, const std::function<void(const Canvas& inside)>& drawBody) {
    const PopupScope popup(page, {.Id = id, .Panel = Panel, .Group = Panel, .Dimmer = offer.Dimmer}, opening);
    const Canvas inside = popup.At(Panel.Position());
    inside.Art("Truck0/UI/popup-small", {0, 0, Panel.Width, Panel.Height});
    inside.Label(id + ".title", Title, offer.Title, TitleText);
    // The body is drawn over the panel but below the price button, and uses the panel's
    // coordinates.
    drawBody(inside);

    bool isPricePressed = false;
    // While the confirmation shows, there is no price button, so the result stays false and a
    // second purchase cannot start.
    if (confirmation.IsShowing()) {
        inside.Label(
            id + ".purchased", PurchaseButton, LocalizedTextRendering::Resolve("purchase.purchased"), PurchasedText);
    } else {
        CurrencyPurchasePresentation::DrawButton(inside, offer.Currency, PurchaseButton, offer.ButtonOpacity);
        inside.Label(id + ".price", Price, offer.ButtonText, PriceText);
        isPricePressed = (offer.HasTapSound ? inside : inside.Silent())
                             .CostlyButton(id + ".purchase", PurchaseButton, offer.CanPurchase);
        if (!feedback.empty()) inside.Label(id + ".feedback", Feedback, feedback, FeedbackText);
    }
    // Comes last because Close clears the feedback drawn above. The return value does not tell the
    // caller about closing.
    if (popup.CloseButton(id + ".close", {1526, 104}, offer.CanClose)) Close();
    return isPricePressed;
}

}  // namespace Pelmora::Presentation
