#include "Pelmora.Integrations/Services/TrustedDaySource.h"

#include <algorithm>
#include <ctime>
#include <regex>

#include "Pelmora.Integrations/Services/DayRequests.h"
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
// Milliseconds until a failed request is repeated. If the day ends in less than a second, the request counts as failed,
// too: after this pause, the new day has begun.
constexpr std::int64_t FailurePause = 1'000;

// Milliseconds since the computer started. This clock cannot be set, and it goes on while the computer sleeps.
std::int64_t Now() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec * 1'000 + time.tv_nsec / 1'000'000;
}

DailyRewardDaySnapshot NoDay() {
    return {TrustedTimeState::Unavailable, std::nullopt, ""};
}

}  // namespace

TrustedDaySource::Answer TrustedDaySource::Read(
    const JsonValue& answer, const std::string& playerId, std::int64_t roundTripMilliseconds) {
    const auto serverTime = answer.ReadInteger("serverUtcMilliseconds").value_or(-1);
    const auto midnight = answer.ReadInteger("nextMidnightUtcMilliseconds").value_or(-1);
    const auto environment = answer.ReadText("environmentId").value_or("");
    const auto key = answer.ReadText("dayKey"), timeZone = answer.ReadText("timeZone");
    const bool isDayAnswer = answer.ReadInteger("schemaVersion") == 1 && answer.ReadText("sourceVersion") == Source &&
        std::regex_match(environment.begin(), environment.end(), std::regex(Guid));
    const bool isForPlayer = answer.ReadText("playerId") == playerId;
    const bool isPlausible = serverTime >= 0 && midnight > serverTime && midnight - serverTime <= LongestDay &&
        roundTripMilliseconds >= 0 && roundTripMilliseconds <= LongestRoundTrip;
    if (!isDayAnswer || !isForPlayer || !isPlausible || !key || !timeZone) return {NoDay()};
    const auto validity = std::min(LongestValidity, midnight - serverTime) - roundTripMilliseconds - Margin;
    if (validity <= 0) return {NoDay()};
    return {{TrustedTimeState::Fresh, Core::Domain::DailyRewardDay(std::string(*key), std::string(*timeZone)),
                std::string(Source)},
        validity};
}

bool TrustedDaySource::IsKnown() const {
    const auto& player = services->Accounts->Current();
    return day.IsFresh() && Now() < validUntil && player && player->Id == owner;
}

DailyRewardDaySnapshot TrustedDaySource::CachedSnapshot() const {
    return IsKnown() ? day : NoDay();
}

Task<DailyRewardDaySnapshot> TrustedDaySource::GetSnapshotAsync(CancellationToken token) {
    if (IsKnown()) co_return day;
    co_return co_await Platform::WithCancellation(Ask(), std::move(token));
}

void TrustedDaySource::Tick() {
    const bool canWait = (IsKnown() || IsFailing()) && Now() < nextRequest;
    if (!canWait) (void)Ask();
}

Task<DailyRewardDaySnapshot> TrustedDaySource::Ask() {
    if (!question || question->IsDone()) question = AskAsync();
    return *question;
}

// Returns the id of the signed-in player. If there is none, creates a player without an account.
Task<std::string> TrustedDaySource::FindPlayerAsync() {
    // Avoids the account lock if possible. While a player signs in, the lock can be taken for minutes.
    if (const auto& known = services->Accounts->Current(); known && !IsFailing()) co_return known->Id;
    const auto lock = co_await services->AccountLock.Enter();
    co_return (co_await services->Accounts->SignInAnonymouslyAsync()).Id;
}

Task<DailyRewardDaySnapshot> TrustedDaySource::AskAsync() {
    std::string player;
    try {
        const auto timeZone = co_await readTimeZone();
        player = co_await FindPlayerAsync();
        const auto asked = Now();
        const auto output =
            co_await DayRequests::CallAsync(services, JsonValue::Object({{"action", "day"}, {"timeZone", timeZone}}));
        const auto answer = Read(output, player, Now() - asked);
        if (!answer.Day.IsFresh()) throw DayRequests::DayRequestException("invalid-server-day");
        day = answer.Day;
        owner = player;
        validUntil = Now() + answer.ValidMilliseconds;
        nextRequest = Now() + answer.ValidMilliseconds / 2;
        failure.clear();
        co_return CachedSnapshot();  // returns NoDay() if another player has signed in meanwhile
    } catch (...) {
        failure = Platform::FailureName(std::current_exception());
        nextRequest = Now() + FailurePause;
        // After the player has signed out, a failure is normal and not logged.
        const auto& current = services->Accounts->Current();
        const bool hasSignedOut = !player.empty() && (!current || current->Id != player);
        if (!hasSignedOut) Platform::LogFailureOnce("trusted day", std::current_exception());
        co_return NoDay();
    }
}

}  // namespace Pelmora::Integrations
