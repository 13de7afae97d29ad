#pragma once

#include <string>
#include <string_view>

namespace Pelmora::Core::Application {

// The rules for ids that the save contains.
namespace Identifiers {

inline constexpr std::size_t MaximumLength = 128;

// Whether the id consists of 1 to 128 characters of a-z, 0-9, "-", ".", "_" and ":".
bool IsOperationId(std::string_view id);
void RequireOperationId(std::string_view id, std::string_view parameter = "value",
    std::string_view message = "Operation IDs must contain 1-128 lowercase ASCII ID characters.");
// Throws an ArgumentException that names the parameter if the id is blank, has more than 128 characters or contains a
// control character.
void RequireInstallId(std::string_view id, std::string_view parameter = "value");

}  // namespace Identifiers

}  // namespace Pelmora::Core::Application
