#pragma once

#include <optional>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The notice board with today's tasks and their gems.
namespace DailyRewardsPageView {

struct Model {
    std::shared_ptr<const Core::Domain::DailyRewardState> Today;  // none while nothing is known
    Core::Application::DailyRewardPagePhase Phase;
    bool HasAds = true;    // else nobody can earn what only they bring
    bool CanAct = true;    // nothing else is being saved
    bool CanClose = true;
};
struct Action {
    enum { Close, Retry, Claim } Kind;
    Core::Domain::DailyRewardTaskId Task = {};
};

std::optional<Action> Draw(const Canvas& page, const Model& model);

}  // namespace DailyRewardsPageView

}  // namespace Pelmora::Presentation
