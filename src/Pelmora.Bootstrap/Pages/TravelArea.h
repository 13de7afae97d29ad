#pragma once

#include <map>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/Travel/TravelPageWorkflow.h"
#include "Pelmora.Presentation/Travel/TravelPageView.h"

namespace Pelmora::Bootstrap {

// The places that the current truck can travel to: their page and their calendars.
class TravelArea final : public PageArea {
public:
    explicit TravelArea(std::shared_ptr<PagesContext> pages);

    std::optional<Presentation::HomeButton> Button() const override {
        return Presentation::HomeButton{.Id = "home.travel", .Picture = "Shared/UI/btn-travel"};
    }
    void Open() override;
    // An open page takes up where the player has been on another computer.
    Platform::Task<> LoadAsync() override;
    void DrawPage(const Presentation::Canvas& page) override;
    std::string_view Music() const override { return pages->Truck().Music; }

    void Report(PageGates& gates) const override;
    bool IsSaving() const override { return workflow->IsBusy(); }

private:
    Platform::Task<> OpenAsync();
    // Waits for what was sent to the ledger, and tells the player what came of it.
    Platform::Task<> CommitAsync(std::function<Platform::Task<>()> send);
    // After a journey that was left open.
    Platform::Task<> VisitAsync(std::int32_t place);
    void Answer(const Core::Application::TravelLedgerResult& result);
    void Tell(std::string_view textKey);  // empty: nothing any more

    void Act(const Presentation::TravelPageAction& action);
    Presentation::TravelPageSnapshot Travel() const;
    std::map<std::int32_t, std::int64_t> VisitDays() const;  // of the current truck, by place
    bool CanRetry() const;

    const std::shared_ptr<Core::Application::TravelPageWorkflow> workflow;
    Presentation::TravelPageView view;
    // An open page keeps its order: nothing moves away under the finger.
    std::map<std::int32_t, std::int64_t> visitDaysWhenOpened;
    std::string feedback;
    std::int64_t sentAt = 0;
    std::optional<std::int32_t> calendar;  // the place whose calendar lies over the page
};

}  // namespace Pelmora::Bootstrap
