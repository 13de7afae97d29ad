#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Geometry.h"
#include "Platform.Engine/Text/TextStyle.h"

namespace Pelmora::Presentation {

struct GameplayDrawObservation;
// A function that gets a record of everything that a view draws, so that tests can check the layout.
using DrawObserver = std::function<void(GameplayDrawObservation&)>;

// The native size of a picture, in pixels.
struct CanvasSize {
    int Width = 0, Height = 0;
    friend bool operator==(CanvasSize, CanvasSize) = default;
};

// A record of something that a view has drawn. Matrix converts its positions to pixels of the screen.
struct GameplayDrawObservation {
    // "art" (a picture), "texture-region" (a part of a picture), "procedural" (a generated picture), "solid" (a plain
    // colour), "text", "cloud-summary" (the text about a save), "hit" (a control), "state" (invisible information),
    // "module-call" (a part of the page that another view draws) or "module-argument" (a value that it gets).
    std::string Kind;
    std::string Id;  // the path of a picture, the id of a control, or a dotted name for everything else
    std::string Text;  // a picture whose id is not its path has the path here
    std::string Font;
    std::string Alignment;
    Platform::Rect Rect;
    Platform::Rect Uv;
    Platform::Rect Clip;
    Platform::Rect VisibleRect;  // the part of Rect inside Clip
    CanvasSize SourceCanvas;
    int FontSize = 0;
    int GuiDepth = 0;
    int Sequence = 0;  // 0 unless the observer numbers its records
    float Value = 0;
    bool Enabled = true;
    bool Clipped = false;
    Platform::Color Color;
    Platform::Matrix Matrix;
    std::vector<Platform::Vec2> HitPolygon;  // the outline of a control that is not a rectangle; so far always empty

    // Sets Clip to this area and updates VisibleRect and Clipped.
    void ApplyClip(const Platform::Rect& viewport);
    // Whether two areas are equal to within 0.01 pixels.
    static bool Approximately(const Platform::Rect& left, const Platform::Rect& right);

    // Tells the observer what a view has drawn. Does nothing without an observer, or while the GUI handles input.
    static void Emit(const DrawObserver& observer, std::string_view kind, std::string_view id,
        const Platform::Rect& rect, std::string_view text = {}, const Platform::TextStyle* style = nullptr,
        float value = 0, CanvasSize sourceCanvas = {}, const Platform::Rect& uv = {},
        const std::vector<Platform::Vec2>& hitPolygon = {});
    static void EmitSolid(const DrawObserver& observer, std::string_view id, const Platform::Rect& rect,
        Platform::Color color, float value = 0);
    // Draws a text in the font of the player's language and sends a record of it to the observer.
    static void Label(const DrawObserver& observer, std::string_view id, const Platform::Rect& rect,
        std::string_view text, const Platform::TextStyle& style, std::string_view kind = "text");
};

}  // namespace Pelmora::Presentation
