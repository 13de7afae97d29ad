#include "Pelmora.Integrations/Services/TrustedDaySource.h"

#include <algorithm>
#include <chrono>
#include <regex>

#include "Pelmora.Integrations/Services/DayScript.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Integrations {

using Core::Application::DailyRewardDaySnapshot;
using Core::Application::JsonValue;
using Core::Application::TrustedTimeState;
using Platform::CancellationToken;
using Platform::Task;

namespace {

constexpr std::string_view Source = "pelmora.daily-day.v1";
constexpr const char* Guid = "[0-9a-fA-F]{8}(-?[0-9a-fA-F]{4}){3}-?[0-9a-fA-F]{12}";
constexpr std::int64_t LongestRoundTrip = 10'000, LongestDay = 48 * 3'600'000, LongestValidity = 60'000, Margin = 1'000;

std::int64_t Now() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

DailyRewardDaySnapshot NoDay() {
    return {TrustedTimeState::Unavailable, std::nullopt, ""};
}

}  // namespace

TrustedDaySource::Answer TrustedDaySource::Read(
    const JsonValue& answer, const std::string& playerId, std::int64_t roundTripMilliseconds) {
    const auto now = answer.ReadInteger("serverUtcMilliseconds").value_or(-1);
    const auto midnight = answer.ReadInteger("nextMidnightUtcMilliseconds").value_or(-1);
    const auto environment = answer.ReadText("environmentId").value_or("");
    const auto key = answer.ReadText("dayKey"), timeZone = answer.ReadText("timeZone");
    if (answer.ReadInteger("schemaVersion") != 1 || answer.ReadText("sourceVersion") != Source ||
        answer.ReadText("playerId") != playerId ||
        !std::regex_match(environment.begin(), environment.end(), std::regex(Guid)) || now < 0 || midnight <= now ||
        midnight - now > LongestDay || roundTripMilliseconds < 0 || roundTripMilliseconds > LongestRoundTrip || !key ||
        !timeZone)
        return {NoDay()};
    const auto validity = std::min(LongestValidity, midnight - now) - roundTripMilliseconds - Margin;
    if (validity <= 0) return {NoDay()};
    return {{TrustedTimeState::Fresh, Core::Domain::DailyRewardDay(std::string(*key), std::string(*timeZone)),
                std::string(Source)},
        validity};
}

DailyRewardDaySnapshot TrustedDaySource::CachedSnapshot() const {
    const auto& player = services->Accounts->Current();
    const bool isValid =
        day.IsFresh() && Now() < validUntil && dayGeneration == generation && player && player->Id == owner;
    return isValid ? day : NoDay();
}

Task<DailyRewardDaySnapshot> TrustedDaySource::ReadAsync(bool isRefresh, CancellationToken token) {
    const auto turn = co_await reading.Enter(token);
    if (isRefresh) day = NoDay();
    else if (auto known = CachedSnapshot(); known.IsFresh()) co_return known;

    try {
        const auto timeZone = co_await readTimeZone();
        const auto account = co_await services->AccountGate.Enter(token);
        const auto player = co_await services->Accounts->SignInAnonymouslyAsync();
        const auto begun = generation;
        const auto asked = Now();
        const auto output =
            co_await DayScript::CallAsync(services, JsonValue::Object({{"action", "day"}, {"timeZone", timeZone}}));
        token.ThrowIfCancellationRequested();
        if (begun != generation) co_return NoDay();  // whoever asks next gets an answer
        const auto answer = Read(output, player.Id, Now() - asked);
        if (!answer.Day.IsFresh()) throw DayScript::DayRequestException("invalid-server-day");
        day = answer.Day;
        owner = player.Id;
        validUntil = Now() + answer.ValidMilliseconds;
        dayGeneration = generation;
        isDiskFailing = false;
        co_return day;
    } catch (...) {
        token.ThrowIfCancellationRequested();
        const auto failure = std::current_exception();
        isDiskFailing = Platform::FailureName(failure) == "IOException";
        Platform::LogFailureOnce("trusted day", failure);
    }
    co_return NoDay();
}

}  // namespace Pelmora::Integrations
