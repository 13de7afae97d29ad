#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"

namespace Pelmora::Bootstrap {

// The page of the daily tasks, and the red dot at home while gems can be claimed. A game without online services has no
// daily tasks, because it cannot trust the computer's date.
class DailyRewardsArea final : public PageArea {
public:
    using PageArea::PageArea;

    std::optional<Presentation::HomeButton> Button() const override;
    void Open() override;
    void DrawPage(const Presentation::Canvas& page) override;

    void Report(PageGates& gates) const override;
    bool IsSaving() const override { return IsOpen() && workflow->IsBusy(); }
    void Tick() override;

private:
    bool IsOpen() const { return pages->Page == this; }
    Platform::Task<> OpenAsync();
    // Claims the gems of a task. Without a `task`, repeats the last check-in or claim, whose answer was lost.
    Platform::Task<> ClaimAsync(std::optional<Core::Domain::DailyRewardTaskId> task);
    Platform::Task<> LookForNewsAsync(Core::Application::DailyRewardDaySnapshot day);

    std::shared_ptr<Core::Application::DailyRewardPageWorkflow> workflow;  // null until the page is first opened
    bool hasNews = false;  // whether home shows the red dot
    // The day and the ledger revision for which the red dot was last updated.
    std::pair<std::optional<Core::Domain::DailyRewardDay>, std::int64_t> newsAsOf;
};

}  // namespace Pelmora::Bootstrap
