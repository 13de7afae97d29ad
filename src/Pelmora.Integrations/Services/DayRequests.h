#pragma once

#include <memory>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// Calls the service that tells the trusted day, which is the server's date.
namespace DayRequests {

using Platform::Exception;
using Services = std::shared_ptr<Platform::OnlineServices>;

// Thrown if the service does not answer as expected. The message is a short reason, such as "request-http-503".
PLATFORM_EXCEPTION(DayRequestException, Exception);

// Sends the parameters to the service that tells the trusted day. Returns its answer; JSON null if the answer is empty.
Platform::Task<Core::Application::JsonValue> CallAsync(Services services, Core::Application::JsonValue parameters);
// Asks the service to delete its data about a guest, who is a player without an account. The caller must do so before
// the guest signs in to an account. Returns false if the service has not deleted the data.
Platform::Task<bool> ForgetPlayerAsync(Services services);

}  // namespace DayRequests

}  // namespace Pelmora::Integrations
