#include <queue>

#include "Bench.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Truck0/RamenPlayer.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck0::Application;
using namespace Truck0::Domain;

namespace {

// The ramen rules, and a list of all that was done under them.
class RecordingRules final : public IRunKernelRules {
public:
    explicit RecordingRules(const BaseRamenRunFixture& fixture) : Rules(fixture) {}

    RunRuleEffects Initialize(IRunRuleContext& context) override { return Rules.Initialize(context); }
    CommandHandlingResult HandleCommand(const GameplayCommand& command, IRunRuleContext& context) override {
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

// A whole run at level 50 with everything bought, against a queue that does nothing but sort the same actions.
const Bench::Case run("ramen-run", [] {
    const auto catalog = Truck0ShopCatalog::CreateV1();
    const Truck0ShopGameplayLoadout truck(*catalog, catalog->ItemIds());
    const auto balance =
        Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(15'000, [](std::int32_t) { return 26; });
    const auto create = [&] { return Truck0GameplayController({50, 0, 0}, truck, balance); };

    const auto original = create();
    RecordingRules recorder(original.Rules().Fixture());
    RunSession session(original.Session().SessionId(), original.Session().Provenance(), recorder,
        DeterministicRandomStreamFactory::Shared());
    std::vector<GameplayCommand> script;
    while (session.Status() == RunStatus::Running) {
        RamenPlayer::Act(recorder.Rules, [&](const std::string& kind, const std::string& target) {
            script.emplace_back(session.SessionId(), session.NextCommandSequence(), session.Now(), kind, target);
            session.Apply(script.back());
        });
        session.AdvanceBy(200);
    }

    const auto play = [&] {
        auto played = create();
        for (const auto& command : script) {
            played.Session().AdvanceBy(command.IssuedAt.Milliseconds - played.NowMilliseconds());
            played.Session().Command(command.Kind, command.TargetId);
        }
        played.Session().AdvanceBy(120'000);
        if (played.Session().Events().size() != session.Events().size())
            throw std::logic_error("another run than recorded");
    };
    const auto sort = [&] {
        const auto later = [](const auto& a, const auto& b) { return ScheduledActionComparer()(b, a); };
        std::priority_queue<ScheduledAction, std::vector<ScheduledAction>, decltype(later)> queue(later);
        for (const auto& action : recorder.Actions) queue.push(action);
        while (!queue.empty()) queue.pop();
    };
    Bench::Report("ramen-run-against-queue", Bench::Seconds(play, 50) / Bench::Seconds(sort, 50), "x", 10);
});

}  // namespace
}  // namespace Pelmora::Research
