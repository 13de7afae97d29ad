#pragma once

#include <memory>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// What the game says to the services' script that knows the day.
namespace DayScript {

using Platform::Exception;
using Services = std::shared_ptr<Platform::OnlineServices>;

// The script did not answer as it should. The message is the reason in short: "request-http-503".
PLATFORM_EXCEPTION(DayRequestException, Exception);

// What the script answers to these parameters.
Platform::Task<Core::Application::JsonValue> CallAsync(Services services, Core::Application::JsonValue parameters);
// Before a player without an account goes for good. False: not now, try again.
Platform::Task<bool> ForgetPlayerAsync(Services services);

}  // namespace DayScript

}  // namespace Pelmora::Integrations
