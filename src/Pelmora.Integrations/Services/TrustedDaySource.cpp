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

DailyRewardDaySnapshot TrustedDaySource::State::Cached() const {
    const auto& player = Services->Accounts.Current();
    const bool isValid =
        Day.IsFresh() && Now() < ValidUntil && DayGeneration == Generation && player && player->Id == Owner;
    return isValid ? Day : NoDay();
}

Task<DailyRewardDaySnapshot> TrustedDaySource::GetSnapshotAsync(CancellationToken token) {
    return ReadAsync(state, false, std::move(token));
}

Task<DailyRewardDaySnapshot> TrustedDaySource::RefreshSnapshotAsync(CancellationToken token) {
    return ReadAsync(state, true, std::move(token));
}

Task<DailyRewardDaySnapshot> TrustedDaySource::ReadAsync(
    std::shared_ptr<State> state, bool isRefresh, CancellationToken token) {
    const auto turn = co_await state->Reading.Enter(token);
    if (isRefresh) state->Day = NoDay();
    else if (auto known = state->Cached(); known.IsFresh()) co_return known;

    auto& services = *state->Services;
    try {
        const auto timeZone = co_await state->ReadTimeZone();
        const auto account = co_await services.AccountGate.Enter(token);
        const auto player = co_await services.Accounts.SignInAnonymouslyAsync();
        const auto generation = state->Generation;
        const auto asked = Now();
        const auto day = co_await services.Days.ReadAsync(timeZone);
        token.ThrowIfCancellationRequested();
        const auto validity = day.PlayerId == player.Id ? Validity(day, Now() - asked) : 0;
        if (validity == 0 || generation != state->Generation) co_return NoDay();
        state->Day = {
            TrustedTimeState::Fresh, Core::Domain::DailyRewardDay(day.Key, day.TimeZone), std::string(Source)};
        state->Owner = player.Id;
        state->ValidUntil = Now() + validity;
        state->DayGeneration = generation;
        co_return state->Day;
    } catch (...) {
        token.ThrowIfCancellationRequested();
        Platform::LogFailureOnce("trusted day", std::current_exception());
    }
    co_return NoDay();
}

}  // namespace Pelmora::Integrations
