#pragma once

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Geometry.h"
#include "Platform.Engine/Text/Font.h"

namespace Platform {

// The glyphs of a text, before it is broken into lines. Lengths are in ems, so that they are valid for every font size.
struct ShapedText {
    // The size and color that the tags of rich text give to a part of the text.
    struct Look {
        int Size = 0;  // in pixels; 0 for the style's size
        std::optional<Color> Tint;
    };
    // Whether a line may begin at a glyph. Good: after punctuation, where a new line reads well.
    enum class LineStart : std::uint8_t { No, Yes, Good };
    struct Glyph {
        const Font::Face* Face;
        std::uint32_t Index;  // 0: nothing to draw
        float Advance, X, Y;  // X and Y: offset from the writing position, Y upwards
        std::uint16_t Look;
        bool Space = false, LineFeed = false;
        LineStart Start = LineStart::No;
        bool StartsCharacter = false;  // a word that is too long for a line can be split here
    };

    ShapedText(std::string_view text, std::shared_ptr<const Font> font, bool rich);

    std::shared_ptr<const Font> Font;
    std::vector<Look> Looks;
    std::vector<Glyph> Glyphs;
    float Highest = -1, Lowest = 1;  // edges of the letters, upwards from the baseline; -1 and 1 without letters

    int SizeOf(const Glyph& glyph, int styleSize) const {
        const int own = Looks[glyph.Look].Size;
        return own ? own : styleSize;
    }
};

// The lines of a text for one font size and width.
struct TextLines {
    struct Line {
        std::size_t Begin, End;  // the line's first glyph, and the one after its last
        float Width;  // without the spaces at the line's end
        float Ascent, Height;  // from the line's top to its baseline, and to its bottom
    };

    std::shared_ptr<const ShapedText> Text;
    std::vector<Line> Lines;
    Vec2 Size;
    bool SplitsWords = false;

    static constexpr float AnyWidth = std::numeric_limits<float>::infinity();
    // Breaks the text into as few lines as possible, all of about the same length.
    void Break(int fontSize, float width);

private:
    struct Row {
        std::size_t End;
        float Width = 0;
        bool EndsParagraph = false, SplitsWord = false;
    };
    // The longest line that begins at this glyph.
    Row Take(std::size_t begin, int fontSize, float width) const;
    // Like Take, but returns a shorter line if that makes the paragraph's lines about equally long.
    Row TakeEven(std::size_t begin, int fontSize, float width) const;
    void Add(std::size_t begin, const Row& row, int fontSize);
};

}  // namespace Platform
