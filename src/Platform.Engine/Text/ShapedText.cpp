#include "Platform.Engine/Text/ShapedText.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <set>
#include <string>

#include <unicode/brkiter.h>
#include <unicode/uchar.h>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Text/FontFace.h"

namespace Platform {

namespace {

constexpr int LargestSize = 2000;

// Rich text without its tags, and the positions where its size or color changes.
struct PlainText {
    std::string Characters;
    std::vector<ShapedText::Look> Looks{{}};
    struct Change {
        std::size_t At;
        std::uint16_t Look;
    };
    std::vector<Change> Changes{{0, 0}};
};

class RichTextReader {
public:
    explicit RichTextReader(std::string_view text) : rest(text) {}

    PlainText Read() {
        while (!rest.empty()) {
            const std::size_t special = std::min(rest.find_first_of("<&"), rest.size());
            result.Characters += rest.substr(0, special);
            rest.remove_prefix(special);
            if (!rest.empty() && !TakeTag() && !TakeEntity()) {
                result.Characters += rest.front();
                rest.remove_prefix(1);
            }
        }
        return std::move(result);
    }

private:
    bool Take(std::string_view word) {
        if (!rest.starts_with(word)) return false;
        rest.remove_prefix(word.size());
        return true;
    }

    bool TakeEntity() {
        if (Take("&lt;")) result.Characters += '<';
        else if (Take("&gt;")) result.Characters += '>';
        else return false;
        return true;
    }

    // Reads a tag. Returns false if the next characters are no valid tag.
    bool TakeTag() {
        if (Take("</size>") || Take("</color>")) {
            if (!open.empty()) {
                Begin(open.back());
                open.pop_back();
            }
            return true;
        }
        const std::size_t end = rest.find('>');
        if (end == std::string_view::npos) return false;
        const std::string_view tag = rest.substr(0, end);
        const std::uint16_t outer = result.Changes.back().Look;
        ShapedText::Look look = result.Looks[outer];
        if (tag.starts_with("<size=")) {
            const auto size = ParseInteger<int>(tag.substr(6));
            if (!size) return false;
            look.Size = std::clamp(*size, 1, LargestSize);
        } else if (tag.starts_with("<color=#") && tag.size() == 14) {
            const std::string_view digits = tag.substr(8);
            int rgb;
            if (std::from_chars(digits.begin(), digits.end(), rgb, 16).ptr != digits.end()) return false;
            look.Tint = Color::Bytes(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255);
        } else {
            return false;
        }
        rest.remove_prefix(end + 1);
        open.push_back(outer);
        result.Looks.push_back(look);
        Begin(static_cast<std::uint16_t>(result.Looks.size() - 1));
        return true;
    }

    void Begin(std::uint16_t look) { result.Changes.push_back({result.Characters.size(), look}); }

    std::string_view rest;
    PlainText result;
    std::vector<std::uint16_t> open;  // the text's look before each open tag, which returns when the tag ends
};

// Returns another font that has the character, such as a kanji in a French text: if possible, one of the same weight.
// If no font has the character, logs that once and returns null.
const Font::Face* FallbackFor(char32_t character, const Font& font) {
    static const auto paths = Resources::FontPaths();
    const bool bold = font.Name().ends_with("Bold");
    for (const bool wanted : {bold, !bold})
        for (const auto& path : paths) {
            if (path.ends_with("Bold") != wanted) continue;
            const auto other = Resources::LoadFont(path);
            if (other && other->Data().GlyphOf(character)) return &other->Data();
        }
    static std::set<char32_t> missing;
    if (missing.insert(character).second) {
        std::array<char, 50> message{};
        std::snprintf(message.data(), message.size(), "no font has the character U+%04X", unsigned{character});
        Log(LogLevel::Error, "text", message.data());
    }
    return nullptr;
}

// Whether the character changes the letter before it, like an accent. Both must have the same font.
bool BelongsToPrevious(char32_t character) {
    return u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) ||
        U_GET_GC_MASK(character) & (U_GC_MN_MASK | U_GC_ME_MASK);
}

// Whether the character continues a Japanese word, like し in 消した. ICU sometimes allows a wrong line break there.
bool IsJapaneseEnding(char32_t character, char32_t previous) {
    return character >= U'ぁ' && character <= U'ゟ' &&
        (u_hasBinaryProperty(previous, UCHAR_IDEOGRAPHIC) || previous == U'っ' || previous == U'」' ||
            previous == U')');
}

// Returns for each byte of the text whether a line may begin there.
std::vector<ShapedText::LineStart> LineStarts(std::string_view text) {
    using enum ShapedText::LineStart;
    static const std::unique_ptr<icu::BreakIterator> lines = [] {
        UErrorCode status = U_ZERO_ERROR;
        // Only these rules keep Japanese, Chinese and Korean words whole. European texts break as usual.
        std::unique_ptr<icu::BreakIterator> made(
            icu::BreakIterator::createLineInstance(icu::Locale("ja@lw=phrase"), status));
        if (U_FAILURE(status)) throw InvalidOperationException("The rules for line breaks could not be loaded.");
        return made;
    }();
    std::vector result(text.size() + 1, No);
    UErrorCode status = U_ZERO_ERROR;
    UText* source = utext_openUTF8(nullptr, text.data(), static_cast<std::int64_t>(text.size()), &status);
    lines->setText(source, status);
    for (int at = lines->first(); at != icu::BreakIterator::DONE; at = lines->next()) result[at] = Yes;
    utext_close(source);

    char32_t previous = 0;
    for (std::string_view rest = text; !rest.empty();) {
        auto& start = result[text.size() - rest.size()];
        const char32_t character = TakeCodePoint(rest);
        const bool isPause = u_hasBinaryProperty(previous, UCHAR_TERMINAL_PUNCTUATION);
        if (IsJapaneseEnding(character, previous)) start = No;
        else if (start == Yes && isPause) start = Good;
        // Skips spaces after punctuation: the next word is a good start of a line.
        const bool isSpaceAfterPause = isPause && IsWhiteSpace(character);
        if (!isSpaceAfterPause) previous = character;
    }
    return result;
}

// Converts a text into glyphs, in runs that have the same font and look.
class Shaper {
public:
    Shaper(const PlainText& text, ShapedText& result)
        : text(text), result(result), starts(LineStarts(text.Characters)), buffer(hb_buffer_create()) {}

    void Shape() {
        const std::string_view all = text.Characters;
        const Font::Face* const own = &result.Font->Data();
        const Font::Face* face = own;
        // Changes[0] is the normal look of the text, with which `look` begins.
        std::size_t begin = 0, nextChange = 1;
        for (std::string_view rest = all; !rest.empty();) {
            const std::size_t at = all.size() - rest.size();
            const char32_t character = TakeCodePoint(rest);
            if (nextChange < text.Changes.size() && text.Changes[nextChange].At <= at) {
                AddRun(face, begin, at);
                begin = at;
                while (nextChange < text.Changes.size() && text.Changes[nextChange].At <= at)
                    look = text.Changes[nextChange++].Look;
            }
            if (character == '\n' || character == '\r') {
                AddRun(face, begin, at);
                begin = all.size() - rest.size();
                if (character == '\n') result.Glyphs.push_back({.Face = own, .Look = look, .LineFeed = true});
                continue;
            }
            const Font::Face* needed = face;
            if (!BelongsToPrevious(character)) {
                needed = own->GlyphOf(character) ? own : FallbackFor(character, *result.Font);
                if (!needed) needed = own;  // no font has the character: uses the text's own font
            }
            if (needed != face) {
                AddRun(face, begin, at);
                begin = at;
                face = needed;
            }
        }
        AddRun(face, begin, all.size());
    }

private:
    void AddRun(const Font::Face* face, std::size_t begin, std::size_t end) {
        if (begin == end) return;
        const std::string_view all = text.Characters;
        hb_buffer_t* const run = buffer.get();
        hb_buffer_clear_contents(run);
        hb_buffer_add_utf8(
            run, all.data(), static_cast<int>(all.size()), static_cast<unsigned>(begin), static_cast<int>(end - begin));
        hb_buffer_guess_segment_properties(run);
        // The line breaks need the glyphs in the order of the text, even for right-to-left letters such as Arabic.
        hb_buffer_set_direction(run, HB_DIRECTION_LTR);
        hb_shape(face->Shaper.get(), run, nullptr, 0);

        unsigned count;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(run, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(run, nullptr);
        const float em = 1 / face->UnitsPerEm;
        for (unsigned i = 0; i < count; ++i) {
            const std::size_t at = glyphs[i].cluster;
            const bool startsCharacter = i == 0 || glyphs[i - 1].cluster != at;
            std::string_view rest = all.substr(at);
            const bool isSpace = IsWhiteSpace(TakeCodePoint(rest));
            // All spaces have the same width. The font's kerning would move a V over the space before it.
            const hb_position_t advance =
                isSpace ? hb_font_get_glyph_h_advance(face->Shaper.get(), glyphs[i].codepoint) : positions[i].x_advance;
            hb_glyph_extents_t ink;  // the height is negative, because y points upwards
            if (hb_font_get_glyph_extents(face->Shaper.get(), glyphs[i].codepoint, &ink) && ink.height != 0) {
                result.Highest = std::max(result.Highest, ink.y_bearing * em);
                result.Lowest = std::min(result.Lowest, (ink.y_bearing + ink.height) * em);
            }
            result.Glyphs.push_back({
                .Face = face,
                .Index = glyphs[i].codepoint,
                // A character that no font has is left out.
                .Advance = glyphs[i].codepoint ? advance * em : 0,
                .X = positions[i].x_offset * em,
                .Y = positions[i].y_offset * em,
                .Look = look,
                .Space = isSpace,
                .Start = startsCharacter ? starts[at] : ShapedText::LineStart::No,
                .StartsCharacter = startsCharacter,
            });
        }
    }

    const PlainText& text;
    ShapedText& result;
    std::vector<ShapedText::LineStart> starts;
    std::unique_ptr<hb_buffer_t, Font::Face::Releaser<hb_buffer_destroy>> buffer;
    std::uint16_t look = 0;
};

}  // namespace

ShapedText::ShapedText(std::string_view text, std::shared_ptr<const Platform::Font> font, bool rich)
    : Font(std::move(font)) {
    PlainText plain;
    if (rich) plain = RichTextReader(text).Read();
    else plain.Characters = text;
    Shaper(plain, *this).Shape();
    Looks = std::move(plain.Looks);
}

TextLines::Row TextLines::Take(std::size_t begin, int fontSize, float width) const {
    constexpr float Rounding = 0.01f;  // without this, a text might not fit into its own measured width
    const auto& glyphs = Text->Glyphs;
    Row wholeWords{.End = begin};  // the longest line so far that splits no word
    float pen = 0, ink = 0;  // width with and without the spaces at the end
    std::size_t at = begin;
    for (; at < glyphs.size() && !glyphs[at].LineFeed; ++at) {
        const auto& glyph = glyphs[at];
        if (glyph.Start != ShapedText::LineStart::No) wholeWords = {.End = at, .Width = ink};
        pen += glyph.Advance * Text->SizeOf(glyph, fontSize);
        if (glyph.Space) continue;
        if (pen > width + Rounding) {
            if (wholeWords.End > begin) return wholeWords;
            if (glyph.StartsCharacter && at > begin) return {.End = at, .Width = ink, .SplitsWord = true};
        }
        ink = pen;
    }
    return {.End = at, .Width = ink, .EndsParagraph = true};
}

TextLines::Row TextLines::TakeEven(std::size_t begin, int fontSize, float width) const {
    Row best = Take(begin, fontSize, width);
    if (best.EndsParagraph || best.SplitsWord) return best;
    struct Rest {
        int Lines = 0;
        float Length = 0;
    };
    const auto measureRest = [&](std::size_t from) {
        Rest rest;
        Row row{.End = from};
        do {
            row = Take(row.End, fontSize, width);
            ++rest.Lines;
            rest.Length += row.Width;
        } while (!row.EndsParagraph);
        return rest;
    };
    const auto [lines, length] = measureRest(begin);
    const float average = length / static_cast<float>(lines);
    float leastPenalty = std::numeric_limits<float>::infinity();
    std::size_t lastEnd = Text->Glyphs.size();  // end of the previous, longer line that was tried
    // Tries shorter lines, so that all lines become about equally long. The paragraph must not get more lines.
    // Stops at a line that cannot get any shorter, such as a single letter.
    Row row = best;
    while (row.End < lastEnd && !row.SplitsWord && measureRest(row.End).Lines < lines) {
        lastEnd = row.End;
        const bool isGood = Text->Glyphs[row.End].Start == ShapedText::LineStart::Good;
        const float penalty = std::abs(row.Width - average) - (isGood ? average / 2 : 0);
        if (penalty < leastPenalty) {
            leastPenalty = penalty;
            best = row;
        }
        const float shorterWidth = row.Width - 0.1f;
        row = Take(begin, fontSize, shorterWidth);
    }
    return best;
}

void TextLines::Break(int fontSize, float width) {
    Lines.clear();
    Size = {};
    SplitsWords = false;
    for (std::size_t begin = 0; begin <= Text->Glyphs.size();) {
        const Row row = TakeEven(begin, fontSize, width);
        Add(begin, row, fontSize);
        begin = row.EndsParagraph ? row.End + 1 : row.End;  // + 1 skips the line feed or, at the end, ends the loop
    }
}

void TextLines::Add(std::size_t begin, const Row& row, int fontSize) {
    const auto& glyphs = Text->Glyphs;
    int size = 0;
    for (std::size_t i = begin; i < row.End; ++i) size = std::max(size, Text->SizeOf(glyphs[i], fontSize));
    // An empty line is as high as the text around it.
    if (size == 0)
        size = glyphs.empty() ? fontSize : Text->SizeOf(glyphs[std::min(begin, glyphs.size() - 1)], fontSize);
    const auto& face = Text->Font->Data();
    Lines.push_back({begin, row.End, row.Width, face.Ascent * size, face.LineHeight * size});
    Size = {std::max(Size.X, row.Width), Size.Y + Lines.back().Height};
    SplitsWords |= row.SplitsWord;
}

}  // namespace Platform
