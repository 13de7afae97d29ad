#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/CommandResult.h"
#include "Pelmora.Core.Domain/Gameplay/GameplayCommand.h"
#include "Pelmora.Core.Domain/Gameplay/RunRuleEffects.h"
#include "Pelmora.Core.Domain/Gameplay/ScheduledAction.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Domain {

// What a run offers its rules; it lives as long as the run.
class IRunRuleContext {
public:
    virtual ~IRunRuleContext() = default;
    virtual SessionTime Now() const = 0;
    // The same stream for the same id all through the run, continuing where it stopped.
    virtual IRandomSource& GetRandomStream(std::string_view streamId) = 0;
};

// The rules of one truck's run. They keep their own state and answer with what should happen.
class IRunKernelRules {
public:
    virtual ~IRunKernelRules() = default;
    // Called once, at time 0.
    virtual RunRuleEffects Initialize(IRunRuleContext& context) = 0;
    virtual CommandHandlingResult HandleCommand(const GameplayCommand& command, IRunRuleContext& context) = 0;
    virtual RunRuleEffects HandleScheduledAction(const ScheduledAction& action, IRunRuleContext& context) = 0;
    // Called once, when time is up; nothing can be scheduled any more.
    virtual RunRuleEffects HandleRunEnded(IRunRuleContext& context) = 0;
    // The whole outcome as one exact text, from which replays are compared.
    virtual std::string CaptureOutcomeCanonical() const = 0;
};

}  // namespace Pelmora::Core::Domain
