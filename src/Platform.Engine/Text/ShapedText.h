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

// A text as a row of glyphs, for every size and width: lengths are in ems.
struct ShapedText {
    // What rich text says about a part of the text.
    struct Look {
        int Size = 0;  // in pixels; 0: the style's
        std::optional<Color> Tint;
    };
    // Whether a line may begin here, and whether that reads well: after a full stop, comma …
    enum class LineStart : std::uint8_t { No, Yes, Good };
    struct Glyph {
        const Font::Face* Face;
        std::uint32_t Index;  // 0: nothing to draw
        float Advance, X, Y;  // Y upwards
        std::uint16_t Look;
        bool Space = false, LineFeed = false;
        LineStart Start = LineStart::No;
        bool StartsCharacter = false;    // the first glyph of a character; a word that is too long is torn here
    };

    ShapedText(std::string_view text, std::shared_ptr<const Font> font, bool rich);

    std::shared_ptr<const Font> Font;
    std::vector<Look> Looks;
    std::vector<Glyph> Glyphs;
    float Highest = -1, Lowest = 1;  // how far its ink reaches over the baseline; so if there is none

    int SizeOf(const Glyph& glyph, int styleSize) const {
        const int own = Looks[glyph.Look].Size;
        return own ? own : styleSize;
    }
};

// The lines of a text at a size and width.
struct TextLines {
    struct Line {
        std::size_t Begin, End;  // glyphs
        float Width;             // without the spaces at its end
        float Ascent, Height;    // of the baseline under the line's top, and of the line
    };

    std::shared_ptr<const ShapedText> Text;
    std::vector<Line> Lines;
    Vec2 Size;
    bool TearsWords = false;

    static constexpr float AnyWidth = std::numeric_limits<float>::infinity();
    // Breaks the text anew, in the memory that is there: into as few lines as it needs, all about as long.
    void Break(int fontSize, float width);

private:
    struct Row {
        std::size_t End;
        float Width = 0;
        bool EndsParagraph = false, TearsWord = false;
    };
    // The longest line that can begin here.
    Row Take(std::size_t begin, int fontSize, float width) const;
    // The one that leaves no more lines for the rest of the paragraph than there must be, and these about as long.
    Row TakeEven(std::size_t begin, int fontSize, float width) const;
    void Add(std::size_t begin, const Row& row, int fontSize);
};

}  // namespace Platform
