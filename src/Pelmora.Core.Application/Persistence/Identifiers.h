#pragma once

#include <string>
#include <string_view>

namespace Pelmora::Core::Application {

// The rules for ids that are stored.
namespace Identifiers {

inline constexpr std::size_t MaximumLength = 128;

// 1 to 128 characters of a-z, 0-9, "-", ".", "_" and ":".
bool IsOperationId(std::string_view id);
void RequireOperationId(std::string_view id, std::string_view parameter = "value",
    std::string_view message = "Operation IDs must contain 1-128 lowercase ASCII ID characters.");
// Fails with an ArgumentException for the parameter unless the id has 1 to 128 characters, is not blank and holds
// no control character.
void RequireInstallId(std::string_view id, std::string_view parameter = "value");

}  // namespace Identifiers

}  // namespace Pelmora::Core::Application
