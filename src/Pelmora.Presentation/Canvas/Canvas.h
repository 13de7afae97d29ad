#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/LabelStyle.h"
#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"
#include "Platform.Engine/Gui/Gui.h"

namespace Pelmora::Presentation {

namespace Gui = Platform::Gui;
using Platform::Color;
using Platform::Rect;
using Platform::Vec2;

// The drawing surface of pages, popups and truck screens. Positions are in design units: 3840 × 2560 units cover a
// screen of any shape. A picture takes one unit for each of its pixels.
//
//     page.Art("Truck0/UI/reward-coin", Reward);
//     page.Label("gift.amount", Amount, "800", AmountStyle);
//     if (page.Button("gift.claim", Reward, canClaim)) claim();
class Canvas {
public:
    static constexpr Vec2 DesignSize{3840, 2560};

    // Calls `observe` for everything that is drawn, and `tapped` for each pressed button, to play the tap sound.
    Canvas(const Rect& viewport, const Rect& safeArea, DrawObserver observe = {}, std::function<void()> tapped = {});
    // A canvas for the whole screen.
    static Canvas OfScreen(DrawObserver observe = {}, std::function<void()> tapped = {});

    // The whole screen, in pixels.
    const Rect& Viewport() const { return viewport; }
    // The part of the screen without notch and round corners, in pixels.
    const Rect& SafeArea() const { return safeArea; }
    // The size in pixels of one design unit, the unit of all positions on a canvas.
    float Scale() const { return scale; }
    // Whether the screen is wider than 8:5.
    bool IsPhone() const { return viewport.Width / viewport.Height > 1.6f; }
    // The area for buttons in the corners of the screen, in pixels. If IsPhone(), this is the whole screen.
    Rect CornerArea() const { return IsPhone() ? viewport : safeArea; }

    // Converts an area from design units to pixels.
    Rect Map(const Rect& design) const;
    // Converts an area from pixels to design units.
    Rect Unmap(const Rect& pixels) const;

    // Returns this canvas, moved by some pixels, for example to scroll a row.
    Canvas Moved(Vec2 pixels) const { return Placed(origin + pixels, scale); }
    // Returns this canvas, moved so that position 0, 0 lies at `design`, for example to draw a card.
    Canvas At(Vec2 design) const { return Placed(origin + design * scale, scale); }
    // Returns a canvas whose position 0, 0 lies at the pixel `newOrigin`. `newScale` is in pixels per design unit.
    Canvas Placed(Vec2 newOrigin, float newScale) const;
    // Returns this canvas, enlarged in small windows to keep texts readable. Its edges may then leave the screen.
    Canvas Readable() const;
    // Returns this canvas, enlarged in small windows to keep texts readable, then moved and, if necessary, shrunk so
    // that `area` lies inside the safe area.
    Canvas Readable(const Rect& area) const { return Readable().Fitting(area, safeArea.Scaled(0.96f)); }
    // Returns this canvas, moved and, if necessary, shrunk so that `area` lies inside the safe area.
    Canvas Fitting(const Rect& area) const { return Fitting(area, safeArea); }
    // Returns this canvas, moved and, if necessary, shrunk so that `area` lies inside `room`, which is in pixels.
    Canvas Fitting(const Rect& area, const Rect& room) const;
    // Returns a transform that keeps the edges of a full-screen scene visible on very narrow and very wide screens.
    Platform::Matrix Squeeze() const;
    // Returns this canvas, but its buttons make no tap sound. For buttons with a sound of their own.
    Canvas Silent() const;

    // Draws a picture. `area` must have the picture's own size times `zoom`; otherwise an error is logged.
    void Art(std::string_view path, const Rect& area, float zoom = 1) const;
    // Draws a picture. In the record for tests, it has the id `id`, and its path as text.
    void Art(std::string_view id, std::string_view path, const Rect& area, float zoom = 1) const;
    // Draws a text, shrunk until it fits into `area`. Logs an error if it does not fit even at the smallest size.
    // `recordKind` is the kind of the record that tests read.
    void Label(std::string_view id, const Rect& area, std::string_view text, const LabelStyle& style,
        std::string_view recordKind = "text") const;
    // The width of a text in one line, in design units.
    float TextWidth(std::string_view text, const LabelStyle& style) const;
    // The height of a text that is wrapped to `width`, in design units.
    float TextHeight(std::string_view text, const LabelStyle& style, float width) const;
    // `value` is only for the record that tests get.
    void Solid(std::string_view id, const Rect& area, Color color, float cornerRadius = 0, float value = 0) const;
    // Covers the whole screen with a colour. Buttons above it ignore presses at first, until the player has seen them.
    void Fill(std::string_view id, Color color) const;
    // Makes an area a button, without drawing it. Returns true when the player presses it.
    bool Button(std::string_view id, const Rect& area, bool enabled = true) const;
    // A button of any shape: `inside` returns whether a position on the screen, in pixels, belongs to the button.
    bool Button(std::string_view id, const Rect& area, bool enabled, const std::function<bool(Vec2)>& inside) const;
    // A button that leads back. The Escape key presses it, too.
    bool BackButton(std::string_view id, const Rect& area, bool enabled = true) const;
    // A button that spends, deletes or replaces something. It ignores the second press of a double click.
    bool CostlyButton(std::string_view id, const Rect& area, bool enabled = true) const;

    // Tells tests a state that is not visible on the screen, such as "Claimed" for a gift.
    void State(std::string_view id, const Rect& area, std::string_view state, float value = 0) const;

    const DrawObserver& Observer() const;
    // Plays the tap sound for a control that is not a Button().
    void Tap() const;

private:
    struct Hooks {
        DrawObserver Observe;
        std::function<void()> Tapped;
    };

    bool Press(
        std::string_view id, const Rect& area, bool enabled, const std::function<bool(const Rect&)>& isPressed) const;

    Rect viewport, safeArea;
    Vec2 origin;  // where position 0, 0 lies on the screen, in pixels
    float scale;
    std::shared_ptr<const Hooks> hooks;
    bool isSilent = false;
};

}  // namespace Pelmora::Presentation
