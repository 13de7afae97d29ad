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

// How a simulated player uses the time of a run.
enum class TimeUse : std::size_t {
    Acting,
    Reading,
    Straying,  // mistakes and distractions
    Waiting,  // waiting for the kitchen to finish food
    Resting,  // no customer is there
};
constexpr std::size_t TimeUses = 5;

// How a player spent the time of a run: consecutive spans, in milliseconds.
class PlayerTime {
public:
    struct Span {
        TimeUse Use;
        std::int64_t From, To;
    };

    // Adds a span, which must begin where the last one ended. If both have the same use, they become one span.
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
    std::unique_ptr<const Core::Domain::TruckRun> Run;  // the run in its final state
    RunTrace Trace;
    PlayerTime Time;
    std::vector<HumanBehaviorEvent> BehaviorEvents = {};  // the player's mistakes; empty for a player who makes none

    // Plays the run with these fixed commands until `end`.
    static SimulatedRun ByScript(std::unique_ptr<Core::Domain::TruckRun> run, std::vector<TraceCommand> commands,
        std::int64_t end = Core::Domain::RunProtocol::DurationMilliseconds);

    RecordedRun Record() const;
    // Returns the run's stars and coins; all 0 if the run is not finished or cannot earn anything.
    Core::Domain::RunSettlement Earned() const;
};

// Receives the run after each decision of its player, and at the end.
using ObserveRun = std::function<void(const Core::Domain::TruckRun&)>;

// Plays a run in place of a person: looks, decides and presses. The player's ability sets the speed and how often the
// player is distracted or makes a mistake. A subclass for each truck knows what there is to do in its kitchen.
class SimulatedPlayer {
public:
    virtual ~SimulatedPlayer() = default;
    SimulatedPlayer(const SimulatedPlayer&) = delete;
    SimulatedPlayer& operator=(const SimulatedPlayer&) = delete;

    // Plays the run to its end. Call it only once.
    SimulatedRun Play(const ObserveRun& observe = {});

protected:
    // When the player decides and presses. Recorded runs of a truck depend on these values: never change them.
    struct Timing {
        std::int64_t FirstDecisionAt;
        std::int64_t PressDelay;  // milliseconds from a decision to its press: 1 or 0
    };

    // Players with the same `streamKey` draw the same random numbers in the same run.
    SimulatedPlayer(std::unique_ptr<Core::Domain::TruckRun> run, const PlayerAbility& ability,
        const PlayerStrategy& strategy, const std::string& streamKey, const Timing& timing);

    // Makes the player's decision. Returns the time of the next one.
    virtual std::int64_t Decide(std::int64_t now);
    // Returns the actions that are possible now, the best first.
    virtual std::vector<HumanAction> Plan(std::int64_t now) = 0;
    virtual const HumanAction& Choose(const std::vector<HumanAction>& candidates) { return candidates.front(); }
    // Whether the player is reading an order. Asked only when there is nothing to press.
    virtual bool IsReading(std::int64_t) const { return scheduler && scheduler->IsReading(); }
    // Returns the mistakes that the player could make in place of the planned action.
    virtual HumanSlips SlipsFor(const HumanAction& planned) const = 0;

    // Presses one of the candidates or, by distraction or mistake, something else or nothing. Returns the time of the
    // next decision.
    std::int64_t Act(std::int64_t now, const std::vector<HumanAction>& candidates);
    std::size_t CommandCount() const { return commands.size(); }
    std::unique_ptr<Core::Domain::IRandomSource> CreateStream(
        const std::string& purpose, const std::string& streamKey) const;

    std::unique_ptr<Core::Domain::TruckRun> run;
    const std::uint64_t randomSeed;
    const PlayerAbility ability;
    // The player's habits in this run: whether the player cooks several things at once, and whether the player also
    // cooks before customers have ordered.
    const bool usesAdditionalStations, preproduces;
    std::optional<ResourceAwareOrderScheduler> scheduler;
    std::optional<HumanBehaviorModel> human;

private:
    // Lets the player press a control. Returns the time of the player's next decision. If the run refuses the press,
    // throws unless the press was a mistake.
    std::int64_t Press(std::int64_t now, const HumanAction& action, bool isMistake = false);
    // Records that a mistake or distraction keeps the player from working until this time. Returns the time.
    std::int64_t LoseTimeUntil(std::int64_t end);

    const Timing timing;
    const std::function<std::optional<HumanAction>()> unplannedAction;
    const std::unique_ptr<Core::Domain::IRandomSource> attentionRandom, errorRandom;
    std::vector<TraceCommand> commands;
    RunCustomers customers;
    TimeUse use = TimeUse::Resting;  // how the player spends the time until the next decision
    PlayerTime spent;
};

}  // namespace Pelmora::Research
