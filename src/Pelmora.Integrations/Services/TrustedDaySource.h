#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardDaySource.h"
#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Platform.Base/Tasks/AsyncGate.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// The day on which things count, from the services. An answer is good for less than a minute, and only for the player who
// was signed in and while nobody has left the game.
class TrustedDaySource final :
    public std::enable_shared_from_this<TrustedDaySource>,
    public Core::Application::IDailyRewardDaySource,
    public Core::Application::IRefreshableDailyRewardDaySource {
    using Snapshot = Core::Application::DailyRewardDaySnapshot;

public:
    // Tells the time zone in which the player's days are counted.
    using TimeZone = std::function<Platform::Task<std::string>()>;

    TrustedDaySource(std::shared_ptr<Platform::OnlineServices> services, TimeZone timeZone)
        : services(std::move(services)), readTimeZone(std::move(timeZone)) {}

    Platform::Task<Snapshot> GetSnapshotAsync(Platform::CancellationToken token) override {
        return ReadAsync(false, std::move(token));
    }
    Platform::Task<Snapshot> RefreshSnapshotAsync(Platform::CancellationToken token) override {
        return ReadAsync(true, std::move(token));
    }
    Snapshot CachedSnapshot() const override;
    // Nobody knows the day because the services cannot write on this disk: waiting does not help.
    bool IsDiskFailing() const { return isDiskFailing; }

    // The player left the game or came back: who knows how long it was.
    void Forget() { ++generation; }

    // What the script's answer to a player says, and for how many milliseconds that may be remembered: 0 for not at all.
    struct Answer {
        Snapshot Day;
        std::int64_t ValidMilliseconds = 0;
    };
    static Answer Read(
        const Core::Application::JsonValue& answer, const std::string& playerId, std::int64_t roundTripMilliseconds);

private:
    Platform::Task<Snapshot> ReadAsync(bool isRefresh, Platform::CancellationToken token);

    const std::shared_ptr<Platform::OnlineServices> services;
    const TimeZone readTimeZone;
    const Platform::AsyncGate reading;
    Snapshot day;
    std::string owner;
    std::int64_t validUntil = 0;  // of the monotonic clock
    int generation = 0, dayGeneration = 0;
    bool isDiskFailing = false;
};

}  // namespace Pelmora::Integrations
