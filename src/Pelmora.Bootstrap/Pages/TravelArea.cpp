/*
 * Runs the travel page, where the player visits and buys locations and looks at their calendars.
 * The workflow holds the phase and the snapshot of the travel data, and OpenAsync must have
 * succeeded before the page can be drawn from it. DrawPage passes a press to Act, which sends a
 * change through StartOperation and CommitAsync; ShowResult then tells the player the outcome, and
 * the wallet is read again. `feedback` holds the last refusal or failure for both the page and the
 * popup.
 */
#include "Pelmora.Bootstrap/Pages/TravelArea.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"
#include "Pelmora.Bootstrap/Pages/ExchangeArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"
#include "Pelmora.Presentation/Pages/CurrencyPurchasePresentation.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Pelmora.Presentation/Travel/TravelCalendarView.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

using Core::Application::TravelCommitOutcome;
using Core::Application::TravelCommitStatus;
using Core::Application::TravelPagePhase;
using Platform::Task;
using Presentation::TravelPageAction;

// The base class has taken over the parameter, so the other members must be made from
// `this->pages`.
TravelArea::TravelArea(std::shared_ptr<PagesContext> pages)
    : PageArea(std::move(pages)),
      workflow(std::make_shared<Core::Application::TravelPageWorkflow>(this->pages->Player->Ledger)),
      view(this->pages->Clock) {}

void TravelArea::Report(PageGates& gates) const {
    gates.Working |= workflow->IsBusy();
    gates.ChangeUnresolved |= !workflow->CanExitScope();
    // The phase counts only while this page is open. When it is closed, the value from the context
    // and the other areas stays as it is.
    gates.HostReady &= pages->Page != this || workflow->Phase() == TravelPagePhase::Ready;
}

void TravelArea::Open() {
    pages->StartOperation([this] { return OpenAsync(); });
}

Task<> TravelArea::LoadAsync() {
    // Reloads the data only if this page is open and the workflow agrees to close. Otherwise the
    // page keeps what it has.
    if (pages->Page == this && workflow->TryClose()) co_await OpenAsync();
}

Task<> TravelArea::OpenAsync() {
    // DrawPage measures from here how long the player has been waiting.
    sentAt = pages->Clock.Now().Milliseconds;
    try {
        co_await workflow->OpenAsync(pages->Lifetime());
    } catch (...) {
        workflow->TryClose();
        if (pages->IsDisposed()) co_return;
        Platform::LogFailure("travel", std::current_exception());
        pages->ShowToast("travel.unavailable");
        // The page can already be open here, when LoadAsync reloads it. It is closed because the
        // workflow was closed above.
        if (pages->Page == this) pages->Page = nullptr;
        // The exception is not passed on, so StartOperation does not add its general message to
        // this one.
        co_return;
    }
    Tell("");
    // Keeps the numbers from the moment of opening, because Travel sorts the cards by them. A
    // visit then changes the number on a card but does not move the card.
    visitDaysWhenOpened = VisitDays();
    pages->Page = this;
}

Task<> TravelArea::CommitAsync(std::function<Task<>()> send) {
    // Must come before the text is cleared, because the text is the only sign here that the last
    // attempt went wrong.
    if (!feedback.empty()) pages->Toast.Clear();  // the last attempt has failed
    feedback.clear();
    sentAt = pages->Clock.Now().Milliseconds;
    try {
        co_await send();
    } catch (...) {
        // After an unknown result the change may have been made, so the player gets a different
        // text and CanRetry offers to try again.
        const bool isUnknown = workflow->Phase() == TravelPagePhase::ResultUnknown;
        Tell(isUnknown ? "travel.resultUnknown" : "travel.unavailable");
        throw;  // StartOperation logs the failure and shows a message
    }
    if (pages->IsDisposed()) co_return;
    ShowResult(*workflow->LastCommitResult());
    // The wallet is read again after refusals too, not just after a purchase.
    co_await pages->Area<WalletArea>().TryRefreshAsync();
    if (pages->Gates().WalletUnknown) pages->ShowToast("globalPages.serviceUnavailable");
}

Task<> TravelArea::VisitAsync(std::int32_t location) {
    // A copy, so that the check and the visit below concern the same truck even if the selection
    // changes during the retry.
    const auto truckId = pages->Profile.CurrentTruckId;
    // Settles the open request before the location is compared. If a visit to location 3 had an
    // unknown result and the player presses 3 again, the retry may already bring the truck there,
    // and no second visit is sent.
    if (workflow->Phase() == TravelPagePhase::ResultUnknown) co_await workflow->RetryAsync();
    if (workflow->Snapshot()->State->GetCurrentLocationIndex(truckId) != location)
        co_await workflow->VisitAsync(truckId, location);
}

void TravelArea::ShowResult(const Core::Application::TravelLedgerResult& result) {
    auto& popup = view.Popup();
    // Removes the text of the last attempt first, so that a success or a toast does not leave an
    // old refusal on the page. The status is checked before the outcome.
    Tell("");
    if (result.Status == TravelCommitStatus::Conflict) return Tell("travel.unavailable");
    if (result.Status == TravelCommitStatus::StaleExpectedRevision) return Tell("travel.changed");
    if (result.Outcome == TravelCommitOutcome::PrerequisiteMissing) return Tell("travel.requirementNotMet");
    if (result.Outcome == TravelCommitOutcome::InsufficientFunds)
        return pages->ShowToast(
            Presentation::CurrencyPurchasePresentation::TextKey(Core::Domain::TruckWalletCurrency::Coin));
    if (!popup.IsOpen()) return;  // a visit shows no result; only buying a location has a popup
    if (result.Outcome != TravelCommitOutcome::Applied) return popup.Close();
    popup.ShowPurchased();
    pages->Play(Presentation::PelmoraSfxCue::MoneySpend);
    pages->Area<CelebrationArea>().Celebrate(
        result.OperationId, "celebration.location-unlocked", [this] { return !view.Popup().IsOpen(); });
}

void TravelArea::Tell(std::string_view textKey) {
    // Looks up the text now, unlike ShowToast, so it stays in the language of this moment. An
    // empty key clears the text on the page and in the popup.
    feedback = textKey.empty() ? "" : pages->ResolveText(textKey);
    view.Popup().ShowRefused(feedback);
}

// The page

bool TravelArea::CanRetry() const {
    const auto gates = pages->Gates();
    // There are two things to retry, reading the wallet or sending a change again. Act decides
    // which one a press means.
    return !gates.IsBusy() && !gates.CloudCovers &&
        (gates.WalletUnknown || workflow->Phase() == TravelPagePhase::ResultUnknown);
}

std::map<std::int32_t, std::int64_t> TravelArea::VisitDays() const {
    const auto& travel = *workflow->Snapshot()->State;
    std::map<std::int32_t, std::int64_t> visitDays;
    for (const auto& location : travel.Catalog()->Locations()) {
        const auto* progress = travel.GetLocationProgress(pages->Profile.CurrentTruckId, location.LocationIndex);
        // A location without progress counts as 0 days. Each location of the catalog thus gets an
        // entry, which Travel relies on when it calls at().
        visitDays[location.LocationIndex] = progress ? progress->TotalVisitDays : 0;
    }
    return visitDays;
}

Presentation::TravelPageSnapshot TravelArea::Travel() const {
    const auto& wallet = pages->Wallet;
    const auto& travel = *workflow->Snapshot()->State;
    const auto& catalog = *travel.Catalog();
    const auto& currentTruckId = pages->Profile.CurrentTruckId;

    std::vector<Core::Domain::TravelTruckStarRating> ratings;
    constexpr bool IsOwned = true;
    for (const auto& truckId : wallet.OwnedTruckIds)
        ratings.emplace_back(truckId, IsOwned, wallet.StarRating(Fleet::Require(truckId).Content.Registration));
    const auto visitDays = VisitDays();
    // An unknown wallet replaces other feedback, because the numbers on the page may then be
    // outdated.
    Presentation::TravelPageSnapshot page{.Coins = wallet.CoinBalance,
        .Gems = wallet.GemBalance,
        .CanAct = pages->Gates().CanLeaveScope(),
        .Feedback = pages->Gates().WalletUnknown ? pages->ResolveText("travel.unavailable") : feedback,
        .CanRetry = CanRetry()};
    // The order comes from the days at opening, but the cards show the current days.
    for (const auto* location : catalog.SortByVisitCount(visitDaysWhenOpened)) {
        const auto index = location->LocationIndex;
        page.Cards.push_back({.Location = *location,
            .Unlocked = travel.IsLocationUnlocked(index),
            .Current = travel.GetCurrentLocationIndex(currentTruckId) == index,
            .VisitDays = visitDays.at(index),
            .HasEligibleTruck = catalog.EvaluateUnlock(index, wallet.CoinBalance, ratings).HasEligibleOwnedTruck});
    }
    return page;
}

Presentation::ToastPlace TravelArea::PlaceOfToast() {
    // Below the cards, the page tells the player what to do after a failure. A toast must not cover that.
    const bool hasFeedback = !feedback.empty() || pages->Gates().WalletUnknown;
    // While the popup is open, a toast goes to the bottom even if there is feedback.
    return hasFeedback && !view.Popup().IsOpen() ? Presentation::ToastPlace::Top : Presentation::ToastPlace::Bottom;
}

void TravelArea::DrawPage(const Presentation::Canvas& page) {
    if (!calendarLocation) {
        auto shown = Travel();
        // If the request was sent at 1000 ms and the wait is 250 ms, the text appears from 1251
        // on.
        const bool isSlow =
            workflow->IsBusy() && pages->Clock.Now().Milliseconds > sentAt + Presentation::ShowWaitAfterMilliseconds;
        if (isSlow && shown.Feedback.empty()) {
            // Changes only the copy for this frame, so `feedback` stays empty and the text
            // disappears from the page when the workflow is no longer busy.
            shown.Feedback = pages->ResolveText("travel.loading");
            view.Popup().ShowRefused(shown.Feedback);
        }
        return Act(view.Draw(page, shown));
    }
    const auto& travel = *workflow->Snapshot()->State;
    const auto* progress = travel.GetLocationProgress(pages->Profile.CurrentTruckId, *calendarLocation);
    const bool hasVisited = progress != nullptr;
    // Without progress at the location, the calendar begins with day 1 and marks no current day.
    const bool back = Presentation::TravelCalendarView::Draw(page,
        {.Location = travel.Catalog()->Require(*calendarLocation),
            .Events = progress ? travel.Catalog()->ProjectCalendar(*calendarLocation, progress->CalendarDay,
                                     progress->UnlockedCustomerIndices, progress->UnlockedBackgroundIndices, hasVisited)
                               : travel.Catalog()->ProjectCalendar(*calendarLocation, 1, {}, {}, hasVisited),
            .CurrentDay = progress ? std::optional(progress->CalendarDay) : std::nullopt});
    // Going back from the calendar leads to the cards; the travel page itself stays open.
    if (back) calendarLocation.reset();
}

void TravelArea::Act(const TravelPageAction& action) {
    // Visit, purchase and retry all take this path, so they share the lock of StartOperation and
    // the handling of results in CommitAsync.
    const auto commit = [this](std::function<Task<>()> send) {
        pages->StartOperation([this, send = std::move(send)] { return CommitAsync(send); });
    };
    const auto location = action.LocationIndex;
    switch (action.Kind) {
        case TravelPageAction::None: return;
        case TravelPageAction::Back:
            // If the workflow does not agree to close, the press has no effect and the page stays
            // open.
            if (workflow->TryClose()) pages->Page = nullptr;
            return;
        case TravelPageAction::OpenCalendar: calendarLocation = location; return;
        case TravelPageAction::Visit: return commit([this, location] { return VisitAsync(location); });
        case TravelPageAction::Unlock:
            return commit([this, location] {
                // Sends the revision of the wallet that the page shows. If the result says that it
                // is stale, ShowResult tells the player that something has changed.
                return workflow->UnlockAsync(location, pages->Profile.CurrentTruckId, pages->Wallet.LedgerRevision);
            });
        case TravelPageAction::Retry:
            // The wallet comes first if both are unknown. A result that is still unknown keeps the
            // retry button available for a second press.
            if (!pages->Gates().WalletUnknown) return commit([this] { return workflow->RetryAsync(); });
            pages->Toast.Clear();
            return pages->Area<WalletArea>().Retry();
        case TravelPageAction::Exchange: return pages->Area<ExchangeArea>().Open();
    }
}

}  // namespace Pelmora::Bootstrap
