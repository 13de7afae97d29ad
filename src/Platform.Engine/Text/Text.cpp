#include "Platform.Engine/Text/Text.h"

#include <cmath>

#include <unicode/bytestream.h>
#include <unicode/casemap.h>

#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Text/FontFace.h"
#include "Platform.Engine/Text/GlyphAtlas.h"
#include "Platform.Engine/Text/ShapedText.h"
#include "Platform.Engine/Text/TextCache.h"

namespace Platform::Text {

namespace {

// Shaped texts are valid for all font sizes, so a text that grows in each frame is shaped only once.
TextCache<std::shared_ptr<const ShapedText>> shapedTexts;
TextCache<TextLines> brokenTexts;
TextCache<int> fittingSizes;
GlyphAtlas atlas;

// The style's font, or else the game's body font; null if there are no resources.
const std::shared_ptr<const Font>& FaceOf(const TextStyle& style) {
    if (style.Face) return style.Face;
    static const std::shared_ptr<const Font> body = Resources::LoadFont("Shared/Fonts/Fredoka-Medium");
    return body;
}

TextLines Shape(std::string_view text, const std::shared_ptr<const Font>& face, bool rich) {
    TextLines lines;
    lines.Text = shapedTexts.Get(
        {text, face.get(), {.Rich = rich}}, face, [&] { return std::make_shared<const ShapedText>(text, face, rich); });
    return lines;
}

// The lines of the text at this width. Without word wrap, the width does not matter.
const TextLines& Break(std::string_view text, const TextStyle& style, float width) {
    static const TextLines nothing;
    const auto& face = FaceOf(style);
    if (!face) return nothing;
    if (!style.WordWrap) width = TextLines::AnyWidth;
    // The cache gets the font twice: as an address to search for the lines, and as a shared pointer that keeps the font
    // in memory as long as its lines are cached.
    return brokenTexts.Get(
        {text, face.get(), {.Rich = style.RichText, .Size = style.FontSize, .Width = width}}, face, [&] {
            TextLines lines = Shape(text, face, style.RichText);
            lines.Break(style.FontSize, width);
            return lines;
        });
}

bool Fits(const TextLines& lines, Vec2 area) {
    constexpr float Rounding = 0.01f;
    return !lines.SplitsWords && lines.Size.X <= area.X + Rounding && lines.Size.Y <= area.Y + Rounding;
}

// The part of the free space that lies to the left of the text and above it: 0, 0.5 or 1.
Vec2 SpaceBefore(TextAnchor anchor) {
    const int column = static_cast<int>(anchor) % 3, row = static_cast<int>(anchor) / 3;
    return {column / 2.f, row / 2.f};
}

void DrawLine(const TextLines& lines, const TextLines::Line& line, Vec2 origin, const TextStyle& style, bool snaps) {
    float pen = origin.X;
    for (std::size_t i = line.Begin; i < line.End; ++i) {
        const auto& glyph = lines.Text->Glyphs[i];
        const int size = lines.Text->SizeOf(glyph, style.FontSize);
        Vec2 at{pen + glyph.X * size, origin.Y - glyph.Y * size};
        pen += glyph.Advance * size;
        if (glyph.Space || !glyph.Index) continue;

        int shift = 0;
        if (snaps) {
            const float quarters = std::floor(at.X * GlyphAtlas::Shifts + 0.5f);
            const float wholePixels = std::floor(quarters / GlyphAtlas::Shifts);
            shift = static_cast<int>(quarters - wholePixels * GlyphAtlas::Shifts);
            at = {wholePixels, std::floor(at.Y + 0.5f)};
        }
        const int drawnSize = std::clamp(size, 1, GlyphAtlas::LargestSize);
        const auto& picture = atlas.Find(*glyph.Face, glyph.Index, drawnSize, shift);
        if (!picture.Texture) continue;
        const float stretch = static_cast<float>(size) / drawnSize;
        Color color = lines.Text->Looks[glyph.Look].Tint.value_or(style.TextColor);
        color.A = style.TextColor.A;
        const Painter::Quad quad{{at.X + picture.Area.X * stretch, at.Y + picture.Area.Y * stretch,
                                     picture.Area.Width * stretch, picture.Area.Height * stretch},
            picture.Source, color};
        Painter::Draw(picture.Texture, {&quad, 1});
    }
}

}  // namespace

Vec2 Measure(std::string_view text, const TextStyle& style) {
    if (!style.WordWrap) return Break(text, style, TextLines::AnyWidth).Size;
    TextStyle singleLines = style;
    singleLines.WordWrap = false;
    return Break(text, singleLines, TextLines::AnyWidth).Size;
}

float Height(std::string_view text, const TextStyle& style, float width) {
    return Break(text, style, width).Size.Y;
}

bool Fits(std::string_view text, const TextStyle& style, Vec2 area) {
    return Fits(Break(text, style, area.X), area);
}

int FitSize(std::string_view text, const TextStyle& style, Vec2 area, int smallest) {
    const auto& face = FaceOf(style);
    const int own = style.FontSize;
    if (!face) return own;
    const float width = style.WordWrap ? area.X : TextLines::AnyWidth;
    const TextTerms terms{.Rich = style.RichText,
        .Wrap = style.WordWrap,
        .Size = own,
        .SmallestSize = smallest,
        .Width = area.X,
        .Height = area.Y};
    return fittingSizes.Get({text, face.get(), terms}, face, [&] {
        TextLines lines = Shape(text, face, style.RichText);
        for (int size = own; size > smallest; --size) {
            lines.Break(size, width);
            if (Fits(lines, area)) return size;
        }
        return std::min(own, smallest);
    });
}

void Draw(const Rect& area, std::string_view text, const TextStyle& style) {
    if (!Gui::IsRepaint() || !Painter::Renderer()) return;
    const TextLines& lines = Break(text, style, area.Width);
    std::optional<Gui::ClipScope> clip;
    if (style.Clipping) clip.emplace(area, area.Position());  // hides what lies outside `area`, without scrolling

    // Unless the text is scaled or rotated, glyphs snap to whole pixels vertically and to quarters of a pixel
    // horizontally.
    Vec2 corner = area.Position();
    const Matrix transform = Gui::Transform();
    std::optional<Gui::TransformScope> screenPixels;
    if (transform.IsTranslation()) {
        corner = transform.Apply(corner);
        screenPixels.emplace(transform.Inverse());
    }
    const Vec2 before = SpaceBefore(style.Alignment);
    float top = corner.Y + (area.Height - lines.Size.Y) * before.Y;
    if (style.CentersInk && before.Y == 0.5f && lines.Lines.size() == 1) {
        const auto& line = lines.Lines[0];
        // Both centers are measured upwards from the baseline, but `top` is measured downwards.
        const float inkCenter = (lines.Text->Highest + lines.Text->Lowest) / 2 * style.FontSize;
        const float lineCenter = line.Ascent - line.Height / 2;
        top += inkCenter - lineCenter;
    }
    for (const auto& line : lines.Lines) {
        const Vec2 origin{corner.X + (area.Width - line.Width) * before.X, top + line.Ascent};
        DrawLine(lines, line, origin, style, screenPixels.has_value());
        top += line.Height;
    }
}

std::string ToUpper(std::string_view text) {
    std::string result;
    icu::StringByteSink<std::string> sink(&result, static_cast<std::int32_t>(text.size()));
    UErrorCode status = U_ZERO_ERROR;
    icu::CaseMap::utf8ToUpper("", 0, {text.data(), static_cast<std::int32_t>(text.size())}, sink, nullptr, status);
    return result;
}

void ResetCaches() {
    shapedTexts.Clear();
    brokenTexts.Clear();
    fittingSizes.Clear();
    atlas.Clear();
}

}  // namespace Platform::Text
