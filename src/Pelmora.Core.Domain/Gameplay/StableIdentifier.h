#pragma once

#include <string>
#include <string_view>

// The one form of every id in commands, events and stored data: 1 to 128 characters of a-z and 0-9 and, not in
// front, ".", "-" and "_".
namespace Pelmora::Core::Domain::StableIdentifier {

bool IsValid(std::string_view value);

// Gives the value back, or fails with an argument error naming the parameter.
std::string Require(std::string value, std::string_view parameterName);
// As Require, but empty text means "none" and passes.
std::string RequireOptional(std::string value, std::string_view parameterName);

}  // namespace Pelmora::Core::Domain::StableIdentifier
