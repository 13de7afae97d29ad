#include "Pelmora.Bootstrap/Cloud/PlayerCloud.h"

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::Task;

namespace {

constexpr std::string_view SignedOut = "settings.account.signedOut";

std::string_view NewsOf(CloudSyncStatus status) {
    switch (status) {
        case CloudSyncStatus::OwnSaveUnavailable: return "cloud.not-now";
        case CloudSyncStatus::RemoteOfNewerGame: return "cloud.newer";
        case CloudSyncStatus::RemoteBeyondRepair: return "cloud.damaged";
        default: return "";
    }
}

}  // namespace

PlayerCloud::PlayerCloud(std::shared_ptr<SaveGameRepository> save, std::string installId,
    std::shared_ptr<IPlatformAccounts> accounts, std::shared_ptr<ICloudProgressStore> store, CloudPlayerHooks hooks)
    : save(std::move(save)), installId(std::move(installId)), accounts(std::move(accounts)), store(std::move(store)),
      hooks(std::move(hooks)) {}

Task<> PlayerCloud::RestoreAsync() {
    try {
        const auto owner = co_await CloudSyncLocalStore::ReadOwnerAsync(save, store->NamespaceId());
        if (!owner) co_return;
        const auto restored = co_await accounts->RestoreAsync({});
        if (!restored.Account || account || CloudProgressDocument::OwnerKeyOf(*restored.Account) != owner) co_return;
        if (news == SignedOut) news = "";  // somebody is there again
        Begin(restored.Account, false);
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
    hasLooked = false;
    RequestSync();
}

void PlayerCloud::End() {
    if (sync) sync->Close();
    sync = nullptr;
    account = nullptr;
    rests = holdsStill = isHeldUp = false;
    question = {};
    putOff = "";
}

Task<> PlayerCloud::RestAsync(CancellationToken token) {
    rests = true;
    const auto turn = co_await working.Enter(token);
    if (!sync) throw Platform::InvalidOperationException("The account was left meanwhile.");
    const Platform::CancellationSource limit({std::move(token)});
    limit.CancelAfter(QuitLimit);
    co_await sync->SynchronizeAsync(limit.Token());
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
    if (!Status().Conflict && !HoldsStill()) question = {};
    // What the player has just done goes to the cloud at once.
    const auto& image = save->Synchronization()->Image;
    const auto revision = image ? image->Revision() : -1;
    if (std::exchange(lastRevision, revision) != revision) RequestSync();
    if (!IsWorking() && Clock::now() >= nextLook) Start(&PlayerCloud::LookAsync);
}

void PlayerCloud::Start(Work PlayerCloud::* work) {
    Platform::Forget(StartAsync(work), "cloud save");
}

Task<> PlayerCloud::StartAsync(Work PlayerCloud::* work) {
    const auto turn = co_await working.Enter();
    const auto begun = sync;
    const auto before = Status().Status;
    co_await (this->*work)(begun);
    if (begun != sync) co_return;
    hasLooked = true;
    const auto now = Status().Status;
    if (now != CloudSyncStatus::ReloadRequired) holdsStill = false;
    if (now == before) co_return;
    if (now == CloudSyncStatus::ForeignSave) firstToSignIn = Status().Owner;
    Tell(NewsOf(now));
    if (now == CloudSyncStatus::SignedOut) {
        const auto left = account;
        End();
        const bool isDeleted = co_await accounts->WasDeletedAsync(left);
        Tell(isDeleted ? "cloud.account-deleted" : SignedOut);
    } else if (!Status().Owner.empty() && !Status().Conflict) {
        co_await StepBackAsync(begun);
    }
}

// The account may have been opened or left, and the save gone on, on another computer.
Task<> PlayerCloud::LookAsync(Sync begun) {
    nextLook = Clock::now() + Period;
    if (!begun) co_return co_await RestoreAsync();
    try {
        co_await save->LoadAsync();
        const int before = save->Synchronization()->Surprises;
        co_await begun->SynchronizeAsync();
        if (save->Synchronization()->Surprises != before) Tell("cloud.synced");
    } catch (...) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
    }
}

// Nobody plays on with somebody else's progress.
Task<> PlayerCloud::StepBackAsync(Sync begun) {
    if (begun != sync) co_return;
    const auto left = account;
    End();
    try {
        co_await accounts->SignOutAsync(left, {});
    } catch (...) {  // the next sign-in begins with that
        Platform::LogFailure("account", std::current_exception());
    }
}

void PlayerCloud::Quit() {
    if (!sync || rests) return;
    MayReplacePlayer = nullptr;
    quitBy = Clock::now() + QuitLimit;
    Start(&PlayerCloud::LookOnceMoreAsync);
}

Task<> PlayerCloud::LookOnceMoreAsync(Sync begun) {
    if (DelaysQuit()) co_await LookAsync(begun);
}

bool PlayerCloud::DelaysQuit() const {
    return IsWorking() && Clock::now() < quitBy;
}

void PlayerCloud::ShowQuestion() {
    const auto& conflict = Status().Conflict;
    if (conflict && conflict->Id != putOff) question.Show(conflict);
}

void PlayerCloud::Back() {
    question.Back();
    if (question.IsVisible()) return;
    putOff = question.Question()->Id;
    if (Status().Owner.empty()) return;
    Tell(SignedOut);
    Start(&PlayerCloud::StepBackAsync);
}

void PlayerCloud::Confirm() {
    if (question.Confirm()) Start(&PlayerCloud::ConfirmAsync);
}

Task<> PlayerCloud::ConfirmAsync(Sync begun) {
    if (question.Current() != CloudConflictWorkflow::Step::Saving) co_return;  // the account was left meanwhile
    const auto result = co_await begun->ResolveAsync(question.Question()->Id, question.Selection());
    if (begun == sync) Tell(question.End(result));
}

void PlayerCloud::UploadAgain() {
    Start(&PlayerCloud::UploadAgainAsync);
}

Task<> PlayerCloud::UploadAgainAsync(Sync begun) {
    if (!begun) co_return;  // the account was left meanwhile
    try {
        const auto result = co_await begun->UploadAgainAsync();
        Tell(result.Status == CloudSyncStatus::Synchronized ? "cloud.synced" : "cloud.pending");
    } catch (...) {
        Platform::LogFailure("cloud save", std::current_exception());
        Tell("cloud.pending");
    }
}

void PlayerCloud::Tell(std::string_view textKey) {
    if (!textKey.empty()) news = textKey;
}

}  // namespace Pelmora::Bootstrap
