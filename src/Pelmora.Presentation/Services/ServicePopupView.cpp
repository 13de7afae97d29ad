/*
 * Draws the popups for thanks, ads, and signing in, and reports the player's answer to the caller.
 * The methods share one opening animation: each names its popup with SetIdentity(), opens a
 * PopupScope, then draws pictures and text before it asks its buttons for a press. Pictures and
 * press areas are separate calls, so both must get the same rectangle. Apart from the animation,
 * only DrawSignIn() keeps state between calls: the chosen account and the time of the choice.
 */
#include "Pelmora.Presentation/Services/ServicePopupView.h"

#include <string>

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

// Group encloses the illustration and the panel: it begins at 610, just above the illustration,
// and ends at 1924 like the panel. Change it together with them.
constexpr Rect Panel{962, 1048, 1916, 876}, Group{962, 610, 1916, 1314};
constexpr PopupFrame Frame{.Id = "services", .Panel = Panel, .Group = Group};
constexpr PopupFrame SignInFrame{
    .Id = "commerce", .Panel = Panel, .Group = Group, .Blocker = "commerce.blockBackground"};
constexpr Color Pale = Color::Bytes(147, 101, 93);

constexpr Rect Illustration{1299, 612, 1242, 438}, NoticeText{1100, 1216, 1640, 330};
constexpr Rect NoticeButton{1545, 1590, 749, 158}, NoticeButtonText{1585, 1590, 669, 146};
constexpr Vec2 Close{1764, -162};
constexpr Vec2 SignInLower{0, 60};  // the button "Sign in" lies 60 units below NoticeButton
constexpr LabelStyle NoticeStyle{.Size = 86, .WordWrap = true}, ButtonStyle{.Size = 70, .Font = LabelFont::SemiBold};
constexpr LabelStyle SignInStyle{.Size = 86, .Font = LabelFont::SemiBold};
constexpr Vec2 PrivacyTextHigher{0, -42};  // leaves room for the note below the two answers

// The order matters: entry 0 belongs to player 1. The paths lack their ending, because
// DrawSignIn() adds "-2" or "-3".
constexpr std::string_view Guests[ServicePopupView::Players] = {
    "GlobalPages/Travel/location0/c4", "GlobalPages/Travel/location1/c3", "GlobalPages/Travel/location0/c0"};
constexpr float NextPlayer = 570;
constexpr std::int64_t CheerMilliseconds = 500;
constexpr LabelStyle Title{.Size = 90}, Note{.Size = 56, .WordWrap = true, .Color = Pale};

// Draws a popup's pictures and text. The text is moved by `away` from the usual position.
void DrawText(const PopupScope& popup, std::string_view picture, const std::string& body, const std::string& name = "",
    Vec2 away = {}) {
    // The picture reaches down to 1050 and the panel begins at 1048, so the panel is drawn second
    // and covers the seam.
    popup.Art(picture, Illustration);
    popup.Art("GlobalPages/Commerce/popup-medium", Panel);
    popup.Label(body, NoticeText.Moved(away), ResolveFormatted(body, {name}), NoticeStyle);
}

// Draws a button's picture and text, moved by `away` from the usual position.
void DrawButton(
    const PopupScope& popup, const std::string& text, Vec2 away = {}, const LabelStyle& style = ButtonStyle) {
    // This only paints. The caller must also ask the popup for a press, with NoticeButton moved by
    // the same `away`.
    popup.Art("GlobalPages/Commerce/btn-medium-popup", NoticeButton.Moved(away));
    popup.Label(text + ".text", NoticeButtonText.Moved(away), Resolve(text), style);
}

}  // namespace

bool ServicePopupView::DrawThanks(const Canvas& page) {
    opening.SetIdentity("services.thanks");
    const PopupScope popup(page, Frame, opening);
    DrawText(popup, "Services/thanks", "services.thanks.body");
    DrawButton(popup, "services.thanks.close");
    return popup.BackButton("services.thanks.close", NoticeButton);
}

// There are three kinds of result: none while the player has not pressed anything, an AdsAnswer
// without a value after closing, and one with a value after a choice. The close button depends on
// whether `before` holds an answer, not on which one, so an earlier "no" can be kept as well.
std::optional<ServicePopupView::AdsAnswer> ServicePopupView::DrawPrivacy(
    const Canvas& page, std::optional<bool> before) {
    opening.SetIdentity("services.privacy");
    const PopupScope popup(page, Frame, opening);
    DrawText(popup, "Services/privacy", "services.privacy.body", "", PrivacyTextHigher);
    // A player who closes the popup keeps the earlier answer.
    if (before && popup.CloseButton("services.privacy.close", Close)) return AdsAnswer{};
    std::optional<AdsAnswer> answer;
    for (const bool wantsAds : {true, false}) {
        const std::string id = wantsAds ? "services.privacy.withAds" : "services.privacy.withoutAds";
        // The two buttons lie side by side: the left one spans x from 1140 to 1889, the right one
        // from 1950 to 2699. Both end at 1663, just above the note at 1680.
        const Vec2 away{wantsAds ? -405.f : 405.f, -85};
        const Rect button = NoticeButton.Moved(away);
        DrawButton(popup, id, away);
        // An empty `before` equals neither true nor false, so no button gets the mark until there
        // is an earlier answer. The mark juts out of the button's top right corner, by 8 units to
        // the right and 18 upwards.
        if (before == wantsAds) popup.Art("Services/choice-made", {button.XMax() - 76, button.Y - 18, 84, 84});
        // CostlyButton() ignores the second press of a double click, so that the player does not choose by accident.
        if (popup.CostlyButton(id, button)) answer = {wantsAds};
    }
    popup.Label("services.privacy.note", {1120, 1680, 1600, 164}, Resolve("services.privacy.note"), Note);
    return answer;
}

std::optional<bool> ServicePopupView::DrawOffer(const Canvas& page, bool canSignIn, const std::string& owner) {
    opening.SetIdentity("commerce.signIn");
    const PopupScope popup(page, SignInFrame, opening);
    DrawText(popup, "GlobalPages/Commerce/signin-illustration",
        owner.empty() ? "commerce.signIn.body" : "cloud.other-account", owner);
    DrawButton(popup, "commerce.signIn.confirm", SignInLower, SignInStyle);
    if (popup.CloseButton("commerce.close", Close)) return false;
    // `canSignIn` affects this button alone; the player can close the offer in either case.
    if (popup.Button("commerce.signIn.confirm", NoticeButton.Moved(SignInLower), canSignIn)) return true;
    return std::nullopt;
}

bool ServicePopupView::DrawSigningIn(const Canvas& page, bool canLeave) {
    // Uses the same identity as DrawOffer(), so that `opening` sees one popup whose content
    // changes when the player accepts the offer.
    opening.SetIdentity("commerce.signIn");
    const PopupScope popup(page, SignInFrame, opening);
    popup.Art("GlobalPages/Commerce/signin-illustration", Illustration);
    popup.Art("GlobalPages/Commerce/popup-medium", Panel);
    popup.Label("commerce.signIn.signingIn", NoticeButton, Resolve("commerce.signIn.signingIn"), NoticeStyle);
    // Without `canLeave`, the call on the right is skipped, so the close button is not even drawn.
    return canLeave && popup.CloseButton("commerce.close", Close);
}

std::optional<ServicePopupView::SignInAnswer> ServicePopupView::DrawSignIn(const Canvas& page) {
    opening.SetIdentity("services.signIn");
    const PopupScope popup(page, Frame, opening);
    // Moves a rectangle meant for the first player to another one: player index 2 lies 1140 units
    // further right.
    const auto place = [](Rect first, int player) { return first.Moved({NextPlayer * static_cast<float>(player), 0}); };
    // A guest's picture 2 shows the guest waiting, picture 3 cheering.
    for (int player = 0; player < Players; ++player)
        popup.Art(
            std::string(Guests[player]) + (chosen == player + 1 ? "-3" : "-2"), place({1117, 618, 465, 441}, player));
    popup.Art("GlobalPages/Commerce/popup-medium", Panel);
    // Stays fixed during this call. After a choice, the next call disables the three accounts and
    // changes the note, which prevents a second choice during the animation. The close button
    // keeps working.
    const bool canChoose = chosen == 0;
    if (popup.CloseButton("services.signIn.close", Close)) return SignInAnswer{};

    popup.Label("services.signIn.title", {1100, 1430, 1640, 120}, Resolve("services.signIn.title"), Title);
    // The names lie far above "Sign in", the button that opened this popup. A quick press near that button would count
    // as the second press of a double click.
    for (int player = 0; player < Players; ++player) {
        const auto name = ResolveFormatted("services.signIn.player", {std::to_string(player + 1)});
        const auto id = "services.signIn.player." + std::to_string(player + 1);
        popup.Art("Services/btn-player", place({1082, 1202, 536, 150}, player));
        popup.Label(id + ".text", place({1122, 1202, 456, 138}, player), name, ButtonStyle);
        // The press area runs from the top of the guest's picture to the bottom of the name, 618
        // to 1352, so a press on either one chooses the account.
        if (popup.CostlyButton(id, place({1082, 618, 536, 734}, player), canChoose)) {
            chosen = player + 1;
            chosenAt = clock.Now().Milliseconds;
        }
    }
    popup.Label("services.signIn.note", {1120, 1600, 1600, 190},
        Resolve(canChoose ? "services.signIn.note" : "commerce.signIn.signingIn"), Note);
    // The call that records the choice returns none too, because no time has passed yet. A choice
    // made at 10000 ms is reported from 10500 ms on.
    if (chosen == 0 || clock.Now().Milliseconds - chosenAt < CheerMilliseconds) return std::nullopt;
    return SignInAnswer{chosen};
}

}  // namespace Pelmora::Presentation
