#pragma once

#include <cstdint>
#include <exception>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Pelmora::Research {

// The words behind a command: some stand alone, the others are options, "--level 12".
class CommandLine {
public:
    using Range = std::pair<std::int64_t, std::int64_t>;

    // An option that is not among these names fails with an ArgumentException, which names them, and so does a word too
    // many.
    CommandLine(
        std::span<const std::string> words, std::span<const std::string_view> options, std::size_t mostWords = 0);

    const std::vector<std::string>& Words() const { return words; }
    std::optional<std::string> Find(std::string_view option) const;
    // A number within these limits, which a refusal names.
    std::optional<std::int64_t> FindNumber(std::string_view option, Range limits) const;
    // Two such numbers, "10-20", or one for both.
    std::optional<Range> FindRange(std::string_view option, Range limits) const;

    // What a failure tells people, and why it happened.
    static std::string Explain(const std::exception& failure);

private:
    std::vector<std::string> words;
    std::map<std::string, std::string, std::less<>> options;
};

}  // namespace Pelmora::Research
