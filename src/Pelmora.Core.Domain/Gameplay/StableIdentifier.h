#pragma once

#include <string>
#include <string_view>

// The format of all ids in commands, events and saves: 1 to 128 characters of a-z, 0-9, ".", "-" and "_". The first
// character is a letter or a digit.
namespace Pelmora::Core::Domain::StableIdentifier {

bool IsValid(std::string_view value);

// Returns the value if it is a valid id. Otherwise throws an ArgumentException that names the parameter.
std::string Require(std::string value, std::string_view parameterName);
// Like Require, but also accepts an empty value, which means "none".
std::string RequireOptional(std::string value, std::string_view parameterName);

}  // namespace Pelmora::Core::Domain::StableIdentifier
