#include "Pelmora.Bootstrap/Pages/CloudArea.h"

#include <algorithm>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::Task;
using Presentation::CloudConflictAction;

namespace {

// The progress and the wallet in a save. The player sees them when choosing which of two saves to keep.
struct Save {
    static Task<Save> ReadAsync(CloudDocument document) {
        const auto player = co_await PlayerServices::OpenCopyAsync(document->ToSave());
        auto wallet = co_await player->Ledger->LoadAsync();
        auto progress = co_await Platform::RunOnWorker([document] { return CloudProgressSummary::Read(*document); });
        for (const auto& truck : wallet.OwnedTruckIds) progress.TruckLevels.emplace(truck, 1);
        co_return Save{std::move(progress), std::move(wallet)};
    }

    // Returns the pictures of the items that this save has and `other` lacks.
    std::vector<std::string> PicturesWithout(const Save& other) const {
        std::vector<std::string> pictures;
        for (const auto& truck : Fleet::Trucks()) {
            const auto& theirs = other.Wallet.PurchasedItemIdsForTruck(truck.Id());
            for (const auto& item : Wallet.PurchasedItemIdsForTruck(truck.Id()))
                if (std::ranges::find(theirs, item) == theirs.end())
                    pictures.push_back(truck.Pictures + "/shop/" + item);
        }
        return pictures;
    }

    CloudProgressSummary Progress;
    Ledger::LedgerSnapshot Wallet;
};

}  // namespace

CloudArea::CloudArea(std::shared_ptr<PagesContext> context)
    : PageArea(std::move(context)), cloud(pages->Place == PagesPlace::Home ? pages->Player->Cloud : nullptr) {}

Task<> CloudArea::LoadAsync() {
    if (!cloud) co_return;
    // Set here and not in the constructor, where weak_from_this() returns an expired pointer.
    cloud->MayReplacePlayer = [this, alive = weak_from_this()] {
        if (alive.expired() || !IsHomeSafe() || reloadingMessage.IsUnread()) return false;
        // ReloadRequired: progress from the cloud has replaced the save, and the game loads it at once. If another
        // program has replaced the save or the account is deleted, the game first waits until no page is open.
        const bool waitsForPage = cloud->IsOutdated() && cloud->Status().Status != CloudSyncStatus::ReloadRequired;
        return !waitsForPage || !pages->Page;
    };
}

bool CloudArea::IsHomeSafe() const {
    const auto gates = pages->Gates();
    return gates.Loaded && gates.HostReady && gates.CanLeaveLocalScope();
}

void CloudArea::Report(PageGates& gates) const {
    if (!cloud) return;
    gates.CloudWorking |= cloud->MakesPlayerWait();
    gates.CloudCovers |= cloud->Question().IsVisible();
}

void CloudArea::Tick() {
    if (!cloud) return;
    reloadingMessage.Tick(cloud->IsReplacing(), pages->Clock.Now().Milliseconds);
    if (cloud->IsOutdated()) return;  // the save and home are about to be loaded again
    if (const auto news = cloud->TakeNews(); !news.empty()) pages->ShowNews(news);
    const auto status = cloud->Status();
    if (!status.Conflict) return;
    const bool mayAsk = pages->Gates().AtHome && IsHomeSafe() && !ServiceScreens::Current()->IsOpen();
    if (!mayAsk) return;
    if (prepared == status.Conflict) cloud->ShowQuestion();
    else if (lastRead != status.Conflict) Platform::Forget(ReadAsync(status.Conflict), "cloud save");
}

Task<> CloudArea::ReadAsync(Conflict conflict) {
    lastRead = conflict;
    const auto here = co_await Save::ReadAsync(conflict->Local), there = co_await Save::ReadAsync(conflict->Cloud);
    if (lastRead != conflict) co_return;  // the saves have changed meanwhile
    const bool hasCloudSave = !conflict->RemoteVersion.empty();
    cards = {.Local = {here.Progress, conflict->LocalSavedAtUtc, here.PicturesWithout(there)},
        .Cloud = {there.Progress, conflict->CloudSavedAtUtc, there.PicturesWithout(here), hasCloudSave},
        .TruckIds = {},
        .IsLocalUnclaimed = conflict->IsLocalUnclaimed};
    for (const auto& truck : Fleet::Trucks()) cards.TruckIds.push_back(truck.Id());
    prepared = conflict;
}

void CloudArea::DrawQuestion(const Presentation::Canvas& screen) {
    const auto& question = cloud->Question();
    const auto& owner = cloud->Status().Owner;
    cards.Owner = owner.empty() ? "" : ServiceScreens::NameOf(owner);
    cards.Newcomer = owner.empty() ? "" : ServiceScreens::NameOf(cloud->Account()->PlatformSubject);
    cards.IsCloudDamaged = question.Question()->IsCloudDamaged;
    // If the saves have changed since they were shown, the buttons ignore presses.
    const Presentation::Gui::EnabledScope enabled(prepared == question.Question());
    switch (view.Draw(screen, question.Current(), question.Selection(), cards)) {
        case CloudConflictAction::ChooseLocal: return cloud->Choose(CloudConflictChoice::Local);
        case CloudConflictAction::ChooseCloud: return cloud->Choose(CloudConflictChoice::Cloud);
        case CloudConflictAction::Back: return cloud->Back();
        case CloudConflictAction::Confirm: return cloud->Confirm();
        case CloudConflictAction::None: return;
    }
}

void CloudArea::DrawOverMessages(const Presentation::Canvas& screen) {
    if (!cloud) return;
    const auto& question = cloud->Question();
    if (prepared && question.IsVisible()) return DrawQuestion(screen);
    if (reloadingMessage.IsVisible() && !question.IsVisible())
        Presentation::GlobalToastView::DrawPanel(screen, "cloud.reloading", pages->ResolveText("cloud.reloading"));
    const auto& status = cloud->Status();
    const bool isMissing = status.Status == CloudSyncStatus::RemoteMissing;
    if (!status.OffersUpload() || !pages->HomeInView) return;
    const bool wantsUpload = Presentation::CloudConflictView::DrawStatus(
        screen, isMissing ? "cloud.missing" : "cloud.unreadable", "cloud.sync");
    if (wantsUpload) cloud->UploadAgain();
}

}  // namespace Pelmora::Bootstrap
