/*
 * Resolves keys to texts in the chosen language and falls back to English where a translation is
 * missing or cannot be formatted. Switching the language sets `currentLocale` and `current`
 * together, and the lookups go through Find, which reads only `current`. While that is null, the
 * texts come from EnglishText or from the caller's fallback. The service owns no texts: `current`
 * points into the catalogs that the constructor was given.
 */
#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"

#include <algorithm>
#include <mutex>

#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// Formats the translation and, if its placeholders are malformed, the English text instead. If
// both texts are equal, a second try would fail in the same way, so the exception goes to the
// caller.
template <class Format>
std::string FormatOrEnglish(const std::string& text, const std::string& english, const Format& format) {
    try {
        return format(text);
    } catch (const Platform::FormatException&) {
        if (text == english) throw;
        return format(english);
    }
}

}  // namespace

RuntimeLocalizationService RuntimeLocalizationService::FromPlayerCatalog() {
    // Checks the translations once. Errors are only logged, because the game can run with a faulty translation.
    static std::once_flag isChecked;
    std::call_once(isChecked, [] {
        // No exception may leave this function: call_once would not count the check as done and
        // would repeat it at the next call.
        try {
            PlayerTextCatalogs::Validate(PlayerTextCatalogs::EnglishSources(), PlayerTextCatalogs::Translations());
        } catch (...) {
            Platform::LogFailure("texts", std::current_exception());
        }
    });
    // These catalogs are static, so they outlive the service, as the constructor demands.
    return RuntimeLocalizationService(PlayerTextCatalogs::Translations());
}

// Rejects English, whose texts come from EnglishText, and locales that cannot be selected.
// CanSelect can already be used here, since it reads a static list and no member.
RuntimeLocalizationService::RuntimeLocalizationService(const TextCatalogs& translations) : translations(&translations) {
    for (const auto& [locale, catalog] : translations)
        if (locale == PlayerSettingsSchema::DefaultLocale || !CanSelect(locale))
            throw Platform::ArgumentException(
                "A development catalog requires an approved non-English locale.", "developmentCatalogs");
}

const std::vector<std::string>& RuntimeLocalizationService::SelectableLocales() const {
    static const std::vector<std::string> locales(
        PlayerSettingsSchema::DefaultSupportedLocales.begin(), PlayerSettingsSchema::DefaultSupportedLocales.end());
    return locales;
}

// Compares the whole tag exactly, so "pt" is refused if the list has only "pt-BR".
// ApplyClosestLocale matches more loosely.
bool RuntimeLocalizationService::CanSelect(std::string_view locale) const {
    return std::ranges::find(SelectableLocales(), locale) != SelectableLocales().end();
}

void RuntimeLocalizationService::ApplyCommittedLocale(std::string_view locale) {
    // Checked first, so that a refused locale leaves the previous language in place.
    if (!CanSelect(locale)) throw Platform::ArgumentException("Unknown approved locale.", "locale");
    currentLocale = locale;
    const auto catalog = translations->find(locale);
    // An empty catalog is treated like a missing one. `currentLocale` keeps the chosen language
    // even then, which is how EnglishFallbackActive recognizes the case.
    current = catalog == translations->end() || catalog->second.empty() ? nullptr : &catalog->second;
}

void RuntimeLocalizationService::ApplyClosestLocale(std::span<const std::string> languages) {
    // Returns an empty text if no locale fits. "zh-Hant" must be a supported locale, because
    // ApplyCommittedLocale would throw otherwise.
    const auto closest = [](const std::string& language) -> std::string_view {
        // These regions write Chinese in traditional characters.
        if (language == "zh-TW" || language == "zh-HK" || language == "zh-MO") return "zh-Hant";
        // Only the parts before the first hyphen are compared, so "pt-BR" would match an entry
        // "pt" as well as "pt-PT". If several entries share that part, the first in the list wins.
        const auto& locales = PlayerSettingsSchema::DefaultSupportedLocales;
        const auto withoutRegion = [](std::string_view tag) { return tag.substr(0, tag.find('-')); };
        const auto same = std::ranges::find(locales, withoutRegion(language), withoutRegion);
        return same == locales.end() ? "" : *same;
    };
    for (const auto& language : languages)
        if (const auto locale = closest(language); !locale.empty()) return ApplyCommittedLocale(locale);
}

// Differs from CurrentLocale if the chosen language has no texts. Relies on English being the
// first supported locale.
const std::string& RuntimeLocalizationService::ContentLocale() const {
    return current ? currentLocale : SelectableLocales().front();
}

// Null means that there is no translation, not that the key is unknown: while the texts are
// English, every valid key gives null. The callers choose the fallback.
const std::string* RuntimeLocalizationService::Find(std::string_view key) const {
    if (Platform::IsBlank(key)) throw Platform::ArgumentException("A localization key is required.", "key");
    if (!current) return nullptr;
    const auto text = current->find(key);
    return text == current->end() ? nullptr : &text->second;
}

const std::string& RuntimeLocalizationService::Resolve(std::string_view key) const {
    const std::string* text = Find(key);
    return text ? *text : EnglishText(key);
}

// The result may be a view of `englishFallback`, so the caller must keep that text alive while
// using it.
std::string_view RuntimeLocalizationService::ResolveOrFallback(
    std::string_view key, std::string_view englishFallback) const {
    const std::string* text = Find(key);
    return text ? *text : englishFallback;
}

std::string RuntimeLocalizationService::ResolveFormatted(
    std::string_view key, std::span<const std::string> arguments) const {
    return FormatOrEnglish(
        Resolve(key), EnglishText(key), [&](const std::string& text) { return Platform::FormatText(text, arguments); });
}

std::string RuntimeLocalizationService::Resolve(
    std::string_view key, const std::map<std::string, std::string>& arguments) const {
    // Takes a copy of the text, because the placeholders are replaced in it. The English retry
    // starts from an unchanged text.
    return FormatOrEnglish(Resolve(key), EnglishText(key), [&](std::string text) {
        std::vector<std::string> values;
        // Replaces names such as "{coins}" with numbers such as "{0}", because FormatText needs them.
        for (const auto& [name, value] : arguments) {
            // The number is the index that the value gets below. The map is sorted by name, so
            // with coins = 5 and name = Ada, "{name} has {coins}" becomes "{1} has {0}" with the
            // values 5 and Ada.
            const std::string placeholder = "{" + name + "}", number = "{" + Platform::ToText(values.size()) + "}";
            // Continues one character further, so that the loop ends even if both placeholders are
            // the same, as for an argument named "0".
            for (auto at = text.find(placeholder); at != std::string::npos; at = text.find(placeholder, at + 1))
                text.replace(at, placeholder.size(), number);
            values.push_back(value);
        }
        return Platform::FormatText(text, values);
    });
}

// Searches all sources for the text, so `englishCopy` must equal what translators read, including
// real line feeds, and not a differing text for players. If several keys share a source, the map's
// unspecified order decides which translation is used.
std::string_view RuntimeLocalizationService::ResolveEnglishCopy(std::string_view englishCopy) const {
    if (current)
        for (const auto& [key, source] : PlayerTextCatalogs::EnglishSources())
            if (source == englishCopy) return ResolveOrFallback(key, englishCopy);
    return englishCopy;
}

}  // namespace Pelmora::Core::Application
