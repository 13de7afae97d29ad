#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceCapture.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::Task;

namespace {

// A finished run counts for no daily task if the server's date is still unknown after this time.
constexpr std::chrono::milliseconds LongestWait{500};

}  // namespace

Task<std::optional<DailyRewardSourceContext>> DailyRewardSourceCapture::GetContextAsync(
    std::string operationId, CancellationToken token) {
    if (Platform::IsBlank(operationId))
        throw Platform::ArgumentException("A source operation ID is required.", "operationId");
    const Platform::CancellationSource timeout({token});
    timeout.CancelAfter(LongestWait);
    const auto original = co_await GetOriginalDayAsync(std::move(operationId), token, timeout.Token());
    if (!original) co_return std::nullopt;
    co_return DailyRewardSourceContext(*original, co_await ReadAvailableDayAsync(token, timeout.Token()));
}

Task<std::optional<DailyRewardDaySnapshot>> DailyRewardSourceCapture::GetOriginalDayAsync(
    std::string operationId, CancellationToken token, CancellationToken timeout) {
    const auto lease = co_await lock.Enter(token);
    if (const auto known = originals.find(operationId); known != originals.end()) co_return known->second;
    auto day = co_await ReadAvailableDayAsync(token, std::move(timeout));
    if (day && !day->IsFresh()) day.reset();
    // Also remembers that the day was unknown. Otherwise, a retry after midnight could count for the new day.
    originals.emplace(std::move(operationId), day);
    co_return day;
}

Task<std::optional<DailyRewardDaySnapshot>> DailyRewardSourceCapture::ReadAvailableDayAsync(
    CancellationToken token, CancellationToken timeout) {
    try {
        const auto day = co_await days->GetSnapshotAsync(timeout);
        token.ThrowIfCancellationRequested();
        co_return day;
    } catch (...) {
        if (token.IsCancellationRequested()) throw;
        co_return std::nullopt;
    }
}

}  // namespace Pelmora::Core::Application
