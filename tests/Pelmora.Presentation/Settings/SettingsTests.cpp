/*
 * Draws the settings page, the language selection, the account dialog and toasts on a simulated
 * stage and checks the actions they return. The views change nothing themselves: a test reads the
 * action, then sets the next state, and the following paint shows it. The callbacks keep the last
 * real action, as most paints return none.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Settings/SettingsAccountDialogView.h"
#include "Pelmora.Presentation/Settings/SettingsLanguageSelectionView.h"
#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

using Kind = SettingsPageActionKind;

// Draws the page from `settings`, so a test only has to change that member before it uses the
// stage. The stage comes last because its callback uses the other two members, which therefore
// exist before it and outlive it.
class SettingsPageTests : public testing::Test {
protected:
    SettingsPageSnapshot settings;
    std::optional<SettingsPageAction> pressed;
    Stage stage{[this](const Canvas& page) {
        if (const auto action = SettingsPageView::Draw(page, settings)) pressed = action;
    }};
};

TEST_F(SettingsPageTests, EveryControlReturnsItsAction) {
    settings = {.MusicEnabled = true,
        .SfxEnabled = false,
        .HasAccounts = true,
        .HasHelp = true,
        .HasLinks = true,
        .ShowPrivacyChoices = true};
    // A switch returns the value it should change to: music is on, so its action carries false,
    // and sound effects are off, so theirs carries true. Rows that exist several times have their
    // index both in the id and in the action, as OpenGame.5 does; the switches carry -1 there.
    const std::pair<const char*, SettingsPageAction> controls[] = {{"SignIn", {Kind::SignIn}},
        {"SetMusic", {Kind::SetMusic, -1, false}}, {"SetSfx", {Kind::SetSfx, -1, true}},
        {"ChooseLanguage", {Kind::ChooseLanguage}}, {"ContactHelp", {Kind::ContactHelp}},
        {"OpenGame.5", {Kind::OpenGame, 5}}, {"OpenSocial.0", {Kind::OpenSocial, 0}},
        {"PrivacyChoices", {Kind::PrivacyChoices}}, {"Back", {Kind::Back}}};
    for (const auto& [id, action] : controls) {
        EXPECT_TRUE(stage.Press(std::string("settings.action.") + id)) << id;
        EXPECT_EQ(pressed, action) << id;
    }
    // With a player name, the page shows the name and offers the account options.
    settings.PlayerName = "Player 2";
    EXPECT_EQ(stage.Text("settings.playerId.value"), "Player 2");
    EXPECT_TRUE(stage.Press("settings.action.AccountOptions"));
}

TEST_F(SettingsPageTests, HidesRowsOfMissingFeatures) {
    // The settings have their default values here, so no optional feature is present.
    for (const char* id : {"SignIn", "ContactHelp", "OpenGame.0", "OpenSocial.0", "PrivacyChoices"})
        EXPECT_FALSE(stage.Shows(std::string("settings.action.") + id)) << id;
    // The remaining switch has to stay in the middle of the screen, within 2 pixels.
    EXPECT_NEAR(stage.Area("settings.action.SetSfx").Center().X, Monitor.Size.X / 2, 2);
}

TEST(SettingsLanguageTests, ListsEachLanguageByItsOwnName) {
    auto localization = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    localization.ApplyCommittedLocale("ja");
    SettingsLanguageSelectionView view;
    std::optional<std::string> choice;
    bool busy = false;
    Stage stage([&](const Canvas& page) {
        if (const auto answer = view.Draw(page, localization, true, busy)) choice = answer;
    });
    // The star marks the language in use.
    EXPECT_EQ(stage.Text("settings.languageSelection.option.ja"), "* 日本語");
    // Korean needs its own font even while the page is in Japanese.
    EXPECT_TRUE(stage.Find("settings.languageSelection.option.ko")->Font.starts_with("NotoSansKR"));
    stage.Press("settings.languageSelection.choose.pt-BR");
    EXPECT_EQ(choice, "pt-BR");
    stage.Press("settings.languageSelection.close");
    EXPECT_EQ(choice, "");
    // Closing has also given an answer, so the choice must be cleared to show that a busy view
    // gives none.
    choice.reset();
    busy = true;
    stage.Press("settings.languageSelection.choose.de");
    stage.Press("settings.languageSelection.close");
    EXPECT_FALSE(choice);
}

TEST(SettingsAccountTests, DeletingTheAccountNeedsConfirmation) {
    SettingsAccountDialogView view;
    auto dialog = SettingsAccountDialog::None;
    auto choice = SettingsAccountChoice::None;
    Stage stage([&](const Canvas& page) {
        const auto answer = view.Draw(page, dialog, false);
        if (answer != SettingsAccountChoice::None) choice = answer;
    });
    // Without a dialog, nothing is drawn, not even a background.
    EXPECT_TRUE(stage.Paint().empty());
    dialog = SettingsAccountDialog::Options;
    stage.Press("settings.account.option.DeleteAccount");
    EXPECT_EQ(choice, SettingsAccountChoice::DeleteAccount);
    // The view does not go on to the confirmation by itself; whoever owns the dialog state has to
    // switch it.
    dialog = SettingsAccountDialog::Delete;
    EXPECT_EQ(stage.Text("settings.account.delete"), "DELETE");
    stage.Press("settings.account.confirm");
    EXPECT_EQ(choice, SettingsAccountChoice::Confirm);
    // Closing the confirmation counts as Cancel, so it can be told apart from no answer.
    stage.Press("settings.account.close");
    EXPECT_EQ(choice, SettingsAccountChoice::Cancel);
}

TEST(SettingsMessageTests, ToastsHideNoControls) {
    // Copies the usual screens to add small windows, where a toast has the least room beside the
    // controls. Their safe area is the whole window.
    std::vector<StageScreen> screens(std::begin(AllScreens), std::end(AllScreens));
    for (const Vec2 size : {Vec2{800, 533}, Vec2{480, 320}, Vec2{600, 320}})
        screens.push_back({"small window", size, {0, 0, size.X, size.Y}});
    for (const auto& screen : screens)
        for (const auto locale : Core::Application::PlayerSettingsSchema::DefaultSupportedLocales)
            for (const char* message : {"settings.account.signedOut", "settings.account.delete.localFailed"}) {
                Stage stage(
                    [&](const Canvas& page) {
                        SettingsPageView::Draw(page, {.HasAccounts = true, .ShowPrivacyChoices = true});
                        GlobalToastView::DrawPanel(
                            page, "message", LocalizedTextRendering::Resolve(message), ToastPlace::Top);
                    },
                    screen, locale);
                const Rect panel = stage.Area("message.frame");
                // Paint returns all that was drawn, and the entries of the kind "hit" are the
                // areas that accept presses.
                for (const auto& one : stage.Paint()) {
                    // The areas overlap only if the intersection has both a width and a height, so
                    // a control may touch the edge of the toast.
                    const Rect hidden = Stage::OnScreen(one).Intersection(panel);
                    if (one.Kind == "hit")
                        EXPECT_FALSE(hidden.Width > 0 && hidden.Height > 0)
                            << one.Id << " on a " << screen.Name << ": " << locale << ", " << message;
                }
            }
}

}  // namespace
}  // namespace Pelmora::Presentation
