/*
 * Fills the page and draws a card with a message, the failure detail and a retry button. Draw only
 * reports the press; trying again is up to the caller.
 */
#include "Pelmora.Presentation/Home/HomeFailureView.h"

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;

constexpr Rect Panel{1082, 696, 1675, 1167}, Retry{1662, 1586, 516, 143};
constexpr Rect Message{1210, 1030, 1420, 350}, Detail{1210, 1400, 1420, 140};
constexpr LabelStyle MessageText{.Size = 72, .WordWrap = true}, ButtonText{.Size = 62};
constexpr LabelStyle DetailText{.Size = 44, .WordWrap = true, .Color = Color::Bytes(147, 101, 93)};

}  // namespace

bool HomeFailureView::Draw(const Canvas& page, std::string_view failure) {
    page.Fill("home.failure.background", PlayerColors::Page);
    // Everything on the card uses this canvas, so pictures, texts and the button's area stay
    // together.
    const Canvas card = page.Readable(Panel);
    card.Art("Truck0/UI/popup-small", Panel);
    card.Label("home.failure.message", Message, Resolve("home.save-error"), MessageText);
    card.Label("home.failure.detail", Detail, failure, DetailText);
    card.Art("Truck0/UI/btn-replay", Retry);
    // The text starts 158 units from the button's left edge and ends 40 before its right edge.
    card.Label("home.failure.retry.text", {Retry.X + 158, Retry.Y, Retry.Width - 198, Retry.Height - 12},
        Resolve("commerce.exchange.retry"), ButtonText);
    return card.Button("home.failure.retry", Retry);
}

}  // namespace Pelmora::Presentation
