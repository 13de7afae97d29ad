#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/Travel/TravelPageWorkflow.h"
#include "Pelmora.Presentation/Travel/TravelPageView.h"

namespace Pelmora::Bootstrap {

// The places that the current truck can travel to: their page and their calendars.
class TravelArea final : public PageArea, public std::enable_shared_from_this<TravelArea> {
public:
    explicit TravelArea(std::shared_ptr<PagesContext> pages);

    Presentation::TruckHomeAction Button() const override;
    void Open() override;

    void Report(PageGates& gates) const override;
    bool IsSaving() const override { return workflow->IsBusy(); }
    void DrawPage(const Presentation::Canvas& page) override;

private:
    using Self = std::shared_ptr<TravelArea>;
    static Platform::Task<> OpenAsync(Self self);
    // Waits for what was sent to the ledger, and tells the player what came of it.
    static Platform::Task<> CommitAsync(Self self, std::function<Platform::Task<>()> send);
    void Answer(const Core::Application::TravelLedgerResult& result);
    void Tell(std::string_view textKey);

    void Act(const Presentation::TravelPageAction& action);
    Presentation::TravelPageSnapshot Travel() const;
    bool CanRetry() const;

    std::shared_ptr<PagesContext> pages;
    const std::shared_ptr<Core::Application::TravelPageWorkflow> workflow;
    Presentation::TravelPageView view;
    std::string feedback;
    std::int32_t calendarLocation = 0;
};

}  // namespace Pelmora::Bootstrap
