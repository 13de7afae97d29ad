#include "Pelmora.Integrations/Services/TrustedDaySource.h"

#include <algorithm>
#include <chrono>

#include "Platform.Base/Log.h"

namespace Pelmora::Integrations {

using Core::Application::DailyRewardDaySnapshot;
using Core::Application::TrustedTimeState;
using Platform::CancellationToken;
using Platform::Task;

namespace {

constexpr std::string_view Source = "pelmora.daily-day.v1";
constexpr std::int64_t LongestRoundTrip = 10'000, LongestDay = 48 * 3'600'000, LongestValidity = 60'000, Margin = 1'000;

std::int64_t Now() {
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

DailyRewardDaySnapshot NoDay() {
    return {TrustedTimeState::Unavailable, std::nullopt, ""};
}

}  // namespace

std::int64_t TrustedDaySource::Validity(const Platform::ServiceDay& day, std::int64_t roundTripMilliseconds) {
    const auto rest = day.NextMidnightUtcMilliseconds - day.UtcMilliseconds;
    if (day.UtcMilliseconds < 0 || rest <= 0 || rest > LongestDay || roundTripMilliseconds < 0 ||
        roundTripMilliseconds > LongestRoundTrip)
        return 0;
    return std::max<std::int64_t>(0, std::min(LongestValidity, rest) - roundTripMilliseconds - Margin);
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
        const auto answer = co_await services->Days.ReadAsync(timeZone);
        token.ThrowIfCancellationRequested();
        const auto validity = answer.PlayerId == player.Id ? Validity(answer, Now() - asked) : 0;
        if (validity == 0 || begun != generation) co_return NoDay();
        day = {TrustedTimeState::Fresh, Core::Domain::DailyRewardDay(answer.Key, answer.TimeZone), std::string(Source)};
        owner = player.Id;
        validUntil = Now() + validity;
        dayGeneration = generation;
        co_return day;
    } catch (...) {
        token.ThrowIfCancellationRequested();
        Platform::LogFailureOnce("trusted day", std::current_exception());
    }
    co_return NoDay();
}

}  // namespace Pelmora::Integrations
