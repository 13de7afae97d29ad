/*
 * Parses the tab-separated tables in TextTables into catalogs and looks texts up in them. The
 * first access to a catalog builds them all: a line of the English table gives both the text for
 * players and the source for translators, and a line of another table gives one translation.
 * Afterwards the catalogs no longer change, so lookups take no lock and the pointers and
 * references they return stay valid. Validate gets its catalogs as arguments instead of using the
 * shared ones.
 */
#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"

#include <algorithm>
#include <array>
#include <mutex>
#include <set>
#include <vector>

#include "Pelmora.Core.Application/Localization/TextTables.h"
#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// Returns the cells of all lines except the headings. Cells that are missing at the end of a line are empty.
std::vector<std::array<std::string_view, 4>> ReadRows(std::string_view content) {
    // The cells are views into `content`, which must outlive the rows.
    std::vector<std::array<std::string_view, 4>> rows;
    for (const auto line : Platform::Split(content, '\n')) {
        // This has to happen before the headings are dropped: an empty line at the top would
        // otherwise be removed in their place.
        if (line.empty()) continue;
        const auto cells = Platform::Split(line, '\t');
        auto& row = rows.emplace_back();
        // A new row starts with four empty views: key, text, source and alias. A line with two
        // cells fills only key and text, and cells after the fourth are ignored.
        for (std::size_t i = 0; i < std::min(cells.size(), row.size()); ++i) row[i] = cells[i];
    }
    // Needs at least one line that is not empty, because erasing from an empty vector is
    // undefined.
    rows.erase(rows.begin());  // the headings
    return rows;
}

// Turns a backslash followed by n into a line feed, since a line of a table cannot hold a real
// one. The search goes on at the same index, where the line feed now stands and cannot match
// again.
std::string WithLineBreaks(std::string_view cell) {
    std::string text(cell);
    for (auto at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at)) text.replace(at, 2, "\n");
    return text;
}

// Holds all catalogs, filled by the constructor. Sources has the same keys as English, because
// both are filled from the same lines.
struct Tables {
    TextCatalog English, Sources;
    TextCatalogs Translations;

    Tables() {
        std::vector<std::pair<std::string_view, std::string_view>> aliases;
        for (const auto& [locale, content] : TextTables) {
            if (locale != PlayerSettingsSchema::DefaultLocale) {
                // Creates the catalog even if the table has only headings. The locale is then
                // found, but without texts.
                auto& catalog = Translations[std::string(locale)];
                for (const auto& [key, text, source, alias] : ReadRows(content))
                    catalog.emplace(key, WithLineBreaks(text));
                continue;
            }
            for (const auto& [key, text, source, alias] : ReadRows(content)) {
                // If a key occurs twice, emplace keeps the first text.
                English.emplace(key, WithLineBreaks(text));
                // Translators read `source`, if there is one: it explains more than the text that players read.
                Sources.emplace(key, WithLineBreaks(source.empty() ? text : source));
                // Collected for later, because tables of other languages may follow the English
                // one. The order matters: if a has the alias b, and b has no translation but the
                // alias c, then a gets the text of c only if the line of b stands before that of
                // a.
                if (!alias.empty()) aliases.emplace_back(key, alias);
            }
        }
        // A text that has no translation uses the translation of its alias, which is the key of another text.
        for (auto& [locale, catalog] : Translations)
            for (const auto& [key, alias] : aliases)
                if (const auto text = catalog.find(alias); text != catalog.end()) catalog.emplace(key, text->second);
    }
};

// Builds the tables at the first call. C++ runs the constructor of a static local once, even if
// several threads arrive together.
const Tables& Texts() {
    static const Tables tables;
    return tables;
}

// Returns the parts of a text between two characters, such as "{0}" or "<b>".
std::vector<std::string_view> FindEnclosed(std::string_view text, char open, char close) {
    // The search resumes one character after each opening one, so "{{0}" gives both "{{0}" and
    // "{0}". An opening character without a closing one after it gives nothing. The parts are
    // views into `text`, in the order in which they start.
    std::vector<std::string_view> parts;
    for (auto start = text.find(open); start != std::string_view::npos; start = text.find(open, start + 1)) {
        const auto end = text.find(close, start);
        if (end != std::string_view::npos) parts.push_back(text.substr(start, end + 1 - start));
    }
    return parts;
}

// Sorts the placeholders, because a translation may change their order: "{1} of {0}" has the same
// tokens as "{0} of {1}". Repetitions stay, so "{0} {0}" differs from "{0}".
std::vector<std::string_view> FormatTokens(std::string_view text) {
    auto tokens = FindEnclosed(text, '{', '}');
    std::ranges::sort(tokens);
    return tokens;
}

}  // namespace

const TextCatalog& PlayerTextCatalogs::English() {
    return Texts().English;
}

const TextCatalog& PlayerTextCatalogs::EnglishSources() {
    return Texts().Sources;
}

const TextCatalogs& PlayerTextCatalogs::Translations() {
    return Texts().Translations;
}

// Translations has no entry for the default locale, so that one is looked up in English. An
// unknown locale and an unknown key both give null.
const std::string* PlayerTextCatalogs::Find(std::string_view locale, std::string_view key) {
    const TextCatalog* catalog = &English();
    if (locale != PlayerSettingsSchema::DefaultLocale) {
        const auto translation = Translations().find(locale);
        if (translation == Translations().end()) return nullptr;
        catalog = &translation->second;
    }
    const auto text = catalog->find(key);
    return text == catalog->end() ? nullptr : &text->second;
}

std::string PlayerTextCatalogs::Autonym(std::string_view locale) {
    const auto* name = Find(locale, "settings.locale");
    return name ? *name : std::string(locale);
}

// Goes through the supported locales in their listed order and throws at the first fault. Catalogs
// of locales outside that list are not looked at.
void PlayerTextCatalogs::Validate(const TextCatalog& sources, const TextCatalogs& translations) {
    const std::map sortedSources(sources.begin(), sources.end());  // so that the log always names the first fault
    for (const std::string_view code : PlayerSettingsSchema::DefaultSupportedLocales) {
        if (code == PlayerSettingsSchema::DefaultLocale) continue;
        const std::string locale(code);
        const auto catalog = translations.find(locale);
        if (catalog == translations.end())
            throw Platform::InvalidOperationException("Incomplete player translation catalog: " + locale);
        for (const auto& [key, source] : sortedSources) {
            const auto found = catalog->second.find(key);
            // A missing text becomes an empty one, so that the check for blank texts below catches
            // both cases.
            const std::string_view text = found == catalog->second.end() ? std::string_view() : found->second;
            const bool hasSamePlaceholders = FormatTokens(text) == FormatTokens(source);
            // Tags are compared unsorted, so unlike placeholders they must keep their order:
            // "</b>x<b>" does not match "<b>x</b>".
            const bool hasSameTags = FindEnclosed(text, '<', '>') == FindEnclosed(source, '<', '>');
            if (Platform::IsBlank(text) || !hasSamePlaceholders || !hasSameTags)
                throw Platform::InvalidOperationException("Invalid player translation: " + locale + "/" + key);
            try {
                Platform::FormatText(text, {"0", "0"});  // throws if a brace is in the wrong place
            } catch (const Platform::FormatException&) {
                throw Platform::InvalidOperationException(
                    "Invalid player translation format: " + locale + "/" + key, std::current_exception());
            }
        }
        // By now the catalog is known to have every source key, so this finds surplus keys, such
        // as one that was removed from the English table only.
        for (const auto& [key, text] : catalog->second)
            if (!sources.contains(key))
                throw Platform::InvalidOperationException(
                    "A player translation without a source: " + locale + "/" + key);
    }
}

const std::string& EnglishText(std::string_view key) {
    const auto& english = PlayerTextCatalogs::English();
    if (const auto text = english.find(key); text != english.end()) return text->second;

    static std::mutex mutex;
    // Callers may keep the returned reference, so no key is ever removed.
    static std::set<std::string, std::less<>> unknown;
    const std::lock_guard lock(mutex);
    // A set leaves its elements in place when others are added, so earlier references stay valid.
    // `isNew` limits the warning to one per key, however often the text is requested.
    const auto [name, isNew] = unknown.emplace(key);
    if (isNew) Platform::Log(Platform::LogLevel::Warning, "texts", "There is no text " + *name + ".");
    return *name;
}

}  // namespace Pelmora::Core::Application
