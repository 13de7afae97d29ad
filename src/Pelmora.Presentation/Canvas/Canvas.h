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

// The drawing surface of pages, popups and truck screens, created anew for each pass of the GUI. Positions are in
// design units: 3840 × 2560 units cover a screen of any shape, and each pixel of a picture takes one unit.
//
//     page.Art("Truck0/UI/reward-coin", Reward);
//     page.Label("gift.amount", Amount, "800", AmountStyle);
//     if (page.Button("gift.claim", Reward, canClaim)) claim();
class Canvas {
public:
    static constexpr Vec2 DesignSize{3840, 2560};

    // `observe` gets a record of everything that is drawn. `tapped` plays the tap sound: it is called for each press of
    // a button, before Button() returns true.
    Canvas(const Rect& viewport, const Rect& safeArea, DrawObserver observe = {}, std::function<void()> tapped = {});
    // A canvas for the whole screen.
    static Canvas OfScreen(DrawObserver observe = {}, std::function<void()> tapped = {});

    // The screen, and the part of it without notch and round corners, in pixels.
    const Rect& Viewport() const { return viewport; }
    const Rect& SafeArea() const { return safeArea; }
    // Pixels per design unit.
    float Scale() const { return scale; }
    // Whether the screen is wider than 8:5. Controls in its corners then ignore the safe area: see CornerArea().
    bool IsPhone() const { return viewport.Width / viewport.Height > 1.6f; }
    Rect CornerArea() const { return IsPhone() ? viewport : safeArea; }

    // From design units to pixels and back.
    Rect Map(const Rect& design) const;
    Rect Unmap(const Rect& pixels) const;

    // A copy that is moved by pixels, for a scrolled row.
    Canvas Moved(Vec2 pixels) const { return Placed(origin + pixels, scale); }
    // A copy whose positions count from a design position, for the inside of a card.
    Canvas At(Vec2 design) const { return Placed(origin + design * scale, scale); }
    // A copy with another origin, in pixels, and another scale.
    Canvas Placed(Vec2 newOrigin, float newScale) const;
    // A copy for texts and buttons. In windows narrower than 1280 pixels it is enlarged to stay readable. Its content
    // may then leave the screen; Fitting() prevents that.
    Canvas Readable() const;
    // A readable copy, moved or shrunk until `area` lies inside the safe area, at some distance from its edges.
    Canvas Readable(const Rect& area) const { return Readable().Fitting(area, safeArea.Scaled(0.96f)); }
    // A copy that is moved as little as possible to bring `area` into the safe area, and shrunk if `area` is too large.
    Canvas Fitting(const Rect& area) const { return Fitting(area, safeArea); }
    // A copy that is moved, and shrunk if necessary, to bring `area` into `room`. `room` is in pixels.
    Canvas Fitting(const Rect& area, const Rect& room) const;
    // A transform for full-screen scenes, which are made for screens from 4:3 to 13:6. On other screens, it compresses
    // the scene a little so that no edges are cut off.
    Platform::Matrix Squeeze() const;
    // A copy whose buttons make no tap sound, for buttons with a sound of their own.
    Canvas Silent() const;

    // Draws a picture into `area`, which must have the picture's native size times `zoom`. If the size differs, the log
    // names the picture. If the picture is missing, draws a plain shape instead.
    void Art(std::string_view path, const Rect& area, float zoom = 1) const;
    // Draws a text in the font of the player's language and shrinks it until it fits. The log names a text that does
    // not fit even at the smallest size.
    void Label(std::string_view id, const Rect& area, std::string_view text, const LabelStyle& style) const;
    // The width of a text that is not wrapped, and the height of a text that is wrapped to `width`, in design units.
    float TextWidth(std::string_view text, const LabelStyle& style) const;
    float TextHeight(std::string_view text, const LabelStyle& style, float width) const;
    void Solid(std::string_view id, const Rect& area, Color color, float cornerRadius = 0) const;
    // Covers the whole screen with a colour, also on a moved canvas. Buttons above the colour ignore presses for a
    // moment, until the player has seen them.
    void Fill(std::string_view id, Color color) const;
    // Makes an area a button, without drawing it. Returns true when the player presses it.
    bool Button(std::string_view id, const Rect& area, bool enabled = true) const;
    // A button that is not a rectangle: `inside` tells whether a screen position, in pixels, belongs to it.
    bool Button(std::string_view id, const Rect& area, bool enabled, const std::function<bool(Vec2)>& inside) const;
    // A button that leads back. The Escape key presses it, too.
    bool BackButton(std::string_view id, const Rect& area, bool enabled = true) const;
    // A button that spends, deletes or replaces something. It ignores the second press of a double click.
    bool CostlyButton(std::string_view id, const Rect& area, bool enabled = true) const;

    // Tells tests a state that they cannot see in the pictures, such as "Claimed" for a gift.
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
    Vec2 origin;  // the pixel position of design position 0, 0
    float scale;
    std::shared_ptr<const Hooks> hooks;
    bool isSilent = false;
};

}  // namespace Pelmora::Presentation
