#pragma once

#include <initializer_list>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"

namespace Pelmora::Core::Application {

// Turns the keys of texts into the player's language. Where a language has no text for a key, English takes its place,
// and the key itself where English has none either.
class RuntimeLocalizationService {
public:
    // The service with all languages of the game. It logs what is missing or malformed there.
    static RuntimeLocalizationService FromPlayerCatalog();

    // A service with these translations, which must outlive it. The player may also choose a language without one.
    explicit RuntimeLocalizationService(const TextCatalogs& translations);

    const std::string& CurrentLocale() const { return currentLocale; }
    const std::vector<std::string>& SelectableLocales() const;
    bool CanSelect(std::string_view locale) const;
    // Makes the language of the player's settings the current one.
    void ApplyCommittedLocale(std::string_view locale);
    // While those are unknown: the first of these languages ("pt-BR", "de") that the game speaks, or English.
    void ApplyClosestLocale(std::span<const std::string> languages);

    // Whether the player sees English for want of a catalog.
    bool EnglishFallbackActive() const { return !current && currentLocale != "en"; }
    // The language that the texts are in. So far only tests use it.
    const std::string& ContentLocale() const;

    // A text costs one look-up and no memory, and lasts as long as the catalogs.
    const std::string& Resolve(std::string_view key) const;
    // As Resolve, with English words of the caller's own; the result lasts as long as those.
    std::string_view ResolveOrFallback(std::string_view key, std::string_view englishFallback) const;

    // A text with its placeholders "{0}", "{1}" … filled in. A translation that does not fit them gives way to English.
    std::string ResolveFormatted(std::string_view key, std::span<const std::string> arguments) const;
    std::string ResolveFormatted(std::string_view key, std::initializer_list<std::string> arguments) const {
        return ResolveFormatted(key, std::span(arguments.begin(), arguments.size()));
    }
    // The same for placeholders with names: "{coins}". So far only tests use it.
    std::string Resolve(std::string_view key, const std::map<std::string, std::string>& arguments) const;

    // The translation of an English text that stands in the catalog word for word; any other comes back unchanged.
    // So far only tests use it.
    std::string_view ResolveEnglishCopy(std::string_view englishCopy) const;

private:
    const std::string* Find(std::string_view key) const;

    const TextCatalogs* translations;
    std::string currentLocale = "en";
    const TextCatalog* current = nullptr;  // null while the texts are English
};

}  // namespace Pelmora::Core::Application
