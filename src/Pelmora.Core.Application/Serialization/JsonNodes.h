#pragma once

#include <bit>
#include <cstring>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Platform.Base/Errors.h"

// How a JSON value keeps its shared content. For the value, its reader and its writer only.
namespace Pelmora::Core::Application {

// Whether a character stands in a string's canonical text as it is; judged for ASCII alone.
constexpr bool IsPlainCharacter(char c) noexcept {
    return static_cast<signed char>(c) >= 0x20 && c != '"' && c != '\\';
}

// Copies the plain characters at the front of the text, eight at a time, as far as there is room, and takes them away.
inline void CopyPlain(std::string_view& text, char*& out, const char* outEnd) noexcept {
    constexpr std::uint64_t each = 0x0101010101010101, top = 0x80 * each;
    // The top bit of each byte that is zero; bytes above the first may have it, too.
    const auto isZero = [](std::uint64_t bytes) { return (bytes - each) & ~bytes; };
    for (std::uint64_t eight; text.size() >= sizeof eight && outEnd - out >= std::ptrdiff_t{sizeof eight};) {
        std::memcpy(&eight, text.data(), sizeof eight);
        std::memcpy(out, &eight, sizeof eight);
        const auto special =
            (isZero(eight ^ '"' * each) | isZero(eight ^ '\\' * each) | (eight - 0x20 * each) | eight) & top;
        const auto count = static_cast<std::size_t>(std::countr_zero(special)) / 8;
        out += count;
        text.remove_prefix(count);
        if (special) return;
    }
    while (!text.empty() && out != outEnd && IsPlainCharacter(text.front())) {
        *out++ = text.front();
        text.remove_prefix(1);
    }
}

struct JsonValue::ArrayNode final : Node {
    explicit ArrayNode(std::vector<JsonValue> items) : Items(std::move(items)) {}

    std::vector<JsonValue> Items;
};

struct JsonValue::ObjectNode final : Node {
    explicit ObjectNode(std::vector<JsonMember> members = {}, bool ordered = true)
        : Members(std::move(members)), Ordered(ordered) {}

    std::vector<JsonMember> Members;
    bool Ordered;  // the members stand in canonical order

    std::size_t LowerBound(std::string_view name) const noexcept;
    std::optional<std::size_t> Find(std::string_view name) const noexcept;
};

}  // namespace Pelmora::Core::Application
