/*
 * Checks text from line breaking to finished pixels. The first tests need no picture: Wrap shapes
 * and breaks a text, while Measure, Height and FitSize are compared mostly with measurements of
 * the same font, so few widths are written down. The fixture further down draws through Gui and
 * Painter with a software renderer into a surface in memory. Draw returns the pixels, and
 * InkBounds reduces them to the rectangle that the letters cover.
 */
#include <cmath>
#include <string>
#include <vector>

#include <SDL.h>
#include <gtest/gtest.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Text/FontFace.h"
#include "Platform.Engine/Text/ShapedText.h"
#include "Platform.Engine/Text/Text.h"

namespace Platform {
namespace {

using Lines = std::vector<std::string>;

TextStyle StyleOf(std::string_view font, int size) {
    return {.Face = Resources::LoadFont("Shared/Fonts/" + std::string(font)), .FontSize = size};
}

// Breaks a text into lines of this width. The text must have no ligatures, so that each glyph is one character.
Lines Wrap(std::string_view text, std::string_view font, float ems) {
    TextLines lines;
    lines.Text = std::make_shared<ShapedText>(text, StyleOf(font, 1).Face, false);
    // The font size is 100 and the width is a multiple of it, so ems counts in font sizes: 5.2
    // gives a width of 520.
    lines.Break(100, ems * 100);
    Lines result;
    std::size_t glyph = 0;
    for (const auto& line : lines.Lines) {
        std::string characters;
        // End counts glyphs from the start of the text, not of the line, so glyph runs on from one
        // line to the next.
        for (; glyph < line.End; ++glyph) {
            const char32_t character = TakeCodePoint(text);
            // A line feed takes up a glyph as well. It has to be consumed to keep text and glyphs
            // in step, but it is no part of the result.
            if (character != '\n') AppendCodePoint(characters, character);
        }
        result.emplace_back(Trim(characters));
    }
    return result;
}

TEST(TextTest, LinesBreakByTheRulesOfEachLanguage) {
    constexpr auto Latin = "Fredoka-Medium", Japanese = "NotoSansCJK/NotoSansJP-Regular",
                   Chinese = "NotoSansCJK/NotoSansSC-Regular", Korean = "NotoSansCJK/NotoSansKR-Regular";
    EXPECT_EQ(Wrap("Der Wagen kommt", Latin, 5.2f), (Lines{"Der Wagen", "kommt"}));
    EXPECT_EQ(Wrap("one\n\ntwo", Latin, 100), (Lines{"one", "", "two"}));
    EXPECT_EQ(Wrap("ラーメンがおいしい", Japanese, 7), (Lines{"ラーメンが", "おいしい"}))
        << "a particle begins no line";
    // These characters are one em wide each. The first two pieces would need 2 + 3 = 5 of the 4
    // ems, and the last piece fills its line exactly, with both brackets kept at their word.
    EXPECT_EQ(Wrap("もういい。「はい」", Japanese, 4), (Lines{"もう", "いい。", "「はい」"}));
    // Six characters do not fit into 5 ems. A full first line would leave the last character
    // alone, so the break moves back to the start of the verb.
    EXPECT_EQ(Wrap("一度消したら", Japanese, 5), (Lines{"一度", "消したら"})) << "a verb keeps its ending";
    EXPECT_EQ(Wrap("快做拉面，好吗", Chinese, 5), (Lines{"快做拉面，", "好吗"}));
    EXPECT_EQ(Wrap("손님이 감사합니다", Korean, 5), (Lines{"손님이", "감사합니다"})) << "a word stays whole";
}

TEST(TextTest, LinesAreAboutEquallyLong) {
    constexpr auto Latin = "Fredoka-Medium";
    EXPECT_EQ(Wrap("Customer patience +2s", Latin, 9.5f), (Lines{"Customer", "patience +2s"}));
    EXPECT_EQ(Wrap("Streichholz wo so man ja", Latin, 5.6f), (Lines{"Streichholz", "wo so", "man ja"}))
        << "one long word is no reason to leave another alone";
    EXPECT_EQ(Wrap("Try again, my friend!\nTobsy", Latin, 8), (Lines{"Try again,", "my friend!", "Tobsy"}))
        << "given lines stay";
    EXPECT_EQ(Wrap("Ready? We open the truck.", Latin, 9.5f), (Lines{"Ready?", "We open the truck."}))
        << "rather after a pause";
}

TEST(TextTest, OnlyAWordThatIsWiderThanTheLineIsSplit) {
    const auto lines = Wrap("ein Donaudampfwagen", "Fredoka-Medium", 4);
    // The word must be in at least two pieces. ASSERT also ends the test here, before lines are
    // read that might not exist.
    ASSERT_GE(lines.size(), 3u);
    EXPECT_EQ(lines[0], "ein");
    std::string word;
    // Joined again, the pieces must give the whole word, which shows that splitting neither loses
    // nor repeats a letter.
    for (std::size_t i = 1; i < lines.size(); ++i) word += lines[i];
    EXPECT_EQ(word, "Donaudampfwagen");
    EXPECT_EQ(Wrap("WW", "Fredoka-Medium", 0), (Lines{"W", "W"})) << "no room at all still ends";
}

TEST(TextTest, MeasuresByFontSizeAndNumberOfLines) {
    const TextStyle style = StyleOf("Fredoka-SemiBold", 20);
    TextStyle twice = style;
    twice.FontSize = 40;
    const Vec2 size = Text::Measure("Broth", style);
    // LineHeight is given for font size 1, so it is multiplied by 20 here.
    EXPECT_FLOAT_EQ(size.Y, style.Face->Data().LineHeight * 20);
    EXPECT_NEAR(Text::Measure("Broth", twice).X, 2 * size.X, 0.01);
    // The width is that of the widest line, and the height grows by one line for each line feed.
    EXPECT_EQ(Text::Measure("Broth\nB", style), (Vec2{size.X, 2 * size.Y}));
    EXPECT_EQ(Text::Height("Broth Broth", style, size.X), size.Y) << "no wrapping unless the style says so";
    TextStyle wrapping = style;
    wrapping.WordWrap = true;
    // The room is exactly as wide as one word, so an equal width must count as fitting. Otherwise
    // the word would be split and need more than two lines.
    EXPECT_EQ(Text::Height("Broth Broth", wrapping, size.X), 2 * size.Y) << "its own width has room for a word";
}

TEST(TextTest, SpacesAreEquallyWideBeforeAllLetters) {
    const TextStyle style = StyleOf("Fredoka-Medium", 100);
    const auto space = [&](const std::string& letter) {
        // What remains after taking off both letters is the space together with any kerning around
        // it. Kerning between the space and a V would make the two results differ.
        return Text::Measure("n " + letter, style).X - Text::Measure("n", style).X - Text::Measure(letter, style).X;
    };
    EXPECT_NEAR(space("V"), space("n"), 0.01);
}

TEST(TextTest, AMissingCharacterComesFromAnotherFont) {
    const TextStyle style = StyleOf("Fredoka-SemiBold", 100);
    EXPECT_NEAR(Text::Measure("東京", style).X, 200, 1);  // a kanji is as wide as the font is high
    EXPECT_NEAR(Text::Measure("这", style).X, 100, 1) << "not known in Japan";
    const TextStyle japanese = StyleOf("NotoSansCJK/NotoSansJP-Bold", 100);
    EXPECT_GT(Text::Measure("ש", japanese).X, 0) << "only Fredoka has Hebrew letters";
}

TEST(TextTest, ACharacterThatNoFontHasIsLeftOutAndLoggedOnce) {
    const TextStyle style = StyleOf("Fredoka-SemiBold", 100);
    Lines log;
    SetLogSink([&](LogLevel, std::string_view, std::string_view message) { log.emplace_back(message); });
    EXPECT_EQ(Text::Measure("\U0001F35C", style).X, 0);
    // The missing character adds no width and leaves no gap between its neighbours.
    EXPECT_FLOAT_EQ(Text::Measure("a\U0001F35Cb", style).X, Text::Measure("a", style).X + Text::Measure("b", style).X);
    SetLogSink({});
    EXPECT_EQ(log, Lines{"no font has the character U+1F35C"});
}

TEST(TextTest, RichTextChangesSizeAndColour) {
    TextStyle style = StyleOf("Fredoka-Medium", 20);
    const Vec2 small = Text::Measure("days", style);
    TextStyle large = style;
    large.FontSize = 50;
    const Vec2 number = Text::Measure("12", large);
    style.RichText = true;
    // The first line is 50 high in font size and the second 20. The width is that of the wider
    // line and the height is the sum, so each line must use its own size.
    EXPECT_EQ(Text::Measure("<size=50>12</size>\n<color=#d9897b>days</color>", style),
        (Vec2{std::max(number.X, small.X), number.Y + small.Y}));
    style.RichText = false;
    // Measured with rich text off, this is the width of the four characters as they stand. Escaped
    // brackets, the unknown tag and the single ampersand must all come out the same.
    const Vec2 plain = Text::Measure("<b>&", style);
    style.RichText = true;
    EXPECT_EQ(Text::Measure("&lt;b&gt;&", style), plain);
    EXPECT_EQ(Text::Measure("<b>&", style), plain) << "unknown tags are text";
    EXPECT_EQ(Text::Measure("<size=20><color=#000000>days", style), small) << "tags may stay open";
}

TEST(TextTest, FindsTheLargestSizeThatFits) {
    TextStyle style = StyleOf("Fredoka-Medium", 40);
    // Gives the exact space that the word needs at a size. Used as the area, it makes the right
    // answer known in advance.
    const auto at = [&](int size) {
        TextStyle other = style;
        other.FontSize = size;
        return Text::Measure("Foodtrucks", other);
    };
    EXPECT_EQ(Text::FitSize("Foodtrucks", style, at(40), 26), 40);
    EXPECT_EQ(Text::FitSize("Foodtrucks", style, at(33), 26), 33);
    // The width has room for size 33 but the height just for 30, so the tighter side decides.
    EXPECT_EQ(Text::FitSize("Foodtrucks", style, {at(33).X, at(30).Y}, 26), 30);
    EXPECT_EQ(Text::FitSize("Foodtrucks", style, at(10), 26), 26) << "the smallest one, although it overflows";
    style.WordWrap = true;
    // With a height of 500, a larger size would fit if the word were split over lines. The width
    // for 30 must still decide, because there the word stays whole.
    EXPECT_EQ(Text::FitSize("Foodtrucks", style, {at(30).X, 500}, 26), 30) << "rather smaller than torn";
}

// Draws texts into a picture and checks the pixels.
class TextPictureTest : public testing::Test {
protected:
    static constexpr int Width = 300, Height = 150;

    TextPictureTest() {
        // The surface and renderer below are already made here, because members are initialised
        // before the constructor's body runs.
        Text::ResetCaches();
        Painter::SetRenderer(renderer);
    }
    ~TextPictureTest() override {
        // The order matters: an SDL texture ends with its renderer, so the caches are emptied and
        // the painter lets go first. The surface is freed last, since the renderer draws into it.
        Text::ResetCaches();
        Painter::SetRenderer(nullptr);
        SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(surface);
    }

    // Draws the page and returns the brightness of each pixel, 0 to 255. Letters are white.
    std::vector<int> Draw(const std::function<void()>& page) {
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        Event event;
        Gui::RunPass(event, {0, 0, Width, Height}, "test", page);
        // Painter hands over what it has collected, then SDL carries out its own queue. The pixels
        // are read straight from the surface, so both must happen before, in this order.
        Painter::Flush();
        SDL_RenderFlush(renderer);
        std::vector<int> result;
        // A row takes up pitch bytes, which may be more than Width * 4. Of the four bytes of a
        // pixel, the first is red, which is enough for white letters on black.
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x)
                result.push_back(static_cast<const Uint8*>(surface->pixels)[y * surface->pitch + x * 4]);
        return result;
    }
    static Rect InkBounds(const std::vector<int>& ink) {
        // Starts inside out, so that the first bright pixel sets all four sides. A picture without
        // ink gives a negative size, here a width of 0 - 300.
        int left = Width, top = Height, right = 0, bottom = 0;
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x)
                if (ink[y * Width + x] > 64) {
                    // Right and bottom lie one past the last pixel: a single pixel at x = 5 gives
                    // 5 to 6, a width of 1.
                    left = std::min(left, x), right = std::max(right, x + 1);
                    top = std::min(top, y), bottom = std::max(bottom, y + 1);
                }
        return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right - left),
            static_cast<float>(bottom - top)};
    }

    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, Width, Height, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    TextStyle style{.Face = Resources::LoadFont("Shared/Fonts/Fredoka-Medium"), .FontSize = 30, .TextColor = {}};
};

TEST_F(TextPictureTest, PlacesTheTextByItsAnchor) {
    const Rect area{20, 10, 260, 130};
    for (const auto& [anchor, name] : EnumMembers(TextAnchor{})) {
        SCOPED_TRACE(name);
        style.Alignment = anchor;
        const Rect ink = InkBounds(Draw([&] { Text::Draw(area, "HxH", style); }));
        // The anchors are numbered row by row, three to a row: 5 gives column 2 and row 1, which
        // is the middle of the right side.
        const int column = static_cast<int>(anchor) % 3, row = static_cast<int>(anchor) / 3;
        const float x[] = {area.X + ink.Width / 2, area.Center().X, area.XMax() - ink.Width / 2};
        // Half a line at font size 30, the distance from the top or bottom edge to the middle of a
        // line that touches it.
        const float line = style.Face->Data().LineHeight * 15;
        const float y[] = {area.Y + line, area.Center().Y, area.YMax() - line};
        EXPECT_NEAR(ink.Center().X, x[column], 4);
        EXPECT_NEAR(ink.Center().Y, y[row], 3);
    }
}

TEST_F(TextPictureTest, ALineCanBeCenteredByItsVisibleLetters) {
    style = {.Face = StyleOf("NotoSansCJK/NotoSansJP-Bold", 1).Face,
        .FontSize = 60,
        .Alignment = TextAnchor::MiddleCenter,
        .CentersInk = true,
        .TextColor = {}};
    // The strokes of these characters sit differently in their boxes, but the middle of the ink
    // must be at 75, half of the area's height.
    for (const char* text : {"始", "ト", "一"})
        EXPECT_NEAR(InkBounds(Draw([&] { Text::Draw({0, 0, 300, 150}, text, style); })).Center().Y, 75, 1) << text;
}

TEST_F(TextPictureTest, OnlyClippedTextStaysInsideItsArea) {
    style.Alignment = TextAnchor::MiddleCenter;
    const Rect narrow{130, 50, 40, 50};
    // The area reaches from 130 to 170, and the eight letters stick out on both sides because the
    // text is centered.
    const Rect free = InkBounds(Draw([&] { Text::Draw(narrow, "HHHHHHHH", style); }));
    EXPECT_LT(free.X, 100);
    EXPECT_GT(free.XMax(), 200);
    style.Clipping = true;
    const Rect cut = InkBounds(Draw([&] { Text::Draw(narrow, "HHHHHHHH", style); }));
    EXPECT_GE(cut.X, 130);
    EXPECT_LE(cut.XMax(), 170);
}

TEST_F(TextPictureTest, MovedTextIsDrawnOnWholePixels) {
    const auto at = [&](float x, float y) {
        return Draw([&] {
            const Gui::TransformScope moved(Matrix::Translation({x, y}));
            Text::Draw({10, 10, 200, 50}, "crisp", style);
        });
    };
    const auto still = at(0, 0);
    EXPECT_EQ(at(0.1f, 0.1f), still);
    auto lower = at(0, 1);
    // Without its first row, the picture moved down by one pixel must match the unmoved one from
    // its top. The last row of still has no partner and is not compared.
    lower.erase(lower.begin(), lower.begin() + Width);
    EXPECT_TRUE(std::equal(lower.begin(), lower.end(), still.begin()));
}

TEST_F(TextPictureTest, TextStaysCorrectWhenTheGlyphCacheIsFull) {
    const auto label = [&] { Text::Draw({10, 10, 280, 50}, "ラーメン 3,840", style); };
    const auto before = Draw(label);
    TextStyle growing = style;
    const auto during = Draw([&] {
        // The label is drawn first, and then 44 font sizes from 60 to 189 ask for new glyphs in
        // the same picture. They are fully transparent, so a changed pixel would mean that the
        // label lost its glyphs before it was painted.
        label();
        const Gui::TintScope invisible({1, 1, 1, 0});
        for (growing.FontSize = 60; growing.FontSize < 190; growing.FontSize += 3)
            Text::Draw({0, 0, 300, 150}, "次の町で新しいお客さまが待っています", growing);
    });
    EXPECT_EQ(during, before);
    EXPECT_EQ(Draw(label), before);
}

}  // namespace
}  // namespace Platform
