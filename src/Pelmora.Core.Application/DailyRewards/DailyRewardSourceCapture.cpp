#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::Task;

namespace {

// A run is paid before anybody knows the day. What a day is late for counts for none.
constexpr std::chrono::milliseconds LongestWait{500};

}  // namespace

DailyRewardSourceCapture::DailyRewardSourceCapture(std::shared_ptr<IDailyRewardDaySource> days) {
    state->Days = std::move(days);
}

Task<std::optional<DailyRewardSourceContext>> DailyRewardSourceCapture::GetContextAsync(
    std::string operationId, CancellationToken token) {
    if (Platform::IsBlank(operationId))
        throw Platform::ArgumentException("A source operation ID is required.", "operationId");
    const auto shared = state;
    const Platform::CancellationSource limit({token});
    limit.CancelAfter(LongestWait);
    const auto original = co_await GetOriginalDayAsync(shared, std::move(operationId), token, limit.Token());
    if (!original) co_return std::nullopt;
    co_return DailyRewardSourceContext(*original, co_await ReadAvailableDayAsync(shared, token, limit.Token()));
}

Task<std::optional<DailyRewardDaySnapshot>> DailyRewardSourceCapture::GetOriginalDayAsync(
    std::shared_ptr<State> state, std::string operationId, CancellationToken token, CancellationToken limit) {
    const auto lease = co_await state->Gate.Enter(token);
    if (const auto known = state->Originals.find(operationId); known != state->Originals.end()) co_return known->second;
    auto day = co_await ReadAvailableDayAsync(state, token, std::move(limit));
    if (day && !day->IsFresh()) day.reset();
    state->Originals.emplace(std::move(operationId), day);
    co_return day;
}

Task<std::optional<DailyRewardDaySnapshot>> DailyRewardSourceCapture::ReadAvailableDayAsync(
    std::shared_ptr<State> state, CancellationToken token, CancellationToken limit) {
    try {
        const auto day = co_await Platform::WithCancellation(state->Days->GetSnapshotAsync(limit), limit);
        token.ThrowIfCancellationRequested();
        co_return day;
    } catch (...) {
        if (token.IsCancellationRequested()) throw;
        co_return std::nullopt;
    }
}

}  // namespace Pelmora::Core::Application
