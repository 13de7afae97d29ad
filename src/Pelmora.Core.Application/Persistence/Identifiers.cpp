/*
 * Checks ids by two separate rules, either as a yes-or-no answer or by throwing.
 * RequireOperationId relies on IsOperationId, so both accept the same ids.
 */
#include "Pelmora.Core.Application/Persistence/Identifiers.h"

#include <algorithm>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

bool Identifiers::IsOperationId(std::string_view id) {
    // The size counts bytes, which equals characters here because non-ASCII bytes are refused.
    // "gift:1" passes, "Gift:1" does not.
    return !id.empty() && id.size() <= MaximumLength && std::ranges::all_of(id, [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-' || c == '.' || c == '_' || c == ':';
    });
}

void Identifiers::RequireOperationId(std::string_view id, std::string_view parameter, std::string_view message) {
    if (!IsOperationId(id)) throw Platform::ArgumentException(std::string(message), std::string(parameter));
}

void Identifiers::RequireInstallId(std::string_view id, std::string_view parameter) {
    // The limit counts UTF-16 units, so a character that needs a surrogate pair counts twice: 64
    // of them reach 128.
    if (Platform::IsBlank(id) || Platform::Utf16Length(id) > MaximumLength)
        throw Platform::ArgumentException(
            "A non-empty install ID of at most 128 characters is required.", std::string(parameter));
    if (Platform::HasControl(id))
        throw Platform::ArgumentException("Install ID cannot contain control characters.", std::string(parameter));
}

}  // namespace Pelmora::Core::Application
