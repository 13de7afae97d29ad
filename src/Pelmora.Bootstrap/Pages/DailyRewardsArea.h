#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"

namespace Pelmora::Bootstrap {

// Today's tasks: their page, and the red dot at home that tells of gems to pick up. Without trusted days there is neither.
class DailyRewardsArea final : public PageArea {
public:
    explicit DailyRewardsArea(std::shared_ptr<PagesContext> pages);

    std::optional<Presentation::HomeButton> Button() const override;
    void Open() override;
    void DrawPage(const Presentation::Canvas& page) override;

    void Report(PageGates& gates) const override;
    // Opening the page only asks; its check-in happens anew at every visit.
    bool IsSaving() const override { return workflow->Phase() == Core::Application::DailyRewardPagePhase::Saving; }
    void Tick() override;

private:
    Platform::Task<> OpenAsync();
    // Without a task: repeats the check-in or claim whose answer was lost.
    Platform::Task<> ClaimAsync(std::optional<Core::Domain::DailyRewardTaskId> task);
    Platform::Task<> LookForNewsAsync();

    const std::shared_ptr<Core::Application::DailyRewardPageWorkflow> workflow;
    bool hasNews = false;  // something waits, as far as the last look told
    bool looksForNews = false;
    bool wasDayKnown = false;
    std::int64_t nextLookAt = 0, seenRevision = -1;
};

}  // namespace Pelmora::Bootstrap
