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
// The texts of one language by their keys.
using TextCatalog = std::unordered_map<std::string, std::string, TextHash, std::equal_to<>>;
// The texts of several languages, by locale.
using TextCatalogs = std::map<std::string, TextCatalog, std::less<>>;

// Every text that the player reads, in the languages of resources/texts. Each catalog holds the same keys.
namespace PlayerTextCatalogs {

const TextCatalog& English();
// The English texts that translators read. Some explain more than the English texts that players read.
const TextCatalog& EnglishSources();
// The texts of all languages except English.
const TextCatalogs& Translations();

// Returns the text of a key in a language; null if there is none.
const std::string* Find(std::string_view locale, std::string_view key);
// Returns a language's name in that language; the locale itself if it is unknown.
std::string Autonym(std::string_view locale);

// Throws an InvalidOperationException if a translation is missing or blank, or has other placeholders or tags than the
// English source.
void Validate(const TextCatalog& sources, const TextCatalogs& translations);

}  // namespace PlayerTextCatalogs

// Returns the English text of a key; the key itself if there is none.
const std::string& EnglishText(std::string_view key);

}  // namespace Pelmora::Core::Application
