/*
 * Taps a button that opens a page or popup, taps again near the same place, and checks which
 * control accepts the press. Each Way names the two buttons and makes a fresh page: a Drawing that
 * remembers in its closure what is open. The main test tries a grid of finger positions on several
 * screens, with a new page for each position. Two times matter: Clock() is the time of the views,
 * while Gui::Advance() makes the pause between presses. The last test covers a popup where a quick
 * second click is ignored and a third one closes it.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"
#include "Pelmora.Presentation/Cloud/CloudConflictView.h"
#include "Pelmora.Presentation/Commerce/GemToCoinExchangeView.h"
#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"
#include "Pelmora.Presentation/Home/TruckHomeView.h"
#include "Pelmora.Presentation/Offers/FirstHomeGiftView.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"
#include "Pelmora.Presentation/Settings/SettingsAccountDialogView.h"
#include "Pelmora.Presentation/Settings/SettingsLanguageSelectionView.h"
#include "Pelmora.Presentation/Settings/SettingsPageView.h"
#include "Pelmora.Presentation/Shop/ShopView.h"
#include "Pelmora.Presentation/Support/Stage.h"
#include "Pelmora.Presentation/Travel/TravelPageView.h"
#include "Pelmora.Presentation/Trucks/TrucksPageView.h"

// A second tap on the same position must not press a costly button that has just appeared there. If the button's action
// cannot be undone, the button must also be more than a finger's width away from the first tap.
namespace Pelmora::Presentation {
namespace {

using Drawing = std::function<void(const Canvas&)>;

// One clock serves the views made here, so a test can let a popup open without having access to
// its view. Its time only grows and carries over from one test to the next, so tests add to it
// instead of setting it.
StageClock& Clock() {
    static StageClock clock;
    return clock;
}

// The home page. Pressing `button` opens `page`.
Drawing FromHome(std::string_view button, Drawing page) {
    // The flag lives in the closure, so each call of FromHome() starts with a closed page.
    // `button` is compared with the whole id, unlike the parts of ids in Ways.
    return [=, isOpen = false](const Canvas& canvas) mutable {
        if (isOpen) return page(canvas);
        constexpr HomeButton Travel{"home.travel", "Shared/UI/btn-travel"},
            Trucks{"home.trucks", "Shared/UI/btn-trucks"};
        const TruckHomeArtwork artwork{{}, "Truck2/Home/truck2-bg", "Truck2/Home/truck2-title"};
        // The home page is still drawn in the pass that accepts the press. `page` is drawn for the
        // first time in the next pass.
        isOpen = TruckHomeView::Draw(canvas, artwork, {.Buttons = {Travel, Trucks}}) == button;
    };
}

Drawing Trucks() {
    TrucksPageSnapshot trucks;
    // Only the last of the three trucks is owned, because one way ends at a select button and
    // another starts at an unlock button.
    for (int index = 0; index < 3; ++index)
        trucks.Cards.push_back({.Truck = {.TruckId = "truck" + std::to_string(index),
                                    .DisplayName = "Soup",
                                    .UnlockDescription = "Soup",
                                    .UnlockPrices = {{TruckWalletCurrency::Coin, 20'000}}},
            .PicturePath = "Shared/Trucks/icon-truck0",
            .Owned = index == 2});
    // The shared pointer keeps one view, with its state, from painting to painting, even when the
    // Drawing is copied, as FromHome() does.
    return [=, view = std::make_shared<TrucksPageView>(Clock())](const Canvas& page) { view->Draw(page, trucks); };
}

// The travel page with all locations.
Drawing Travel(bool isUnlocked) {
    // All cards are in the same state, so `isUnlocked` decides whether the page is used for the
    // way to a visit or for the way to an unlock purchase.
    TravelPageSnapshot travel;
    for (const auto& location : Core::Domain::TravelCatalog::Newest()->Locations())
        travel.Cards.push_back({.Location = location, .Unlocked = isUnlocked, .HasEligibleTruck = true});
    return [=, view = std::make_shared<TravelPageView>(Clock())](const Canvas& page) { view->Draw(page, travel); };
}

Drawing Shop() {
    constexpr int Price = 300, Level = 7;
    // Filled on the first call and not changed afterwards, so its entries stay at the same
    // addresses for all later models. The view and the model are new on each call.
    static std::vector<Core::Application::TruckShopPurchaseDefinition> catalog;
    if (catalog.empty())
        for (int item = 0; item < 12; ++item)
            catalog.emplace_back("d" + std::to_string(item), TruckWalletCurrency::Coin, Price, Level);
    ShopViewModel model{.ProductResourceRoot = "Truck0/shop/", .HasExchange = true};
    for (const auto& item : catalog)
        model.Items.push_back(
            {item, Core::Application::TruckShopItemState::Available, "shop.item." + item.ItemId + ".description"});
    return [=, view = std::make_shared<ShopView>(Clock())](const Canvas& page) { view->Draw(page, model); };
}

// Starts with the list of options. Choosing to sign out or to delete the account switches the
// dialog for the next painting, and other choices leave it as it is. Both confirmations have the
// same button id, so the table needs one way for each.
Drawing Account() {
    return [view = std::make_shared<SettingsAccountDialogView>(Clock()), dialog = SettingsAccountDialog::Options](
               const Canvas& page) mutable {
        const auto choice = view->Draw(page, dialog, false);
        if (choice == SettingsAccountChoice::SignOut) dialog = SettingsAccountDialog::SignOut;
        if (choice == SettingsAccountChoice::DeleteAccount) dialog = SettingsAccountDialog::Delete;
    };
}

// The settings page. Pressing `button` opens `popup`.
Drawing Settings(SettingsPageActionKind button, Drawing popup) {
    return [=, isOpen = false](const Canvas& page) mutable {
        if (isOpen) return popup(page);
        const auto pressed = SettingsPageView::Draw(page, {.HasAccounts = true, .ShowPrivacyChoices = true});
        // No press gives an empty result, which must be ruled out before its kind is read. Presses
        // on other settings leave the page closed.
        isOpen = pressed && pressed->Kind == button;
    };
}

Drawing Languages() {
    return [view = std::make_shared<SettingsLanguageSelectionView>(Clock())](const Canvas& page) {
        // Loaded once, although the main test makes a new page for each finger position.
        static const auto localization = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
        view->Draw(page, localization, true, false);
    };
}

Drawing Privacy() {
    return [view = std::make_shared<ServicePopupView>(Clock())](const Canvas& page) { view->DrawPrivacy(page, true); };
}

Drawing SignIn() {
    return [view = std::make_shared<ServicePopupView>(Clock()), signsIn = false](const Canvas& page) mutable {
        // The offer stays while it has no answer or the answer is no. After a yes, the next
        // painting shows the sign-in popup instead.
        if (signsIn) view->DrawSignIn(page);
        else signsIn = view->DrawOffer(page, true).value_or(false);
    };
}

// `trucks` goes into the question unchanged. The table uses an empty list and a list of three, so
// the positions of the buttons are checked for both.
Drawing Cloud(std::vector<std::string> trucks) {
    constexpr bool SharedLocationDays = true;
    const auto noTravel =
        Core::Domain::TravelTransitionRules::Start(Core::Domain::TravelCatalog::Newest(), SharedLocationDays);
    const CloudSaveCard save{{0, 0, {{"truck0", 1}, {"truck1", 1}, {"truck2", 1}}, noTravel}, std::nullopt};
    using enum CloudConflictView::Step;
    using Core::Application::CloudConflictChoice;
    return [question = CloudQuestion{save, save, std::move(trucks)}, view = std::make_shared<CloudConflictView>(),
               step = Choosing, choice = CloudConflictChoice::Local](const Canvas& page) mutable {
        const auto action = view->Draw(page, step, choice, question);
        if (action == CloudConflictAction::None) return;
        // Both choices lead to the confirmation, and nothing leads back. `choice` starts as Local,
        // so only the choice of the cloud has to be stored.
        step = Confirming;
        if (action == CloudConflictAction::ChooseCloud) choice = CloudConflictChoice::Cloud;
    };
}

Drawing Exchange() {
    using namespace Core::Application;
    // The snapshot stays the same in all paintings and the result of Draw() is dropped, so no
    // exchange is ever carried out here.
    const GemToCoinExchangePageSnapshot exchange{.State = GemToCoinExchangeWorkflowState::Ready,
        .IsVisible = true,
        .Policy = std::make_shared<GemToCoinExchangePolicy>("sample", 50, std::string(64, '0')),
        .Wallet = WalletSnapshot(1, 0, 24, 1),
        .WalletIsCurrent = true};
    return [=, view = std::make_shared<GemToCoinExchangeView>(Clock())](
               const Canvas& page) { view->Draw(page, exchange, false); };
}

Drawing Run() {
    return [opening = std::make_shared<PopupOpeningAnimation>(Clock()), leaves = false](const Canvas& screen) mutable {
        // Set before each drawing, so the animation has the identity "return" by the time the
        // popup is first drawn, one painting after the press on Back.
        opening->SetIdentity(leaves ? "return" : "");
        if (leaves) GameplayModalView::DrawReturn(screen, *opening, "", "");
        else leaves = GameplayFooterView::Draw(screen, "Truck0", {}) == GameplayFooterButton::Back;
    };
}

// A button that opens a page or popup, and a costly button on that page or popup.
struct Way {
    // Because parts are enough, "shop.shelf" covers the shelf buttons of all items and ".visit"
    // those of all locations.
    std::string_view Opener, Costly;  // parts of the two buttons' ids
    // Makes a new page in its first state. A Drawing that has been used cannot serve again, since
    // its popup may already be open.
    std::function<Drawing()> Page;
    bool IsForGood = false;  // the costly button's action cannot be undone

    // GoogleTest finds this function by the type of its argument and uses it to describe the
    // parameter when a test fails.
    friend void PrintTo(const Way& way, std::ostream* out) { *out << "from " << way.Opener << " to " << way.Costly; }
};
const Way Ways[] = {
    {"home.trucks", "trucks.select", [] { return FromHome("home.trucks", Trucks()); }},
    {"home.travel", ".visit", [] { return FromHome("home.travel", Travel(true)); }},
    {"trucks.unlock.truck", "trucks.unlock.purchase", Trucks},
    {".unlock", "travel.unlock.purchase", [] { return Travel(false); }},
    {"shop.shelf", "shop.purchase", Shop},
    {"wallet.coin", "commerce.exchange.confirm", [] { return FromHome("wallet.coin", Exchange()); }},
    {"hud.back", "return.confirm", Run},
    {"settings.account.option.SignOut", "settings.account.confirm", Account},
    {"settings.account.option.DeleteAccount", "settings.account.confirm", Account, true},
    {"settings.action.ChooseLanguage", "settings.languageSelection.choose",
        [] { return Settings(SettingsPageActionKind::ChooseLanguage, Languages()); }},
    {"settings.action.PrivacyChoices", "services.privacy.with",
        [] { return Settings(SettingsPageActionKind::PrivacyChoices, Privacy()); }},
    {"commerce.signIn.confirm", "services.signIn.player", SignIn, true},
    {"cloud.choose", "cloud.confirm-action", [] { return Cloud({}); }, true},
    {"cloud.choose", "cloud.confirm-action", [] { return Cloud({"truck0", "truck1", "truck2"}); }, true},
};

// Paints the page and returns a copy of the matching controls, so the list stays valid when the
// stage paints again and replaces its own.
std::vector<GameplayDrawObservation> Controls(Stage& stage, std::string_view id) {
    auto controls = stage.Paint();
    std::erase_if(controls, [&](const auto& one) { return one.Kind != "hit" || one.Id.find(id) == std::string::npos; });
    return controls;
}

// Returns the control that accepts a press at this position; null if none of `controls` does.
const GameplayDrawObservation* FindPressed(
    Stage& stage, const std::vector<GameplayDrawObservation>& controls, Vec2 press) {
    // HotControl() names the control that holds the press, so it is read right after this event.
    // No MouseUp follows, so the press is not completed and the same stage can take the next one.
    // The returned pointer leads into `controls`, which must outlive it.
    stage.Send({.Type = EventType::MouseDown, .Pointer = press});
    const auto pressed =
        std::ranges::find(controls, Gui::HotControl(), [](const auto& one) { return Gui::IdOf(one.Id); });
    stage.Send({.Type = EventType::Ignore});
    return pressed == controls.end() ? nullptr : &*pressed;
}

// Distance from a point to the nearest point of the area, and 0 inside it. For an area from 100 to
// 200 across and 50 to 80 down, the point (230, 120) is nearest to (200, 80), so the distance is
// hypot(30, 40) = 50.
float Distance(const Rect& area, Vec2 point) {
    const Vec2 nearest{std::clamp(point.X, area.X, area.XMax()), std::clamp(point.Y, area.Y, area.YMax())};
    return std::hypot(point.X - nearest.X, point.Y - nearest.Y);
}

class StrayPressTests : public testing::TestWithParam<Way> {};
// GoogleTest allows only letters, digits and underscores in these names, and the ids contain dots.
// The index also tells apart the two ways for the cloud, which have the same ids.
INSTANTIATE_TEST_SUITE_P(Ways, StrayPressTests, testing::ValuesIn(Ways),
    [](const auto& info) { return "Way" + std::to_string(info.index); });

// Returns positions all over the visible part of a button.
std::vector<Vec2> Fingers(const Rect& button, const StageScreen& screen) {
    constexpr int Columns = 9, Rows = 5;
    std::vector<Vec2> fingers;
    for (int column = 0; column < Columns; ++column)
        for (int row = 0; row < Rows; ++row) {
            // Takes the middle of each cell in a grid of 9 by 5. For a button at 100 with a width
            // of 90, the columns are at 105, 115 and so on up to 185.
            const Vec2 at{button.X + button.Width * (static_cast<float>(column) + 0.5f) / Columns,
                button.Y + button.Height * (static_cast<float>(row) + 0.5f) / Rows};
            // A button in a list may reach beyond the screen, where no finger can touch it.
            if (Rect{0, 0, screen.Size.X, screen.Size.Y}.Contains(at)) fingers.push_back(at);
        }
    return fingers;
}

TEST_P(StrayPressTests, SecondTapDoesNotPressACostlyButton) {
    const auto& [opener, costlyId, page, isForGood] = GetParam();
    constexpr Vec2 Slips[] = {{30, 0}, {-30, 0}, {0, 30}, {0, -30}};
    std::vector<StageScreen> screens(std::begin(AllScreens), std::end(AllScreens));
    for (const Vec2 size : {Vec2{800, 533}, Vec2{480, 320}})
        screens.push_back({"small window", size, {0, 0, size.X, size.Y}});
    for (const auto& screen : screens) {
        // Serves only to find the opening buttons. It is never tapped, so it keeps showing the
        // page before the popup.
        Stage before(page(), screen);
        // A finger is a sixteenth of the screen's height but at least 40 pixels: 67.5 on a height
        // of 1080, and 40 instead of 20 on a height of 320.
        const float finger = std::max(screen.Size.Y / 16, 40.f);
        int appeared = 0, accepted = 0;
        float nearest = 1e9f;
        for (const auto& button : Controls(before, opener))
            for (const Vec2 place : Fingers(Stage::OnScreen(button), screen)) {
                Stage stage(page(), screen);
                stage.Tap(place);
                // Draws the popup once before the clock moves, so that its opening starts now and
                // is over a second later.
                stage.Paint();
                Clock().Milliseconds += 1000;  // the popup has opened
                const auto costly = Controls(stage, costlyId);
                // Counts finger positions, not buttons: each position adds 1 at most.
                appeared += !costly.empty();
                for (const auto& one : costly) nearest = std::min(nearest, Distance(Stage::OnScreen(one), place));
                // The player taps again at once, in the same position or a little beside it.
                for (const Vec2 slip : Slips)
                    for (const Vec2 press : {place, place + slip}) {
                        // Makes eight presses, each 0.45 seconds after the one before, which is
                        // less than the full second that Stage waits before a normal press. The
                        // last one comes 3.6 seconds after the tap and must not reach the costly
                        // button either.
                        Gui::Advance(0.45);
                        accepted += FindPressed(stage, costly, press) != nullptr;
                    }
            }
        // If an id in the table no longer matched, no costly button would be found and the next
        // check would pass without testing anything.
        EXPECT_GT(appeared, 0) << screen.Name;
        EXPECT_EQ(accepted, 0) << costlyId << " hears taps on " << opener << " on a " << screen.Name;
        if (isForGood) EXPECT_GT(nearest, finger) << screen.Name;
    }
}

TEST(FirstHomeGiftTests, DoubleClickClaimsTheGiftWithoutClosingThePopup) {
    using enum FirstHomeGiftPhase;
    auto phase = Available;
    Stage stage([&, view = std::make_shared<FirstHomeGiftView>(Clock())](const Canvas& page) {
        const auto action = view->Draw(page, phase, false);
        // Does what the game would do with the answer: a claim shows the claimed gift, and any
        // other action closes the popup.
        if (action != FirstHomeGiftAction::None) phase = action == FirstHomeGiftAction::Claim ? Claimed : Hidden;
    });
    Clock().Milliseconds += 1000;
    // Worked out once, while the claim button is shown, because the later presses must hit the
    // same place whatever is drawn there by then.
    const Vec2 place = stage.Area("firstgift.claim").Center();
    stage.Tap(place);
    const auto pressAgain = [&] {
        stage.Paint();
        // The events are sent directly because Stage::Tap() would first wait a full second. The
        // presses come 0.3 and 0.6 seconds after the claim: the first changes nothing, the second
        // closes the popup.
        Gui::Advance(0.3);
        stage.Send({.Type = EventType::MouseDown, .Pointer = place});
        stage.Send({.Type = EventType::MouseUp, .Pointer = place});
    };
    pressAgain();
    EXPECT_EQ(phase, Claimed);
    pressAgain();
    EXPECT_EQ(phase, Hidden);
}

}  // namespace
}  // namespace Pelmora::Presentation
