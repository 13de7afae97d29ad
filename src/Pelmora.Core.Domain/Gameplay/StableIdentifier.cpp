/*
 * Checks ids against one fixed format and hands valid ones back unchanged. Only when the check
 * fails does Refuse work out which message fits, and it always ends in an exception.
 */
#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"

#include <algorithm>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain::StableIdentifier {

namespace {

constexpr std::size_t MaximumLength = 128;

constexpr bool IsLetterOrDigit(char c) {
    return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
}

constexpr bool IsInside(char c) {
    return IsLetterOrDigit(c) || c == '.' || c == '-' || c == '_';
}

[[noreturn]] void Refuse(std::string_view value, std::string_view parameterName) {
    // This message is the fallback. Length counts UTF-16 units here but bytes in IsValid, so 100
    // two-byte letters fail there on length and still get this message.
    const char* message = "Stable identifiers use lowercase ASCII letters, digits, dots, dashes, and underscores.";
    if (Platform::IsBlank(value)) message = "A stable identifier is required.";
    else if (Platform::Utf16Length(value) > MaximumLength)
        message = "A stable identifier cannot exceed 128 characters.";
    throw Platform::ArgumentException(message, std::string(parameterName));
}

}  // namespace

bool IsValid(std::string_view value) {
    // The test for an empty value must come first, because front() needs at least one character.
    return !value.empty() && value.size() <= MaximumLength && IsLetterOrDigit(value.front()) &&
        std::ranges::all_of(value, IsInside);
}

std::string Require(std::string value, std::string_view parameterName) {
    if (!IsValid(value)) Refuse(value, parameterName);
    return value;
}

std::string RequireOptional(std::string value, std::string_view parameterName) {
    // Only a truly empty value means "none"; a single space is still refused.
    return value.empty() ? value : Require(std::move(value), parameterName);
}

}  // namespace Pelmora::Core::Domain::StableIdentifier
