/*
 * Turns what a view draws into records for an observer. EmitSolid and Label both end in Emit,
 * which reads depth, tint, matrix and clip from the GUI at that moment. So a view must call them
 * while the scopes that it drew with are still open.
 */
#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"

#include <algorithm>
#include <cmath>

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Engine/Gui/Gui.h"

namespace Pelmora::Presentation {

namespace Gui = Platform::Gui;

void GameplayDrawObservation::ApplyClip(const Platform::Rect& viewport) {
    Clip = viewport;
    VisibleRect = Rect.Intersection(Clip);
    // If either side is not positive, both become 0. Otherwise an area that misses the clip in one
    // direction would keep a size in the other.
    if (VisibleRect.Width <= 0 || VisibleRect.Height <= 0) VisibleRect.Width = VisibleRect.Height = 0;
    Clipped = !Approximately(Rect, VisibleRect);
}

bool GameplayDrawObservation::Approximately(const Platform::Rect& left, const Platform::Rect& right) {
    const auto close = [](float a, float b) { return std::abs(a - b) <= 0.01f; };
    return close(left.X, right.X) && close(left.Y, right.Y) && close(left.Width, right.Width) &&
        close(left.Height, right.Height);
}

void GameplayDrawObservation::Emit(const DrawObserver& observer, std::string_view kind, std::string_view id,
    const Platform::Rect& rect, std::string_view text, const Platform::TextStyle* style, float value,
    CanvasSize sourceCanvas, const Platform::Rect& uv, const std::vector<Platform::Vec2>& hitPolygon) {
    if (!observer || !Gui::IsRepaint()) return;
    GameplayDrawObservation record{
        .Kind = std::string(kind),
        .Id = std::string(id),
        .Text = std::string(text),
        .Rect = rect,
        .Uv = uv,
        .SourceCanvas = sourceCanvas,
        .GuiDepth = Gui::Depth(),
        .Value = value,
        .Enabled = Gui::IsEnabled(),
        .Color = Gui::Tint(),
        .Matrix = Gui::Transform(),
        .HitPolygon = hitPolygon,
    };
    // Without a style, the font fields stay empty and the colour is the plain tint.
    if (style) {
        if (style->Face) record.Font = style->Face->Name();
        record.Alignment = EnumName(style->Alignment);
        record.FontSize = style->FontSize;
        // The text's colour is combined with the tint, so a label inside a faded scope is recorded
        // as faded.
        record.Color = record.Color * style->TextColor;
    }
    // Needs the record's Rect, so it comes after the record is filled.
    record.ApplyClip(Gui::Clip());
    observer(record);
}

void GameplayDrawObservation::EmitSolid(
    const DrawObserver& observer, std::string_view id, const Platform::Rect& rect, Platform::Color color, float value) {
    if (!observer) return;
    // Emit takes the colour from the current tint, so the colour is passed on this way. Nothing is
    // drawn here.
    const Gui::TintScope tint(color);
    Emit(observer, "solid", id, rect, {}, nullptr, value, {1, 1});
}

void GameplayDrawObservation::Label(const DrawObserver& observer, std::string_view id, const Platform::Rect& rect,
    std::string_view text, const Platform::TextStyle& style, std::string_view kind) {
    // The record gets the style that the text was really drawn with, which may differ from the
    // requested one, for example in its font.
    const auto drawn = LocalizedTextRendering::Label(rect, text, style);
    Emit(observer, kind, id, rect, text, &drawn);
}

}  // namespace Pelmora::Presentation
