/*
 * Hands samples of the travel page and one calendar per location to AddSample. Page() builds the
 * cards from the newest catalog for each draw, while the page views last as long as their sample.
 * Calendar() derives a location's progress from a number of visit days and draws the events that
 * result from it.
 */
#include "Pelmora.Bootstrap/Ads/FleetCards.h"
#include "Pelmora.Core.Domain/Travel/TravelLocationProgress.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Travel/TravelCalendarView.h"
#include "Pelmora.Presentation/Travel/TravelPageView.h"

// Samples of the travel page and of each location's calendar.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using Core::Domain::TravelCatalog;

// Gives all locations the same state and then makes the first one the current, unlocked one,
// whatever `unlocked` says. The catalog must therefore have at least one location.
TravelPageSnapshot Page(bool unlocked) {
    TravelPageSnapshot page{.Coins = 1860, .Gems = 24};
    for (const auto& location : TravelCatalog::Newest()->Locations())
        page.Cards.push_back({.Location = location, .Unlocked = unlocked, .VisitDays = unlocked ? 3 : 0});
    page.Cards[0].Unlocked = page.Cards[0].Current = page.Cards[0].HasEligibleTruck = true;
    page.Cards[0].VisitDays = 12;
    return page;
}

const AddSample travel("travel",
    [] { return [view = std::make_shared<TravelPageView>()](const Canvas& page) { view->Draw(page, Page(true)); }; });

const AddSample failed("travel-failed", [] {
    return [view = std::make_shared<TravelPageView>()](const Canvas& page) {
        auto travelPage = Page(false);
        // Resolved at each draw, so that the text follows the current language.
        travelPage.Feedback = LocalizedTextRendering::Resolve("travel.resultUnknown");
        travelPage.CanRetry = true;
        view->Draw(page, travelPage);
    };
});

const AddSample unlock("travel-unlock", [] {
    const auto view = std::make_shared<TravelPageView>();
    // Opened once, when the sample is created. The drawing function shares this view and so finds
    // the popup open.
    view->Popup().Open("location1");
    return [view](const Canvas& page) {
        // Repeated for each draw and placed before Draw(), so the refusal is set in the current
        // language when the page is drawn.
        view->Popup().ShowRefused(LocalizedTextRendering::Resolve("travel.requirementNotMet"));
        view->Draw(page, Page(false));
    };
});

// The outer function creates the sample, and the inner one draws it.
Sample Calendar(std::int32_t location, std::int64_t visitDays) {
    return [=] {
        return [=](const Canvas& page) {
            const auto& catalog = *TravelCatalog::Newest();
            // Works out the calendar day and the unlocked customers and backgrounds from the visit
            // days. The same catalog must serve here and below, since the indices refer to it.
            const Core::Domain::TravelLocationProgress progress(catalog, location, visitDays);
            constexpr bool ShowsCurrentDay = true;
            // The events and the marked day come from the same progress, so they agree.
            TravelCalendarView::Draw(page,
                {.Location = catalog.Require(location),
                    .Events = catalog.ProjectCalendar(location, progress.CalendarDay, progress.UnlockedCustomerIndices,
                        progress.UnlockedBackgroundIndices, ShowsCurrentDay),
                    .CurrentDay = progress.CalendarDay});
        };
    };
}

// Called at once during initialization, because a loop cannot stand at namespace scope. Each
// location gets a sample named after its card, with 13 visit days.
const bool calendars = [] {
    for (const auto& location : TravelCatalog::Newest()->Locations())
        AddSample("calendar-" + Bootstrap::FleetCards::CardOf(location), Calendar(location.LocationIndex, 13));
    return true;
}();

}  // namespace

}  // namespace Pelmora::Gallery
