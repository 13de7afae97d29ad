#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Geometry.h"
#include "Platform.Engine/Text/TextStyle.h"

namespace Pelmora::Presentation {

struct GameplayDrawObservation;
// Somebody who looks at what a view draws: a test, or a developer who checks the layout on a device. It may change the
// record before it hands it on.
using DrawObserver = std::function<void(GameplayDrawObservation&)>;

// Pixels of a source picture.
struct CanvasSize {
    int Width = 0, Height = 0;
    friend bool operator==(CanvasSize, CanvasSize) = default;
};

// One thing that a view has drawn, as it was drawn. Positions are those of the GUI call; Matrix leads to the screen.
struct GameplayDrawObservation {
    // "art", "texture-region", "text", "solid", "hit", "procedural", "state" for what is not seen, and "module-call" where
    // a page leaves a part to another view.
    std::string Kind;
    std::string Id;  // the picture's path, the action of a "hit", a dotted name for the rest
    std::string Text;
    std::string Font;
    std::string Alignment;
    Platform::Rect Rect;
    Platform::Rect Uv;
    Platform::Rect Clip;
    Platform::Rect VisibleRect;  // the part of Rect inside Clip
    CanvasSize SourceCanvas;
    int FontSize = 0;
    int GuiDepth = 0;
    int Sequence = 0;  // for the observer to number what it gets
    float Value = 0;
    bool Enabled = true;
    bool Clipped = false;
    Platform::Color Color;
    Platform::Matrix Matrix;
    std::vector<Platform::Vec2> HitPolygon;  // the outline of a "hit" that is no rectangle; so far nobody gives one

    // Cuts the record to an area, in place of the present clip.
    void ApplyClip(const Platform::Rect& viewport);
    // Equal to a hundredth of a pixel.
    static bool Approximately(const Platform::Rect& left, const Platform::Rect& right);

    // Tells the observer, if there is one, what was drawn in a repaint pass.
    static void Emit(const DrawObserver& observer, std::string_view kind, std::string_view id,
        const Platform::Rect& rect, std::string_view text = {}, const Platform::TextStyle* style = nullptr,
        float value = 0, CanvasSize sourceCanvas = {}, const Platform::Rect& uv = {},
        const std::vector<Platform::Vec2>& hitPolygon = {});
    static void EmitSolid(
        const DrawObserver& observer, std::string_view id, const Platform::Rect& rect, Platform::Color color);
    // Draws a text in the font of the player's language and tells the observer.
    static void Label(const DrawObserver& observer, std::string_view id, const Platform::Rect& rect,
        std::string_view text, const Platform::TextStyle& style);
};

}  // namespace Pelmora::Presentation
