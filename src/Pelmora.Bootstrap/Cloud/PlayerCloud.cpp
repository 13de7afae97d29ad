#include "Pelmora.Bootstrap/Cloud/PlayerCloud.h"

#include "Platform.Base/Log.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::Task;

PlayerCloud::PlayerCloud(std::shared_ptr<SaveGameRepository> save, std::string installId,
    std::shared_ptr<IPlatformAccounts> accounts, std::shared_ptr<ICloudProgressStore> store, CloudPlayerHooks hooks)
    : save(std::move(save)), installId(std::move(installId)), accounts(std::move(accounts)), store(std::move(store)),
      hooks(std::move(hooks)) {}

Task<> PlayerCloud::RestoreAsync(Self self) {
    if (!self->accounts) co_return;
    try {
        const auto owner = co_await CloudSyncLocalStore::ReadOwnerAsync(self->save, self->store->NamespaceId());
        if (!owner) co_return;
        const Platform::CancellationSource limit;
        limit.CancelAfter(RestoreLimit);
        const auto restored = co_await self->accounts->RestoreAsync(limit.Token());
        if (restored.Account && !self->account && CloudProgressDocument::OwnerKeyOf(*restored.Account) == owner)
            self->Begin(restored.Account, false);
    } catch (...) {
        Platform::LogFailure("account", std::current_exception());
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
        CloudSyncLocalStore(
            save, installId, {CloudProgressDocument::OwnerKeyOf(*account), store->NamespaceId(), chosen}),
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

CloudSyncResult PlayerCloud::Status() const {
    return sync ? sync->Current() : CloudSyncResult{CloudSyncStatus::Closed};
}

void PlayerCloud::RequestSync() {
    isRequested = true;
    laterId.clear();
}

void PlayerCloud::Tick() {
    if (!sync || rests) return;
    if (Status().Status == CloudSyncStatus::ConfirmedChoicePending) Tell(question.End(Status()));
    if (!IsWorking() && !question.IsVisible() && (isRequested || looksForNews || Clock::now() >= nextLook))
        Start(LookAsync);
}

void PlayerCloud::Start(Work* work) {
    if (sync) Platform::Forget(StartAsync(shared_from_this(), work), "cloud save");
}

Task<> PlayerCloud::StartAsync(Self self, Work* work) {
    const auto turn = co_await self->working.Enter();
    const auto sync = self->sync;
    if (!sync) co_return;
    const bool wasForeign = sync->Current().Status == CloudSyncStatus::ForeignSave;
    co_await work(self, sync);
    if (!wasForeign && sync->Current().Status == CloudSyncStatus::ForeignSave) self->Tell("cloud.other-account");
    if (sync == self->sync && sync->Current().Status != CloudSyncStatus::ReloadRequired) self->holdsStill = false;
}

// A look at the save is cheap; the cloud is asked when there is a reason.
Task<> PlayerCloud::LookAsync(Self self, Sync sync) {
    const bool forNews = std::exchange(self->looksForNews, false);
    bool isNeeded = std::exchange(self->isRequested, false) || sync->Current().Status != CloudSyncStatus::Synchronized;
    self->nextLook = Clock::now() + Period;
    try {
        if (!isNeeded) isNeeded = co_await sync->IsDirtyAsync();
        if (!isNeeded && forNews) isNeeded = co_await sync->HasOfferAsync();
    } catch (...) {
        isNeeded = true;  // a whole pass tells what is wrong
    }
    if (isNeeded) co_await sync->SynchronizeAsync();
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
    const auto conflict = Status().Conflict;
    if (conflict && conflict->Id != laterId) question.Show(conflict);
}

void PlayerCloud::Back() {
    question.Back();
    if (!question.IsVisible()) laterId = question.Question()->Id;
}

void PlayerCloud::Confirm() {
    if (question.Confirm()) Start(ConfirmAsync);
}

Task<> PlayerCloud::ConfirmAsync(Self self, Sync sync) {
    const auto result = co_await sync->ResolveAsync(self->question.Question()->Id, self->question.Selection());
    if (sync == self->sync) self->Tell(self->question.End(result));
}

void PlayerCloud::UploadAgain() {
    if (!IsWorking()) Start(UploadAgainAsync);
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
