#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Platform.Engine/Text/TextStyle.h"

// Draws texts in the player's language, with a font that has its characters and a size that fits. Code that draws a
// whole screen creates a Scope first; the views inside it need only the keys of their texts.
namespace Pelmora::Presentation::LocalizedTextRendering {

using Platform::Rect;
using Platform::TextStyle;
using Platform::Vec2;

// Sets the language of everything that is drawn while this object exists. Scopes can be nested.
class Scope {
public:
    explicit Scope(const Core::Application::RuntimeLocalizationService& localization);
    // Sets only the fonts of a language: Resolve() returns English texts. Used by tests and to list languages by name.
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

// The code of the current language; "en" outside all scopes.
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
// These fonts have high lines, so a single line is centred by the height of its characters.
TextStyle SelectStyle(std::string_view text, const TextStyle& source);

// Draws a text and returns the style it was drawn in.
TextStyle Label(const Rect& area, std::string_view text, const TextStyle& source);
Vec2 CalcSize(std::string_view text, const TextStyle& source);
float CalcHeight(std::string_view text, const TextStyle& source, float width);

// Returns the style with the largest font size at which the text fits, between 65 % and 100 % of the size in `source`.
// English texts keep their size unless `includeEnglish` is true.
TextStyle FitStyleToRect(std::string_view text, const TextStyle& source, const Rect& area, bool includeEnglish = false);
// Shrinks a rich text that contains font sizes until it fits. `textAtScale` must return the text with all these sizes
// multiplied by its argument.
// So far only tests use it.
std::string FitSizedRichTextToRect(
    const std::function<std::string(float)>& textAtScale, const TextStyle& source, const Rect& area);

}  // namespace Pelmora::Presentation::LocalizedTextRendering
