#pragma once

#include <functional>
#include <string_view>

#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Gui/Event.h"

// The immediate-mode GUI. Every component draws itself in each pass: one pass for every input event, front to back,
// then one repaint, back to front. Input passes draw nothing. In one callback the control that is called first takes
// the press; a used event is gone for the rest of the pass.
//
//     Gui::EnabledScope frozen(!popupOpen);
//     Gui::Draw(plate, texture);
//     if (Gui::Button("home.play", plate)) Play();
namespace Platform::Gui {

// The event of this pass. Fails outside a pass.
Event Current();
bool IsRepaint();
// Takes the event: the rest of the pass no longer sees it.
void Use();

// Whether controls act. What is drawn while disabled looks the same.
bool IsEnabled();
// Multiplied into everything that is drawn.
Color Tint();
Matrix Transform();
// What is visible, in the caller's coordinates.
Rect Clip();
// Of the component that draws: lower is nearer to the player.
int Depth();

// Scopes change one part of the GUI's state and put it back when they end, also on a failure.
class EnabledScope {
public:
    explicit EnabledScope(bool enabled);  // enabled only if it already was
    ~EnabledScope();
    EnabledScope(const EnabledScope&) = delete;

private:
    bool saved;
};

class TintScope {
public:
    explicit TintScope(Color tint);  // multiplied with the present one
    ~TintScope();
    TintScope(const TintScope&) = delete;

private:
    Color saved;
};

class TransformScope {
public:
    explicit TransformScope(const Matrix& matrix);  // applied before the present one
    ~TransformScope();
    TransformScope(const TransformScope&) = delete;

private:
    Matrix saved;
};

// Inside, positions count from the area's upper left corner (less the scroll offset), and nothing outside is drawn or hit.
class ClipScope {
public:
    explicit ClipScope(const Rect& area, Vec2 scrolled = {});
    ~ClipScope();
    ClipScope(const ClipScope&) = delete;

private:
    Matrix savedTransform;
    Rect savedClip;
};

// Drawing, in the repaint pass only.
void Draw(const Rect& area, const Texture& texture);
// A window of the texture: origin at its lower left corner, v upwards, in 0 to 1. The picture repeats to both sides.
void DrawRegion(const Rect& area, const Texture& texture, const Rect& window);
void DrawSolid(const Rect& area, Color color, float cornerRadius = 0);

// An area that is pressed and released inside. The id names the control for as long as it is on the screen.
bool Button(std::string_view id, const Rect& area);
// The same for a shape of its own: `inside` tells whether a point of the area belongs to it.
bool Button(std::string_view id, const Rect& area, const std::function<bool(Vec2)>& inside);

// The same, and Escape presses it where no other such button lies above.
bool BackButton(std::string_view id, const Rect& area);
// One that spends, deletes or replaces something: it hears only the first press of a click.
bool CostlyButton(std::string_view id, const Rect& area);

// Something covers the screen, such as a page or a popup, and says so in every pass. `Presses` tells when it hears.
void Cover(std::string_view id);
// What the last press asked for is on its way, such as a page that loads: what comes then was brought by that press. Said
// in every painting for as long as it takes.
void Await();
// In an input pass: whether this press belongs to the click before it, as it began where the control lay that acted last,
// or is Escape again, less than half a second after it did.
bool IsSecondPress();

// The control that holds the press. Scrolling may take it away from a button.
using ControlId = std::size_t;
constexpr ControlId NoControl = 0;
ControlId IdOf(std::string_view id);
ControlId HotControl();
void SetHotControl(ControlId control);

// For the frame loop and for tests: runs one pass with fresh state. A failure of the callback is logged once and ends
// the pass for it alone. `screen` is the whole drawable area.
void RunPass(
    Event& event, const Rect& screen, std::string_view source, const std::function<void()>& callback, int depth = 0);
// After all passes of an event: ends a press that no control released, and looks what has come and gone.
void EndPasses(const Event& event);
// Before the events of a frame: for how long the player has looked at the last painting.
void Advance(double seconds);

}  // namespace Platform::Gui
