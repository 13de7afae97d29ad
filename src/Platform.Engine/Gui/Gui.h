#pragma once

#include <functional>
#include <string_view>

#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Gui/Event.h"

// The immediate-mode GUI. It calls each component once for every input event and once to repaint. Each call is a pass.
// Input passes draw nothing. They begin with the component in front: a popup gets a press before the page behind it. If
// two controls of a component overlap, the one called first gets the press.
//
//     Gui::EnabledScope frozen(!popupOpen);
//     Gui::Draw(plate, texture);
//     if (Gui::Button("home.play", plate)) Play();
namespace Platform::Gui {

// Returns the input or paint event that the GUI handles now. The pointer's position has the same coordinates as the
// areas of controls. Throws an InvalidOperationException if the GUI handles no event now.
Event Current();
bool IsRepaint();
// Marks the event as used: controls called later in this pass ignore it.
void Use();

// Whether controls accept presses. Disabled controls look the same.
bool IsEnabled();
// The color by which everything drawn is multiplied.
Color Tint();
Matrix Transform();
// Returns the visible area, in the same coordinates as the areas of controls.
Rect Clip();
// The depth of the component that the GUI calls now. Components with a lower depth are in front.
int Depth();

// Disables controls until this object is destroyed. The scopes below change other settings in the same way.
class EnabledScope {
public:
    explicit EnabledScope(bool enabled);  // `true` does not enable controls inside a disabled scope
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
    explicit TransformScope(const Matrix& matrix);  // applies `matrix` first, then the current transform
    ~TransformScope();
    TransformScope(const TransformScope&) = delete;

private:
    Matrix saved;
};

// Shows scrolled content in an area and hides the rest. The content's point `scrolled` is in the upper left corner.
class ClipScope {
public:
    explicit ClipScope(const Rect& area, Vec2 scrolled = {});
    ~ClipScope();
    ClipScope(const ClipScope&) = delete;

private:
    Matrix savedTransform;
    Rect savedClip;
};

// Draws a picture. While the GUI handles an input event, all drawing functions do nothing.
void Draw(const Rect& area, const Texture& texture);
// Draws the part `window` of a texture. (0, 0) is the texture's lower left corner and (1, 1) its upper right corner. If
// `window` reaches beyond the texture's left or right edge, the texture is repeated there.
void DrawRegion(const Rect& area, const Texture& texture, const Rect& window);
void DrawSolid(const Rect& area, Color color, float cornerRadius = 0);

// Returns true when the player has pressed and released the button. The id must be unique on the screen.
bool Button(std::string_view id, const Rect& area);
// A button of any shape: `inside` returns whether a point belongs to it.
bool Button(std::string_view id, const Rect& area, const std::function<bool(Vec2)>& inside);

// A button that leads back. Escape presses the topmost one.
bool BackButton(std::string_view id, const Rect& area);
// A button that spends, deletes or replaces something. It ignores repeated presses; Presses.h has the rules.
bool CostlyButton(std::string_view id, const Rect& area);

// Call this in each pass while a page or popup is open. When it opens, buttons ignore some presses (see Presses.h).
void Cover(std::string_view id);
// After a press that opens a page, call this in each repaint until the page appears. Most buttons of the page then
// accept presses at once. Without these calls, all its buttons ignore presses for 0.5 seconds.
void Await();
// Whether the player has pressed the same button, or Escape, twice within half a second.
bool IsSecondPress();

using ControlId = std::size_t;
constexpr ControlId NoControl = 0;
ControlId IdOf(std::string_view id);
// The control that is being pressed, or NoControl. A scroll area may take the press away from a button.
ControlId HotControl();
void SetHotControl(ControlId control);

// Lets `callback` handle the event or paint. If it throws, the exception is logged once under the name `source`.
// `screen` is the area of the pages.
void RunPass(
    Event& event, const Rect& screen, std::string_view source, const std::function<void()>& callback, int depth = 0);
// Must be called when all components have handled an event. Releases the pressed control if the press has ended, or if
// a page or popup has appeared or disappeared.
void EndPasses(const Event& event);
// Call this once per frame, with the seconds for which the player has seen the last frame.
void Advance(double seconds);

}  // namespace Platform::Gui
