/*
 * Draws the account popups of the settings page and returns what the player pressed, without
 * carrying it out. One Draw() serves all dialogs: Options lists three actions, while SignOut and
 * Delete share a layout with a title, a text and a confirm button. The caller holds the current
 * dialog and decides which one follows a choice.
 */
#include "Pelmora.Presentation/Settings/SettingsAccountDialogView.h"

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Engine/Text/Text.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;

constexpr Rect Panel{1082, 696, 1675, 1167};
constexpr LabelStyle Title{.Size = 90, .WordWrap = true, .Color = SettingsPageView::TextColor};
constexpr LabelStyle Body{.Size = 56, .WordWrap = true, .Color = SettingsPageView::TextColor};
constexpr LabelStyle Option{.Size = 64, .Color = SettingsPageView::TextColor};
constexpr LabelStyle ButtonText{.Color = SettingsPageView::TextColor};

}  // namespace

SettingsAccountChoice SettingsAccountDialogView::Draw(const Canvas& page, SettingsAccountDialog dialog, bool busy) {
    using enum SettingsAccountChoice;
    // Here the bare names None and SignOut mean choices. The dialogs have members with the same
    // names, so they are written in full.
    if (dialog == SettingsAccountDialog::None) {
        // Keep calling Draw() with None after a popup closes, because the animation is reset
        // nowhere else.
        opening.Reset();
        return None;
    }
    // The dialog's name is part of the identity, so going from Options to Delete counts as a new
    // popup.
    opening.SetIdentity("settings.account." + Platform::EnumName(dialog));
    const PopupScope popup(page, {"settings.account", Panel, Panel}, opening);
    const Canvas inside = popup.At(Panel.Position());
    inside.Art("Truck0/UI/popup-small", {0, 0, Panel.Width, Panel.Height});
    auto choice = popup.CloseButton("settings.account.close", {1500, 105}, !busy) ? Cancel : None;

    if (dialog == SettingsAccountDialog::Options) {
        const auto option = [&](float y, std::string_view key, std::string_view id, SettingsAccountChoice answer) {
            const Rect row{250, y, 1175, 120};
            inside.Art("GlobalPages/Settings/option", row);
            inside.Label(key, row, Resolve(key), Option);
            if (inside.Button("settings.account.option." + std::string(id), row)) choice = answer;
        };
        option(435, "settings.account.copy", "CopyPlayerId", CopyPlayerId);
        // Repeated taps on this option must not delete the account: the next popup has its confirm button elsewhere.
        option(600, "settings.account.deleteOption", "DeleteAccount", DeleteAccount);
        // This row ends at 885, also above the confirm button of the next popup, which begins at
        // 915.
        option(765, "settings.account.signOut", "SignOut", SignOut);
        return choice;
    }
    // Only SignOut and Delete get this far. The key itself names the button's text; with ".title"
    // and ".body" it names the other two.
    const std::string key =
        dialog == SettingsAccountDialog::Delete ? "settings.account.delete" : "settings.account.signOut";
    constexpr Rect button{536, 915, 602, 140};
    inside.Label(key + ".title", {180, 415, 1315, 135}, Resolve(key + ".title"), Title);
    inside.Label(key + ".body", {195, 580, 1285, 270}, Resolve(key + ".body"), Body);
    inside.Art("Truck0/UI/btn-grey", button);
    inside.Label(key, button, Platform::Text::ToUpper(Resolve(key)), ButtonText);
    // Confirm does not say what was confirmed; the caller knows it from the dialog it passed in.
    if (inside.CostlyButton("settings.account.confirm", button, !busy)) choice = Confirm;
    return choice;
}

}  // namespace Pelmora::Presentation
