/*
 * Works out the whole dialog anew in each pass from the view model and the time since the dialog
 * appeared. Draw() scales the panel, passes it to DrawFailure() for a run without stars or to
 * DrawSuccess() for all others, and adds DrawButtons() once the animation is over. The timing
 * functions at the end supply the scale, the truck's angle and the moment of each star. A press is
 * only reported, as a SettlementAction; the caller has to carry it out.
 */
#include "Pelmora.Presentation/Settlement/SettlementView.h"

#include <algorithm>

#include "Pelmora.Presentation/Canvas/Curves.h"
#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;
using Platform::TextAnchor;

constexpr int GrowMilliseconds = 240, SettleMilliseconds = 160;
// The first star starts 40 ms after the dialog has reached its final size at 240 + 160 = 400 ms.
// If the dialog grows for longer, this must move too, or the star pops up while the panel still
// changes size.
constexpr int FirstStarMilliseconds = 440, NextStarMilliseconds = 300, StarPopupMilliseconds = 320;

// The areas of the popup after a run. `Group` is the panel with the truck above it and the buttons below it.
constexpr PopupFrame Frame{.Id = "modal", .Panel = {760, 620, 2380, 1452}, .Group = {760, 470, 2380, 1682}};

// All these areas are centred on x = 1929, the middle of the panel's picture.
constexpr Rect Truck{1673, 470, 512, 340}, Congratulations{1310, 844, 1239, 255}, Income{1033, 1486, 1792, 326};
// The steps below keep the middle star on the common centre: 1700 + 169 + 119 / 2 and 1670 + 200 +
// 119 / 2 are both within half a unit of 1929. A change of a step therefore needs a new X here.
constexpr Rect Stars{1700, 1232, 119, 118}, FailedStars{1670, 1290, 119, 118};  // areas of the first of three stars
constexpr float StarStep = 169, FailedStarStep = 200;
constexpr Rect Total{1359, 1486, 650, 110};
constexpr Rect OrderIncome{1579, 1606, 170, 145}, TipIncome{1899, 1606, 180, 145}, StarIncome{2229, 1606, 180, 145};
constexpr Rect SadCook{1387, 477, 1085, 695}, Quote{1039, 1520, 1780, 260};

// A player who is still cooking must not press these buttons by mistake, so they lie below all controls of a kitchen.
constexpr Rect Back{1430, 1994, 156, 156}, Shop{1694, 2000, 459, 144}, ShopText{1847, 2000, 240, 144};
// `Again` reaches from x = 1694 to 2438, so it lies over both `Shop` (up to 2153) and `Next` (up
// to 2418).
constexpr Rect Next{2261, 1994, 157, 155}, Again{1694, 2000, 744, 144}, AgainText{1853, 2000, 540, 144};
// Together with the shift below, the row of buttons reaches from 1430 - 301 = 1129 to 3030 - 301 =
// 2729, which is centred on 1929 again.
constexpr Rect Bonus{2490, 1992, 540, 160}, Reward{2660, 2000, 356, 135}, RewardValue{2739, 2000, 230, 135};
constexpr Vec2 WithBonus{-301, 0};  // moves all buttons to the left to make room for the bonus

constexpr LabelStyle Caption{.Size = 68, .Alignment = TextAnchor::MiddleLeft, .Color = Color::Bytes(147, 101, 93)};
constexpr LabelStyle Value{.Size = 72};
constexpr LabelStyle IncomeValue{.Size = 72, .Alignment = TextAnchor::MiddleLeft};
constexpr LabelStyle QuoteStyle{.Size = 72, .WordWrap = true};
constexpr LabelStyle ButtonText{.Size = 64, .Font = LabelFont::SemiBold};

// Draws the button that replaces "Shop" and "Next" after a run that has failed or could not be saved.
bool DrawAgain(const Canvas& panel, std::string_view id, std::string_view textKey) {
    panel.Art("Truck0/end-dialogue/btn-again", Again);
    panel.Label(textKey, AgainText, Resolve(textKey), ButtonText);
    return panel.Button(id, Again);
}

bool DrawRetry(const Canvas& panel) {
    Gui::Cover("settlement.retry-save");  // at first, the buttons that replace this one ignore presses
    return DrawAgain(panel.Silent(), "settlement.retry-save", "settlement.retry-save");
}

// With two earned stars at 800 ms, the first has been shown for 360 ms and the second for 60 ms,
// while the third stays grey for good.
void DrawStars(const Canvas& panel, int earned, std::int64_t elapsed) {
    for (int star = 0; star < 3; ++star) {
        const Rect place = Stars.Moved({StarStep * star, 0});
        const auto shown = elapsed - SettlementView::StarRevealAtMilliseconds(star);
        // An earned star is grey only until its time comes. After that the grey one is gone, so
        // nothing is drawn here while the zoom is still 0.
        if (star >= earned || shown < 0) panel.Art("Truck0/UI/star-grey", place);
        else if (const float zoom = StarPopupScale(shown); zoom > 0)
            panel.Art("Truck0/UI/star-yellow", place.Scaled(zoom), zoom);
    }
}

// Requires a value in `RewardedCoins`, which is read without a check; DrawButtons() calls this
// only if there is one.
SettlementAction DrawReward(const Canvas& panel, const SettlementViewModel& model) {
    panel.Art("Truck0/end-dialogue/end-bonus", Bonus);
    if (model.RewardedClaimed) {
        panel.Art("Truck0/UI/reward-claimed", Reward);
        return SettlementAction::None;
    }
    // Lasts until the function returns, so the coin and its amount fade together while the button
    // is disabled.
    const Gui::TintScope tint(PlayerColors::Opacity(model.PersistenceFailed ? 0.3f : 1));
    panel.Art("Truck0/UI/reward-coin", Reward);
    panel.Label("settlement.rewarded-coins", RewardValue, std::to_string(*model.RewardedCoins), Value);
    // The button makes no tap sound, since the paid reward has its own.
    const bool pressed = panel.Silent().Button("settlement.reward", Reward, !model.PersistenceFailed);
    return pressed ? SettlementAction::ClaimRewarded : SettlementAction::None;
}

void DrawSuccess(const Canvas& panel, const SettlementViewModel& model, std::int64_t elapsed) {
    {
        // The inner block ends the rotation before the heading and the stars are drawn; otherwise
        // they would swing with the truck.
        const Gui::TransformScope swing(
            Platform::Matrix::Rotation(SettlementView::TruckRotationDegrees(elapsed), panel.Map(Truck).Center()));
        panel.Art(model.TruckIconResourcePath, Truck);
    }
    panel.Art("Truck0/end-dialogue/text-congrats", Congratulations);
    DrawStars(panel, model.Stars, elapsed);

    panel.Art("Truck0/end-dialogue/end-overlay", Income);
    panel.Label(
        "settlement.total", Total, ResolveFormatted("settlement.total", {std::to_string(model.TotalCoins)}), Caption);
    panel.Label("settlement.orders", OrderIncome, std::to_string(model.OrderIncomeCoins), IncomeValue);
    panel.Label("settlement.tips", TipIncome, "+" + std::to_string(model.CollectedTipCoins), IncomeValue);
    panel.Label("settlement.star-reward", StarIncome, "+" + std::to_string(model.StarRewardCoins), IncomeValue);
}

void DrawFailure(const Canvas& panel, const SettlementViewModel& model) {
    panel.Art("Truck0/end-dialogue/gameloss", SadCook);
    for (int star = 0; star < 3; ++star)
        panel.Art("Truck0/UI/star-grey", FailedStars.Moved({FailedStarStep * star, 0}));
    panel.Label(
        "settlement.failure.quote", Quote, Resolve(SettlementView::FailureQuoteKey(model.SessionId)), QuoteStyle);
}

// Later buttons overwrite the result of earlier ones, so one pass reports at most one action.
// "Back" is offered in every case.
SettlementAction DrawButtons(const Canvas& popup, const SettlementViewModel& model) {
    const bool hasFailed = model.Stars == 0, hasBonus = !hasFailed && model.RewardedCoins;
    const Canvas panel = hasBonus ? popup.At(WithBonus) : popup;
    auto pressed = hasBonus ? DrawReward(panel, model) : SettlementAction::None;
    constexpr float BackZoom = 0.78f;
    panel.Art("Truck0/UI/btn-back", Back, BackZoom);
    if (panel.BackButton("settlement.back", Back)) pressed = SettlementAction::Back;
    // Comes before the test for a failed run: a run without stars that could not be saved must
    // offer saving, not a replay.
    if (model.PersistenceFailed) return DrawRetry(panel) ? SettlementAction::RetryPersistence : pressed;
    // Without a star, the player has not passed the level, so the next run repeats it.
    if (hasFailed)
        return DrawAgain(panel, "settlement.next", "settlement.failure.replay") ? SettlementAction::Next : pressed;

    panel.Art("Truck0/end-dialogue/btn-shop", Shop);
    panel.Label("settlement.shop.text", ShopText, Resolve("settlement.shop"), Value);
    if (panel.Button("settlement.shop", Shop)) pressed = SettlementAction::Shop;
    panel.Art("Truck0/UI/btn-next", Next);
    if (panel.Button("settlement.next", Next)) pressed = SettlementAction::Next;
    return pressed;
}

}  // namespace

SettlementAction SettlementView::Draw(
    const Canvas& screen, const SettlementViewModel& model, std::int64_t elapsedMilliseconds) {
    static const PopupOpeningAnimation still;  // no opening animation: DialogScale() enlarges this dialog
    const PopupScope panel(screen, Frame, still);
    const float scale = DialogScale(elapsedMilliseconds);
    if (scale == 0) return SettlementAction::None;

    // Applies to everything drawn after it, so pictures, texts and stars keep their places
    // relative to the panel while it grows from its centre.
    const Gui::TransformScope growing(Platform::Matrix::Scaling(scale, panel.Map(Frame.Panel).Center()));
    panel.Art("Truck0/UI/popup-big", Frame.Panel);
    if (model.Stars == 0) DrawFailure(panel, model);
    else DrawSuccess(panel, model, elapsedMilliseconds);
    // The earliest possible time is 400 ms, when the scale is already 1, so the buttons never
    // appear at a changing size.
    const bool hasButtons = elapsedMilliseconds >= InteractionReadyMilliseconds(model.Stars);
    return hasButtons ? DrawButtons(panel, model) : SettlementAction::None;
}

float SettlementView::DialogScale(std::int64_t elapsedMilliseconds) {
    const auto elapsed = static_cast<float>(elapsedMilliseconds);
    if (elapsed < 1) return 0;
    if (elapsed < GrowMilliseconds) return 1.08f * elapsed / GrowMilliseconds;
    if (elapsed < GrowMilliseconds + SettleMilliseconds)
        return 1.08f - 0.08f * (elapsed - GrowMilliseconds) / SettleMilliseconds;
    return 1;
}

float SettlementView::TruckRotationDegrees(std::int64_t elapsedMilliseconds) {
    struct Key {
        float Time, Angle;
    };
    constexpr Key Keys[] = {{0, -11}, {110, 24.5f}, {230, -7.4f}, {350, 12.8f}, {480, -3.4f}, {620, 0}};
    const float time = std::clamp(static_cast<float>(elapsedMilliseconds), 0.f, std::end(Keys)[-1].Time);
    // The clamped time never exceeds the last key, so a key is always found, and the search starts
    // at the second one, so `previous` exists. Keys must stay sorted by time, with no two equal
    // times, which would divide by zero.
    const auto next =
        std::ranges::find_if(std::begin(Keys) + 1, std::end(Keys), [&](const Key& key) { return key.Time >= time; });
    const auto previous = next - 1;
    return previous->Angle + (next->Angle - previous->Angle) * (time - previous->Time) / (next->Time - previous->Time);
}

std::int64_t SettlementView::StarRevealAtMilliseconds(int star) {
    return FirstStarMilliseconds + NextStarMilliseconds * star;
}

// The buttons wait for the last earned star to finish: 760, 1060 or 1360 ms for one, two or three
// stars. A failed run waits only for the dialog itself, 400 ms.
std::int64_t SettlementView::InteractionReadyMilliseconds(int earnedStars) {
    if (earnedStars == 0) return GrowMilliseconds + SettleMilliseconds;
    return StarRevealAtMilliseconds(earnedStars - 1) + StarPopupMilliseconds;
}

// Throws for a blank ID, and so does Draw() for a failed run without one. The result ends in 0 to
// 8, so a text must exist for each of these nine numbers.
std::string SettlementView::FailureQuoteKey(std::string_view sessionId) {
    if (Platform::IsBlank(sessionId)) throw Platform::ArgumentException("A session ID is required.", "sessionId");
    constexpr std::uint32_t Quotes = 9;
    std::uint32_t hash = 2166136261;
    // The unsigned product wraps at 32 bits by definition, so the quote is the same on every
    // platform, which std::hash would not promise. Another hash or number of quotes would give
    // existing runs different quotes.
    for (const char16_t unit : Platform::ToUtf16(sessionId)) hash = (hash ^ unit) * 16777619;
    return "settlement.failure.quote." + std::to_string(hash % Quotes);
}

}  // namespace Pelmora::Presentation
