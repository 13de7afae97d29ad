/*
 * Handles UTF-8 text: decoding, encoding, comparing, trimming, splitting, parsing and formatting.
 * TakeCodePoint is the base of the functions that look at whole characters: they call it in a loop
 * on a shrinking view until nothing is left. Malformed bytes do not stop them, because each such
 * byte counts as one U+FFFD. Splitting, joining and lowering ASCII letters work on plain bytes
 * instead. Trim and Split return views into the caller's characters, so those must outlive the
 * result.
 */
#include "Platform.Base/Text.h"

#include <algorithm>
#include <charconv>
#include <random>

#include "Platform.Base/Errors.h"

namespace Platform {

namespace {

constexpr char32_t Replacement = 0xFFFD;

template <class Number>
std::string Shortest(Number value) {
    // Large enough for the shortest form of any float, so the error code is ignored.
    char buffer[40];
    auto [end, _] = std::to_chars(buffer, buffer + sizeof buffer, value);
    return {buffer, end};
}

// Stops at the first match. Empty text has no match, which is why IsBlank is true for it.
bool Any(std::string_view text, bool (*test)(char32_t)) {
    while (!text.empty())
        if (test(TakeCodePoint(text))) return true;
    return false;
}

}  // namespace

// The view must not be empty. At least one byte is removed on each call, so loops over a text end.
char32_t TakeCodePoint(std::string_view& rest) {
    const auto lead = static_cast<unsigned char>(rest.front());
    // The character's length in bytes; 0 if no character begins with this byte.
    const int length = lead < 0x80 ? 1 : lead < 0xC2 ? 0 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : lead < 0xF5 ? 4 : 0;
    if (length <= 1) {
        rest.remove_prefix(1);
        return length == 1 ? lead : Replacement;
    }
    // Keeps the payload bits of the first byte. For E2 82 AC the length is 3, the mask is 0x0F,
    // and the value grows from 0x2 to 0x82 to 0x20AC.
    char32_t character = lead & (0x7F >> length);
    for (int i = 1; i < length; ++i) {
        // A character cut off by the end of the text reads 0 here, which fails the next test.
        const auto next = i < static_cast<int>(rest.size()) ? static_cast<unsigned char>(rest[i]) : 0;
        if ((next & 0xC0) != 0x80) {
            // Skips only the first byte, because the byte that did not fit may begin a character:
            // E2 41 gives U+FFFD, then "A".
            rest.remove_prefix(1);
            return Replacement;
        }
        character = character << 6 | (next & 0x3F);
    }
    // The least value that needs each length. It rejects overlong forms such as E0 80 80, which
    // would decode to 0.
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    const bool valid = character >= least[length] && character <= 0x10FFFF && !isSurrogate;
    rest.remove_prefix(valid ? length : 1);
    return valid ? character : Replacement;
}

void AppendCodePoint(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xC0 | character >> 6);
        text += static_cast<char>(0x80 | (character & 0x3F));
    } else if (character < 0x10000) {
        text += static_cast<char>(0xE0 | character >> 12);
        text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (character & 0x3F));
    } else {
        text += static_cast<char>(0xF0 | character >> 18);
        text += static_cast<char>(0x80 | (character >> 12 & 0x3F));
        text += static_cast<char>(0x80 | (character >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (character & 0x3F));
    }
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    // UTF-16 never needs more units than UTF-8 has bytes, so the string does not grow again.
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = TakeCodePoint(text);
        if (character < 0x10000) {
            units += static_cast<char16_t>(character);
        } else {
            // U+1F600 has the offset 0xF600, which gives the units D83D and DE00.
            const char32_t offset = character - 0x10000;
            units += static_cast<char16_t>(0xD800 + (offset >> 10));
            units += static_cast<char16_t>(0xDC00 + (offset & 0x3FF));
        }
    }
    return units;
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    while (!text.empty()) length += TakeCodePoint(text) < 0x10000 ? 1 : 2;
    return length;
}

int CompareOrdinal(std::string_view a, std::string_view b) {
    const auto [x, y] = std::ranges::mismatch(a, b);
    // One text begins with the other, or both are equal: the shorter one comes first, and equal
    // texts give 0.
    if (x == a.end() || y == b.end()) return a.size() < b.size() ? -1 : a.size() > b.size();
    const auto left = static_cast<unsigned char>(*x), right = static_cast<unsigned char>(*y);
    // UTF-8 bytes have the same order as UTF-16 units, with one exception. Characters with two UTF-16 units, such as 😀
    // (first byte F0 or more), come before U+E000 to U+FFFF (first byte EE or EF).
    const bool leftPair = left >= 0xF0, rightPair = right >= 0xF0;
    if (leftPair != rightPair) {
        if (leftPair && right >= 0xEE) return -1;
        if (rightPair && left >= 0xEE) return 1;
    }
    return left < right ? -1 : 1;
}

bool IsWhiteSpace(char32_t c) {
    return (c >= 0x09 && c <= 0x0D) || c == 0x20 || c == 0x85 || c == 0xA0 || c == 0x1680 ||
        (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

bool IsControl(char32_t c) {
    return c < 0x20 || (c >= 0x7F && c < 0xA0);
}

// Malformed bytes count as visible, since U+FFFD is not white space.
bool IsBlank(std::string_view text) {
    return !Any(text, [](char32_t c) { return !IsWhiteSpace(c); });
}

bool HasWhiteSpace(std::string_view text) {
    return Any(text, IsWhiteSpace);
}

bool HasControl(std::string_view text) {
    return Any(text, IsControl);
}

std::string_view Trim(std::string_view text) {
    // If no visible character is found, both stay at the end and the result is empty.
    std::size_t begin = text.size(), end = begin;
    for (auto rest = text; !rest.empty();) {
        const std::size_t at = text.size() - rest.size();
        const char32_t character = TakeCodePoint(rest);
        if (IsWhiteSpace(character)) continue;
        begin = std::min(begin, at);  // start of the first visible character
        end = text.size() - rest.size();  // end of the last visible character so far
    }
    return text.substr(begin, end - begin);
}

std::string ToLowerAscii(std::string_view text) {
    std::string lower(text);
    // Bytes of multi-byte characters are 0x80 or more, so this leaves them unchanged.
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

template <std::integral T>
std::optional<T> ParseInteger(std::string_view text) {
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be the number: "12a", " 12", "+12", empty text and values out of range
    // give no result.
    if (error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
    return value;
}
// The template's body is visible only here, so other files can link only to these three types.
template std::optional<std::int32_t> ParseInteger(std::string_view);
template std::optional<std::int64_t> ParseInteger(std::string_view);
template std::optional<std::uint64_t> ParseInteger(std::string_view);

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (std::size_t start = 0;;) {
        const auto end = text.find(separator, start);
        // For the last part `end` is npos, and substr cuts the huge length down to the rest.
        // "a,,b" gives "a", "" and "b"; empty text gives one empty part.
        parts.push_back(text.substr(start, end - start));
        if (end == std::string_view::npos) return parts;
        start = end + 1;
    }
}

std::string Join(std::span<const std::string> parts, std::string_view separator) {
    std::string joined;
    for (const auto& part : parts) {
        // Compares addresses, not contents, so a later part that equals the first still gets its
        // separator.
        const bool isFirst = &part == parts.data();
        if (!isFirst) joined += separator;
        joined += part;
    }
    return joined;
}

std::string ToText(float value) {
    return Shortest(value);
}

// Replaces {0}, {1} and so on; "{{" and "}}" stand for single braces, so "{{0}}" becomes "{0}".
// Inserted arguments are not searched for braces.
std::string FormatText(std::string_view pattern, std::span<const std::string> arguments) {
    const auto fail = [] { throw FormatException("Input string was not in a correct format."); };
    std::string text;
    for (std::size_t at = 0; at < pattern.size(); ++at) {
        const char c = pattern[at];
        if (c != '{' && c != '}') {
            text += c;
        } else if (at + 1 < pattern.size() && pattern[at + 1] == c) {
            text += c;
            ++at;
        } else {
            const auto end = pattern.find('}', at);
            if (c == '}' || end == std::string_view::npos) fail();
            const auto digits = pattern.substr(at + 1, end - at - 1);
            // Unsigned parsing makes "{}", "{-1}" and "{0:x}" fail.
            const auto index = ParseInteger<std::uint64_t>(digits);
            if (!index || *index >= arguments.size()) fail();
            text += arguments[*index];
            // The loop's increment then steps past the closing brace.
            at = end;
        }
    }
    return text;
}

std::string FormatText(std::string_view pattern, std::initializer_list<std::string> arguments) {
    return FormatText(pattern, std::span(arguments.begin(), arguments.size()));
}

std::string NewGuid() {
    thread_local std::random_device device;
    std::string id;
    for (int word = 0; word < 4; ++word) {
        constexpr std::string_view digits = "0123456789abcdef";
        // Each 32-bit word yields eight digits, lowest four bits first, so the id has 32 digits
        // and no hyphens.
        for (unsigned bits = device(), i = 0; i < 8; ++i, bits >>= 4) id += digits[bits & 15];
    }
    id[12] = '4';  // version 4: a random id
    return id;
}

}  // namespace Platform
