#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Research/Runs/RunCustomers.h"
#include "Pelmora.Research/Runs/RunTrace.h"
#include "Pelmora.Research/Simulation/HumanBehaviorModel.h"
#include "Pelmora.Research/Simulation/PlayerStrategy.h"
#include "Pelmora.Research/Simulation/ResourceAwareOrderScheduler.h"
#include "Pelmora.Research/Simulation/SharedVisibleAbilityProfile.h"

namespace Pelmora::Research {

// What a player's time goes into.
enum class TimeUse : std::size_t {
    Acting,
    Reading,
    Straying,  // slips, distractions, a look away
    Waiting,   // for the kitchen
    Resting,   // while there is nobody to serve
};
constexpr std::size_t TimeUses = 5;

// The time of a player during a run, in milliseconds.
class PlayerTime {
public:
    struct Span {
        TimeUse Use;
        std::int64_t From, To;
    };

    // Each span begins where the one before ended, and goes on while the use is the same.
    void Spend(TimeUse use, std::int64_t from, std::int64_t to) {
        if (spans.empty() || spans.back().Use != use) spans.push_back({use, from, to});
        spans.back().To = to;
    }
    const std::vector<Span>& Spans() const { return spans; }

private:
    std::vector<Span> spans;
};

// A run that a simulated player has played to its end.
struct SimulatedRun {
    std::unique_ptr<const Core::Domain::TruckRun> Run;  // its rules know all that came of it
    RunTrace Trace;
    PlayerTime Time;
    std::vector<HumanBehaviorEvent> BehaviorEvents = {};  // of a player who errs like a person

    // By somebody who does this, whatever happens, until the end or an earlier time.
    static SimulatedRun ByScript(std::unique_ptr<Core::Domain::TruckRun> run, std::vector<TraceCommand> commands,
        std::int64_t end = Core::Domain::RunProtocol::DurationMilliseconds);

    RecordedRun Record() const;
    // Nothing in a run that is only a preview.
    Core::Domain::RunSettlement Earned() const;
};

// Sees a run after each decision of its player, and at the end.
using ObserveRun = std::function<void(const Core::Domain::TruckRun&)>;

// Somebody who plays a truck in place of a person: looks at the run, decides, and presses, with the pace, the
// distractions and the slips of their ability. What there is to do in a truck's kitchen, its own player knows.
class SimulatedPlayer {
public:
    virtual ~SimulatedPlayer() = default;
    SimulatedPlayer(const SimulatedPlayer&) = delete;
    SimulatedPlayer& operator=(const SimulatedPlayer&) = delete;

    // Plays the run to its end, once.
    SimulatedRun Play(const ObserveRun& observe = {});

protected:
    // Recorded runs of a truck depend on how its players are timed.
    struct Timing {
        std::int64_t FirstDecisionAt;
        std::int64_t PressDelay;  // from a decision to its command: 1 or 0
    };

    // The key names the streams of chance that the player draws from.
    SimulatedPlayer(std::unique_ptr<Core::Domain::TruckRun> run, const PlayerAbility& ability,
        const PlayerStrategy& strategy, const std::string& streamKey, const Timing& timing);

    // Does what is to be done now, and gives the time at which the player looks again.
    virtual std::int64_t Decide(std::int64_t now);
    // What the player could do now, the best first.
    virtual std::vector<HumanAction> Plan(std::int64_t now) = 0;
    virtual const HumanAction& Choose(const std::vector<HumanAction>& candidates) { return candidates.front(); }
    // Whether they have yet to understand an order, when there is nothing else to do.
    virtual bool IsReading(std::int64_t) const { return scheduler && scheduler->IsReading(); }
    // What could go wrong with it.
    virtual HumanSlips SlipsFor(const HumanAction& planned) const = 0;

    // Does one of them or, when the mind wanders or the hand slips, something else or nothing.
    std::int64_t Act(std::int64_t now, const std::vector<HumanAction>& candidates);
    std::size_t CommandCount() const { return commands.size(); }
    std::unique_ptr<Core::Domain::IRandomSource> CreateStream(
        const std::string& purpose, const std::string& streamKey) const;

    std::unique_ptr<Core::Domain::TruckRun> run;
    const std::uint64_t luck;
    const PlayerAbility ability;
    const bool usesAdditionalStations, preproduces;  // in this run
    std::optional<ResourceAwareOrderScheduler> scheduler;
    std::optional<HumanBehaviorModel> human;

private:
    std::int64_t Press(std::int64_t now, const HumanAction& action, bool altered);
    // Their mind or their hand is elsewhere until then.
    std::int64_t Stray(std::int64_t until);

    const Timing timing;
    const std::function<std::optional<HumanAction>()> whim;
    const std::unique_ptr<Core::Domain::IRandomSource> attention, error;
    std::vector<TraceCommand> commands;
    RunCustomers customers;
    TimeUse use = TimeUse::Resting;
    PlayerTime spent;
};

}  // namespace Pelmora::Research
