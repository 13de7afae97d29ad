/*
 * Splits a text and reads one unsigned number from each part; a single part that does not fit
 * makes the whole result empty.
 */
#include "Pelmora.Research/Runs/LetteredNumbers.h"

#include "Platform.Base/Text.h"

namespace Pelmora::Research {

std::optional<std::vector<std::uint64_t>> ReadLetteredNumbers(
    std::string_view text, char separator, std::string_view letters) {
    const auto parts = Platform::Split(text, separator);
    // Each letter stands for one part, so "o13" alone fails with "ot", and letters[i] below stays
    // in range.
    if (parts.size() != letters.size()) return std::nullopt;
    std::vector<std::uint64_t> numbers;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        auto digits = parts[i];
        if (letters[i] != ' ') {
            if (!digits.starts_with(letters[i])) return std::nullopt;
            digits.remove_prefix(1);
        }
        const auto number = Platform::ParseInteger<std::uint64_t>(digits);
        if (!number) return std::nullopt;
        numbers.push_back(*number);
    }
    return numbers;
}

}  // namespace Pelmora::Research
