#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "Platform.Services/Services.h"

// Reads which online services this build has, from the folder Monetization of its resources.
namespace Pelmora::Integrations::ServiceConfiguration {

// Returns a text resource, or none if the build does not have it.
using FindText = std::function<std::optional<std::string>(std::string_view path)>;

// Returns how the build identifies itself to the services. None if it has no services or if a file is invalid. The log
// reports an invalid file, but not its content.
std::optional<Platform::ServiceProject> Read(const FindText& find);

}  // namespace Pelmora::Integrations::ServiceConfiguration
