/*
 * Splits a command's arguments into plain words and options once, in the constructor, and then
 * answers lookups from the stored result. Wrong input ends in an ArgumentException whose text
 * tells the user what is accepted. FindNumber() builds on FindRange(), which builds on Find(), so
 * a missing option passes through all three as an empty result.
 */
#include "Pelmora.Research/CommandLine.h"

#include <algorithm>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Platform::ArgumentException;

CommandLine::CommandLine(
    std::span<const std::string> all, std::span<const std::string_view> known, std::size_t mostWords) {
    for (auto word = all.begin(); word != all.end(); ++word) {
        if (!word->starts_with("--")) {
            words.push_back(*word);
            // The word is counted after it is added, so with mostWords = 0 the first plain word is
            // refused.
            if (words.size() > mostWords)
                throw ArgumentException(*word + " does not belong here; options begin with --.");
            continue;
        }
        const auto name = word->substr(2);
        if (std::ranges::find(known, name) == known.end()) {
            std::string message = "There is no " + *word + " here";
            for (const auto option : known)
                message.append(option == known.front() ? ", only --" : " --").append(option);
            throw ArgumentException(message + ".");
        }
        // Takes the next word as the value whatever it looks like, even if it begins with "--". If
        // an option is repeated, its last value counts.
        ++word;
        if (word == all.end()) throw ArgumentException("--" + name + " needs a value.");
        options[name] = *word;
    }
}

std::optional<std::string> CommandLine::Find(std::string_view option) const {
    const auto found = options.find(option);
    return found == options.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::int64_t> CommandLine::FindNumber(std::string_view option, Range limits) const {
    const auto range = FindRange(option, limits);
    // FindRange() turns "12" into 12 and 12, which passes; "10-20" is refused.
    if (range && range->first != range->second)
        throw ArgumentException("--" + std::string(option) + " takes one number here.");
    return range ? std::optional(range->first) : std::nullopt;
}

std::optional<CommandLine::Range> CommandLine::FindRange(std::string_view option, Range limits) const {
    const auto value = Find(option);
    if (!value) return std::nullopt;
    // For "10" the first and last part are the same one, so both numbers are 10. Since "-"
    // separates the parts, negative numbers cannot be given.
    const auto parts = Platform::Split(*value, '-');
    const auto first = Platform::ParseInteger<std::int64_t>(parts.front());
    const auto last = Platform::ParseInteger<std::int64_t>(parts.back());
    const bool isRange = parts.size() <= 2 && first && last && *first <= *last;
    // `isRange` must be tested first, because it ensures that both numbers exist. It also ensures
    // their order, so one check at each end covers both.
    if (!isRange || *first < limits.first || *last > limits.second)
        throw ArgumentException("--" + std::string(option) + " takes " + std::to_string(limits.first) + " to " +
            std::to_string(limits.second) + ", not " + *value + ".");
    return Range{*first, *last};
}

std::string CommandLine::Explain(const std::exception& failure) {
    auto text = Platform::MessageOf(failure);
    if (const auto* const ours = dynamic_cast<const Platform::Exception*>(&failure); ours && ours->Cause()) {
        try {
            // A stored cause can be read only by throwing it again. The recursion then adds deeper
            // causes, until one has none or is not a Platform::Exception.
            std::rethrow_exception(ours->Cause());
        } catch (const std::exception& cause) {
            text += ' ' + Explain(cause);
        }
    }
    return text;
}

}  // namespace Pelmora::Research
