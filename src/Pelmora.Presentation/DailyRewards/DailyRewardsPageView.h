#pragma once

#include <optional>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The daily rewards page: a notice board with today's tasks and the gems for each.
namespace DailyRewardsPageView {

struct Model {
    std::shared_ptr<const Core::Domain::DailyRewardState> Today;  // null while the state of the tasks is unknown
    Core::Application::DailyRewardPagePhase Phase;
    bool HasAds = true;    // if false, hides the task that needs ads
    bool CanAct = true;    // if false, all buttons are disabled
    bool CanClose = true;
};
struct Action {
    enum { Close, Retry, Claim } Kind;
    Core::Domain::DailyRewardTaskId Task = {};
};

std::optional<Action> Draw(const Canvas& page, const Model& model);

}  // namespace DailyRewardsPageView

}  // namespace Pelmora::Presentation
