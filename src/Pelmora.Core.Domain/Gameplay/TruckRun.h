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

// What the bar below a run shows.
struct RunScore {
    std::int64_t Coins;
    std::int32_t Satisfaction;  // percent
    std::int32_t Stars;         // 0 to 3
    bool AndHalfACoin = false;  // for trucks whose prices have half coins
};

// Names the setup of a run in its record, so that a replay can tell whether it plays by the same.
struct RunConfiguration {
    std::string FixtureId;
    std::string Fingerprint;  // SHA-256 in 64 lowercase hexadecimal digits
};

// The rules of a truck: a kitchen that also keeps score.
class ITruckRules : public IRunKernelRules {
public:
    virtual RunConfiguration Configuration() const = 0;
    virtual RunScore Score() const = 0;
    // After the run; none where nothing is earned.
    virtual const std::optional<RunSettlement>& Settlement() const = 0;
};

// A run of any truck under way: its rules and the session that plays by them. Screens and research drive every truck
// through this class. It stays where it was built.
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
    // What has happened since the last call.
    std::vector<RunEvent> DrainEvents();

protected:
    TruckRun(RunSessionId sessionId, std::uint64_t seed, std::unique_ptr<ITruckRules> rules);

private:
    const std::unique_ptr<ITruckRules> rules;
    RunSession session;
    std::size_t drained = 0;
};

// The run of one truck, for those who know its rules.
template <std::derived_from<ITruckRules> TRules>
class TruckRunOf : public TruckRun {
public:
    // The setup is what the rules are made from.
    template <class... Setup>
    TruckRunOf(RunSessionId sessionId, std::uint64_t seed, Setup&&... setup)
        : TruckRun(std::move(sessionId), seed, std::make_unique<TRules>(std::forward<Setup>(setup)...)) {}

    const TRules& Rules() const { return static_cast<const TRules&>(TruckRun::Rules()); }
};

}  // namespace Pelmora::Core::Domain
