/*
 * Draws a debug panel for one ramen run and turns its buttons into calls on that run. Reset,
 * advance and command each change the run first and then fetch its new events as lines of text,
 * which is the only way that results reach the screen. Draw splits the safe area into two columns,
 * handles the buttons on the left and lists the event lines on the right. Buttons act while they
 * are drawn, so drawing also changes the state.
 */
#include "Pelmora.Research/Truck0/DevLauncher.h"

#include <algorithm>
#include <cmath>

#include "Pelmora.Research/Truck0/BaseRamenReferenceFixtures.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

using namespace Presentation;
using Platform::TextAnchor;

namespace {

// Fixed, so that each reset starts the same run again.
constexpr std::uint64_t Seed = 42;
constexpr std::size_t ShownEvents = 16;
constexpr float ButtonHeight = 38, Gap = 8, CornerRadius = 8;
constexpr Color White{1, 1, 1}, Yellow{1, 0.78f, 0.18f};
constexpr Color PanelColor{0.12f, 0.1f, 0.1f}, ButtonColor{0.3f, 0.27f, 0.27f};

// The font size follows the height of the viewport, within limits. At a height of 720, a heading
// gets 720 / 28 = 25.7, rounded to 26, and a label gets 720 / 48 = 15. At 1080, a heading would
// get 39 and is held at 34.
LabelStyle StyleFor(const Canvas& screen, float linesOnScreen, float smallest, float largest, Color color) {
    const float size = std::nearbyint(screen.Viewport().Height / linesOnScreen);
    return {.Size = std::clamp(size, smallest, largest),
        .Alignment = TextAnchor::UpperLeft,
        .WordWrap = true,
        .Color = color};
}
LabelStyle Heading(const Canvas& screen) {
    auto style = StyleFor(screen, 28, 18, 34, Yellow);
    style.Font = LabelFont::SemiBold;
    return style;
}
LabelStyle Label(const Canvas& screen) {
    return StyleFor(screen, 48, 12, 22, White);
}
LabelStyle EventLine(const Canvas& screen) {
    return StyleFor(screen, 58, 11, 18, White);
}

// Places texts and buttons one below the other.
class Column {
public:
    Column(const Canvas& screen, const Rect& area) : screen(screen), rest(area) {}

    // The height is measured at the full width of the column before the space is taken, so a text
    // that wraps onto several lines pushes down what follows.
    void Text(std::string_view id, std::string_view text, const LabelStyle& style) {
        screen.Label(id, Take(screen.TextHeight(text, style, rest.Width)), text, style);
    }
    // Draws the plate first and the text over it, then returns what the canvas reports for this
    // area; callers act when it is true. The text stays on one line because the height is fixed.
    bool Button(const std::string& text) {
        const Rect area = Take(ButtonHeight);
        auto style = Label(screen);
        style.Alignment = TextAnchor::MiddleCenter;
        style.WordWrap = false;
        screen.Solid("plate", area, ButtonColor, CornerRadius);
        screen.Label("text", area, text, style);
        return screen.Button(text, area);
    }
    // Taking nothing still moves on by one Gap, so the neighbours end up 16 pixels apart instead
    // of 8.
    void Space() { Take(0); }

    const Rect& Rest() const { return rest; }

private:
    // Cuts a strip off the top of the free area and leaves a Gap below it. A button of 38 moves
    // the rest down by 46 and makes it 46 lower in height.
    Rect Take(float height) {
        const Rect area{rest.X, rest.Y, rest.Width, height};
        rest.Y += height + Gap;
        rest.Height -= height + Gap;
        return area;
    }

    // Only a reference, so a Column must not outlive the canvas it was given.
    const Canvas& screen;
    Rect rest;
};

}  // namespace

// For a safe area of 1000 x 500, the margins are 35 and 20, which leaves a panel of 930 x 460. The
// controls' share is 0.38 * 930 = 353.4 and the gap 13.95, so Controls is 339.45 wide and Events
// 548.7, with one gap between them and at each outer edge.
DevLauncherLayout::DevLauncherLayout(const Rect& safeArea) {
    if (safeArea.Width <= 0 || safeArea.Height <= 0) throw Platform::ArgumentOutOfRangeException("safeArea");
    const float marginX = std::max(12.f, 0.035f * safeArea.Width), marginY = std::max(12.f, 0.04f * safeArea.Height);
    Panel = {safeArea.X + marginX, safeArea.Y + marginY, safeArea.Width - 2 * marginX, safeArea.Height - 2 * marginY};
    const float controls = std::clamp(0.38f * Panel.Width, 240.f, 520.f), gap = std::max(10.f, 0.015f * Panel.Width);
    const float top = Panel.Y + gap, height = Panel.Height - 2 * gap;
    Controls = {Panel.X + gap, top, controls - gap, height};
    Events = {Panel.X + controls + gap, top, Panel.Width - controls - 2 * gap, height};
}

// The constructor calls this too, so `run` is set before anything else uses it. The old lines go
// before the new run's first events are fetched; otherwise the list would mix two runs.
void DevLauncher::ResetDebugSession() {
    run = std::make_unique<Truck0::Domain::Truck0BaseRamenRun>(
        Core::Domain::RunSessionId("dev-launcher"), Seed, BaseRamenReferenceFixtures::CreateDefault());
    eventLines.clear();
    lastCommandResult = "Awaiting Domain command event.";
    ProjectNewEvents();
}

void DevLauncher::AdvanceSessionBy(std::int64_t milliseconds) {
    run->Session().AdvanceBy(milliseconds);
    ProjectNewEvents();
}

// Whether the run accepted the command is read from its events, not from this call.
void DevLauncher::SendDomainCommand(const std::string& kind, const std::string& targetId) {
    run->Session().Command(kind, targetId);
    ProjectNewEvents();
}

// Moves the run's new events into the list. Everything that changes the run must call this
// afterwards, or its events stay off the screen until the next button.
void DevLauncher::ProjectNewEvents() {
    for (const auto& event : run->DrainEvents()) {
        eventLines.push_back(std::to_string(event.Sequence) + " @ " + std::to_string(event.OccurredAt.Milliseconds) +
            "ms • " + event.Kind + " • " + event.SubjectId + " • " + event.Data);
        // If several commands were answered since the last call, the latest answer stays.
        if (event.Kind == "command.accepted" || event.Kind == "command.rejected")
            lastCommandResult = event.Kind + " • " + event.Data;
    }
    // The size is checked first because a shorter list has no position 16 before its end. Of 20
    // lines, the first 4 are erased.
    if (eventLines.size() > ShownEvents)
        eventLines.erase(eventLines.begin(), eventLines.end() - static_cast<std::ptrdiff_t>(ShownEvents));
}

void DevLauncher::Draw(const Canvas& design) {
    const Canvas screen = design.Placed({}, 1);  // coordinates in pixels
    const DevLauncherLayout layout(screen.SafeArea());
    screen.Solid("panel", layout.Panel, PanelColor);
    // The controls come before the events, so a pressed button shows its events in the same frame.
    DrawControls(screen, layout.Controls);
    DrawEvents(screen, layout.Events);
}

void DevLauncher::DrawControls(const Canvas& screen, const Rect& area) {
    using namespace Truck0::Domain;
    struct CommandButton {
        const char *Text, *Kind, *Target;
    };
    // "MISSING" marks texts that only developers see and that are not translated.
    static constexpr CommandButton Commands[] = {
        {"MISSING • Start noodles", Truck0CommandKinds::StartNoodles, "station-0"},
        {"MISSING • Place bowl0", Truck0CommandKinds::PlaceBowl, "bowl0"},
        {"MISSING • Add broth", Truck0CommandKinds::AddBroth, Truck0TargetIds::Plate},
        {"MISSING • Take ready noodles", Truck0CommandKinds::TakeNoodles, "station-0"},
        {"MISSING • Submit plate", Truck0CommandKinds::SubmitPlate, Truck0TargetIds::Plate},
    };
    Column column(screen, area);
    column.Text("heading", "MISSING • Truck 0 Domain Debug", Heading(screen));
    column.Text("about", "Programmatic placeholder — not production art", Label(screen));
    column.Space();
    if (column.Button("MISSING • Reset deterministic run")) ResetDebugSession();
    if (column.Button("MISSING • Advance +1000ms")) AdvanceSessionBy(1000);
    for (const auto& [text, kind, target] : Commands)
        if (column.Button(text)) SendDomainCommand(kind, target);

    auto atTheBottom = Label(screen);
    atTheBottom.Alignment = TextAnchor::LowerLeft;
    // Uses whatever height the buttons left over, and the lower alignment keeps the result at the
    // bottom of the panel.
    screen.Label("result", column.Rest(), lastCommandResult, atTheBottom);
}

void DevLauncher::DrawEvents(const Canvas& screen, const Rect& area) const {
    Column column(screen, area);
    column.Text("events", "Domain event projection", Heading(screen));
    column.Text("events.about", "View reads only ordered Domain events", Label(screen));
    column.Space();
    for (const auto& line : eventLines) column.Text("event", line, EventLine(screen));
}

}  // namespace Pelmora::Research
