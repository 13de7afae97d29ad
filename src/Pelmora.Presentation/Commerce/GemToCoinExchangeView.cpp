/*
 * Draws a popup for exchanging gems for coins and returns at most one player request per call. The
 * snapshot is only read: quantity, quote and problem come from the caller, who must act on the
 * returned value. The buttons share one result variable, so a later one replaces the answer of an
 * earlier one. Calls are also needed while the popup is hidden, because they update the opening
 * animation and the moment from which the delay of the waiting text counts.
 */
#include "Pelmora.Presentation/Commerce/GemToCoinExchangeView.h"

#include <string>

#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

using Core::Application::GemToCoinExchangeIssue;
using Core::Application::GemToCoinExchangePageSnapshot;
using Core::Application::GemToCoinExchangeWorkflowState;
using LocalizedTextRendering::Resolve;

namespace {

constexpr Rect Panel{1082, 696, 1675, 1167}, Group{1082, 696, 1676, 1167};
constexpr PopupFrame Frame{.Id = "commerce", .Panel = Panel, .Group = Group, .Blocker = "commerce.blockBackground"};

constexpr Rect Trouble{1220, 1035, 1400, 145};
constexpr Rect Wait{1220, 1645, 1400, 145};  // the text "Loading" or "Saving"
constexpr Rect Less{1417, 1210, 178, 162}, More{2247, 1210, 178, 162};
constexpr Rect CoinPad{1563, 1216, 722, 148}, Coins{1773, 1216, 370, 148};
constexpr Rect Commit{1580, 1440, 680, 170}, Gems{1790, 1436, 300, 170};
// MiddleWords is for a button that stands alone: its centre is 1608 + 312 = 1920, the middle of
// the panel. It overlaps both other areas, so it cannot be combined with them.
constexpr Rect LeftWords{1276, 1672, 624, 92}, RightWords{1939, 1672, 624, 92}, MiddleWords{1608, 1672, 624, 92};
constexpr float AroundWords = 30;  // the flat text buttons also accept presses up to 30 units above and below them

constexpr Color TextColor = Color::Bytes(123, 50, 41);
constexpr LabelStyle CoinText{.Size = 90, .Color = TextColor}, GemText{.Size = 80, .Color = TextColor};
constexpr LabelStyle TroubleText{.Size = 56, .WordWrap = true, .Color = TextColor};
constexpr LabelStyle WordsText{.Size = 60, .Font = LabelFont::SemiBold, .Color = TextColor};

// Returns the message about a problem; empty if there is no problem or if a toast reports it.
std::string Explain(const GemToCoinExchangePageSnapshot& exchange) {
    using enum GemToCoinExchangeIssue;
    switch (exchange.Issue) {
        case PolicyUnavailable: return Resolve("commerce.exchange.policyUnavailable");
        case PolicyChanged: return Resolve("commerce.exchange.policyChanged");
        case WalletRefreshRequired: return Resolve("commerce.exchange.walletRefreshRequired");
        case WalletUnavailable: return Resolve("commerce.exchange.walletUnavailable");
        case QuoteOverflow: return Resolve("commerce.exchange.quoteOverflow");
        case QuantityOverflow: return Resolve("commerce.exchange.quantityOverflow");
        case CoinCapacityExceeded: return Resolve("commerce.exchange.coinCapacityExceeded");
        // This issue must come with a PendingIntent, which is read without a check. An intent of 1
        // gem takes the singular text.
        case CommitResultUnknown:
            return LocalizedTextRendering::ResolveFormatted(
                exchange.PendingIntent->GemAmount == 1 ? "commerce.exchange.pending.one" : "commerce.exchange.pending",
                {std::to_string(exchange.PendingIntent->GemAmount),
                    std::to_string(exchange.PendingIntent->CoinAmount)});
        case None:
        // StaleWallet yields an empty text here, but Draw() still counts it as trouble and offers
        // the reload button.
        case StaleWallet:
        case InsufficientFunds: break;
    }
    return {};
}

std::string Amount(std::int64_t value) {
    return LocalizedTextRendering::ResolveFormatted("commerce.value", {std::to_string(value)});
}

}  // namespace

GemToCoinExchangeAction GemToCoinExchangeView::Draw(
    const Canvas& page, const GemToCoinExchangePageSnapshot& exchange, bool busy) {
    opening.SetIdentity(exchange.IsVisible ? "exchange" : "");
    const bool isSaving = exchange.State == GemToCoinExchangeWorkflowState::Saving;
    const bool isWorking = isSaving || exchange.State == GemToCoinExchangeWorkflowState::LoadingWallet;
    // Must stay above the visibility check. Otherwise the time during which the popup was hidden
    // would count as waiting, and a popup that opens while loading would show the waiting text at
    // once.
    if (!isWorking) lastIdleAt = clock.Now().Milliseconds;
    if (!exchange.IsVisible) return GemToCoinExchangeAction::None;

    auto action = GemToCoinExchangeAction::None;
    const PopupScope popup(page, Frame, opening);
    const Canvas silent = popup.Silent();  // for buttons that exchange gems, because a successful exchange has a sound
    const auto button = [&](std::string_view id, const Rect& area, bool enabled, GemToCoinExchangeAction answer) {
        const Canvas& canvas = answer == GemToCoinExchangeAction::Retry ? silent : popup;
        if (canvas.Button(id, area, enabled && !busy)) action = answer;
    };
    popup.Art("Truck0/UI/popup-small", Panel);
    popup.Art("GlobalPages/Commerce/coin-pad", CoinPad);
    // Drawn after the pad, because minus and plus cover its ends: minus reaches to 1417 + 178 =
    // 1595, while the pad starts at 1563.
    popup.Art("GlobalPages/Commerce/btn-minuscoin", Less);
    popup.Art("GlobalPages/Commerce/btn-addcoin", More);
    popup.Label("commerce.exchange.coinQuote", Coins,
        exchange.QuotedCoinAmount ? Amount(*exchange.QuotedCoinAmount) : Resolve("commerce.unavailable"), CoinText);
    // Minus stops at 1, so this button cannot request a quantity of zero.
    button("commerce.exchange.minus", Less, exchange.CanChangeQuantity() && exchange.GemQuantity > 1,
        GemToCoinExchangeAction::Less);
    button("commerce.exchange.plus", More, exchange.CanChangeQuantity(), GemToCoinExchangeAction::More);

    // The wallet is only read once CanSubmit() is true, so that result must imply that a wallet
    // exists.
    const bool isAffordable = exchange.CanSubmit() && exchange.Wallet->GemBalance >= exchange.GemQuantity;
    // Work in progress keeps the button at full opacity, so it does not look unaffordable while
    // CanSubmit() is false during saving.
    CurrencyPurchasePresentation::DrawButton(popup, TruckWalletCurrency::Gem, Commit,
        isWorking || isAffordable ? 1 : CurrencyPurchasePresentation::InsufficientFundsOpacity);
    popup.Label("commerce.exchange.gemQuantity", Gems, Amount(exchange.GemQuantity), GemText);
    // The balance only affects the opacity. If CanSubmit() holds with 3 gems in the wallet and a
    // quantity of 5, the button is dimmed but a press still returns Exchange.
    if (silent.CostlyButton("commerce.exchange.confirm", Commit, exchange.CanSubmit() && !busy))
        action = GemToCoinExchangeAction::Exchange;

    const auto wordsButton = [&](std::string_view id, const Rect& area, GemToCoinExchangeAction answer) {
        popup.Art("Shared/UI/btn-words", area);
        popup.Label(std::string(id) + ".text", area, Resolve(id), WordsText);
        // Only the press area grows, not the picture: a button at 1672 with height 92 accepts
        // presses from 1642 to 1794, which stays below the commit button's end at 1610.
        button(id, {area.X, area.Y - AroundWords, area.Width, area.Height + 2 * AroundWords}, true, answer);
    };
    const bool canRetry = exchange.CanRetryPending();
    if (canRetry) wordsButton("commerce.exchange.retry", LeftWords, GemToCoinExchangeAction::Retry);
    const bool hasTrouble =
        exchange.Issue != GemToCoinExchangeIssue::None && exchange.Issue != GemToCoinExchangeIssue::InsufficientFunds;
    // Work takes precedence over trouble, so an old problem and its reload button disappear while
    // a new attempt runs.
    if (isWorking) {
        if (clock.Now().Milliseconds - lastIdleAt > ShowWaitAfterMilliseconds)
            popup.Label("commerce.exchange.wait", Wait,
                Resolve(isSaving ? "commerce.exchange.saving" : "commerce.exchange.loading"), TroubleText);
    } else if (hasTrouble) {
        popup.Label("commerce.exchange.trouble", Trouble, Explain(exchange), TroubleText);
        // Reload moves to the right when the retry button already occupies the left.
        wordsButton("commerce.exchange.reload", canRetry ? RightWords : MiddleWords, GemToCoinExchangeAction::Reload);
    }
    // Does not depend on `busy`, and comes last so that closing wins over any other press in the
    // same call.
    if (popup.CloseButton("commerce.close", {1526, 112}, exchange.CanClose())) action = GemToCoinExchangeAction::Close;
    return action;
}

}  // namespace Pelmora::Presentation
