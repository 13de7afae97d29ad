/*
 * Wraps parameters in a JSON request, sends it through `services->Days` and unwraps the answer;
 * ForgetPlayerAsync builds on CallAsync.
 */
#include "Pelmora.Integrations/Services/DayRequests.h"

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"

namespace Pelmora::Integrations {

using Core::Application::CanonicalJson;
using Core::Application::JsonValue;
using Platform::Task;

namespace {

constexpr std::size_t LongestAnswer = 16'384;

}  // namespace

Task<JsonValue> DayRequests::CallAsync(Services services, JsonValue parameters) {
    const auto answer =
        co_await services->Days.CallAsync(CanonicalJson::Serialize(JsonValue::Object({{"params", parameters}})));
    // Checked before parsing, so an overlong answer is never parsed. With status 200, its reason
    // is "request-http-200".
    if (answer.Status != 200 || answer.Body.size() > LongestAnswer)
        throw DayRequestException("request-http-" + std::to_string(answer.Status));
    const auto body = CanonicalJson::Parse(answer.Body);
    const auto* output = body.FindObject("output");
    co_return output ? *output : JsonValue();
}

Task<bool> DayRequests::ForgetPlayerAsync(Services services) {
    const auto answer = co_await CallAsync(std::move(services), JsonValue::Object({{"action", "delete"}}));
    // An answer without "deleted" gives false, so only an explicit confirmation counts.
    co_return answer.ReadBoolean("deleted") == true;
}

}  // namespace Pelmora::Integrations
