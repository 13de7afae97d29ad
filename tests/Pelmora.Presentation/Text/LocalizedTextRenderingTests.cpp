/*
 * Checks how on-screen text picks its language, font and size, and how drawn items are reported to
 * an observer. A Scope sets the language while it lives, and the text helpers read that language
 * instead of taking it as an argument, so the expectations depend on the scopes open at that
 * point. The drawing test combines such a scope with tint, enabled and clip scopes inside a GUI
 * pass.
 */
#include <cmath>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Errors.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {
namespace {

using namespace LocalizedTextRendering;
using Core::Application::RuntimeLocalizationService;
using Core::Application::TextCatalogs;
namespace Gui = Platform::Gui;

// The fitting tests below take their percentages from the default size of 40.
TextStyle StyleOf(std::string_view font, int size = 40) {
    return {.Face = Platform::Resources::LoadFont("Shared/Fonts/" + std::string(font)), .FontSize = size};
}

TEST(LocalizedTextRenderingTest, InnermostScopeDecidesTheLanguage) {
    const TextCatalogs catalogs{{"de", {{"services.signIn.player", "Spieler {0}"}}}};
    RuntimeLocalizationService german(catalogs);
    german.ApplyCommittedLocale("de");

    EXPECT_EQ(CurrentLocale(), "en");
    EXPECT_EQ(Resolve("greet", "Hello"), "Hello");
    const Scope outer(german);
    EXPECT_EQ(CurrentLocale(), "de");
    // A key that the catalog lacks gives back the English text passed in.
    EXPECT_EQ(Resolve("unknown", "Hello"), "Hello");
    EXPECT_EQ(ResolveFormatted("services.signIn.player", {"2"}), "Spieler 2");
    {
        // Made from a locale name alone, this scope hides the German one completely: the lookup
        // falls back to English, not to the outer scope's "Spieler {0}".
        const Scope inner("ja");
        EXPECT_EQ(CurrentLocale(), "ja");
        EXPECT_EQ(ResolveFormatted("services.signIn.player", {"2"}), "Player 2") << "it has no texts of its own";
    }
    EXPECT_EQ(CurrentLocale(), "de");
    // A refused locale must leave the open scopes as they were, so German is still current
    // afterwards.
    EXPECT_THROW(Scope("pt-PT"), Platform::ArgumentException);
    EXPECT_EQ(CurrentLocale(), "de");
}

TEST(LocalizedTextRenderingTest, AsianTextsUseTheFontOfTheirLanguage) {
    const struct {
        const char *Locale, *Text, *Own, *Drawn;
    } cases[] = {
        {"ja", "拉麺", "Fredoka-SemiBold", "NotoSansJP-Bold"},
        {"ja", "拉麺", "Fredoka-Medium", "NotoSansJP-Regular"},
        {"ko", "拉麺", "Fredoka-Medium", "NotoSansKR-Regular"},  // the language decides, not the characters
        {"zh-Hans", "\uFF21", "Fredoka-Medium", "NotoSansSC-Regular"},
        {"zh-Hant", "\uFF71", "NotoSansCJK/NotoSansJP-Bold", "NotoSansTC-Bold"},
        {"ja", "123 \uFFF0", "Fredoka-Medium", "Fredoka-Medium"},
        {"en", "拉麺", "Fredoka-Medium", "Fredoka-Medium"},
    };
    for (const auto& [locale, text, own, drawn] : cases) {
        const Scope scope(locale);
        EXPECT_EQ(SelectStyle(text, StyleOf(own)).Face->Name(), drawn) << locale << " " << text;
    }
}

TEST(LocalizedTextRenderingTest, TranslationsShrinkToFitButNotBelow65Percent) {
    const std::string text = "Geschwindigkeitsbegrenzung";
    const Rect small{0, 0, 50, 100};
    EXPECT_EQ(FitStyleToRect(text, StyleOf("Fredoka-Medium"), small).FontSize, 40) << "English keeps its size";
    // The last argument makes English text shrink as well.
    EXPECT_EQ(FitStyleToRect(text, StyleOf("Fredoka-Medium"), small, true).FontSize, 26);
    const Scope scope("de");
    // In a width of 50 the lower limit decides: 65% of 40 is 26, and 65% of 70 is 45.5, which
    // comes out as 46.
    EXPECT_EQ(FitStyleToRect(text, StyleOf("Fredoka-Medium"), small).FontSize, 26);
    EXPECT_EQ(FitStyleToRect(text, StyleOf("Fredoka-Medium", 70), small).FontSize, 46);
    // As wide as the text at size 35, so shrinking must stop there, well above the limit of 26.
    const Rect exact{0, 0, CalcSize(text, StyleOf("Fredoka-Medium", 35)).X, 100};
    EXPECT_EQ(FitStyleToRect(text, StyleOf("Fredoka-Medium"), exact).FontSize, 35);

    TextStyle rich = StyleOf("Fredoka-Medium");
    rich.RichText = true;
    // Rounds before the cast, which would otherwise cut a product just below a whole percent down
    // by one. A scale of 0.9 gives a size tag of 90.
    const auto atScale = [&](float scale) {
        return "<size=" + std::to_string(static_cast<int>(std::lround(100 * scale))) + ">" + text + "</size>";
    };
    // The size tag sets the font size, so a rectangle as wide as the plain text at size 90 calls
    // for a scale of 0.9.
    const Rect wide{0, 0, CalcSize(text, StyleOf("Fredoka-Medium", 90)).X, 200};
    EXPECT_EQ(FitSizedRichTextToRect(atScale, rich, wide), atScale(0.9f));
    EXPECT_EQ(FitSizedRichTextToRect(atScale, rich, small), atScale(0.65f));
}

TEST(GameplayDrawObservationTest, RecordsTextFontColourAndClipping) {
    std::vector<GameplayDrawObservation> seen;
    const DrawObserver observer = [&](GameplayDrawObservation& record) { seen.push_back(record); };
    const auto draw = [&] {
        const Scope scope("ja");
        const Gui::TintScope faded({1, 1, 1, 0.5f});
        const Gui::EnabledScope disabled(false);
        // The clip ends at x = 60. The title runs from 10 to 110, so 50 of its 100 units stay
        // visible. The plate starts at 70 and has nothing left.
        const Gui::ClipScope clip({0, 0, 60, 100});
        TextStyle style = StyleOf("Fredoka-SemiBold");
        style.TextColor = {0.2f, 0.4f, 0.6f, 1};
        GameplayDrawObservation::Label(observer, "title", {10, 10, 100, 50}, "ラーメン", style);
        GameplayDrawObservation::EmitSolid(observer, "plate", {70, 10, 10, 10}, {0, 1, 0, 1});
    };
    Platform::Event press{.Type = Platform::EventType::MouseDown};
    Gui::RunPass(press, {0, 0, 200, 200}, "test", draw);
    EXPECT_TRUE(seen.empty()) << "only what is painted counts";
    Platform::Event paint;
    Gui::RunPass(paint, {0, 0, 200, 200}, "test", draw, -100);
    ASSERT_EQ(seen.size(), 2u);

    const auto& title = seen[0];
    EXPECT_EQ(title.Kind, "text");
    EXPECT_EQ(title.Text, "ラーメン");
    // The record names the font chosen for Japanese, not the one in the style passed in.
    EXPECT_EQ(title.Font, "NotoSansJP-Bold");
    EXPECT_EQ(title.Alignment, "UpperLeft");
    // The text colour's alpha of 1 is multiplied by the tint's 0.5.
    EXPECT_EQ(title.Color, (Platform::Color{0.2f, 0.4f, 0.6f, 0.5f}));
    EXPECT_FALSE(title.Enabled);
    EXPECT_EQ(title.VisibleRect, (Rect{10, 10, 50, 50}));
    EXPECT_TRUE(title.Clipped);
    EXPECT_EQ(title.GuiDepth, -100);

    EXPECT_EQ(seen[1].Color, (Platform::Color{0, 1, 0, 0.5f}));
    EXPECT_EQ(seen[1].SourceCanvas, (CanvasSize{1, 1}));
    EXPECT_EQ(seen[1].VisibleRect, (Rect{70, 10, 0, 0})) << "out of sight";
}

}  // namespace
}  // namespace Pelmora::Presentation
