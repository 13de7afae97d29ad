#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/CommandResult.h"
#include "Pelmora.Core.Domain/Gameplay/GameplayCommand.h"
#include "Pelmora.Core.Domain/Gameplay/RunRuleEffects.h"
#include "Pelmora.Core.Domain/Gameplay/ScheduledAction.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Domain {

// The clock and the random numbers that a run gives to the truck's rules. It lives as long as the run.
class IRunRuleContext {
public:
    virtual ~IRunRuleContext() = default;
    virtual SessionTime Now() const = 0;
    // Returns the random stream with this id. All calls in a run continue the same stream.
    virtual IRandomSource& GetRandomStream(std::string_view streamId) = 0;
};

// The rules of a run in one truck, and the state of its kitchen.
class IRunKernelRules {
public:
    virtual ~IRunKernelRules() = default;
    // Called once, when the run starts.
    virtual RunRuleEffects Initialize(IRunRuleContext& context) = 0;
    virtual CommandHandlingResult HandleCommand(const GameplayCommand& command, IRunRuleContext& context) = 0;
    virtual RunRuleEffects HandleScheduledAction(const ScheduledAction& action, IRunRuleContext& context) = 0;
    // Called once, when the two minutes are over. Must not schedule any more actions.
    virtual RunRuleEffects HandleRunEnded(IRunRuleContext& context) = 0;
    // Returns the complete outcome of the run as a text. A replay must give exactly the same text.
    virtual std::string CaptureOutcomeCanonical() const = 0;
};

}  // namespace Pelmora::Core::Domain
