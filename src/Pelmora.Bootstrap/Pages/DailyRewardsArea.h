#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardPageWorkflow.h"

namespace Pelmora::Bootstrap {

// Today's tasks: their page, and the red dot at home that tells of gems to pick up. Without trusted days there is neither.
class DailyRewardsArea final : public PageArea, public std::enable_shared_from_this<DailyRewardsArea> {
public:
    explicit DailyRewardsArea(std::shared_ptr<PagesContext> pages);

    Presentation::TruckHomeAction Button() const override;
    void Open() override;

    void Report(PageGates& gates) const override;
    bool IsSaving() const override { return workflow->IsBusy(); }
    void Tick() override;
    void DrawOnHome(const Presentation::Canvas& home) override;
    void DrawPage(const Presentation::Canvas& page) override;

private:
    using Self = std::shared_ptr<DailyRewardsArea>;
    static Platform::Task<> OpenAsync(Self self);
    static Platform::Task<> ClaimAsync(Self self, std::optional<Core::Domain::DailyRewardTaskId> task);
    static Platform::Task<> LookForNewsAsync(Self self);

    std::shared_ptr<PagesContext> pages;
    const std::shared_ptr<Core::Application::DailyRewardPageWorkflow> workflow;

    std::optional<Core::Domain::DailyRewardDay> KnownDay() const;
    bool hasNews = false;  // something waits, as far as the last look told
    bool looksForNews = false;
    bool wasDayKnown = false;
    std::int64_t nextLookAt = 0, seenRevision = -1;
};

}  // namespace Pelmora::Bootstrap
