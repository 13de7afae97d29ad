/*
 * Hands samples of the home page, the trucks page and the settings to AddSample while static
 * objects are initialized. A sample is a function that returns a drawing function: the outer one
 * sets up what lasts, such as a view, and the inner one runs for each draw. Page data such as
 * Trucks() and Settings() is rebuilt inside the drawing functions, so a change made to it for one
 * draw is gone in the next. Popups and dialogs are drawn after the page that they cover.
 * DrawHome() paints the shared home page, and its short overload lends it to other samples as a
 * background.
 */
#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Home/HomeFailureView.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"
#include "Pelmora.Presentation/Settings/SettingsAccountDialogView.h"
#include "Pelmora.Presentation/Settings/SettingsLanguageSelectionView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

// Samples of the home page and of the pages that its buttons open.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;

// Takes the look of the page from the fleet's entry for `truckId`. The four buttons are the same
// for each truck, so the samples differ just in truck, stars and balances.
void DrawHome(const Canvas& page, std::string_view truckId, int stars, std::int64_t coins, std::int64_t gems) {
    TruckHomeView::Draw(page, Bootstrap::Fleet::Require(truckId).Home,
        {.Stars = stars,
            .Coins = coins,
            .Gems = gems,
            .Buttons = {{.Id = "home.settings", .Picture = "Shared/UI/btn-setting", .IsSmall = true},
                {.Id = "home.daily-rewards", .Picture = "Shared/UI/btn-achievement", .IsSmall = true},
                {.Id = "home.travel", .Picture = "Shared/UI/btn-travel"},
                {.Id = "home.trucks", .Picture = "Shared/UI/btn-trucks"}}});
}

// The qualifier is needed. Inside the unnamed namespace, a plain DrawHome finds the overload with
// five parameters above, which hides the one with a single parameter, and the call would not
// compile.
const AddSample home("home", [] { return [](const Canvas& page) { Gallery::DrawHome(page); }; });

// The popup that offers to sign in. If `owner` is a number such as "1", the popup says that the player with this number
// must sign in first.
Sample Offer(std::string owner) {
    // The outer function keeps its own copy of `owner`, so it can be called again. Each call
    // creates a new view, which then lasts through the draws of that sample.
    return [owner] {
        return [owner, view = std::make_shared<ServicePopupView>()](const Canvas& page) {
            {
                // The inner braces end this scope before the popup is drawn, so `false` applies to
                // the home page and not to the popup.
                const Gui::EnabledScope below(false);
                Gallery::DrawHome(page);
            }
            constexpr bool CanSignIn = true;
            // The text is resolved during the draw, not when the sample is registered, because
            // registration already runs during static initialization. With the owner "1", the
            // number is inserted into the localized sentence.
            view->DrawOffer(page, CanSignIn,
                owner.empty() ? "" : LocalizedTextRendering::ResolveFormatted("services.signIn.player", {owner}));
        };
    };
}

const AddSample homeOffer("home-sign-in", Offer(""));
const AddSample homeOtherFirst("home-sign-in-other-first", Offer("1"));

const AddSample homeSigningIn("home-signing-in", [] {
    return [view = std::make_shared<ServicePopupView>()](const Canvas& page) {
        {
            const Gui::EnabledScope below(false);
            Gallery::DrawHome(page);
        }
        constexpr bool CanLeave = true;
        view->DrawSigningIn(page, CanLeave);
    };
});

// Calls the overload with five parameters directly, to show another truck and a coin balance of
// nine digits.
const AddSample homeComplete(
    "home-complete", [] { return [](const Canvas& page) { DrawHome(page, "truck1", 5, 123'456'789, 1024); }; });

// Draws no home page below, as the failure view stands in its place. The message is a fixed text,
// so nothing has to fail for it.
const AddSample homeFailure("home-failure", [] {
    return [](const Canvas& page) {
        HomeFailureView::Draw(page,
            "InvalidDataException: Cannot initialize Truck 0 player services from SaveGame status "
            "UnsupportedFutureVersion: future-schema-version");
    };
});

// Builds one card for each truck of the fleet, in the fleet's order.
TrucksPageSnapshot Trucks() {
    TrucksPageSnapshot trucks{.Coins = 1860, .Gems = 24};
    for (const auto& truck : Bootstrap::Fleet::Trucks()) {
        // One flag serves as both Owned and Current: a truck that the player owns from the start
        // is also shown as the current one.
        const bool owned = truck.Content.Registration.InitiallyOwned;
        trucks.Cards.push_back({.Truck = truck.Content.Registration,
            .PicturePath = truck.CardPath,
            .Owned = owned,
            .Current = owned,
            .Stars = 3});
    }
    return trucks;
}

const AddSample trucksPage("trucks",
    [] { return [view = std::make_shared<TrucksPageView>()](const Canvas& page) { view->Draw(page, Trucks()); }; });

const AddSample trucksOwned("trucks-owned", [] {
    return [view = std::make_shared<TrucksPageView>()](const Canvas& page) {
        auto trucks = Trucks();
        // Changes a local copy, and just the ownership. Current stays as Trucks() has set it, so
        // the added trucks are owned but not current.
        for (auto& card : trucks.Cards) card.Owned = true;
        view->Draw(page, trucks);
    };
});

const AddSample trucksUnlock("trucks-unlock", [] {
    // The view is created and its popup opened in the outer function, once per sample. In the
    // drawing function, Open() would run again for each draw.
    const auto view = std::make_shared<TrucksPageView>();
    view->Popup().Open("truck1");
    return [view](const Canvas& page) { view->Draw(page, Trucks()); };
});

// Reads the locale at each call, so a draw after a change of language gets the new one. Fields
// that are not named here keep their defaults.
SettingsPageSnapshot Settings() {
    return {.SfxEnabled = false, .Locale = std::string(LocalizedTextRendering::CurrentLocale())};
}

const AddSample settings(
    "settings", [] { return [](const Canvas& page) { SettingsPageView::Draw(page, Settings()); }; });

const AddSample settingsComplete("settings-complete", [] {
    return [](const Canvas& page) {
        auto settings = Settings();
        settings.HasAccounts = settings.HasHelp = settings.HasLinks = settings.ShowPrivacyChoices = true;
        settings.PlayerName = LocalizedTextRendering::ResolveFormatted("services.signIn.player", {"2"});
        SettingsPageView::Draw(page, settings);
    };
});

const AddSample languages("settings-languages", [] {
    return [view = std::make_shared<SettingsLanguageSelectionView>()](const Canvas& page) {
        // Being static, the service is built at the first draw and then reused, also when the
        // sample is created again.
        static auto localization = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
        // The service outlives a single draw, so it would miss a change of the locale between two
        // draws without this call.
        localization.ApplyCommittedLocale(LocalizedTextRendering::CurrentLocale());
        SettingsPageView::Draw(page, Settings());
        view->Draw(page, localization, true, false);
    };
});

// Creates a sample of one account dialog above the settings page. The dialog kind is fixed when
// the sample is registered, while the page below is built anew for each draw.
Sample Account(SettingsAccountDialog dialog) {
    return [dialog] {
        return [dialog, view = std::make_shared<SettingsAccountDialogView>()](const Canvas& page) {
            SettingsPageView::Draw(page, Settings());
            view->Draw(page, dialog, false);
        };
    };
}

const AddSample accountOptions("settings-account", Account(SettingsAccountDialog::Options));
const AddSample accountSignOut("settings-account-sign-out", Account(SettingsAccountDialog::SignOut));
const AddSample accountDelete("settings-account-delete", Account(SettingsAccountDialog::Delete));

}  // namespace

// Both overloads are visible here, outside the unnamed namespace, so the call with five arguments
// needs no qualifier.
void DrawHome(const Canvas& page) {
    DrawHome(page, "truck0", 3, 1860, 24);
}

}  // namespace Pelmora::Gallery
