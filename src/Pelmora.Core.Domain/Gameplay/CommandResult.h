#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunEvent.h"
#include "Pelmora.Core.Domain/Gameplay/RunRuleEffects.h"
#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"

namespace Pelmora::Core::Domain {

enum class CommandStatus : std::int32_t { Accepted, Rejected };

// How a truck's rules answer a command of the player: with its effects, or with the reason for a refusal.
class CommandHandlingResult {
public:
    static CommandHandlingResult Accepted(RunRuleEffects effects = {}) {
        return {CommandStatus::Accepted, {}, std::move(effects)};
    }
    // Accepts a command whose only effect is this event.
    static CommandHandlingResult Accepted(RunEventDraft event) {
        return Accepted(RunRuleEffects{{std::move(event)}, {}});
    }
    static CommandHandlingResult Rejected(std::string reason) {
        return {CommandStatus::Rejected, StableIdentifier::Require(std::move(reason), "reason"), {}};
    }

    CommandStatus Status;
    std::string RejectionReason;  // empty when accepted
    RunRuleEffects Effects;       // none when rejected

private:
    CommandHandlingResult(CommandStatus status, std::string reason, RunRuleEffects effects)
        : Status(status), RejectionReason(std::move(reason)), Effects(std::move(effects)) {}
};

// How RunSession answers a command of the player, with all events that occurred during the call.
struct CommandResult {
    CommandStatus Status;
    std::string RejectionReason;  // empty when accepted
    std::vector<RunEvent> Events;

    bool IsAccepted() const { return Status == CommandStatus::Accepted; }
};

}  // namespace Pelmora::Core::Domain
