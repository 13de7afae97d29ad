#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "Platform.Services/Services.h"

// The files in the folder Monetization of a build's resources, which tell what online services it has.
namespace Pelmora::Integrations::ServiceConfiguration {

// A resource, or none when the build lacks it.
using FindText = std::function<std::optional<std::string>(std::string_view path)>;

// What the build is to the services; none when it has none. A file that is not in order counts for nothing, and the log
// says so without repeating what it holds.
std::optional<Platform::ServiceProject> Read(const FindText& find);

}  // namespace Pelmora::Integrations::ServiceConfiguration
