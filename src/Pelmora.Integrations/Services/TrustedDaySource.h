#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardDaySource.h"
#include "Platform.Base/Tasks/AsyncGate.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// The day on which things count, from the services. An answer is good for less than a minute, and only for the player who
// was signed in and while nobody has left the game.
class TrustedDaySource final :
    public Core::Application::IDailyRewardDaySource,
    public Core::Application::IRefreshableDailyRewardDaySource {
    using Snapshot = Core::Application::DailyRewardDaySnapshot;

public:
    // Tells the time zone in which the player's days are counted.
    using TimeZone = std::function<Platform::Task<std::string>()>;

    TrustedDaySource(std::shared_ptr<Platform::OnlineServices> services, TimeZone timeZone)
        : state(std::make_shared<State>()) {
        state->Services = std::move(services);
        state->ReadTimeZone = std::move(timeZone);
    }

    Platform::Task<Snapshot> GetSnapshotAsync(Platform::CancellationToken token) override;
    Platform::Task<Snapshot> RefreshSnapshotAsync(Platform::CancellationToken token) override;
    Snapshot CachedSnapshot() const override { return state->Cached(); }

    // The player left the game or came back: who knows how long it was.
    void Forget() { ++state->Generation; }

    // For how many milliseconds a day may be remembered, 0 for not at all.
    static std::int64_t Validity(const Platform::ServiceDay& day, std::int64_t roundTripMilliseconds);

private:
    struct State {
        std::shared_ptr<Platform::OnlineServices> Services;
        TimeZone ReadTimeZone;
        Platform::AsyncGate Reading;
        Snapshot Day;
        std::string Owner;
        std::int64_t ValidUntil = 0;  // of the monotonic clock
        int Generation = 0, DayGeneration = 0;

        Snapshot Cached() const;
    };
    static Platform::Task<Snapshot> ReadAsync(
        std::shared_ptr<State> state, bool isRefresh, Platform::CancellationToken token);

    std::shared_ptr<State> state;
};

}  // namespace Pelmora::Integrations
