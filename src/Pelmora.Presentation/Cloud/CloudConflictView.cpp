#include "Pelmora.Presentation/Cloud/CloudConflictView.h"

#include <algorithm>
#include <ctime>
#include <utility>

#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Shop/ShopView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation {

using Core::Application::CloudConflictChoice;
using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

namespace {

constexpr Color Paper{1, 0.965f, 0.898f, 1}, Pale{0.973f, 0.906f, 0.8f, 1}, Ink{0.357f, 0.229f, 0.161f, 1};
constexpr Color Orange{0.945f, 0.6f, 0.29f, 1}, Green{0.36f, 0.71f, 0.5f, 1}, Plain{0.79f, 0.72f, 0.65f, 1};
constexpr Color ConfirmationDimmer{0.3f, 0.2f, 0.15f, 0.45f};
constexpr std::string_view Blocker = "cloud.block-background";
constexpr float Round = 60;
constexpr Vec2 Popup{2600, 791}, CardSize{1150, 460};  // minimum sizes; both grow with their texts
constexpr float SummaryWidth = 1050, ItemsHeight = 290;
constexpr Rect Later{1000, 40, 600, 150};  // the button "Later", which lies 40 units below the popup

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
    return canvas.CostlyButton(id, area);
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

// A line about the content of a save, such as its coins or the level of a truck.
struct Fact {
    std::string Text;
    std::string Truck = {};  // the truck's name, if the line is about its visits to a location
    bool IsZero = false;     // whether the line says 0 coins or 0 gems; the list of lost progress omits such lines

    bool operator==(const Fact&) const = default;
};
using Facts = std::vector<Fact>;

Facts Describe(const CloudSaveCard& save, const std::vector<std::string>& truckIds) {
    const auto& progress = save.Progress;
    Facts facts;
    for (const auto& [key, amount] : {std::pair{"cloud.coins", progress.Coins}, {"cloud.gems", progress.Gems}})
        facts.push_back({.Text = ResolveFormatted(key, {std::to_string(amount)}), .IsZero = amount == 0});
    facts.push_back({});  // leaves a line empty
    for (const auto& truckId : truckIds) {
        const auto level = progress.TruckLevels.find(truckId);
        const auto* travel = progress.Travel->FindTruck(truckId);
        if (level == progress.TruckLevels.end() && !travel) continue;
        const auto name = Resolve("trucks." + truckId + ".name");
        const auto truckLevel = level == progress.TruckLevels.end() ? 1 : level->second;
        facts.push_back({.Text = ResolveFormatted("cloud.truck", {name, std::to_string(truckLevel)})});
        if (!travel) continue;
        for (const auto& location : travel->Locations) {
            const auto number = std::to_string(location.LocationIndex + 1);
            const auto days = std::to_string(location.TotalVisitDays);
            facts.push_back({.Text = ResolveFormatted("cloud.location", {number, days}), .Truck = name});
        }
    }
    return facts;
}

bool Contains(const Facts& facts, const Fact& fact) {
    return std::ranges::find(facts, fact) != facts.end();
}

// Returns the text about a save. Lines that are the same in both saves are paler.
std::string Compare(const CloudSaveCard& save, const Facts& facts, const Facts& others) {
    const auto time = save.SavedAt ? LocalTime(*save.SavedAt) : Resolve("cloud.not-recorded");
    std::string text = save.IsSave ? ResolveFormatted("cloud.last-played", {time}) + "\n\n" : "";
    for (const auto& fact : facts)
        text += Contains(others, fact) ? "<color=#96755f>" + fact.Text + "</color>\n" : fact.Text + "\n";
    text.pop_back();
    return text;
}

// Returns the lines that only `facts` has, each after a line break.
std::string Without(const Facts& facts, const Facts& others) {
    std::string text;
    for (const auto& fact : facts)
        if (!fact.IsZero && !Contains(others, fact))
            text += "\n" + (fact.Truck.empty() ? "" : fact.Truck + " · ") + fact.Text;
    return text;
}

// Draws up to six items. If there are more, draws five and the number of the others, such as "+3".
void DrawItems(const Canvas& row, const std::string& id, const std::vector<std::string>& pictures) {
    constexpr std::size_t most = 6;
    constexpr float zoom = 0.4f, step = SummaryWidth / most;
    const Vec2 size = ShopView::ProductSize * zoom;
    const auto columns = std::min(pictures.size(), most);
    const auto drawn = pictures.size() > most ? most - 1 : columns;  // the last column may show how many more there are
    const auto place = [&](std::size_t index) {
        const float middle =
            SummaryWidth / 2 + step * (static_cast<float>(index) - static_cast<float>(columns - 1) / 2);
        return Rect{middle - size.X / 2, 0, size.X, size.Y};
    };
    for (std::size_t index = 0; index < drawn; ++index) row.Art(pictures[index], place(index), zoom);
    const auto more = pictures.size() - drawn;
    if (more > 0) row.Label(id + ".more", place(drawn), "+" + std::to_string(more), Heading);
}

// The texts of the question. In the arrays, index 0 is for the save on this device and 1 for the cloud save.
struct Words {
    std::string Title, Subtitle, Names[2];
    std::string_view AnswerKeys[2];
};
Words WordsOf(const CloudQuestion& question) {
    const auto &owner = question.Owner, &newcomer = question.Newcomer;
    // The progress on this device is another player's: asks whether the new player wants to copy that progress.
    if (!owner.empty())
        return {.Title = ResolveFormatted("cloud.new.title", {newcomer}),
            .Subtitle =
                question.IsCloudDamaged ? Resolve("cloud.damaged") : ResolveFormatted("cloud.new.subtitle", {owner}),
            .Names = {owner, newcomer},
            .AnswerKeys = {"cloud.new.copy", "cloud.new.begin"}};
    return {.Title = Resolve("cloud.title"),
        .Subtitle = (question.IsCloudDamaged ? Resolve("cloud.damaged") + "\n" : "") +
            (question.IsLocalUnclaimed ? ResolveFormatted("cloud.subtitle.new", {Resolve("cloud.later")})
                                       : Resolve("cloud.subtitle")),
        .Names = {Resolve("cloud.local"), Resolve("cloud.remote")},
        .AnswerKeys = {"cloud.choose-local", question.IsCloudDamaged ? "cloud.new.begin" : "cloud.choose-cloud"}};
}

}  // namespace

CloudConflictAction CloudConflictView::Draw(
    const Canvas& page, Step step, CloudConflictChoice selection, const CloudQuestion& question) {
    const bool isConfirmationOpen = step == Step::Confirming || step == Step::Saving;
    choiceOpening.SetIdentity(step == Step::Hidden ? "" : "cloud");
    confirmationOpening.SetIdentity(isConfirmationOpen ? "cloud.confirm" : "");
    if (step == Step::Hidden) return CloudConflictAction::None;
    if (step == Step::Choosing) {
        // When the confirmation closes, the buttons behind it count as new. Otherwise, a player who presses Escape
        // twice would also press "Later", which signs out a new player.
        Gui::Cover("cloud.choice");
        return DrawChoice(page, question);
    }
    {
        const Gui::EnabledScope behind(false);
        DrawChoice(page, question);
    }
    return DrawConfirmation(page, step == Step::Saving, selection, question);
}

CloudConflictAction CloudConflictView::DrawChoice(const Canvas& page, const CloudQuestion& question) const {
    const struct {
        const CloudSaveCard& Save;
        std::string Id, AnswerId;
        float X;
        Color AnswerColor;
        CloudConflictAction Answer;
    } sides[] = {
        {question.Local, "cloud.local", "cloud.choose-local", 85, Orange, CloudConflictAction::ChooseLocal},
        {question.Cloud, "cloud.remote", "cloud.choose-cloud", 1365, Green, CloudConflictAction::ChooseCloud},
    };
    const Facts here = Describe(question.Local, question.TruckIds), there = Describe(question.Cloud, question.TruckIds);
    const std::string texts[] = {Compare(question.Local, here, there), Compare(question.Cloud, there, here)};
    float textHeight = 0, itemsHeight = 0;
    for (const int side : {0, 1}) {
        textHeight = std::max(textHeight, page.TextHeight(texts[side], Summary, SummaryWidth));
        if (!sides[side].Save.ItemPictures.empty()) itemsHeight = ItemsHeight;
    }
    const auto words = WordsOf(question);
    const float summaryHeight = textHeight + itemsHeight;
    const float subtitleHeight = page.TextHeight(words.Subtitle, Subtitle, 2400);
    const Vec2 size{Popup.X, Popup.Y + subtitleHeight + summaryHeight}, corner = (Canvas::DesignSize - size) * 0.5f;
    const PopupScope popup(page,
        {.Id = "cloud",
            .Panel = {corner.X, corner.Y, size.X, size.Y},
            .Group = {corner.X, corner.Y, size.X, size.Y + Later.YMax()},
            .Blocker = Blocker},
        choiceOpening);
    const Canvas inside = popup.At(corner);
    inside.Solid("cloud.panel", {0, 0, size.X, size.Y}, Paper, Round);
    inside.Label("cloud.title", {100, 65, 2400, 150}, words.Title, Title);
    inside.Label("cloud.subtitle", {100, 230, 2400, subtitleHeight}, words.Subtitle, Subtitle);

    auto action = CloudConflictAction::None;
    for (const int side : {0, 1}) {
        const auto& [save, id, answerId, x, color, answer] = sides[side];
        const Canvas card = inside.At({x, 270 + subtitleHeight});
        card.Solid(id + ".card", {0, 0, CardSize.X, CardSize.Y + summaryHeight}, Pale, Round);
        card.Label(id + ".heading", {50, 30, 1050, 120}, words.Names[side], Heading);
        // Measures the text again: in small windows, the popup is enlarged. Then the text may need more height, because
        // font sizes are rounded to whole pixels.
        card.Label(id + ".summary", {50, 173, SummaryWidth, card.TextHeight(texts[side], Summary, SummaryWidth)},
            texts[side], Summary, "cloud-summary");
        if (!save.ItemPictures.empty()) {
            card.Label(
                id + ".only-here", {50, 213 + textHeight, SummaryWidth, 100}, Resolve("cloud.only-here"), Summary);
            DrawItems(card.At({50, 313 + textHeight}), id, save.ItemPictures);
        }
        if (FlatButton(card, answerId, words.AnswerKeys[side], {100, 233 + summaryHeight, 950, 184}, color))
            action = answer;
    }
    if (FlatBackButton(inside.At({0, size.Y}), "cloud.later", "cloud.later", Later)) action = CloudConflictAction::Back;
    return action;
}

CloudConflictAction CloudConflictView::DrawConfirmation(
    const Canvas& page, bool isSaving, CloudConflictChoice selection, const CloudQuestion& question) const {
    const auto words = WordsOf(question);
    const bool keepsLocal = selection == CloudConflictChoice::Local;
    const int side = keepsLocal ? 0 : 1;  // the save to keep: 0 on this device, 1 in the cloud
    std::string outcome;
    std::vector<std::string> items;
    if (!question.Owner.empty()) {  // another player owns the progress on this device, and keeps it in any case
        outcome = ResolveFormatted("cloud.new.confirm", {question.Owner});
    } else if (keepsLocal && question.IsCloudDamaged) {
        outcome = Resolve("cloud.damaged");
    } else {
        const CloudSaveCard* saves[] = {&question.Local, &question.Cloud};
        const auto &kept = *saves[side], &lost = *saves[1 - side];
        const auto lossHeading = !keepsLocal && question.IsLocalUnclaimed
            ? Resolve("cloud.confirm.new")
            : ResolveFormatted("cloud.confirm.loss", {words.Names[1 - side]});
        const auto loss = Without(Describe(lost, question.TruckIds), Describe(kept, question.TruckIds));
        items = lost.ItemPictures;
        if (!loss.empty() || !items.empty()) outcome = lossHeading + loss;
    }
    // If the player loses nothing, `outcome` is empty: the popup then shows only the question.
    const std::string note(
        Platform::Trim(ResolveFormatted("cloud.confirm", {Resolve(words.AnswerKeys[side]), outcome})));
    const float textHeight = page.TextHeight(note, Note, 1350);
    const Vec2 size{1500, (items.empty() ? 400.f : 600.f) + textHeight}, corner = (Canvas::DesignSize - size) * 0.5f;
    const Rect panel{corner.X, corner.Y, size.X, size.Y};
    const PopupScope popup(page, {"cloud.confirm", panel, panel, ConfirmationDimmer, Blocker}, confirmationOpening);
    // The popup stays open until the player's choice is saved, but its buttons do nothing.
    const Gui::EnabledScope enabled(!isSaving);
    const Canvas inside = popup.At(corner);
    inside.Solid("cloud.confirm.panel", {0, 0, size.X, size.Y}, Paper, Round);
    inside.Label("cloud.confirm.note", {75, 90, 1350, textHeight}, note, Note);
    DrawItems(inside.At({225, 130 + textHeight}), "cloud.confirm", items);
    auto action = CloudConflictAction::None;
    // The back button appears on the side where the player has just tapped a save, so that a double tap does not
    // confirm the choice.
    Rect back{115, size.Y - 225, 560, 160}, confirm{825, size.Y - 225, 560, 160};
    if (!keepsLocal) std::swap(back, confirm);
    if (FlatBackButton(inside, "cloud.confirm.back", "commerce.signIn.cancel", back))
        action = CloudConflictAction::Back;
    if (FlatButton(inside, "cloud.confirm-action", "cloud.confirm-action", confirm, Green))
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
