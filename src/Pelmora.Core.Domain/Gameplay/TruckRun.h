#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunSession.h"
#include "Pelmora.Core.Domain/Gameplay/RunSettlement.h"

namespace Pelmora::Core::Domain {

// The score that the bar at the bottom of the screen shows during a run.
struct RunScore {
    std::int64_t Coins;
    std::int32_t Satisfaction;  // percent
    std::int32_t Stars;         // 0 to 3
    bool AndHalfACoin = false;  // true if the score is half a coin more than Coins
};

// The name and hash of a truck's configuration. A run can only be replayed with the same configuration.
struct RunConfiguration {
    std::string FixtureId;
    std::string Fingerprint;  // SHA-256 of the configuration, in 64 lowercase hexadecimal digits
};

// The rules of a truck's run, which also keep the score.
class ITruckRules : public IRunKernelRules {
public:
    virtual RunConfiguration Configuration() const = 0;
    virtual RunScore Score() const = 0;
    // The coins and stars that the finished run has earned. None during the run or if the run is a preview, which earns
    // nothing.
    virtual const std::optional<RunSettlement>& Settlement() const = 0;
};

// One run of any truck: the truck's rules and the session that applies them. Screens and simulated players use all
// trucks through this class.
class TruckRun {
public:
    virtual ~TruckRun() = default;

    RunSession& Session() { return session; }
    const RunSession& Session() const { return session; }
    const std::string& SessionId() const { return session.SessionId().Value; }
    RunStatus Status() const { return session.Status(); }
    std::int64_t NowMilliseconds() const { return session.Now().Milliseconds; }

    const ITruckRules& Rules() const { return *rules; }
    RunScore Score() const { return rules->Score(); }
    const std::optional<RunSettlement>& Settlement() const { return rules->Settlement(); }

    void SetPaused(bool paused) { paused ? session.TryPause() : session.TryResume(); }
    // Returns the events since the last call of this function.
    std::vector<RunEvent> DrainEvents();

protected:
    TruckRun(RunSessionId sessionId, std::uint64_t seed, std::unique_ptr<ITruckRules> rules);

private:
    const std::unique_ptr<ITruckRules> rules;
    RunSession session;
    std::size_t drained = 0;
};

// A TruckRun for callers that need the rules of one particular truck.
template <std::derived_from<ITruckRules> TRules>
class TruckRunOf : public TruckRun {
public:
    // `setup` are the arguments for the constructor of TRules.
    template <class... Setup>
    TruckRunOf(RunSessionId sessionId, std::uint64_t seed, Setup&&... setup)
        : TruckRun(std::move(sessionId), seed, std::make_unique<TRules>(std::forward<Setup>(setup)...)) {}

    const TRules& Rules() const { return static_cast<const TRules&>(TruckRun::Rules()); }
};

}  // namespace Pelmora::Core::Domain
