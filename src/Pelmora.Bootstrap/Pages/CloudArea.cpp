#include "Pelmora.Bootstrap/Pages/CloudArea.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::Task;
using Presentation::CloudConflictAction;

namespace {

constexpr int NewsMilliseconds = 6000;  // whole sentences, and nobody waits for them

}  // namespace

CloudArea::CloudArea(std::shared_ptr<PagesContext> context)
    : PageArea(std::move(context)), cloud(pages->Place == PagesPlace::Home ? pages->Player->Cloud : nullptr) {}

Task<> CloudArea::LoadAsync() {
    if (cloud) cloud->MayReplacePlayer = [this, alive = weak_from_this()] { return !alive.expired() && IsHomeSafe(); };
    co_return;
}

bool CloudArea::IsHomeSafe() const {
    const auto gates = pages->Gates();
    return gates.Loaded && gates.HostReady && gates.CanLeaveLocalScope();
}

void CloudArea::Report(PageGates& gates) const {
    if (!cloud) return;
    gates.CloudWorking |= cloud->HoldsStill();
    gates.CloudCovers |= cloud->Question().IsVisible();
}

void CloudArea::Tick() {
    if (!cloud || cloud->IsOutdated()) return;  // home is about to be opened anew
    if (const auto news = cloud->TakeNews(); !news.empty()) pages->ShowToast(news, NewsMilliseconds);
    const auto status = cloud->Status();
    if (!status.Conflict || !pages->Gates().AtHome || !IsHomeSafe()) return;
    if (cards && cards->Of == status.Conflict) cloud->ShowQuestion();
    else if (reading != status.Conflict) Platform::Forget(ReadAsync(status.Conflict), "cloud save");
}

Task<> CloudArea::ReadAsync(Conflict conflict) {
    reading = conflict;
    cards = co_await Platform::RunOnWorker([conflict] {
        return Cards{conflict, {CloudProgressSummary::Read(*conflict->Local), conflict->LocalSavedAtUtc},
            {CloudProgressSummary::Read(*conflict->Cloud), conflict->CloudSavedAtUtc}};
    });
}

void CloudArea::DrawOverMessages(const Presentation::Canvas& screen) {
    if (!cloud) return;
    const auto& question = cloud->Question();
    if (cards && question.IsVisible()) {
        std::vector<std::string> trucks;
        for (const auto& truck : Fleet::Trucks()) trucks.push_back(truck.Id());
        switch (view.Draw(screen, question.Current(), question.Selection(), cards->Local.Describe(trucks),
            cards->Cloud.Describe(trucks))) {
            case CloudConflictAction::ChooseLocal: return cloud->Choose(CloudConflictChoice::Local);
            case CloudConflictAction::ChooseCloud: return cloud->Choose(CloudConflictChoice::Cloud);
            case CloudConflictAction::Back: return cloud->Back();
            case CloudConflictAction::Confirm: return cloud->Confirm();
            case CloudConflictAction::None: return;
        }
    }
    const auto status = cloud->Status().Status;
    const bool isMissing = status == CloudSyncStatus::RemoteMissing;
    if ((isMissing || status == CloudSyncStatus::RemoteUnreadable) && pages->HomeInView &&
        Presentation::CloudConflictView::DrawStatus(
            screen, isMissing ? "cloud.missing" : "cloud.unreadable", "cloud.sync"))
        cloud->UploadAgain();
}

}  // namespace Pelmora::Bootstrap
