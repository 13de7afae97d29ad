/*
 * Hands samples of service popups, ad cards and a banner to AddSample. Privacy() and Card() turn
 * their arguments into samples, and each created sample keeps one view for its draws. The card
 * samples come from loops over the catalogs, so a new card or location gets a sample without a
 * change here.
 */
#include "Pelmora.Bootstrap/Ads/FleetCards.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Services/ServiceCardView.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"

// Samples of the popups and ad cards that online services show above the game.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;

// Without a value, no earlier answer exists. With one, the popup is told what the player chose
// before.
Sample Privacy(std::optional<bool> earlierAnswer) {
    return [earlierAnswer] {
        return [earlierAnswer, view = std::make_shared<ServicePopupView>()](const Canvas& page) {
            {
                const Gui::EnabledScope below(false);
                DrawHome(page);
            }
            view->DrawPrivacy(page, earlierAnswer);
        };
    };
}

Sample Card(std::string name, std::int64_t elapsed) {
    // The outer function may be called again, so the inner one copies `name` and does not move it
    // away.
    return [name = std::move(name), elapsed] {
        return [name, elapsed, view = std::make_shared<ServiceCardView>()](
                   const Canvas& page) { view->Draw(page, name, elapsed, 5000); };
    };
}

const AddSample privacy("services-privacy", Privacy(true));
const AddSample privacyDue("services-privacy-due", Privacy(std::nullopt));
const AddSample thanks("services-thanks", [] {
    return [view = std::make_shared<ServicePopupView>()](const Canvas& page) {
        page.Fill("background", PlayerColors::Page);
        view->DrawThanks(page);
    };
});
const AddSample signIn("services-sign-in", [] {
    return [view = std::make_shared<ServicePopupView>()](const Canvas& page) {
        page.Fill("background", PlayerColors::Page);
        view->DrawSignIn(page);
    };
});
// A loop cannot stand at namespace scope, so a function that is called at once runs it during
// initialization. The returned `true` merely gives the variable a value.
const bool cards = [] {
    const auto add = [](const std::string& card, std::int64_t elapsed) {
        AddSample("services-card-" + card, Card(card, elapsed));
    };
    for (const auto& card : Bootstrap::FleetCards::Cards) add(std::string(card.Name), 1300);
    // The locations' cards are drawn at 5000, the same number that Card() passes last to Draw(),
    // while the cards above are drawn at 1300.
    for (const auto& location : Core::Domain::TravelCatalog::Newest()->Locations())
        add(Bootstrap::FleetCards::CardOf(location), 5000);
    return true;
}();
const AddSample banner("services-banner", [] {
    return [](const Canvas& page) {
        page.Fill("background", PlayerColors::Page);
        ServiceCardView::DrawBanner(page, "woodland", page.Map({1470, 700, 900, 750}));
    };
});

}  // namespace

}  // namespace Pelmora::Gallery
