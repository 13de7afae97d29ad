#include "Pelmora.Presentation/Settings/SettingsPageView.h"

#include <algorithm>
#include <span>
#include <vector>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

using Kind = SettingsPageActionKind;
using Platform::TextAnchor;

constexpr Color Background = Color::Bytes(234, 217, 206);
constexpr LabelStyle Main{.Alignment = TextAnchor::MiddleLeft, .RichText = true, .Color = SettingsPageView::TextColor};
constexpr LabelStyle PlayerIdCaption{
    .Size = 62, .Alignment = TextAnchor::MiddleLeft, .Color = Color::Bytes(147, 101, 93)};
constexpr LabelStyle PlayerId{.Size = 62, .Alignment = TextAnchor::MiddleLeft, .Color = SettingsPageView::TextColor};
constexpr LabelStyle Privacy{.Alignment = TextAnchor::MiddleRight, .Color = Color::Bytes(196, 122, 125)};

constexpr Vec2 PageOrigin{0, 394};  // the page was laid out for a phone, which shows the middle of the canvas
constexpr Vec2 RowSize{1314, 264}, GameSize{292, 291}, SocialSize{168, 163};
constexpr Vec2 Rows[] = {{470, 183}, {468, 470}, {468, 764}, {468, 1063}, {467, 1347}};
constexpr Vec2 Games[] = {{2261, 456}, {2608, 456}, {2953, 456}, {2260, 823}, {2613, 823}, {2953, 822}};
constexpr Vec2 Socials[] = {{2220, 1397}, {2441, 1398}, {2662, 1400}, {2892, 1399}, {3121, 1399}};

Rect At(Vec2 corner, Vec2 size) {
    return {corner.X, corner.Y, size.X, size.Y};
}

// One drawing of the page; remembers what was pressed.
class Pass {
public:
    Pass(const Canvas& page, const SettingsPageSnapshot& settings) : page(page), settings(settings) {}

    std::optional<SettingsPageAction> Draw() {
        page.Fill("settings.background", Background);
        {
            const Gui::EnabledScope enabled(!settings.Busy);
            DrawRows();
            if (settings.HasLinks) DrawLinks(page.At(PageOrigin));
        }
        if (settings.ShowPrivacyChoices) DrawPrivacyChoices();
        if (BackButton(page, "settings.action.Back", {31, 18})) pressed = {Kind::Back};
        return pressed;
    }

private:
    void DrawRows() {
        struct Row {
            const char* Art;
            SettingsPageAction Action;
            std::vector<std::pair<std::string, std::string>> Lines;  // observation id and text
        };
        std::vector<Row> rows;
        if (settings.HasAccounts) {
            if (settings.PlayerName.empty())
                rows.push_back({"setting0-0", {Kind::SignIn}, {{"settings.signIn", Resolve("settings.signIn")}}});
            else
                rows.push_back({settings.IsInCloud ? "setting0-1" : "setting0-0", {Kind::AccountOptions},
                    {{"settings.playerId", Resolve("settings.playerId")},
                        {"settings.playerId.value", settings.PlayerName}}});
        }
        const auto add = [&](const char* art, SettingsPageAction action, const std::string& key, std::string text) {
            rows.push_back({art, action, {{key, std::move(text)}}});
        };
        const std::string music = settings.MusicEnabled ? "settings.music.on" : "settings.music.off";
        const std::string sfx = settings.SfxEnabled ? "settings.sfx.on" : "settings.sfx.off";
        add(settings.MusicEnabled ? "setting1-0" : "setting1-1", {Kind::SetMusic, -1, !settings.MusicEnabled}, music,
            Resolve(music));
        add(settings.SfxEnabled ? "setting2-1" : "setting2-0", {Kind::SetSfx, -1, !settings.SfxEnabled}, sfx,
            Resolve(sfx));
        add("setting3", {Kind::ChooseLanguage}, "settings.language",
            ResolveFormatted("settings.language", {Resolve("settings.locale." + settings.Locale)}));
        if (settings.HasHelp)
            add("setting4", {Kind::ContactHelp}, "settings.help",
                Resolve("settings.help.prompt") + "<color=#c47a7d>" + Resolve("settings.help.email") + "</color>");

        // Fewer rows stay in the middle, and without links beside them they move there from the left too.
        const float missing = static_cast<float>(std::size(Rows) - rows.size()) * (Rows[1].Y - Rows[0].Y);
        const Canvas column = page.At(PageOrigin + Vec2{settings.HasLinks ? 0.f : 793.f, missing / 2});
        for (std::size_t index = 0; index < rows.size(); ++index) {
            const Row& row = rows[index];
            const Vec2 corner = Rows[index];
            column.Art(std::string("GlobalPages/Settings/") + row.Art, At(corner, RowSize));
            const float width = row.Action.Kind == Kind::ChooseLanguage ? 870 : 1030;
            if (row.Lines.size() == 1) {
                column.Label(
                    row.Lines[0].first, {corner.X + 270, corner.Y + 50, width, 150}, row.Lines[0].second, Main);
            } else {
                column.Label(row.Lines[0].first, {corner.X + 267, corner.Y + 49, width, 76}, row.Lines[0].second,
                    PlayerIdCaption);
                column.Label(
                    row.Lines[1].first, {corner.X + 267, corner.Y + 126, width, 78}, row.Lines[1].second, PlayerId);
            }
            Button(column, At(corner, RowSize), row.Action);
        }
    }

    void DrawLinks(const Canvas& right) {
        right.Art("GlobalPages/Settings/frame", {2092, 184, 1309, 1092});
        right.Label("settings.collection", {2299, 246, 1025, 146}, Resolve("settings.collection"), Main);
        const auto icons = [&](const char* art, std::span<const Vec2> corners, Vec2 size, Kind kind) {
            for (int index = 0; index < static_cast<int>(corners.size()); ++index) {
                right.Art("GlobalPages/Settings/" + (art + std::to_string(index)), At(corners[index], size));
                Button(right, At(corners[index], size), {kind, index});
            }
        };
        icons("game", Games, GameSize, Kind::OpenGame);
        icons("icon", Socials, SocialSize, Kind::OpenSocial);
    }

    void DrawPrivacyChoices() {
        // So low that a long screen has room for it below the links.
        const Rect safe = page.Unmap(page.SafeArea());
        const Rect area{safe.XMax() - 88 - 1200, safe.YMax() - 20 - 100, 1200, 100};
        page.Label("settings.privacy.choices", area, Resolve("settings.privacy.choices"), Privacy);
        Button(page, area, {Kind::PrivacyChoices});
    }

    void Button(const Canvas& canvas, const Rect& area, const SettingsPageAction& action) {
        std::string id = "settings.action." + Platform::EnumName(action.Kind);
        if (action.Index >= 0) id += "." + std::to_string(action.Index);
        if (canvas.Button(id, area)) pressed = action;
    }

    const Canvas& page;
    const SettingsPageSnapshot& settings;
    std::optional<SettingsPageAction> pressed;
};

}  // namespace

std::optional<SettingsPageAction> SettingsPageView::Draw(const Canvas& page, const SettingsPageSnapshot& settings) {
    return Pass(page, settings).Draw();
}

}  // namespace Pelmora::Presentation
