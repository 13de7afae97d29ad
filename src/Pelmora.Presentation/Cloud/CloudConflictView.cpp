#include "Pelmora.Presentation/Cloud/CloudConflictView.h"

#include <algorithm>
#include <ctime>

#include "Platform.Base/Text.h"

#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

using Core::Application::CloudConflictChoice;
using LocalizedTextRendering::Resolve;

namespace {

constexpr Color Paper{1, 0.965f, 0.898f, 1}, Card{0.973f, 0.906f, 0.8f, 1}, Ink{0.357f, 0.229f, 0.161f, 1};
constexpr Color Orange{0.945f, 0.6f, 0.29f, 1}, Green{0.36f, 0.71f, 0.5f, 1}, Plain{0.79f, 0.72f, 0.65f, 1};
constexpr Rect Panel{620, 530, 2600, 1500};
constexpr float Round = 60;

constexpr LabelStyle Title{.Size = 110, .Font = LabelFont::SemiBold, .Color = Ink};
constexpr LabelStyle Subtitle{.Size = 58, .WordWrap = true, .Color = Ink};
constexpr LabelStyle Heading{.Size = 80, .Font = LabelFont::SemiBold, .Color = Ink};
constexpr LabelStyle Summary{
    .Size = 62, .Alignment = Platform::TextAnchor::UpperCenter, .WordWrap = true, .RichText = true, .Color = Ink};
constexpr LabelStyle Later{.Size = 60, .Font = LabelFont::SemiBold, .Color = PlayerColors::White};
constexpr LabelStyle Note{.Size = 64, .WordWrap = true, .Color = Ink};
constexpr LabelStyle Status{.Size = 60, .Alignment = Platform::TextAnchor::MiddleLeft, .WordWrap = true, .Color = Ink};
constexpr LabelStyle ButtonText{.Size = 64, .Font = LabelFont::SemiBold, .Color = PlayerColors::White};

bool FlatButton(const Canvas& canvas, std::string_view id, std::string_view textKey, const Rect& area, Color color) {
    const std::string name(id);
    canvas.Solid(name + ".background", area, color, Round);
    canvas.Label(
        name + ".label", {area.X + 20, area.Y + 10, area.Width - 40, area.Height - 20}, Resolve(textKey), ButtonText);
    return canvas.Button(id, area);
}

std::string LocalTime(Core::Application::UtcTime time) {
    const std::time_t seconds = std::chrono::floor<std::chrono::seconds>(time).time_since_epoch().count();
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local);
    return text;
}

// A save's description in which only what the other one does not say stands out.
std::string Compare(const std::string& text, const std::string& other) {
    const auto others = Platform::Split(other, '\n');
    std::string compared;
    for (const auto line : Platform::Split(text, '\n')) {
        const bool isSame = std::ranges::find(others, line) != others.end();
        compared += isSame ? "<color=#b0947f>" + std::string(line) + "</color>\n" : std::string(line) + "\n";
    }
    compared.pop_back();
    return compared;
}

}  // namespace

std::string CloudSaveCard::Describe(const std::vector<std::string>& truckIds) const {
    const auto line = [](std::string_view key, std::initializer_list<std::string> values) {
        return Platform::FormatText(Resolve(key), values) + "\n";
    };
    std::string text = line("cloud.last-played", {SavedAt ? LocalTime(*SavedAt) : Resolve("cloud.not-recorded")}) +
        "\n" + line("cloud.coins", {std::to_string(Progress.Coins)}) +
        line("cloud.gems", {std::to_string(Progress.Gems)}) + "\n";
    for (const auto& truckId : truckIds) {
        const auto level = Progress.TruckLevels.find(truckId);
        const auto* travel = Progress.Travel->FindTruck(truckId);
        if (level == Progress.TruckLevels.end() && !travel) continue;
        text += line("cloud.truck",
            {Resolve("trucks." + truckId + ".name"),
                std::to_string(level == Progress.TruckLevels.end() ? 1 : level->second)});
        if (!travel) continue;
        for (const auto& location : travel->Locations)
            text += line("cloud.location",
                {std::to_string(location.LocationIndex + 1), std::to_string(location.TotalVisitDays)});
    }
    return std::string(Platform::Trim(text));
}

CloudConflictAction CloudConflictView::Draw(
    const Canvas& page, Step step, CloudConflictChoice selection, const std::string& local, const std::string& cloud) {
    using enum CloudConflictAction;
    auto action = None;
    const auto press = [&action](bool pressed, CloudConflictAction meaning) {
        if (pressed) action = meaning;
    };
    opening.SetIdentity(step == Step::Hidden ? "" : "cloud");
    if (step == Step::Hidden) return None;

    const PopupScope popup(page, {"cloud", Panel, {Panel.X, Panel.Y, Panel.Width, Panel.Height + 110}}, opening);
    popup.Solid("cloud.panel", Panel, Paper, Round);
    popup.Label("cloud.title", {720, 595, 2400, 150}, Resolve("cloud.title"), Title);
    popup.Label("cloud.subtitle", {720, 740, 2400, 130}, Resolve("cloud.subtitle"), Subtitle);
    {
        const Gui::EnabledScope enabled(step == Step::Choosing);
        const auto card = [&](std::string_view id, float x, std::string_view choiceKey, Color color, Scroller& scroller,
                              const std::string& text) {
            const std::string name(id);
            popup.Solid(name + ".card", {x, 889, 1150, 1080}, Card, Round);
            popup.Label(name + ".heading", {x + 50, 919, 1050, 120}, Resolve(id), Heading);
            DrawSummary(popup, scroller, name + ".summary", {x + 75, 1062, 1000, 692}, text);
            return FlatButton(popup, choiceKey, choiceKey, {x + 100, 1764, 950, 170}, color);
        };
        press(
            card("cloud.local", 705, "cloud.choose-local", Orange, localScroller, Compare(local, cloud)), ChooseLocal);
        press(
            card("cloud.remote", 1985, "cloud.choose-cloud", Green, cloudScroller, Compare(cloud, local)), ChooseCloud);
        const Rect later{Panel.X, Panel.YMax() + 10, Panel.Width, 100};
        popup.Label("cloud.later.label", later, Resolve("cloud.later"), Later);
        press(popup.BackButton("cloud.later", later), Back);
    }
    if (step == Step::Choosing) return action;

    const bool keepsLocal = selection == CloudConflictChoice::Local;
    const std::string sides[] = {
        Resolve(keepsLocal ? "cloud.local" : "cloud.remote"), Resolve(keepsLocal ? "cloud.remote" : "cloud.local")};
    const Gui::EnabledScope enabled(step == Step::Confirming);
    popup.Fill("cloud.confirm.dimmer", {0.3f, 0.2f, 0.15f, 0.45f});
    popup.Solid("cloud.confirm.panel", {1170, 855, 1500, 850}, Paper, Round);
    popup.Label(
        "cloud.confirm.note", {1245, 910, 1350, 500}, Platform::FormatText(Resolve("cloud.confirm"), sides), Note);
    press(FlatButton(popup, "cloud.confirm.back", "commerce.signIn.cancel", {1310, 1480, 560, 160}, Plain), Back);
    press(FlatButton(popup, "cloud.confirm-action", "cloud.confirm-action", {1970, 1480, 560, 160}, Green), Confirm);
    return action;
}

bool CloudConflictView::DrawStatus(const Canvas& screen, std::string_view textKey, std::string_view actionKey) {
    const Rect panel = GlobalToastView::PanelRect(screen, 0);
    screen.Solid("cloud.status.panel", panel, PlayerColors::White, 55);
    screen.Label("cloud.status", {panel.X + 70, panel.Y, panel.Width - 910, panel.Height}, Resolve(textKey), Status);
    return FlatButton(
        screen, "cloud.sync", actionKey, {panel.XMax() - 770, panel.Y + 35, 700, panel.Height - 70}, Green);
}

void CloudConflictView::DrawSummary(
    const Canvas& popup, Scroller& scroller, std::string_view id, const Rect& area, const std::string& text) {
    const float height = std::max(area.Height, popup.TextHeight(text, Summary, area.Width));
    const Rect pixels = popup.Map(area);
    scroller.Update(pixels, height * popup.Scale());
    if (height > area.Height) {  // the text goes on, and this is where one is
        const float share = area.Height / height, offset = scroller.Offset() / popup.Scale();
        const Rect track{area.XMax() + 15, area.Y, 20, area.Height};
        popup.Solid(std::string(id) + ".track", track, Paper, 10);
        popup.Solid(std::string(id) + ".bar", {track.X, track.Y + offset * share, 20, track.Height * share}, Plain, 10);
    }
    const Gui::ClipScope clip(pixels, {0, scroller.Offset()});
    popup.Placed({}, popup.Scale()).Label(id, {0, 0, area.Width, height}, text, Summary);
}

}  // namespace Pelmora::Presentation
