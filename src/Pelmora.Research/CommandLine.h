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

// The arguments of a command: plain words, and options with a value, such as "--level 12".
class CommandLine {
public:
    using Range = std::pair<std::int64_t, std::int64_t>;

    // Throws an ArgumentException if an option is not in `options`, or if there are more than `mostWords` plain words.
    CommandLine(
        std::span<const std::string> words, std::span<const std::string_view> options, std::size_t mostWords = 0);

    const std::vector<std::string>& Words() const { return words; }
    std::optional<std::string> Find(std::string_view option) const;
    // Returns the option's number; none if the option is missing. Throws an ArgumentException if the number is outside
    // `limits`.
    std::optional<std::int64_t> FindNumber(std::string_view option, Range limits) const;
    // Returns the first and the last number of "10-20"; for "10", both are 10. None if the option is missing.
    std::optional<Range> FindRange(std::string_view option, Range limits) const;

    // Returns the message of an exception, followed by the messages of its causes.
    static std::string Explain(const std::exception& failure);

private:
    std::vector<std::string> words;
    std::map<std::string, std::string, std::less<>> options;
};

}  // namespace Pelmora::Research
