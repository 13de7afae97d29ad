#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"

namespace Pelmora::Bootstrap {

// Today's tasks: their page, and the red dot at home that tells of gems to pick up. Without trusted days there is neither.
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
    // Without a task: repeats the check-in or claim whose answer was lost.
    Platform::Task<> ClaimAsync(std::optional<Core::Domain::DailyRewardTaskId> task);
    Platform::Task<> LookForNewsAsync(Core::Application::DailyRewardDaySnapshot day);

    std::shared_ptr<Core::Application::DailyRewardPageWorkflow> workflow;  // of the open page
    bool hasNews = false;  // something waits, as far as the last look told
    std::pair<std::optional<Core::Domain::DailyRewardDay>, std::int64_t> lookedAt;  // its day and wallet
};

}  // namespace Pelmora::Bootstrap
