#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"

namespace Pelmora::Bootstrap {

// The daily tasks: their page, and the red dot at home while gems can be claimed. Without online services there is no
// reliable date, so the game has neither.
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
    // Claims the gems of a task. `task` = none repeats the last check-in or claim, whose answer was lost.
    Platform::Task<> ClaimAsync(std::optional<Core::Domain::DailyRewardTaskId> task);
    Platform::Task<> LookForNewsAsync(Core::Application::DailyRewardDaySnapshot day);

    std::shared_ptr<Core::Application::DailyRewardPageWorkflow> workflow;  // null until the page is first opened
    bool hasNews = false;  // whether home shows the red dot
    // Day and ledger revision when `hasNews` was last updated.
    std::pair<std::optional<Core::Domain::DailyRewardDay>, std::int64_t> lookedAt;
};

}  // namespace Pelmora::Bootstrap
