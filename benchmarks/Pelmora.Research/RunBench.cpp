/*
 * Times a whole ramen run against a plain priority queue that holds the actions of the same run. A
 * run with RecordingRules first follows a script of player commands and collects its actions. The
 * timed part then creates fresh runs that follow the same script, and separately pushes and pops
 * the collected actions. The script comes from the simulated player "tireless", who plays once
 * outside the timing.
 */
#include <queue>

#include "Bench.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Trucks.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Engine/Truck0Description.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck0::Domain;

namespace {

// Plays by the ramen rules and records all actions.
class RecordingRules final : public IRunKernelRules {
public:
    explicit RecordingRules(const BaseRamenRunFixture& fixture) : Rules(fixture) {}

    RunRuleEffects Initialize(IRunRuleContext& context) override { return Rules.Initialize(context); }
    CommandHandlingResult HandleCommand(const GameplayCommand& command, IRunRuleContext& context) override {
        // Player commands go into the same list as scheduled actions, so the queue later has to
        // order both kinds.
        Actions.push_back({command.Sequence, command.IssuedAt, ScheduledActionPriorities::PlayerCommand, command.Kind,
            command.TargetId, command.Data});
        return Rules.HandleCommand(command, context);
    }
    RunRuleEffects HandleScheduledAction(const ScheduledAction& action, IRunRuleContext& context) override {
        Actions.push_back(action);
        return Rules.HandleScheduledAction(action, context);
    }
    RunRuleEffects HandleRunEnded(IRunRuleContext& context) override { return Rules.HandleRunEnded(context); }
    std::string CaptureOutcomeCanonical() const override { return Rules.CaptureOutcomeCanonical(); }

    Truck0BaseRamenRules Rules;
    std::vector<ScheduledAction> Actions;
};

// Compares the time of a run (level 50, all items) with the time for sorting its actions. So the limit also holds on a
// slow computer.
const Bench::Case run("ramen-run", [] {
    const auto& truck = Truck0::Engine::Truck0Description();
    const auto create = [&] { return truck.CreateRun({50, 0, 0}, "", 0, truck.Content.Catalog->ItemIds()); };

    const auto original = create();
    // The cast is unchecked, so it relies on truck 0 creating its runs with Truck0BaseRamenRules.
    RecordingRules recorder(static_cast<const Truck0BaseRamenRules&>(original->Rules()).Fixture());
    RunSession session(original->Session().SessionId(), original->Session().Provenance(), recorder,
        DeterministicRandomStreamFactory::Shared());
    const auto script =
        Truck0Research()
            .Play({.Level = 50, .PurchasedItemIds = truck.Content.Catalog->ItemIds(), .PlayerId = "tireless"})
            .Trace.Commands;
    const auto follow = [&](RunSession& played) {
        for (const auto& command : script) {
            // The script has absolute times, but AdvanceBy takes a distance. Commands at 1000 and
            // 1400 ms lead to steps of 1000 and 400 ms.
            played.AdvanceBy(command.IssuedAtMs - played.Now().Milliseconds);
            played.Command(command.Kind, command.TargetId);
        }
        played.AdvanceBy(played.RemainingMilliseconds());
    };
    follow(session);

    const auto play = [&] {
        const auto played = create();
        follow(played->Session());
        // A run with another number of events did other work than the recorded actions stand for,
        // so the ratio would mean nothing.
        if (played->Session().Events().size() != session.Events().size())
            throw std::logic_error("another run than recorded");
    };
    const auto sort = [&] {
        // std::priority_queue has its greatest element on top. Swapping the arguments makes it pop
        // the actions in the comparer's order.
        const auto later = [](const auto& a, const auto& b) { return ScheduledActionComparer()(b, a); };
        std::priority_queue<ScheduledAction, std::vector<ScheduledAction>, decltype(later)> queue(later);
        for (const auto& action : recorder.Actions) queue.push(action);
        while (!queue.empty()) queue.pop();
    };
    Bench::Report("ramen-run-against-queue", Bench::Seconds(play, 50) / Bench::Seconds(sort, 50), "x", 10);
});

}  // namespace
}  // namespace Pelmora::Research
