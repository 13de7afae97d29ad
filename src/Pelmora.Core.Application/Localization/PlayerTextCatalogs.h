#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Pelmora::Core::Application {

struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
// Texts of one language by their keys.
using TextCatalog = std::unordered_map<std::string, std::string, TextHash, std::equal_to<>>;
// Catalogs by locale.
using TextCatalogs = std::map<std::string, TextCatalog, std::less<>>;

// Every text that the player reads, in the languages of resources/texts. Each catalog holds the same keys.
namespace PlayerTextCatalogs {

const TextCatalog& English();
// The wording that translators work from: for some keys it says more than the English text.
const TextCatalog& EnglishSources();
// All languages but English.
const TextCatalogs& Translations();

// The text that a key names in a language, or null.
const std::string* Find(std::string_view locale, std::string_view key);
// The language's name in that language; an unknown locale is its own.
std::string Autonym(std::string_view locale);

// Fails with the locale and key of the first text that is missing, blank, or differs from its source in
// placeholders or tags.
void Validate(const TextCatalog& sources, const TextCatalogs& translations);

}  // namespace PlayerTextCatalogs

// The English text of a key. A key without one is shown as it is.
const std::string& EnglishText(std::string_view key);

}  // namespace Pelmora::Core::Application
