#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/DeterministicScheduler.h"
#include "Pelmora.Core.Domain/Gameplay/IRunKernelRules.h"
#include "Pelmora.Core.Domain/Gameplay/RunProvenance.h"
#include "Pelmora.Core.Domain/Gameplay/RunReplayDigest.h"

namespace Pelmora::Core::Domain {

enum class RunStatus : std::int32_t { Running, Paused, Finished };

// The reasons for which RunSession rejects a player's command without asking the truck's rules.
namespace RunRejectionReasons {

inline constexpr std::string_view WrongSession = "wrong-session";
inline constexpr std::string_view UnexpectedSequence = "unexpected-sequence";
inline constexpr std::string_view TimeRegression = "time-regression";
inline constexpr std::string_view RunPaused = "run-paused";
inline constexpr std::string_view RunFinished = "run-finished";

}  // namespace RunRejectionReasons

// One run of two minutes with the rules of any truck. The same commands at the same times always give the same events,
// at any frame rate. The rules and the factory of random numbers must outlive the session.
class RunSession final : public IRunRuleContext {
public:
    RunSession(RunSessionId sessionId, RunProvenance provenance, IRunKernelRules& rules,
        const IRandomStreamFactory& randomStreamFactory);
    RunSession(const RunSession&) = delete;
    RunSession& operator=(const RunSession&) = delete;

    const RunSessionId& SessionId() const { return sessionId; }
    const RunProvenance& Provenance() const { return provenance; }
    SessionTime Now() const override { return now; }
    std::int64_t RemainingMilliseconds() const { return RunProtocol::DurationMilliseconds - now.Milliseconds; }
    RunStatus Status() const { return status; }
    std::int64_t NextCommandSequence() const { return nextCommandSequence; }
    const RunEventList& Events() const { return events; }

    CommandResult Apply(const GameplayCommand& command);
    // Applies a command of the player at the present time of the run, with the next sequence number.
    CommandResult Command(std::string kind, std::string targetId = {}, std::string data = {});
    void AdvanceBy(std::int64_t elapsedMilliseconds);
    // TryPause and TryResume return false if nothing changes. While the run is paused, AdvanceBy has no effect.
    bool TryPause();
    bool TryResume();

    IRandomSource& GetRandomStream(std::string_view streamId) override;
    RunReplayDigest CreateReplayDigest() const;

private:
    void Emit(RunEventDraft draft);
    void ApplyEffects(RunRuleEffects effects);
    void Dispatch(const ScheduledAction& action);
    void RunThrough(SessionTime time);
    void EndRun();
    // Why the run cannot take a command now, for example in a pause; empty if it can.
    std::string_view EnvelopeRefusal(const GameplayCommand& command) const;
    CommandResult ResultSince(std::size_t eventStart, CommandStatus commandStatus, std::string reason) const;

    RunSessionId sessionId;
    RunProvenance provenance;
    IRunKernelRules& rules;
    const IRandomStreamFactory& randomStreamFactory;
    std::map<std::string, std::unique_ptr<IRandomSource>, std::less<>> randomStreams;
    DeterministicScheduler scheduler;
    RunEventList events;
    std::int64_t nextCommandSequence = 1;
    SessionTime now;
    RunStatus status = RunStatus::Running;
};

}  // namespace Pelmora::Core::Domain
