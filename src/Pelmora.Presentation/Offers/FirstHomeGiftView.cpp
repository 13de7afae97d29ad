/*
 * Draws the gift popup for the current phase and returns what the player asked for; the caller has
 * to change the phase. A visible popup shows either the claim button with the amount or the
 * claimed picture, both in the same place. The opening animation is the only state kept between
 * calls.
 */
#include "Pelmora.Presentation/Offers/FirstHomeGiftView.h"

#include "Pelmora.Core.Domain/Offers/FirstHomeGift.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;

// Both end at Y 1924, but Group starts 436 units higher to include the illustration.
constexpr Rect Panel{963, 1048, 1916, 876}, Group{963, 612, 1916, 1312};
constexpr PopupFrame Frame{.Id = "firstgift", .Panel = Panel, .Group = Group, .Blocker = "firstgift.blockBackground"};
constexpr Rect Illustration{1300, 612, 1242, 438}, Body{1120, 1236, 1600, 310};
constexpr Rect Reward{1742, 1630, 356, 135}, Amount{1854, 1626, 230, 135};
constexpr LabelStyle BodyText{.Size = 80, .WordWrap = true}, AmountText{.Size = 90};

}  // namespace

FirstHomeGiftAction FirstHomeGiftView::Draw(
    const Canvas& page, FirstHomeGiftPhase phase, bool busy, FirstHomeGiftPresentationRule rule) {
    const bool isVisible = phase != FirstHomeGiftPhase::Hidden && rule != FirstHomeGiftPresentationRule::Unconfirmed;
    // Runs before the early return, so that the animation also learns when the popup disappears.
    opening.SetIdentity(isVisible ? "firstgift" : "");
    if (!isVisible) return FirstHomeGiftAction::None;

    const PopupScope popup(page, Frame, opening);
    // Drawn before the panel, which covers the illustration's last 2 units: it ends at 1050 and
    // the panel starts at 1048.
    popup.Art("GlobalPages/Offers/review-illustration", Illustration);
    popup.Art("GlobalPages/Commerce/popup-medium", Panel);
    popup.Label("firstgift.body", Body, Resolve("firstgift.body"), BodyText);
    auto action = FirstHomeGiftAction::None;
    if (phase == FirstHomeGiftPhase::Claimed) {
        // The claimed gift counts as a new popup, which ignores the second click of a double click.
        Gui::Cover("firstgift.claimed");
        popup.Art("Truck0/UI/reward-claimed", Reward);
        if (popup.Button("firstgift.claimed", Reward, !busy)) action = FirstHomeGiftAction::Close;
    } else {
        popup.Art("Truck0/UI/reward-coin", Reward);
        popup.Label(
            "firstgift.amount", Amount, std::to_string(Core::Domain::FirstHomeGift::Newest()->Coins), AmountText);
        if (popup.Button("firstgift.claim", Reward, !busy)) action = FirstHomeGiftAction::Claim;
    }
    // Under RequireClaimBeforeClose, the close button works only after the phase has become
    // Claimed.
    const bool canClose =
        phase == FirstHomeGiftPhase::Claimed || rule == FirstHomeGiftPresentationRule::AllowUnclaimedDismissal;
    // Checked last, so Close replaces a Claim from the same call. While busy, neither button is
    // enabled.
    if (popup.CloseButton("firstgift.close", {1764, -162}, canClose && !busy)) action = FirstHomeGiftAction::Close;
    popup.State("firstgift.phase", Panel, phase == FirstHomeGiftPhase::Claimed ? "Claimed" : "Available");
    return action;
}

}  // namespace Pelmora::Presentation
