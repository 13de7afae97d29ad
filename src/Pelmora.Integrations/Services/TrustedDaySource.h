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

// The day on which things count, from the services. An answer is good for less than a minute, and only for the player who
// was signed in. The next one is asked for before that, so that the day is known when something is done, however slow the
// services are.
class TrustedDaySource final :
    public std::enable_shared_from_this<TrustedDaySource>,
    public Core::Application::IDailyRewardDaySource {
    using Snapshot = Core::Application::DailyRewardDaySnapshot;

public:
    // Tells the time zone in which the player's days are counted.
    using TimeZone = std::function<Platform::Task<std::string>()>;

    TrustedDaySource(std::shared_ptr<Platform::OnlineServices> services, TimeZone timeZone)
        : services(std::move(services)), readTimeZone(std::move(timeZone)) {}

    // Waits for the services only while nothing is known. Whoever gives up leaves the answer to those who ask later.
    Platform::Task<Snapshot> GetSnapshotAsync(Platform::CancellationToken token) override;
    // What is known without asking.
    Snapshot CachedSnapshot() const;

    // In every frame: asks when it is time to.
    void Tick();
    // The last question had no answer: nobody knows the day.
    bool IsFailing() const { return !failure.empty(); }
    // It is because the services cannot write on this disk: waiting does not help.
    bool IsDiskFailing() const { return failure == "IOException"; }

    // What the script's answer to a player says, and for how many milliseconds that may be remembered: 0 for not at all.
    struct Answer {
        Snapshot Day;
        std::int64_t ValidMilliseconds = 0;
    };
    static Answer Read(
        const Core::Application::JsonValue& answer, const std::string& playerId, std::int64_t roundTripMilliseconds);

private:
    bool IsKnown() const;
    // The running question, or a new one.
    Platform::Task<Snapshot> Ask();
    Platform::Task<Snapshot> AskAsync();
    Platform::Task<std::string> FindPlayerAsync();

    const std::shared_ptr<Platform::OnlineServices> services;
    const TimeZone readTimeZone;
    std::optional<Platform::Task<Snapshot>> question;
    std::string failure;  // of the last question
    Snapshot day;
    std::string owner;
    std::int64_t validUntil = 0, restsUntil = 0;
};

}  // namespace Pelmora::Integrations
