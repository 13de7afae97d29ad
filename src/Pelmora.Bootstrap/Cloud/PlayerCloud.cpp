#include "Pelmora.Bootstrap/Cloud/PlayerCloud.h"

#include "Pelmora.Bootstrap/Player/AccountDeletion.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::Task;

namespace {

constexpr std::chrono::seconds LongestSignOut{15};

std::string_view NewsOf(PlatformSignInStatus status) {
    switch (status) {
        case PlatformSignInStatus::Verified: return "commerce.signIn.succeeded";
        case PlatformSignInStatus::Cancelled: return "commerce.signIn.cancelled";
        case PlatformSignInStatus::Unavailable: return "commerce.signIn.unavailable";
        case PlatformSignInStatus::Failed: return "commerce.signIn.failed";
    }
    throw Platform::ArgumentOutOfRangeException("status");
}

std::string_view NewsOf(CloudSyncStatus status) {
    switch (status) {
        case CloudSyncStatus::RemoteOfNewerGame: return "cloud.newer";
        case CloudSyncStatus::RemoteBeyondRepair: return "cloud.damaged";
        default: return "";
    }
}

}  // namespace

PlayerCloud::PlayerCloud(std::shared_ptr<SaveGameRepository> save, std::string installId,
    std::shared_ptr<IPlatformAccounts> accounts, std::shared_ptr<ICloudProgressStore> store,
    CloudPlayerHooks::AcceptOffer acceptOffer)
    : save(std::move(save)), installId(std::move(installId)), accounts(std::move(accounts)), store(std::move(store)),
      acceptOffer(std::move(acceptOffer)) {}

void PlayerCloud::SignIn() {
    isRestoreInterrupted = phase == Phase::Opening;
    phase = Phase::SigningIn;
    attempt = Platform::CancellationSource();
    Platform::Forget(SignInAsync(attempt.Token()), "account");
}

Task<> PlayerCloud::SignInAsync(CancellationToken token) {
    const auto turn = co_await working.Enter(token);
    const auto answer = co_await accounts->SignInAsync(token);
    if (phase == Phase::Leaving) co_return;  // the game is closing
    if (token.IsCancellationRequested()) {
        // The sign-in may have succeeded before the player cancelled it.
        co_await SignOutAsync(answer.Account);
        co_return;
    }
    if (!answer.Account) {
        End();
        co_return Tell(NewsOf(answer.Status));
    }
    Begin(answer.Account, SessionStart::SignIn);
    co_await RunAsync(&PlayerCloud::CheckAsync);
}

void PlayerCloud::CancelSignIn() {
    attempt.Cancel();
    Tell(NewsOf(PlatformSignInStatus::Cancelled));
    Platform::Forget(EndAndSignOutAsync(), "account");
}

// Completes a sign-in after the first comparison with the account's cloud save. If the save could not be linked to the
// account, signs out again.
Task<> PlayerCloud::EndSignInAsync(Sync session) {
    const auto status = Status().Status;
    if (Status().Conflict) co_return;  // the player must first choose which save to keep
    const bool isSaveFromCloud = status == CloudSyncStatus::ReloadRequired;
    const bool isOwn = isSaveFromCloud || co_await session->OwnsSaveAsync();
    if (session != sync) co_return;  // the session has ended meanwhile
    if (isOwn) {
        const bool hasProblem = !NewsOf(status).empty();  // RunAsync has already told the player about it
        if (!hasProblem) Tell(NewsOf(PlatformSignInStatus::Verified));
        if (!isSaveFromCloud) phase = Phase::Playing;  // otherwise the game must first load the new save
    } else {
        if (status == CloudSyncStatus::Pending) Tell("cloud.not-now");
        Platform::Forget(EndAndSignOutAsync(), "account");
    }
}

Task<> PlayerCloud::RestoreAsync() {
    try {
        const auto owner = co_await CloudSyncLocalStore::ReadOwnerAsync(save, store->NamespaceId());
        const auto last = owner ? co_await accounts->RestoreAsync({}) : PlatformSignInResult::Unavailable("");
        if (phase != Phase::Opening) co_return;  // the player has begun to sign in meanwhile
        if (last.Status == PlatformSignInStatus::Failed) co_return;  // the next check tries again
        phase = Phase::Playing;
        const bool hasNewSignInFailed = std::exchange(isRestoreInterrupted, false);
        if (!last.Account || CloudProgressDocument::OwnerKeyOf(*last.Account) != owner) co_return;
        Begin(last.Account, SessionStart::Continue);
        // A new sign-in has failed or was cancelled, but the earlier session continues. A message says so.
        if (hasNewSignInFailed && news.empty()) Tell(NewsOf(PlatformSignInStatus::Verified));
    } catch (...) {
        Platform::LogFailureOnce("account", std::current_exception());
    }
}

void PlayerCloud::Begin(PlatformAccount next, SessionStart start) {
    const bool isSignIn = start == SessionStart::SignIn;
    isRestoreInterrupted = false;  // an account is signed in now, so the game need not restore an earlier sign-in
    End();
    phase = isSignIn ? Phase::SigningIn : Phase::Opening;
    account = std::move(next);
    CloudPlayerHooks hooks{acceptOffer};
    // These hooks can use `this`: after End(), the session calls none of them.
    hooks.MayReplacePlayer = [this] { return AskToReplace(); };
    hooks.OnTakingOver = [this] {
        if (IsSigningIn()) phase = Phase::Entering;
    };
    hooks.OnUploading = [this] {
        if (!IsSigningIn()) return;
        phase = Phase::Playing;
        Tell(NewsOf(PlatformSignInStatus::Verified));
    };
    sync = std::make_shared<CloudSyncCoordinator>(account,
        std::make_shared<CloudSyncLocalStore>(save, installId,
            CloudSyncLocalStore::Binding{CloudProgressDocument::OwnerKeyOf(*account), store->NamespaceId(), isSignIn}),
        store, std::move(hooks));
    RequestSync();
}

bool PlayerCloud::AskToReplace() {
    if (!CanReplacePlayer()) return false;
    phase = IsSigningIn() ? Phase::Entering : Phase::Replacing;
    return true;
}

void PlayerCloud::End() {
    if (sync) sync->Close();
    sync = nullptr;
    account = nullptr;
    phase = IsSigningIn() && isRestoreInterrupted ? Phase::Opening : Phase::Playing;
    question = {};
    putOff = "";
}

Task<> PlayerCloud::SignOutAsync() {
    if (!sync) co_return;
    phase = Phase::Leaving;
    const auto turn = co_await working.Enter();
    if (!sync) co_return;  // the session has ended meanwhile
    const Platform::CancellationSource limit, lastUpload;
    limit.CancelAfter(LongestSignOut);
    lastUpload.CancelAfter(QuitLimit);
    co_await sync->SynchronizeAsync(lastUpload.Token());
    const auto leaving = account;
    const bool isOut = co_await SignOutAsync(leaving, limit.Token());
    End();
    if (!isOut) Begin(leaving, SessionStart::Continue);
    Tell(isOut ? "settings.account.signedOut" : "settings.account.signOut.failed");
}

Task<> PlayerCloud::DeleteAccountAsync() {
    if (!sync) co_return;  // the session has ended meanwhile
    phase = Phase::Leaving;
    const auto leaving = account;
    try {
        const bool ownsSave = co_await sync->OwnsSaveAsync();
        const auto owner = ownsSave ? CloudProgressDocument::OwnerKeyOf(*leaving) : "";
        co_await AccountDeletion::NoteAsync(save, installId, AccountDeletion{leaving->GamePlayerId, owner});
    } catch (...) {
        Platform::LogFailure("account", std::current_exception());
        Begin(leaving, SessionStart::Continue);
        co_return Tell("settings.account.delete.failed");
    }
    lastProblem = "";
    const auto turn = co_await working.Enter();
    bool isConfirmed = false;
    try {
        co_await accounts->DeleteAccountAsync(leaving, {});
        isConfirmed = true;
    } catch (...) {  // the services may still have deleted the account: SettleDeletionAsync asks them
        Platform::LogFailure("account", std::current_exception());
    }
    // False if the account is deleted, or if that is still unknown: CheckAsync then asks again later.
    const bool mayContinue = co_await SettleDeletionAsync(isConfirmed);
    End();
    phase = Phase::Opening;
    if (mayContinue) Begin(leaving, SessionStart::Continue);
}

// If the player has asked to delete an account, finds out whether the services have deleted it. If so, marks the
// account's save for deletion. Returns false if the account is deleted or if that is still unknown: the game must then
// not use the account. `isConfirmed`: the services have just confirmed the deletion.
Task<bool> PlayerCloud::SettleDeletionAsync(bool isConfirmed) {
    if (losesSave) co_return false;
    const auto request = AccountDeletion::Find(save->Synchronization()->Image);
    if (!request) co_return true;
    if (!accounts) co_return true;  // without online services, nothing can tell whether the account is deleted
    std::string_view problem = "settings.account.delete.unknown";
    try {
        const bool isDeleted = isConfirmed || co_await accounts->WasDeletedAsync(request->PlayerId);
        const bool mustDeleteSave =
            isDeleted && co_await CloudSyncLocalStore::ReadOwnerAsync(save, store->NamespaceId()) == request->OwnerKey;
        if (mustDeleteSave) {
            problem = "settings.account.delete.localFailed";
            co_await MarkAccountDeletionConfirmed(Platform::Phone::DataFolder());
            losesSave = true;
            news = "";  // messages for the deleted account do not concern the new player
            co_return false;
        }
        co_await AccountDeletion::NoteAsync(save, installId, std::nullopt);
        Tell(isDeleted ? "settings.account.signedOut" : "settings.account.delete.failed");
        co_return !isDeleted;
    } catch (...) {
        Platform::LogFailureOnce("account", std::current_exception());
        if (problem != lastProblem) Tell(problem);  // only once, not at each new attempt
        lastProblem = problem;
        co_return false;
    }
}

const CloudSyncResult& PlayerCloud::Status() const {
    static const CloudSyncResult noSession{CloudSyncStatus::Closed};
    return sync ? sync->Current() : noSession;
}

void PlayerCloud::Tick() {
    if (phase == Phase::Leaving) return;
    // As soon as the player's answer is saved on this device, closes the question which save to keep. The upload can
    // follow later.
    if (Status().Status == CloudSyncStatus::ConfirmedChoicePending) Tell(question.End(Status()));
    // If the player has already answered on another computer, closes the question here, too. While the game carries out
    // an answer from this computer, the question stays open.
    if (!Status().Conflict && !MakesPlayerWait()) question = {};
    // If the save has changed since the last frame, uploads the new progress without waiting for the next check.
    const auto& image = save->Synchronization()->Image;
    const auto revision = image ? image->Revision() : -1;
    if (std::exchange(lastRevision, revision) != revision) RequestSync();
    if (!IsWorking() && Clock::now() >= nextCheck) Start(&PlayerCloud::CheckAsync);
}

void PlayerCloud::Start(Work PlayerCloud::* work) {
    Platform::Forget(StartAsync(work), "cloud save");
}

Task<> PlayerCloud::StartAsync(Work PlayerCloud::* work) {
    const auto turn = co_await working.Enter();
    co_await RunAsync(work);
}

Task<> PlayerCloud::RunAsync(Work PlayerCloud::* work) {
    const auto session = sync;
    const auto before = Status().Status;
    co_await (this->*work)(session);
    if (!session || session != sync) co_return;  // no session, or the session has ended meanwhile
    const auto after = Status().Status;
    const bool mustReload = after == CloudSyncStatus::ReloadRequired;
    const bool isOpeningOrReplacing = phase == Phase::Opening || phase == Phase::Replacing;
    if (isOpeningOrReplacing && !mustReload) phase = Phase::Playing;
    if (after != before) Tell(NewsOf(after));
    if (after == CloudSyncStatus::ForeignSave) nextToSignIn = Status().Owner;
    if (after == CloudSyncStatus::SignedOut) {
        const auto former = account;
        End();
        const bool isDeleted = co_await accounts->WasDeletedAsync(former->GamePlayerId);
        Tell(isDeleted ? "cloud.account-deleted" : "settings.account.signedOut");
    } else if (IsSigningIn()) {
        co_await EndSignInAsync(session);
    } else if (!Status().Owner.empty() && !Status().Conflict) {  // another account's save, and no question is open
        // Not awaited: EndAndSignOutAsync waits until RunAsync has ended, so both would wait for each other.
        Platform::Forget(EndAndSignOutAsync(), "account");
    }
}

// Called regularly. Finishes the deletion of an account, if the player has requested one. Then, when the game has just
// started, looks for an account that is still signed in; later, synchronizes the save with the cloud save.
Task<> PlayerCloud::CheckAsync(Sync session) {
    nextCheck = Clock::now() + Period;
    const bool mayContinue = co_await SettleDeletionAsync();
    if (!mayContinue) co_return;
    if (phase == Phase::Opening && !session) co_return co_await RestoreAsync();
    try {
        co_await save->LoadAsync();  // even if no account is signed in, to notice changes by another program
        if (!session) co_return;
        const int before = save->Synchronization()->Replacements;
        co_await session->SynchronizeAsync();
        const bool isReplaced = save->Synchronization()->Replacements != before;
        if (isReplaced && news.empty()) Tell("cloud.synced");
    } catch (...) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
    }
}

Task<> PlayerCloud::EndAndSignOutAsync() {
    const auto former = account;
    End();
    const auto turn = co_await working.Enter();
    co_await SignOutAsync(former);  // a failure does no harm: the next sign-in replaces this account
}

Task<bool> PlayerCloud::SignOutAsync(PlatformAccount former, CancellationToken token) {
    try {
        if (former) co_await accounts->SignOutAsync(former, std::move(token));
        co_return true;
    } catch (...) {
        Platform::LogFailure("account", std::current_exception());
        co_return false;
    }
}

void PlayerCloud::Quit() {
    // Cancels a sign-in. If it was nearly finished, the next start of the game completes it.
    if (IsSigningIn()) {
        attempt.Cancel();
        End();
        phase = Phase::Leaving;
    }
    if (!sync || phase == Phase::Leaving) return;
    MayReplacePlayer = nullptr;  // from now on, the cloud save must not replace the player's save
    quitBy = Clock::now() + QuitLimit;
    Start(&PlayerCloud::FinalCheckAsync);
}

Task<> PlayerCloud::FinalCheckAsync(Sync session) {
    // If earlier work has taken longer than QuitLimit, the game closes without a last upload.
    if (DelaysQuit()) co_await CheckAsync(session);
}

bool PlayerCloud::DelaysQuit() const {
    return IsWorking() && Clock::now() < quitBy;
}

void PlayerCloud::ShowQuestion() {
    const auto& conflict = Status().Conflict;
    if (!conflict || conflict->Id == putOff) return;
    question.Show(conflict);
    if (IsSigningIn()) phase = Phase::Playing;
}

void PlayerCloud::Back() {
    question.Back();
    if (question.IsVisible()) return;
    putOff = question.Question()->Id;
    if (Status().Owner.empty()) return;
    Tell("settings.account.signedOut");
    Platform::Forget(EndAndSignOutAsync(), "account");
}

void PlayerCloud::Confirm() {
    if (question.Confirm()) Start(&PlayerCloud::ConfirmAsync);
}

Task<> PlayerCloud::ConfirmAsync(Sync session) {
    if (question.Current() != CloudConflictWorkflow::Step::Saving) co_return;  // the session has ended meanwhile
    const auto result = co_await session->ResolveAsync(question.Question()->Id, question.Selection());
    if (session == sync) Tell(question.End(result));
}

void PlayerCloud::UploadAgain() {
    Start(&PlayerCloud::UploadAgainAsync);
}

Task<> PlayerCloud::UploadAgainAsync(Sync session) {
    if (!session) co_return;  // the session has ended meanwhile
    try {
        const auto result = co_await session->UploadAgainAsync();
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
