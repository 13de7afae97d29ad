#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Platform.Engine/Text/TextStyle.h"

// Texts in the player's language, in a font that has its letters, and small enough for their place. Whoever draws a
// whole screen opens a Scope around it; everything below only names keys.
namespace Pelmora::Presentation::LocalizedTextRendering {

using Platform::Rect;
using Platform::TextStyle;
using Platform::Vec2;

// The language of everything that is drawn while it lives. Scopes nest.
class Scope {
public:
    explicit Scope(const Core::Application::RuntimeLocalizationService& localization);
    // A language without its texts: keys give their English. For the names of languages, and for tests.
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

// "en" outside all scopes.
std::string_view CurrentLocale();

// The text of a key, or these English words where the language has none.
std::string Resolve(std::string_view key, std::string_view english);
// The same with the English words of the catalog.
inline std::string Resolve(std::string_view key) {
    return Resolve(key, Core::Application::EnglishText(key));
}
// And with "{0}", "{1}" … filled in.
std::string ResolveFormatted(std::string_view key, std::initializer_list<std::string> arguments);

// The style with the font of the current language where the text has Chinese, Japanese or Korean characters. Their
// lines are high, so that a single one is centred by its characters.
TextStyle SelectStyle(std::string_view text, const TextStyle& source);

// Draws a text and returns the style it was drawn in.
TextStyle Label(const Rect& area, std::string_view text, const TextStyle& source);
Vec2 CalcSize(std::string_view text, const TextStyle& source);
float CalcHeight(std::string_view text, const TextStyle& source, float width);

// The style at the largest size, down to 65 %, at which the text fits. English keeps its size unless asked.
TextStyle FitStyleToRect(std::string_view text, const TextStyle& source, const Rect& area, bool includeEnglish = false);
// The same for a rich text with sizes of its own: `textAtScale` builds it with all of them times a factor.
// So far only tests use it.
std::string FitSizedRichTextToRect(
    const std::function<std::string(float)>& textAtScale, const TextStyle& source, const Rect& area);

}  // namespace Pelmora::Presentation::LocalizedTextRendering
