/*
 * Draws the list of languages in two columns and returns the player's choice, without changing the
 * language itself. The rows come from the localization service, which also tells which language is
 * current and whether the English fallback is active. Draw() must also be called while the list is
 * closed, so that the opening animation notices the change.
 */
#include "Pelmora.Presentation/Settings/SettingsLanguageSelectionView.h"

#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Pelmora.Presentation/Settings/SettingsPageView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;

constexpr Rect Panel{1082, 696, 1675, 1167};
constexpr int RowsPerColumn = 5;
static_assert(Core::Application::PlayerSettingsSchema::DefaultSupportedLocales.size() <= 2 * RowsPerColumn,
    "The list of languages has two columns: make room for more.");
constexpr Color Gold{1, 0.91f, 0.62f, 1};  // colour of the current language's button
constexpr LabelStyle Heading{.Size = 80, .Color = SettingsPageView::TextColor};
constexpr LabelStyle Option{.Size = 52, .Color = SettingsPageView::TextColor};
constexpr LabelStyle Note{.Size = 32, .WordWrap = true, .Color = SettingsPageView::TextColor};

}  // namespace

std::optional<std::string> SettingsLanguageSelectionView::Draw(
    const Canvas& page, const Core::Application::RuntimeLocalizationService& localization, bool open, bool busy) {
    // Stands before the early return, so that closing the popup changes the identity too.
    opening.SetIdentity(open ? "settings.languageSelection" : "");
    if (!open) return std::nullopt;

    const PopupScope popup(page, {"settings.languageSelection", Panel, Panel}, opening);
    const Canvas inside = popup.At(Panel.Position());
    inside.Art("Truck0/UI/popup-small", {0, 0, Panel.Width, Panel.Height});
    inside.Label("settings.languageSelection.title", {210, 360, 1255, 120}, Resolve("settings.languageSelection.title"),
        Heading);

    std::optional<std::string> choice;
    int index = 0;
    for (const auto& locale : localization.SelectableLocales()) {
        // Fills the left column first, then the right one: index 7 gives x = 867 and y = 520 + 105
        // * 2 = 730. The fifth row ends at 1032, just above the fallback note at 1050.
        const Rect area{index < RowsPerColumn ? 182.f : 867.f, 520.f + 105 * (index % RowsPerColumn), 624, 92};
        ++index;
        const std::string name = Core::Application::PlayerTextCatalogs::Autonym(locale);
        const bool isCurrent = locale == localization.CurrentLocale();
        {
            // The tint colours the button's picture only; its scope ends before the name is drawn.
            const Gui::TintScope gold(isCurrent ? Gold : PlayerColors::White);
            inside.Art("Shared/UI/btn-words", area);
        }
        {
            // Draws each name in the font of its language.
            const LocalizedTextRendering::Scope language(locale);
            inside.Label("settings.languageSelection.option." + locale, area, isCurrent ? "* " + name : name, Option);
        }
        // The locale is part of the id, which keeps the buttons apart. The current language can be
        // chosen as well.
        if (inside.CostlyButton("settings.languageSelection.choose." + locale, area, !busy)) choice = locale;
    }
    if (localization.EnglishFallbackActive())
        inside.Label("settings.languageSelection.fallback", {210, 1050, 1255, 85},
            Resolve("settings.languageSelection.fallback"), Note);
    // Assigning this still gives the optional a value, so the caller can tell closing the list
    // from no press at all.
    constexpr const char* NoLanguage = "";
    if (popup.CloseButton("settings.languageSelection.close", {1500, 105}, !busy)) choice = NoLanguage;
    return choice;
}

}  // namespace Pelmora::Presentation
