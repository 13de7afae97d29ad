#pragma once

#include <map>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/Travel/TravelPageWorkflow.h"
#include "Pelmora.Presentation/Travel/TravelPageView.h"

namespace Pelmora::Bootstrap {

// The travel page: the locations for the current truck, and their calendars.
class TravelArea final : public PageArea {
public:
    explicit TravelArea(std::shared_ptr<PagesContext> pages);

    std::optional<Presentation::HomeButton> Button() const override {
        return Presentation::HomeButton{.Id = "home.travel", .Picture = "Shared/UI/btn-travel"};
    }
    void Open() override;
    // Loads an open page again, because the truck may have travelled on another computer.
    Platform::Task<> LoadAsync() override;
    void DrawPage(const Presentation::Canvas& page) override;
    std::string_view Music() const override { return pages->Truck().Music; }
    Presentation::ToastPlace PlaceOfToast() override;

    void Report(PageGates& gates) const override;
    bool IsSaving() const override { return workflow->IsBusy(); }

private:
    Platform::Task<> OpenAsync();
    // Calls `send`, which must send an operation to the ledger. Then shows the player the result.
    Platform::Task<> CommitAsync(std::function<Platform::Task<>()> send);
    // Moves the truck to a location. If the result of the last journey is unknown, repeats that journey first.
    Platform::Task<> VisitAsync(std::int32_t location);
    void ShowResult(const Core::Application::TravelLedgerResult& result);
    void Tell(std::string_view textKey);  // an empty key removes the message

    void Act(const Presentation::TravelPageAction& action);
    Presentation::TravelPageSnapshot Travel() const;
    std::map<std::int32_t, std::int64_t> VisitDays() const;  // number of days spent at each location, by its index
    bool CanRetry() const;

    const std::shared_ptr<Core::Application::TravelPageWorkflow> workflow;
    Presentation::TravelPageView view;
    // The page is sorted by these visit days as long as it is open, so that no location changes its position.
    std::map<std::int32_t, std::int64_t> visitDaysWhenOpened;
    std::string feedback;  // tells the player what to do after a failure; empty if there was none
    std::int64_t sentAt = 0;
    std::optional<std::int32_t> calendarLocation;  // index of the location whose calendar is open
};

}  // namespace Pelmora::Bootstrap
