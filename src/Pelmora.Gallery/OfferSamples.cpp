/*
 * Draws the exchange popup and the gift popup above the shared home page. Offer() builds the data
 * of an exchange that is ready, and Slow(), Unresolved() and WithoutWallet() each alter such data
 * to show another state. Exchange() draws this data unchanged each time, whereas Gift() remembers
 * a phase that moves on with the player's actions.
 */
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Commerce/GemToCoinExchangeView.h"
#include "Pelmora.Presentation/Offers/FirstHomeGiftView.h"

// Samples of two popups: the exchange of gems for coins, and the gift for a new player.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using namespace Core::Application;

// The quote comes from the same policy that the snapshot carries, so the two agree for each
// quantity. The wallet is the same for each quantity too.
GemToCoinExchangePageSnapshot Offer(std::int64_t gems) {
    constexpr std::int64_t LedgerRevision = 1, Coins = 1860, Gems = 24, SaveRevision = 1;
    const auto policy = std::make_shared<GemToCoinExchangePolicy>("sample", 50, std::string(64, '0'));
    return {.State = GemToCoinExchangeWorkflowState::Ready,
        .IsVisible = true,
        .GemQuantity = gems,
        .QuotedCoinAmount = policy->GetCoinAmount(gems),
        .Policy = policy,
        .Wallet = WalletSnapshot(LedgerRevision, Coins, Gems, SaveRevision),
        .WalletIsCurrent = true};
}

// The snapshot is built once, at registration, and copied into each created sample. No code here
// changes the copy, so the sample stays in its state however often it is drawn.
Sample Exchange(const GemToCoinExchangePageSnapshot& exchange) {
    return [exchange] {
        return [exchange, view = std::make_shared<GemToCoinExchangeView>()](const Canvas& page) {
            DrawHome(page);
            view->Draw(page, exchange, false);
        };
    };
}

GemToCoinExchangePageSnapshot Unresolved() {
    auto exchange = Offer(12);
    exchange.State = GemToCoinExchangeWorkflowState::RetryRequired;
    exchange.Issue = GemToCoinExchangeIssue::CommitResultUnknown;
    // 600 is 12 times the 50 in the policy of Offer(). It is written out here, so it must change
    // together with either number.
    exchange.PendingIntent = std::make_shared<GemToCoinExchangeIntent>("sample", 1, 12, exchange.Policy, 600);
    return exchange;
}

GemToCoinExchangePageSnapshot Slow() {
    auto exchange = Offer(12);
    exchange.State = GemToCoinExchangeWorkflowState::Saving;
    return exchange;
}

GemToCoinExchangePageSnapshot WithoutWallet() {
    auto exchange = Offer(1);
    exchange.Issue = GemToCoinExchangeIssue::WalletUnavailable;
    // Takes the wallet away after Offer() has filled it. The quantity and the quote remain.
    exchange.Wallet.reset();
    return exchange;
}

const AddSample exchange("exchange", Exchange(Offer(12)));
// 25 gems are one more than the 24 in the sample wallet.
const AddSample exchangeTooDear("exchange-too-dear", Exchange(Offer(25)));
const AddSample exchangeSlow("exchange-slow", Exchange(Slow()));
const AddSample exchangeUnresolved("exchange-unresolved", Exchange(Unresolved()));
const AddSample exchangeFailed("exchange-failed", Exchange(WithoutWallet()));

Sample Gift(FirstHomeGiftPhase first,
    FirstHomeGiftPresentationRule rule = FirstHomeGiftPresentationRule::AllowUnclaimedDismissal) {
    return [=] {
        // `phase` is a separate copy that the mutable function may change. `first` keeps its
        // value, so a newly created sample starts over.
        return [=, phase = first, view = std::make_shared<FirstHomeGiftView>()](const Canvas& page) mutable {
            DrawHome(page);
            constexpr bool IsBusy = true;
            const auto action = view->Draw(page, phase, !IsBusy, rule);
            // The new phase takes effect at the next draw. From Available, Claim leads to Claimed,
            // and Close then leads to Hidden.
            if (action == FirstHomeGiftAction::Claim) phase = FirstHomeGiftPhase::Claimed;
            if (action == FirstHomeGiftAction::Close) phase = FirstHomeGiftPhase::Hidden;
        };
    };
}

const AddSample gift("gift", Gift(FirstHomeGiftPhase::Available));
const AddSample giftToTake(
    "gift-to-take", Gift(FirstHomeGiftPhase::Available, FirstHomeGiftPresentationRule::RequireClaimBeforeClose));
const AddSample giftClaimed("gift-claimed", Gift(FirstHomeGiftPhase::Claimed));

}  // namespace

}  // namespace Pelmora::Gallery
