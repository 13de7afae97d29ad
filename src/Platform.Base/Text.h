#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Functions for UTF-8 text. Utf16Length and CompareOrdinal use UTF-16 code units, because saves depend on them.
namespace Platform {

// Removes the first character and returns it. `rest` must not be empty. A malformed byte becomes U+FFFD.
char32_t TakeCodePoint(std::string_view& rest);
void AppendCodePoint(std::string& text, char32_t character);

std::u16string ToUtf16(std::string_view text);
std::size_t Utf16Length(std::string_view text);
// Compares by UTF-16 code units. Returns -1 if `a` comes first, 1 if `b` comes first, and 0 if they are equal.
int CompareOrdinal(std::string_view a, std::string_view b);
struct OrdinalLess {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return CompareOrdinal(a, b) < 0; }
};

bool IsWhiteSpace(char32_t character);
bool IsControl(char32_t character);
// Whether the text is empty or only white space.
bool IsBlank(std::string_view text);
bool HasWhiteSpace(std::string_view text);
bool HasControl(std::string_view text);
std::string_view Trim(std::string_view text);
std::string ToLowerAscii(std::string_view text);

// Parses a whole number such as "-12". None if the text contains anything else or the number is too large for T.
template <std::integral T>
std::optional<T> ParseInteger(std::string_view text);

std::vector<std::string_view> Split(std::string_view text, char separator);
std::string Join(std::span<const std::string> parts, std::string_view separator);

std::string ToText(std::integral auto value) {
    return std::to_string(value);
}
std::string ToText(float value);  // the shortest text that parses back to the same value

// Replaces "{0}", "{1}" … by the arguments, and "{{" and "}}" by single braces. Throws a FormatException if the pattern
// is malformed or an argument is missing.
std::string FormatText(std::string_view pattern, std::span<const std::string> arguments);
std::string FormatText(std::string_view pattern, std::initializer_list<std::string> arguments);

// A new random id of 32 lowercase hexadecimal digits.
std::string NewGuid();

}  // namespace Platform
