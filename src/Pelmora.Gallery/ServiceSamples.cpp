#include "Pelmora.Bootstrap/Ads/FleetCards.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Services/ServiceCardView.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"

// Samples of the popups and ad cards that online services show above the game.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;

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
const AddSample ramen("services-card-ramen-night", Card("ramen-night", 1300));
const AddSample iceCream("services-card-ice-cream-summer", Card("ice-cream-summer", 0));
const AddSample burger("services-card-burger-picnic", Card("burger-picnic", 2500));
const AddSample decorations("services-card-shop-decorations", Card("shop-decorations", 6000));
const bool locations = [] {
    for (const auto& location : Core::Domain::TravelCatalog::Newest()->Locations()) {
        const auto card = Bootstrap::FleetCards::CardOf(location);
        AddSample("services-card-" + card, Card(card, 5000));
    }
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
