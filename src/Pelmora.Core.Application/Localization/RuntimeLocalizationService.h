#pragma once

#include <initializer_list>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"

namespace Pelmora::Core::Application {

// Finds texts in the player's language by their keys. If a translation is missing, the player sees the English text,
// and if that is missing, too, the key.
class RuntimeLocalizationService {
public:
    // Creates the service with all languages of the game. Logs the first translation that is missing or malformed.
    static RuntimeLocalizationService FromPlayerCatalog();

    // `translations` must outlive the service. A language without translations shows English.
    explicit RuntimeLocalizationService(const TextCatalogs& translations);

    const std::string& CurrentLocale() const { return currentLocale; }
    const std::vector<std::string>& SelectableLocales() const;
    bool CanSelect(std::string_view locale) const;
    // Switches to `locale`, one of SelectableLocales().
    void ApplyCommittedLocale(std::string_view locale);
    // Switches to the first of these languages, such as "pt-BR", that the game has. Changes nothing if it has none.
    void ApplyClosestLocale(std::span<const std::string> languages);

    // Whether the player sees English because the chosen language has no texts.
    bool EnglishFallbackActive() const { return !current && currentLocale != "en"; }
    // The language of the texts that the player sees. So far only tests use it.
    const std::string& ContentLocale() const;

    // Returns the text of a key. The returned reference is valid as long as the constructor's `translations` exist.
    const std::string& Resolve(std::string_view key) const;
    // Returns the translation of a key; `englishFallback` if there is none.
    std::string_view ResolveOrFallback(std::string_view key, std::string_view englishFallback) const;

    // Returns a text with its placeholders "{0}", "{1}" … filled in. Uses the English text if the translation's
    // placeholders are invalid.
    std::string ResolveFormatted(std::string_view key, std::span<const std::string> arguments) const;
    std::string ResolveFormatted(std::string_view key, std::initializer_list<std::string> arguments) const {
        return ResolveFormatted(key, std::span(arguments.begin(), arguments.size()));
    }
    // Returns a text with its named placeholders, such as "{coins}", filled in. So far only tests use it.
    std::string Resolve(std::string_view key, const std::map<std::string, std::string>& arguments) const;

    // Returns the translation of an English text; the text itself if there is none.
    // So far only tests use it.
    std::string_view ResolveEnglishCopy(std::string_view englishCopy) const;

private:
    const std::string* Find(std::string_view key) const;

    const TextCatalogs* translations;
    std::string currentLocale = "en";
    const TextCatalog* current = nullptr;  // null while the texts are English
};

}  // namespace Pelmora::Core::Application
