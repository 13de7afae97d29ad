#include "Pelmora.Bootstrap/Cloud/PlayerCloud.h"

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::Task;

PlayerCloud::PlayerCloud(std::shared_ptr<SaveGameRepository> save, std::string installId,
    std::shared_ptr<IPlatformAccounts> accounts, std::shared_ptr<ICloudProgressStore> store, CloudPlayerHooks hooks)
    : save(std::move(save)), installId(std::move(installId)), accounts(std::move(accounts)), store(std::move(store)),
      hooks(std::move(hooks)), surprises(this->save->Synchronization()->Surprises) {}

Task<> PlayerCloud::RestoreAsync(Self self) {
    try {
        const auto owner = co_await CloudSyncLocalStore::ReadOwnerAsync(self->save, self->store->NamespaceId());
        if (!owner) co_return;
        const Platform::CancellationSource limit;
        limit.CancelAfter(RestoreLimit);
        const auto restored = co_await self->accounts->RestoreAsync(limit.Token());
        if (restored.Account && !self->account && CloudProgressDocument::OwnerKeyOf(*restored.Account) == owner)
            self->Begin(restored.Account, false);
    } catch (...) {
        Platform::LogFailureOnce("account", std::current_exception());
    }
}

void PlayerCloud::Begin(PlatformAccount next, bool chosen) {
    End();
    account = std::move(next);
    auto game = hooks;
    game.MayReplacePlayer = [self = weak_from_this()] {
        const auto cloud = self.lock();
        return cloud && cloud->AskToReplace();
    };
    sync = std::make_shared<CloudSyncCoordinator>(account,
        std::make_shared<CloudSyncLocalStore>(save, installId,
            CloudSyncLocalStore::Binding{CloudProgressDocument::OwnerKeyOf(*account), store->NamespaceId(), chosen}),
        store, std::move(game));
    RequestSync();
}

void PlayerCloud::End() {
    if (sync) sync->Close();
    sync = nullptr;
    account = nullptr;
    rests = holdsStill = false;
    question = {};
}

Task<> PlayerCloud::RestAsync(Self self, CancellationToken token) {
    self->rests = true;
    co_await self->working.Enter(std::move(token));
}

Task<> PlayerCloud::DeleteDataAsync(CancellationToken token) {
    return store->DeletePlayerDataAsync(account, std::move(token));
}

const CloudSyncResult& PlayerCloud::Status() const {
    static const CloudSyncResult nobody{CloudSyncStatus::Closed};
    return sync ? sync->Current() : nobody;
}

void PlayerCloud::Tick() {
    if (rests) return;
    if (Status().Status == CloudSyncStatus::ConfirmedChoicePending) Tell(question.End(Status()));
    // Another computer may have settled the matter.
    if (!Status().Conflict) {
        isPutOff = false;
        if (!HoldsStill()) question = {};
    }
    // What the player has just done goes to the cloud at once.
    const auto& image = save->Synchronization()->Image;
    const auto revision = image ? image->Revision() : -1;
    if (std::exchange(lastRevision, revision) != revision) RequestSync();
    if (!IsWorking() && Clock::now() >= nextLook) Start(LookAsync);
}

void PlayerCloud::Start(Work* work) {
    Platform::Forget(StartAsync(shared_from_this(), work), "cloud save");
}

Task<> PlayerCloud::StartAsync(Self self, Work* work) {
    const auto turn = co_await self->working.Enter();
    const auto sync = self->sync;
    const auto before = self->Status().Status;
    co_await work(self, sync);
    if (sync != self->sync) co_return;
    const auto now = self->Status().Status;
    if (now != CloudSyncStatus::ReloadRequired) self->holdsStill = false;
    if (now == before) co_return;
    if (now == CloudSyncStatus::ForeignSave) self->Tell("cloud.other-account");
    if (now == CloudSyncStatus::SignedOut) {
        const auto owner = CloudProgressDocument::OwnerKeyOf(*self->account);
        self->End();
        const bool isDeleted = !co_await self->store->HasAccountAsync(owner);
        // Another window of this computer deletes the save next. Then home opens anew, and tells it there.
        co_await Platform::MainQueue::Delay(Period);
        co_await self->save->LoadAsync();
        self->Tell(isDeleted ? "cloud.account-deleted" : "settings.account.signedOut");
    }
}

// The account may have been opened or left, and the save gone on, in another window or on another computer.
Task<> PlayerCloud::LookAsync(Self self, Sync sync) {
    self->nextLook = Clock::now() + Period;
    if (sync) co_await sync->SynchronizeAsync();
    else co_await RestoreAsync(self);
}

void PlayerCloud::Quit() {
    if (!sync || rests) return;
    MayReplacePlayer = nullptr;
    quitBy = Clock::now() + QuitLimit;
    Start(LookOnceMoreAsync);
}

Task<> PlayerCloud::LookOnceMoreAsync(Self self, Sync sync) {
    if (self->DelaysQuit()) co_await LookAsync(self, sync);
}

bool PlayerCloud::DelaysQuit() const {
    return IsWorking() && Clock::now() < quitBy;
}

void PlayerCloud::ShowQuestion() {
    const auto& conflict = Status().Conflict;
    if (conflict && !isPutOff) question.Show(conflict);
}

void PlayerCloud::Back() {
    question.Back();
    isPutOff = !question.IsVisible();
}

void PlayerCloud::Confirm() {
    if (question.Confirm()) Start(ConfirmAsync);
}

Task<> PlayerCloud::ConfirmAsync(Self self, Sync sync) {
    const auto result = co_await sync->ResolveAsync(self->question.Question()->Id, self->question.Selection());
    if (sync == self->sync) self->Tell(self->question.End(result));
}

void PlayerCloud::UploadAgain() {
    Start(UploadAgainAsync);
}

Task<> PlayerCloud::UploadAgainAsync(Self self, Sync sync) {
    try {
        const auto result = co_await sync->UploadAgainAsync();
        self->Tell(result.Status == CloudSyncStatus::Synchronized ? "cloud.synced" : "cloud.pending");
    } catch (...) {
        Platform::LogFailure("cloud save", std::current_exception());
        self->Tell("cloud.pending");
    }
}

void PlayerCloud::Tell(std::string_view textKey) {
    if (!textKey.empty()) news = textKey;
}

}  // namespace Pelmora::Bootstrap
