/*
 * Draws the settings page and returns the action that belongs to the pressed control; it changes
 * no setting itself. SettingsPageView::Draw() makes a new Pass for each call, which collects the
 * rows from the snapshot, fits them and the links into the free room, and draws them. The controls
 * drawn by Pass::Button() store their action in `pressed`, as does the back button, and
 * Pass::Draw() returns it at the end. Positions inside rows and links are relative to their own
 * corner.
 */
#include "Pelmora.Presentation/Settings/SettingsPageView.h"

#include <algorithm>
#include <vector>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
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
constexpr LabelStyle Privacy{.Size = 52, .Color = SettingsPageView::TextColor};

constexpr Rect Rows{468, 577, 1314, 1428}, Links{2092, 578, 1309, 1376};
constexpr Vec2 RowSize{1314, 264}, GameSize{292, 291}, SocialSize{168, 163}, PrivacySize{624, 92};
// Five rows fill the height of Rows exactly: (1428 - 264) / 4 = 291 from one row to the next,
// which leaves a gap of 27.
constexpr float NextRow = (Rows.Height - RowSize.Y) / 4, NextSocial = 225;
// These corners are relative to Links. The social icons end at 1213 + 163 = 1376, the height of
// Links.
constexpr Vec2 NextGame{346, 367}, FirstGame{169, 272}, FirstSocial{124, 1213};

Rect At(Vec2 corner, Vec2 size) {
    return {corner.X, corner.Y, size.X, size.Y};
}

// Draws the settings page once, for one event, and finds out which control the player has pressed.
class Pass {
public:
    Pass(const Canvas& page, const SettingsPageSnapshot& settings) : page(page), settings(settings) {}

    std::optional<SettingsPageAction> Draw() {
        page.Fill("settings.background", Background);
        DrawRows();
        if (settings.ShowPrivacyChoices) DrawPrivacyChoices();
        if (BackButton(page, "settings.action.Back", {31, 18})) pressed = {Kind::Back};
        return pressed;
    }

private:
    struct Row {
        const char* Art;
        SettingsPageAction Action;
        std::vector<std::pair<std::string, std::string>> Lines;  // the label's id and its text
    };

    // Returns three to five rows from top to bottom: music, sounds and language are fixed, while
    // the account and help rows depend on the snapshot. An empty player name turns the account row
    // into a sign-in button.
    std::vector<Row> ListRows() const {
        std::vector<Row> rows;
        if (settings.HasAccounts) {
            if (settings.PlayerName.empty())
                rows.push_back({"setting0-0", {Kind::SignIn}, {{"settings.signIn", Resolve("settings.signIn")}}});
            else
                rows.push_back({settings.IsInCloud ? "setting0-1" : "setting0-0", {Kind::AccountOptions},
                    {{"settings.playerId", Resolve("settings.playerId")},
                        {"settings.playerId.value", settings.PlayerName}}});
        }
        // Adds a row with a single line of text, whose key also serves as the label's id.
        const auto add = [&](const char* art, SettingsPageAction action, const std::string& key, std::string text) {
            rows.push_back({art, action, {{key, std::move(text)}}});
        };
        // The text shows the present state, but the row's action carries the opposite one: while
        // music is on, a press asks for Enabled = false.
        const std::string music = settings.MusicEnabled ? "settings.music.on" : "settings.music.off";
        const std::string sfx = settings.SfxEnabled ? "settings.sfx.on" : "settings.sfx.off";
        // The picture "setting1-0" shows that music is on, but "setting2-0" shows that sounds are off.
        add(settings.MusicEnabled ? "setting1-0" : "setting1-1",
            {.Kind = Kind::SetMusic, .Enabled = !settings.MusicEnabled}, music, Resolve(music));
        add(settings.SfxEnabled ? "setting2-1" : "setting2-0", {.Kind = Kind::SetSfx, .Enabled = !settings.SfxEnabled},
            sfx, Resolve(sfx));
        add("setting3", {Kind::ChooseLanguage}, "settings.language",
            ResolveFormatted("settings.language", {Core::Application::PlayerTextCatalogs::Autonym(settings.Locale)}));
        if (settings.HasHelp)
            add("setting4", {Kind::ContactHelp}, "settings.help",
                Resolve("settings.help.prompt") + "<color=#c47a7d>" + Resolve("settings.help.email") + "</color>");
        return rows;
    }

    void DrawRows() {
        const auto rows = ListRows();
        // Five rows give 264 + 4 * 291 = 1428, three give 846. The subtraction cannot wrap around,
        // because ListRows() returns at least three rows.
        const float height = RowSize.Y + NextRow * static_cast<float>(rows.size() - 1);
        // Without links on the right, the rows are centred on the page.
        const Rect column{settings.HasLinks ? Rows.X : (Canvas::DesignSize.X - Rows.Width) / 2,
            Rows.Center().Y - height / 2, Rows.Width, height};
        constexpr float Margin = 60;
        const Canvas readable = page.Readable();
        const float right = settings.HasLinks ? Links.XMax() : column.XMax();
        // The space below the rows is measured in the units of `readable`, as the privacy button
        // is, and goes through pixels into page units. With the button it is 152 units: at scales
        // of 0.5 and 0.4, that is 76 pixels or 190 page units.
        const float pixelsBelowRows =
            (settings.ShowPrivacyChoices ? PrivacySize.Y + Margin : Margin) * readable.Scale();
        Rect room = AreaBelowBackButton(page, pixelsBelowRows / page.Scale());
        // Toasts appear at the top of this page, so the rows begin below them.
        const float top = std::max(room.Y, GlobalToastView::BottomAtTop(page));
        // Moves the top edge down and keeps the bottom edge, so the height must be set before Y.
        // With Y = 200, height 1000 and top = 300, the height becomes 900 and the bottom stays at
        // 1200.
        room.Height = room.YMax() - top;
        room.Y = top;
        const Canvas content =
            readable.Fitting({column.X - Margin, column.Y, right - column.X + 2 * Margin, column.Height}, room);
        for (std::size_t index = 0; index < rows.size(); ++index) {
            const Row& row = rows[index];
            // Puts the origin at the row's corner, so the numbers below hold for any row.
            const Canvas place = content.At({column.X, column.Y + NextRow * static_cast<float>(index)});
            place.Art(std::string("GlobalPages/Settings/") + row.Art, At({}, RowSize));
            // The text of the language row has less room, because the row's picture has an arrow at its right end.
            const float width = row.Action.Kind == Kind::ChooseLanguage ? 870 : 1030;
            // Two lines mean the account row of a signed-in player: a small caption above the
            // name.
            if (row.Lines.size() == 1) {
                place.Label(row.Lines[0].first, {270, 50, width, 150}, row.Lines[0].second, Main);
            } else {
                place.Label(row.Lines[0].first, {267, 49, width, 76}, row.Lines[0].second, PlayerIdCaption);
                place.Label(row.Lines[1].first, {267, 126, width, 78}, row.Lines[1].second, PlayerId);
            }
            Button(place, At({}, RowSize), row.Action);
        }
        // Uses the same canvas as the rows, so both sides keep their common scale.
        if (settings.HasLinks) DrawLinks(content.At(Links.Position()));
    }

    void DrawLinks(const Canvas& links) {
        links.Art("GlobalPages/Settings/frame", {0, 0, 1309, 1092});
        links.Label("settings.collection", {207, 62, 1025, 146}, Resolve("settings.collection"), Main);
        // The index selects the picture and also goes into the action, so the numbering of the
        // pictures must match what the caller opens.
        const auto icon = [&](const char* art, Vec2 corner, Vec2 size, Kind kind, int index) {
            links.Art("GlobalPages/Settings/" + (art + std::to_string(index)), At(corner, size));
            Button(links, At(corner, size), {kind, index});
        };
        for (int index = 0; index < 6; ++index) {
            // Three games per line: index 4 gives column 1 and row 1, so its corner is (169 + 346,
            // 272 + 367) = (515, 639).
            const int column = index % 3, row = index / 3;
            const Vec2 step{NextGame.X * static_cast<float>(column), NextGame.Y * static_cast<float>(row)};
            icon("game", FirstGame + step, GameSize, Kind::OpenGame, index);
        }
        for (int index = 0; index < 5; ++index)
            icon("icon", FirstSocial + Vec2{NextSocial * static_cast<float>(index), 0}, SocialSize, Kind::OpenSocial,
                index);
    }

    void DrawPrivacyChoices() {
        const Canvas corner = page.Readable();
        // This button is tied to the bottom right of the safe area, not to the fitted rows, so
        // that area is converted into the units of `corner`.
        const Rect safe = corner.Unmap(page.SafeArea());
        // Subtracting the size from the bottom right corner gives the top left one; the gaps are
        // 88 units on the right and 30 below.
        const Rect area = At(Vec2{safe.XMax(), safe.YMax()} - PrivacySize - Vec2{88, 30}, PrivacySize);
        corner.Art("Shared/UI/btn-words", area);
        corner.Label("settings.privacy.choices", {area.X + 40, area.Y, area.Width - 80, area.Height},
            Resolve("settings.privacy.choices"), Privacy);
        Button(corner, area, {Kind::PrivacyChoices});
    }

    void Button(const Canvas& canvas, const Rect& area, const SettingsPageAction& action) {
        std::string id = "settings.action." + Platform::EnumName(action.Kind);
        // Games and social links share a kind, so the index keeps their ids distinct. Actions with
        // a negative index keep the plain id.
        if (action.Index >= 0) id += "." + std::to_string(action.Index);
        if (canvas.Button(id, area)) pressed = action;
    }

    // Both references must outlive the Pass. SettingsPageView::Draw() ensures this by using it
    // within a single expression.
    const Canvas& page;
    const SettingsPageSnapshot& settings;
    std::optional<SettingsPageAction> pressed;
};

}  // namespace

std::optional<SettingsPageAction> SettingsPageView::Draw(const Canvas& page, const SettingsPageSnapshot& settings) {
    return Pass(page, settings).Draw();
}

}  // namespace Pelmora::Presentation
