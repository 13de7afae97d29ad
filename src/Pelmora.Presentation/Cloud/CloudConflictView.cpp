#include "Pelmora.Presentation/Cloud/CloudConflictView.h"

#include <algorithm>
#include <ctime>

#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation {

using Core::Application::CloudConflictChoice;
using LocalizedTextRendering::Resolve;

namespace {

constexpr Color Paper{1, 0.965f, 0.898f, 1}, Pale{0.973f, 0.906f, 0.8f, 1}, Ink{0.357f, 0.229f, 0.161f, 1};
constexpr Color Orange{0.945f, 0.6f, 0.29f, 1}, Green{0.36f, 0.71f, 0.5f, 1}, Plain{0.79f, 0.72f, 0.65f, 1};
constexpr float Round = 60;
constexpr Vec2 Popup{2600, 880}, CardSize{1150, 460};  // without the summaries, which are as high as their text
constexpr float SummaryWidth = 1050;
constexpr Rect Later{1000, 40, 600, 150};  // below the popup

constexpr LabelStyle Title{.Size = 110, .Font = LabelFont::SemiBold, .Color = Ink};
constexpr LabelStyle Subtitle{.Size = 58, .WordWrap = true, .Color = Ink};
constexpr LabelStyle Heading{.Size = 80, .Font = LabelFont::SemiBold, .Color = Ink};
constexpr LabelStyle Summary{
    .Size = 62, .Alignment = Platform::TextAnchor::UpperCenter, .WordWrap = true, .RichText = true, .Color = Ink};
constexpr LabelStyle Note{.Size = 64, .WordWrap = true, .Color = Ink};
constexpr LabelStyle Status{.Size = 60, .Alignment = Platform::TextAnchor::MiddleLeft, .WordWrap = true, .Color = Ink};
constexpr LabelStyle ButtonText{.Size = 64, .Font = LabelFont::SemiBold, .Color = Ink};

void DrawFlatButton(
    const Canvas& canvas, std::string_view id, std::string_view textKey, const Rect& area, Color color) {
    constexpr Color Shade{0.8f, 0.76f, 0.74f, 1};
    constexpr float Thickness = 14;
    const std::string name(id);
    canvas.Solid(name + ".edge", area, color * Shade, Round);
    canvas.Solid(name + ".background", {area.X, area.Y, area.Width, area.Height - Thickness}, color, Round);
    canvas.Label(name + ".label", {area.X + 20, area.Y + 10, area.Width - 40, area.Height - 20 - Thickness},
        Resolve(textKey), ButtonText);
}

bool FlatButton(const Canvas& canvas, std::string_view id, std::string_view textKey, const Rect& area, Color color) {
    DrawFlatButton(canvas, id, textKey, area, color);
    return canvas.Button(id, area);
}

bool FlatBackButton(const Canvas& canvas, std::string_view id, std::string_view textKey, const Rect& area) {
    DrawFlatButton(canvas, id, textKey, area, Plain);
    return canvas.BackButton(id, area);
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
        compared += isSame ? "<color=#96755f>" + std::string(line) + "</color>\n" : std::string(line) + "\n";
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
    opening.SetIdentity(step == Step::Hidden ? "" : step == Step::Choosing ? "cloud" : "cloud.confirm");
    if (step == Step::Hidden) return CloudConflictAction::None;
    return step == Step::Choosing ? DrawChoice(page, local, cloud)
                                  : DrawConfirmation(page, selection, step == Step::Confirming);
}

CloudConflictAction CloudConflictView::DrawChoice(
    const Canvas& page, const std::string& local, const std::string& cloud) const {
    const auto height = [&page](const std::string& text) { return page.TextHeight(text, Summary, SummaryWidth); };
    const float summary = std::max(height(local), height(cloud));
    const Vec2 size{Popup.X, Popup.Y + summary}, corner = (Canvas::DesignSize - size) * 0.5f;
    const PopupScope popup(page,
        {"cloud", {corner.X, corner.Y, size.X, size.Y}, {corner.X, corner.Y, size.X, size.Y + Later.YMax()}}, opening);
    const Canvas inside = popup.At(corner);
    inside.Solid("cloud.panel", {0, 0, size.X, size.Y}, Paper, Round);
    inside.Label("cloud.title", {100, 65, 2400, 150}, Resolve("cloud.title"), Title);
    inside.Label("cloud.subtitle", {100, 210, 2400, 130}, Resolve("cloud.subtitle"), Subtitle);

    const auto card = [&](std::string_view id, float x, std::string_view choiceKey, Color color,
                          const std::string& text) {
        const std::string name(id);
        const Canvas card = inside.At({x, 359});
        card.Solid(name + ".card", {0, 0, CardSize.X, CardSize.Y + summary}, Pale, Round);
        card.Label(name + ".heading", {50, 30, 1050, 120}, Resolve(id), Heading);
        card.Label(name + ".summary", {50, 173, SummaryWidth, summary}, text, Summary);
        return FlatButton(card, choiceKey, choiceKey, {100, 233 + summary, 950, 184}, color);
    };
    auto action = CloudConflictAction::None;
    if (card("cloud.local", 85, "cloud.choose-local", Orange, Compare(local, cloud)))
        action = CloudConflictAction::ChooseLocal;
    if (card("cloud.remote", 1365, "cloud.choose-cloud", Green, Compare(cloud, local)))
        action = CloudConflictAction::ChooseCloud;
    if (FlatBackButton(inside.At({0, size.Y}), "cloud.later", "cloud.later", Later)) action = CloudConflictAction::Back;
    return action;
}

CloudConflictAction CloudConflictView::DrawConfirmation(
    const Canvas& page, CloudConflictChoice selection, bool enabled) const {
    constexpr Rect Panel{1170, 855, 1500, 850};
    const bool keepsLocal = selection == CloudConflictChoice::Local;
    const std::string sides[] = {
        Resolve(keepsLocal ? "cloud.local" : "cloud.remote"), Resolve(keepsLocal ? "cloud.remote" : "cloud.local")};
    const PopupScope popup(page, {"cloud.confirm", Panel, Panel}, opening);
    const Gui::EnabledScope answers(enabled);
    popup.Solid("cloud.confirm.panel", Panel, Paper, Round);
    popup.Label(
        "cloud.confirm.note", {1245, 910, 1350, 500}, Platform::FormatText(Resolve("cloud.confirm"), sides), Note);
    auto action = CloudConflictAction::None;
    if (FlatBackButton(popup, "cloud.confirm.back", "commerce.signIn.cancel", {1310, 1480, 560, 160}))
        action = CloudConflictAction::Back;
    if (FlatButton(popup, "cloud.confirm-action", "cloud.confirm-action", {1970, 1480, 560, 160}, Green))
        action = CloudConflictAction::Confirm;
    return action;
}

bool CloudConflictView::DrawStatus(const Canvas& page, std::string_view textKey, std::string_view actionKey) {
    const Canvas screen = GlobalToastView::Place(page);
    const Rect panel = GlobalToastView::PanelRect(screen, 0);
    screen.Solid("cloud.status.panel", panel, PlayerColors::White, 55);
    screen.Label("cloud.status", {panel.X + 70, panel.Y, panel.Width - 910, panel.Height}, Resolve(textKey), Status);
    return FlatButton(
        screen, "cloud.sync", actionKey, {panel.XMax() - 770, panel.Y + 35, 700, panel.Height - 70}, Green);
}

}  // namespace Pelmora::Presentation
