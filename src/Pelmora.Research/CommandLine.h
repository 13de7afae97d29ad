#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

// What the commands of tools/runs have in common. Each gets the truck, if it was named, and the words behind its own
// name, and gives the exit code.
namespace Pelmora::Research::CommandLine {

using Words = std::span<const std::string>;

template <class Number>
Number ReadNumber(std::string_view word) {
    const auto number = Platform::ParseInteger<Number>(word);
    if (!number) throw Platform::ArgumentException("Not a number: " + std::string(word));
    return *number;
}

// The number in this place, or the one to take where there is none.
template <class Number>
Number ReadNumber(Words words, std::size_t place, std::optional<Number> otherwise = {}) {
    if (place < words.size()) return ReadNumber<Number>(words[place]);
    if (!otherwise) throw Platform::ArgumentException("A number is missing.");
    return *otherwise;
}

// Tells people who wait how much is done, from 0 to 1. Files need not know.
void ShowProgress(double done);

}  // namespace Pelmora::Research::CommandLine
