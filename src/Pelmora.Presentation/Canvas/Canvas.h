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

// What pages, popups and truck screens draw on, made anew for every pass of the GUI. Positions are design units:
// 3840 × 2560 of them cover the screen whatever its shape, and a picture takes as many as it has pixels.
//
//     page.Art("Truck0/UI/reward-coin", Reward);
//     page.Label("gift.amount", Amount, "800", AmountStyle);
//     if (page.Button("gift.claim", Reward, canClaim)) claim();
class Canvas {
public:
    static constexpr Vec2 DesignSize{3840, 2560};

    // `observe` is told of everything that is drawn, `tapped` of every button press before it acts.
    Canvas(const Rect& viewport, const Rect& safeArea, DrawObserver observe = {}, std::function<void()> tapped = {});
    // The whole screen of the phone.
    static Canvas OfScreen(DrawObserver observe = {}, std::function<void()> tapped = {});

    // The screen, and the part of it that nothing covers, in pixels.
    const Rect& Viewport() const { return viewport; }
    const Rect& SafeArea() const { return safeArea; }
    // Pixels per design unit.
    float Scale() const { return scale; }
    // Long screens: things in the corners ignore the safe area there.
    bool IsPhone() const { return viewport.Width / viewport.Height > 1.6f; }
    Rect CornerArea() const { return IsPhone() ? viewport : safeArea; }

    // From design units to pixels and back.
    Rect Map(const Rect& design) const;
    Rect Unmap(const Rect& pixels) const;

    // The same canvas in another place: moved by pixels (a scrolled row), counted from a design position (the inside of
    // a card), or laid out anew.
    Canvas Moved(Vec2 pixels) const { return Placed(origin + pixels, scale); }
    Canvas At(Vec2 design) const { return Placed(origin + design * scale, scale); }
    Canvas Placed(Vec2 newOrigin, float newScale) const;
    // The same canvas for what must be read and pressed in a small window, too: larger there, so that it needs fitting.
    Canvas Readable() const;
    // The same, fitted: what is as large as the window keeps off its edges.
    Canvas Readable(const Rect& area) const { return Readable().Fitting(area, safeArea.Scaled(0.96f)); }
    // The same canvas moved as little as brings an area inside the safe one; where that is too small, it shrinks as well.
    Canvas Fitting(const Rect& area) const { return Fitting(area, safeArea); }
    // The same for another room than the safe area, in pixels.
    Canvas Fitting(const Rect& area, const Rect& room) const;
    // Whole scenes were drawn for screens from 4:3 to 13:6. This squeezes them a little on others, where some would be
    // cut off.
    Platform::Matrix Squeeze() const;
    // For buttons that make a sound of their own.
    Canvas Silent() const;

    // A picture at its native size, times `zoom`. The log names a missing or changed one; a plain shape replaces it.
    void Art(std::string_view path, const Rect& area, float zoom = 1) const;
    // Text that shrinks until it fits, in the font of the player's language. The log names one that cannot.
    void Label(std::string_view id, const Rect& area, std::string_view text, const LabelStyle& style) const;
    // Width of a text on lines of its own, and height of a wrapped one in a column, in design units.
    float TextWidth(std::string_view text, const LabelStyle& style) const;
    float TextHeight(std::string_view text, const LabelStyle& style, float width) const;
    void Solid(std::string_view id, const Rect& area, Color color, float cornerRadius = 0) const;
    // Covers the whole screen with a colour, wherever this canvas was moved. What lies on it takes no press before the
    // player has seen it.
    void Fill(std::string_view id, Color color) const;
    // An invisible button; true when it was pressed.
    bool Button(std::string_view id, const Rect& area, bool enabled = true) const;
    // The same for a shape of its own: `inside` tells whether a pixel of the screen belongs to it.
    bool Button(std::string_view id, const Rect& area, bool enabled, const std::function<bool(Vec2)>& inside) const;
    // A button that leads back, which Escape presses as well.
    bool BackButton(std::string_view id, const Rect& area, bool enabled = true) const;
    // One that spends, deletes or replaces something: no second press of the click before reaches it.
    bool CostlyButton(std::string_view id, const Rect& area, bool enabled = true) const;

    // Tells whoever looks what the pictures alone do not say: what the thing there stands for.
    void State(std::string_view id, const Rect& area, std::string_view state, float value = 0) const;

    const DrawObserver& Observer() const;
    // Plays the tap of a control that is not a Button().
    void Tap() const;

private:
    struct Hooks {
        DrawObserver Observe;
        std::function<void()> Tapped;
    };

    bool Press(
        std::string_view id, const Rect& area, bool enabled, const std::function<bool(const Rect&)>& isPressed) const;

    Rect viewport, safeArea;
    Vec2 origin;  // of the design canvas, in pixels
    float scale;
    std::shared_ptr<const Hooks> hooks;
    bool isSilent = false;
};

}  // namespace Pelmora::Presentation
