#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/DailyRewards/IDailyRewardDaySource.h"
#include "Pelmora.Core.Application/Serialization/JsonValue.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// Gets the trusted day from the services: the server's date, not that of the computer's clock. An answer is valid for
// less than a minute, and only for the player who was signed in. Tick() requests the next answer in time, so that the
// game always knows the day.
class TrustedDaySource final :
    public std::enable_shared_from_this<TrustedDaySource>,
    public Core::Application::IDailyRewardDaySource {
    using Snapshot = Core::Application::DailyRewardDaySnapshot;

public:
    // Returns the time zone in which the player's days are counted.
    using TimeZone = std::function<Platform::Task<std::string>()>;

    TrustedDaySource(std::shared_ptr<Platform::OnlineServices> services, TimeZone timeZone)
        : services(std::move(services)), readTimeZone(std::move(timeZone)) {}

    // Returns the day at once if it is known. Otherwise waits for the services. If the caller cancels, the request
    // continues, and later calls use its answer.
    Platform::Task<Snapshot> GetSnapshotAsync(Platform::CancellationToken token) override;
    // The last answer if it is still valid, else an unavailable day. Never waits.
    Snapshot CachedSnapshot() const;

    // Call this in every frame. Before the known day expires, Tick asks the services for the day again.
    void Tick();
    bool IsFailing() const { return !failure.empty(); }
    // Whether the last request has failed because the services cannot write to the disk. Waiting does not help then.
    bool IsDiskFailing() const { return failure == "IOException"; }

    // A day from the services. It may be used for ValidMilliseconds, or not at all if that is 0.
    struct Answer {
        Snapshot Day;
        std::int64_t ValidMilliseconds = 0;
    };
    static Answer Read(
        const Core::Application::JsonValue& answer, const std::string& playerId, std::int64_t roundTripMilliseconds);

private:
    bool IsKnown() const;
    // Returns the running request, or starts one.
    Platform::Task<Snapshot> Ask();
    Platform::Task<Snapshot> AskAsync();
    Platform::Task<std::string> FindPlayerAsync();

    const std::shared_ptr<Platform::OnlineServices> services;
    const TimeZone readTimeZone;
    std::optional<Platform::Task<Snapshot>> question;
    std::string failure;  // exception type of the last request; empty if it succeeded
    Snapshot day;
    std::string owner;
    std::int64_t validUntil = 0, nextRequest = 0;  // milliseconds since the computer started
};

}  // namespace Pelmora::Integrations
