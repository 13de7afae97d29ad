#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Platform.Engine/Text/TextStyle.h"

// Draws texts in the player's language. Create a Scope before drawing a screen: Resolve() then returns the texts of its
// language.
namespace Pelmora::Presentation::LocalizedTextRendering {

using Platform::Rect;
using Platform::TextStyle;
using Platform::Vec2;

// Sets the language of everything that is drawn while this object exists. Scopes can be nested.
class Scope {
public:
    explicit Scope(const Core::Application::RuntimeLocalizationService& localization);
    // Sets only the font for a language: Resolve() returns English texts. For tests, and for the list of languages, in
    // which each name has its own font.
    explicit Scope(std::string_view locale);
    ~Scope();
    Scope(const Scope&) = delete;

private:
    Scope(std::string_view locale, const Core::Application::RuntimeLocalizationService* localization);

    const Scope* outer;
    std::string locale;
    const Core::Application::RuntimeLocalizationService* localization;

    friend std::string_view CurrentLocale();
    friend std::string Resolve(std::string_view, std::string_view);
    friend std::string ResolveFormatted(std::string_view, std::initializer_list<std::string>);
};

// The code of the language that the innermost Scope object has set, such as "de"; "en" if there is no such object.
std::string_view CurrentLocale();

// The text of a key in the current language, or `english` if the language does not have it.
std::string Resolve(std::string_view key, std::string_view english);
// The text of a key in the current language, or the English text of the key if the language does not have it.
inline std::string Resolve(std::string_view key) {
    return Resolve(key, Core::Application::EnglishText(key));
}
// The text of a key in the current language, with `arguments` in place of "{0}", "{1}" …
std::string ResolveFormatted(std::string_view key, std::initializer_list<std::string> arguments);

// Returns `source`, but with the font of the current language if the text has Chinese, Japanese or Korean characters.
TextStyle SelectStyle(std::string_view text, const TextStyle& source);

// Draws a text in the font of the player's language. Returns `source` with that font.
TextStyle Label(const Rect& area, std::string_view text, const TextStyle& source);
Vec2 CalcSize(std::string_view text, const TextStyle& source);
float CalcHeight(std::string_view text, const TextStyle& source, float width);

// Returns `source`, with a smaller font size if the text does not fit into `area`: at least 65 % of the original size.
// English texts keep their size unless `includeEnglish` is true.
TextStyle FitStyleToRect(std::string_view text, const TextStyle& source, const Rect& area, bool includeEnglish = false);
// Shrinks a text with <size> tags until it fits into `area`. English texts keep their size. `textAtScale(0.9f)` must
// return the text with all sizes at 90 %.
// So far only tests use it.
std::string FitSizedRichTextToRect(
    const std::function<std::string(float)>& textAtScale, const TextStyle& source, const Rect& area);

}  // namespace Pelmora::Presentation::LocalizedTextRendering
