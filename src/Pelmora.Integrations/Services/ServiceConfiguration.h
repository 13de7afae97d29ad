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

// How the build identifies itself to the services; none if it has no services. If a file is invalid, the result is
// none, too, and the log says so without the file's content.
std::optional<Platform::ServiceProject> Read(const FindText& find);

}  // namespace Pelmora::Integrations::ServiceConfiguration
