#pragma once

#include <functional>
#include <string_view>

#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Gui/Event.h"

// The immediate-mode GUI. It calls each component once for every input event, front to back, and once to repaint, back
// to front. Each call is a pass; input passes draw nothing. If controls overlap, the one called first gets the press:
// it uses the event, and controls called later no longer see it.
//
//     Gui::EnabledScope frozen(!popupOpen);
//     Gui::Draw(plate, texture);
//     if (Gui::Button("home.play", plate)) Play();
namespace Platform::Gui {

// The event of this pass, with the pointer in the caller's coordinates. Throws an InvalidOperationException outside a
// pass.
Event Current();
bool IsRepaint();
// Marks the event as used: controls called later in this pass ignore it.
void Use();

// Whether controls accept presses. Disabled controls look the same.
bool IsEnabled();
// The color by which everything drawn is multiplied.
Color Tint();
Matrix Transform();
// The visible area, in the caller's coordinates.
Rect Clip();
// The depth of the component that draws. Lower is nearer to the player.
int Depth();

// A scope changes one part of the GUI's state until it is destroyed.
class EnabledScope {
public:
    explicit EnabledScope(bool enabled);  // controls stay disabled if they already were
    ~EnabledScope();
    EnabledScope(const EnabledScope&) = delete;

private:
    bool saved;
};

class TintScope {
public:
    explicit TintScope(Color tint);  // multiplied with the current tint
    ~TintScope();
    TintScope(const TintScope&) = delete;

private:
    Color saved;
};

class TransformScope {
public:
    explicit TransformScope(const Matrix& matrix);  // applied before the current transform
    ~TransformScope();
    TransformScope(const TransformScope&) = delete;

private:
    Matrix saved;
};

// Clips the GUI to an area: controls outside it are neither drawn nor pressed. Positions inside are those of the
// content, whose point `scrolled` appears in the area's upper left corner.
class ClipScope {
public:
    explicit ClipScope(const Rect& area, Vec2 scrolled = {});
    ~ClipScope();
    ClipScope(const ClipScope&) = delete;

private:
    Matrix savedTransform;
    Rect savedClip;
};

// Draws a picture. Like all drawing functions, it does nothing in input passes.
void Draw(const Rect& area, const Texture& texture);
// Draws a part of the texture: `window` is in 0 to 1, from the lower left corner upwards. To the left and right, the
// picture repeats.
void DrawRegion(const Rect& area, const Texture& texture, const Rect& window);
void DrawSolid(const Rect& area, Color color, float cornerRadius = 0);

// Returns true when the player has pressed and released the button. The id must be unique on the screen.
bool Button(std::string_view id, const Rect& area);
// A button that is not a rectangle: `inside` tells whether a point of the area belongs to it.
bool Button(std::string_view id, const Rect& area, const std::function<bool(Vec2)>& inside);

// A button that leads back. Escape presses the topmost one.
bool BackButton(std::string_view id, const Rect& area);
// A button that spends, deletes or replaces something. It ignores repeated presses; Presses.h has the rules.
bool CostlyButton(std::string_view id, const Rect& area);

// Tells that a page or popup covers the screen. Call this in each pass. While the page or popup is new, buttons ignore
// some presses; Presses.h has the rules.
void Cover(std::string_view id);
// Tells that the last press will still change the screen, for example because a page is loading. Call this in each
// repaint until then. The change then counts as made by that press, not as one that came by itself.
void Await();
// Whether this press is the second one of a double click: it began on the button that acted last, less than half a
// second after it did. The same holds for Escape.
bool IsSecondPress();

using ControlId = std::size_t;
constexpr ControlId NoControl = 0;
ControlId IdOf(std::string_view id);
// The control that is being pressed, or NoControl. A scroll area may take the press away from a button.
ControlId HotControl();
void SetHotControl(ControlId control);

// Runs one pass of a component; called by the frame loop and by tests. An exception of the callback ends the pass and
// is logged once under `source`. `screen` is the area of the pages.
void RunPass(
    Event& event, const Rect& screen, std::string_view source, const std::function<void()>& callback, int depth = 0);
// Call this after all passes of an event. It ends a press that no control has released, and notes which pages and
// popups have appeared or disappeared.
void EndPasses(const Event& event);
// Call this before the events of a frame, with the time for which the player has seen the last frame.
void Advance(double seconds);

}  // namespace Platform::Gui
