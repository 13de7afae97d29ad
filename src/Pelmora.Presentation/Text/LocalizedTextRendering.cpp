/*
 * Looks up texts in the player's language and draws or measures them with a font that has their
 * characters. A Scope sets the language for the current thread until it ends, and the functions
 * here read it instead of taking a locale. Drawing, measuring and fitting all go through
 * SelectStyle(), so a text is measured with the same font that draws it. Without a scope, the
 * language is English.
 */
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

#include <algorithm>

#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Text/Text.h"

namespace Pelmora::Presentation::LocalizedTextRendering {

namespace {

// The innermost scope of this thread. A scope on one thread has no effect on the texts of another.
thread_local const Scope* current = nullptr;

// Covers Chinese characters, kana, Hangul and full-width forms, so even a lone full-width "！"
// counts. Characters above U+FFFF do not.
bool IsCjk(char32_t character) {
    return (character >= 0x2E80 && character <= 0x9FFF) || (character >= 0xAC00 && character <= 0xD7AF) ||
        (character >= 0xF900 && character <= 0xFAFF) || (character >= 0xFF01 && character <= 0xFFEF);
}

bool HasCjk(std::string_view text) {
    while (!text.empty())
        if (IsCjk(Platform::TakeCodePoint(text))) return true;
    return false;
}

// The second test recognises the bold fonts of CjkFont(), so a style that has already been through
// SelectStyle() stays bold when Label() selects again.
bool IsEmphasis(const Platform::Font& font) {
    const std::string_view name = font.Name();
    return name == "Fredoka-SemiBold" || (name.starts_with("NotoSans") && name.ends_with("-Bold"));
}

// The font with the characters of a language, bold if `emphasis` is true; null for languages in Latin script.
std::shared_ptr<const Platform::Font> CjkFont(std::string_view locale, bool emphasis) {
    struct Family {
        std::string_view Locale, Regular, Bold;
    };
    static constexpr Family Families[] = {
        {"zh-Hans", "Shared/Fonts/NotoSansCJK/NotoSansSC-Regular", "Shared/Fonts/NotoSansCJK/NotoSansSC-Bold"},
        {"zh-Hant", "Shared/Fonts/NotoSansCJK/NotoSansTC-Regular", "Shared/Fonts/NotoSansCJK/NotoSansTC-Bold"},
        {"ja", "Shared/Fonts/NotoSansCJK/NotoSansJP-Regular", "Shared/Fonts/NotoSansCJK/NotoSansJP-Bold"},
        {"ko", "Shared/Fonts/NotoSansCJK/NotoSansKR-Regular", "Shared/Fonts/NotoSansCJK/NotoSansKR-Bold"},
    };
    const auto* family = std::ranges::find(Families, locale, &Family::Locale);
    if (family == std::end(Families)) return nullptr;
    return Platform::Resources::LoadFont(emphasis ? family->Bold : family->Regular);
}

}  // namespace

Scope::Scope(const Core::Application::RuntimeLocalizationService& localization)
    : Scope(localization.CurrentLocale(), &localization) {}

Scope::Scope(std::string_view locale) : Scope(locale, nullptr) {}

Scope::Scope(std::string_view locale, const Core::Application::RuntimeLocalizationService* localization)
    : outer(current), locale(locale), localization(localization) {
    const auto& supported = Core::Application::PlayerSettingsSchema::DefaultSupportedLocales;
    // Checked before `current` changes: if this throws, no destructor runs, and the outer scope
    // must still be in force.
    if (std::ranges::find(supported, locale) == supported.end())
        throw Platform::ArgumentException("A supported player locale is required.", "locale");
    current = this;
}

// Scopes must end in reverse order and on the thread that created them, or `current` would point
// to a scope that is gone.
Scope::~Scope() {
    current = outer;
}

std::string_view CurrentLocale() {
    return current ? std::string_view(current->locale) : "en";
}

// A scope made from a locale alone has no texts, so it yields English here but still affects the
// choice of font.
std::string Resolve(std::string_view key, std::string_view english) {
    if (!current || !current->localization) return std::string(english);
    return std::string(current->localization->ResolveOrFallback(key, english));
}

std::string ResolveFormatted(std::string_view key, std::initializer_list<std::string> arguments) {
    if (current && current->localization) return current->localization->ResolveFormatted(key, arguments);
    return Platform::FormatText(Core::Application::EnglishText(key), arguments);
}

// The text decides whether the font changes, and the locale decides to which one. Latin text keeps
// its font in a Japanese scope, and Japanese text keeps it in an English scope, where CjkFont()
// returns null.
TextStyle SelectStyle(std::string_view text, const TextStyle& source) {
    TextStyle style = source;
    if (!HasCjk(text)) return style;
    if (auto font = CjkFont(CurrentLocale(), source.Face && IsEmphasis(*source.Face))) {
        style.Face = std::move(font);
        style.CentersInk = true;  // the line height of Chinese, Japanese and Korean fonts would move texts off-centre
    }
    return style;
}

TextStyle Label(const Rect& area, std::string_view text, const TextStyle& source) {
    TextStyle style = SelectStyle(text, source);
    Platform::Text::Draw(area, text, style);
    return style;
}

Vec2 CalcSize(std::string_view text, const TextStyle& source) {
    return Platform::Text::Measure(text, SelectStyle(text, source));
}

float CalcHeight(std::string_view text, const TextStyle& source, float width) {
    return Platform::Text::Height(text, SelectStyle(text, source), width);
}

// English texts keep their size unless `includeEnglish` is true.
TextStyle FitStyleToRect(std::string_view text, const TextStyle& source, const Rect& area, bool includeEnglish) {
    TextStyle style = SelectStyle(text, source);
    const bool keepsSize = CurrentLocale() == "en" && !includeEnglish;
    if (keepsSize || text.empty() || area.Width <= 0 || area.Height <= 0) return style;
    // For a size of 72, this is (4680 + 99) / 100 = 47 in whole numbers.
    const int smallest = (style.FontSize * 65 + 99) / 100;  // 65 %, rounded up
    style.FontSize = Platform::Text::FitSize(text, style, area.Size(), smallest);
    return style;
}

// For texts that carry their own sizes: the caller rebuilds the text for each scale, since
// changing the style's size would not be enough.
std::string FitSizedRichTextToRect(
    const std::function<std::string(float)>& textAtScale, const TextStyle& source, const Rect& area) {
    std::string text = textAtScale(1);
    const bool keepsSize = CurrentLocale() == "en";
    if (keepsSize || text.empty() || area.Width <= 0 || area.Height <= 0) return text;
    const TextStyle style = SelectStyle(text, source);
    // Tests the current text before building a smaller one, so a text that fits at 97 % costs
    // three more calls. The text for 65 % is returned without a test and may still be too large.
    for (int percent = 99; percent >= 65 && !Platform::Text::Fits(text, style, area.Size()); --percent)
        text = textAtScale(percent / 100.f);
    return text;
}

}  // namespace Pelmora::Presentation::LocalizedTextRendering
