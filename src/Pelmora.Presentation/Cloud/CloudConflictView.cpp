#include "Pelmora.Presentation/Cloud/CloudConflictView.h"

#include <algorithm>
#include <ctime>
#include <utility>

#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation {

using Core::Application::CloudConflictChoice;
using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

namespace {

constexpr Color Paper{1, 0.965f, 0.898f, 1}, Pale{0.973f, 0.906f, 0.8f, 1}, Ink{0.357f, 0.229f, 0.161f, 1};
constexpr Color Orange{0.945f, 0.6f, 0.29f, 1}, Green{0.36f, 0.71f, 0.5f, 1}, Plain{0.79f, 0.72f, 0.65f, 1};
constexpr float Round = 60;
constexpr Vec2 Popup{2600, 880}, CardSize{1150, 460};  // without the summaries, which are as high as their text
constexpr float SummaryWidth = 1050;
constexpr Rect Later{1000, 40, 600, 150};  // below the popup
constexpr Rect Items{0, 140, SummaryWidth, 150};  // below the summary
constexpr float ItemStep = 175, ItemZoom = 0.4f;
constexpr int MostItems = 6;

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

// What was bought in this save only, as the shop shows it.
void DrawItems(const Canvas& canvas, const std::string& id, const std::vector<std::string>& pictures) {
    if (pictures.empty()) return;
    canvas.Label(id + ".only-here", {0, 40, SummaryWidth, 100}, Resolve("cloud.only-here"), Summary);
    const int all = static_cast<int>(pictures.size()), drawn = all > MostItems ? MostItems - 1 : all;
    const int places = std::min(all, MostItems);
    const auto place = [&](int index) {
        const float x =
            (SummaryWidth - ItemStep * static_cast<float>(places)) / 2 + ItemStep * static_cast<float>(index);
        return Rect{x + (ItemStep - 406 * ItemZoom) / 2, Items.Y, 406 * ItemZoom, 374 * ItemZoom};
    };
    for (int index = 0; index < drawn; ++index) canvas.Art(pictures[index], place(index), ItemZoom);
    if (drawn < all) canvas.Label(id + ".more", place(drawn), "+" + std::to_string(all - drawn), Heading);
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
    const Canvas& page, Step step, CloudConflictChoice selection, const CloudQuestion& question) {
    opening.SetIdentity(step == Step::Hidden ? "" : step == Step::Choosing ? "cloud" : "cloud.confirm");
    if (step == Step::Hidden) return CloudConflictAction::None;
    return step == Step::Choosing ? DrawChoice(page, question)
                                  : DrawConfirmation(page, selection, question, step == Step::Confirming);
}

CloudConflictAction CloudConflictView::DrawChoice(const Canvas& page, const CloudQuestion& question) const {
    const auto& [localSave, cloudSave, truckIds, isLocalNew, owner, newcomer] = question;
    const auto local = localSave.Describe(truckIds), cloud = cloudSave.Describe(truckIds);
    const auto height = [&page](const std::string& text) { return page.TextHeight(text, Summary, SummaryWidth); };
    const bool hasItems = !localSave.ItemPictures.empty() || !cloudSave.ItemPictures.empty();
    const float text = std::max(height(local), height(cloud)), summary = text + (hasItems ? Items.YMax() : 0);
    const Vec2 size{Popup.X, Popup.Y + summary}, corner = (Canvas::DesignSize - size) * 0.5f;
    const PopupScope popup(page,
        {"cloud", {corner.X, corner.Y, size.X, size.Y}, {corner.X, corner.Y, size.X, size.Y + Later.YMax()}}, opening);
    const Canvas inside = popup.At(corner);
    const bool isNewcomer = !owner.empty();
    inside.Solid("cloud.panel", {0, 0, size.X, size.Y}, Paper, Round);
    inside.Label("cloud.title", {100, 65, 2400, 150},
        isNewcomer ? ResolveFormatted("cloud.new.title", {newcomer}) : Resolve("cloud.title"), Title);
    inside.Label("cloud.subtitle", {100, 210, 2400, 130},
        isNewcomer       ? ResolveFormatted("cloud.new.subtitle", {owner})
            : isLocalNew ? ResolveFormatted("cloud.subtitle.new", {Resolve("cloud.later")})
                         : Resolve("cloud.subtitle"),
        Subtitle);

    const auto card = [&](const CloudSaveCard& save, std::string_view id, float x, const std::string& heading,
                          std::string_view choice, std::string_view choiceText, Color color, const std::string& said) {
        const std::string name(id);
        const Canvas card = inside.At({x, 359});
        card.Solid(name + ".card", {0, 0, CardSize.X, CardSize.Y + summary}, Pale, Round);
        card.Label(name + ".heading", {50, 30, 1050, 120}, heading, Heading);
        card.Label(name + ".summary", {50, 173, SummaryWidth, text}, said, Summary);
        DrawItems(card.At({50, 173 + text}), name, save.ItemPictures);
        return FlatButton(card, choice, choiceText, {100, 233 + summary, 950, 184}, color);
    };
    auto action = CloudConflictAction::None;
    if (card(localSave, "cloud.local", 85, isNewcomer ? owner : Resolve("cloud.local"), "cloud.choose-local",
            isNewcomer ? "cloud.new.copy" : "cloud.choose-local", Orange, Compare(local, cloud)))
        action = CloudConflictAction::ChooseLocal;
    if (card(cloudSave, "cloud.remote", 1365, isNewcomer ? newcomer : Resolve("cloud.remote"), "cloud.choose-cloud",
            isNewcomer ? "cloud.new.begin" : "cloud.choose-cloud", Green, Compare(cloud, local)))
        action = CloudConflictAction::ChooseCloud;
    if (FlatBackButton(inside.At({0, size.Y}), "cloud.later", "cloud.later", Later)) action = CloudConflictAction::Back;
    return action;
}

CloudConflictAction CloudConflictView::DrawConfirmation(
    const Canvas& page, CloudConflictChoice selection, const CloudQuestion& question, bool enabled) const {
    constexpr Rect Panel{1170, 855, 1500, 850};
    const bool isLocal = selection == CloudConflictChoice::Local;
    const auto note = question.Owner.empty()
        ? ResolveFormatted("cloud.confirm",
              {Resolve(isLocal ? "cloud.local" : "cloud.remote"), Resolve(isLocal ? "cloud.remote" : "cloud.local")})
        : ResolveFormatted(
              "cloud.new.confirm", {Resolve(isLocal ? "cloud.new.copy" : "cloud.new.begin"), question.Owner});
    const PopupScope popup(page, {"cloud.confirm", Panel, Panel}, opening);
    const Gui::EnabledScope answers(enabled);
    popup.Solid("cloud.confirm.panel", Panel, Paper, Round);
    popup.Label("cloud.confirm.note", {1245, 910, 1350, 500}, note, Note);
    auto action = CloudConflictAction::None;
    Rect back{1310, 1480, 560, 160}, confirm{1970, 1480, 560, 160};
    if (popup.Aside(popup, confirm) != confirm) std::swap(back, confirm);
    if (FlatBackButton(popup, "cloud.confirm.back", "commerce.signIn.cancel", back)) action = CloudConflictAction::Back;
    if (FlatButton(popup, "cloud.confirm-action", "cloud.confirm-action", confirm, Green))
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
