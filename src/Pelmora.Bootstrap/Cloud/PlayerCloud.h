#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Accounts/IPlatformAccounts.h"
#include "Pelmora.Core.Application/Cloud/CloudConflictWorkflow.h"
#include "Pelmora.Core.Application/Cloud/CloudSyncCoordinator.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Bootstrap {

// The player's account and its cloud save. Uploads and other tasks continue while scenes change.
//
// A player may have the game open on several computers. So this class compares the save with the cloud save twice a
// second.
class PlayerCloud : public std::enable_shared_from_this<PlayerCloud> {
public:
    // The time between two comparisons with the cloud save.
    static constexpr std::chrono::milliseconds Period = std::chrono::milliseconds(500);
    // How long the last upload may take before the player is signed out or the game ends.
    static constexpr std::chrono::milliseconds QuitLimit = std::chrono::seconds(1);

    PlayerCloud(std::shared_ptr<Core::Application::SaveGameRepository> save, std::string installId,
        std::shared_ptr<Core::Application::IPlatformAccounts> accounts,
        std::shared_ptr<Core::Application::ICloudProgressStore> store,
        Core::Application::CloudPlayerHooks::AcceptOffer acceptOffer);
    ~PlayerCloud() { End(); }

    // Lets the player sign in. Then the game loads the account's progress, or asks the player which save to keep.
    void SignIn();
    bool IsSigningIn() const { return phase == Phase::SigningIn || phase == Phase::Entering; }
    // Cancels the sign-in. The caller must check MayCancelSignIn first.
    void CancelSignIn();
    // Whether the player can still cancel the sign-in: only until the game links the save to the account.
    bool MayCancelSignIn() const { return phase == Phase::SigningIn; }
    // The account that is signed in; null if there is none, or while the player is still signing in.
    Core::Application::PlatformAccount Account() const { return IsSigningIn() ? nullptr : account; }
    enum class SessionStart { SignIn, Continue };
    // Begins a session: from now on, the save and the account's cloud save are synchronized.
    void Begin(Core::Application::PlatformAccount account, SessionStart start);
    // Ends the session on this device without asking the services. The save stays as it is.
    void End();
    // Uploads the last changes for at most one second, then signs out. If that fails, the player gets a message and
    // stays signed in.
    Platform::Task<> SignOutAsync();
    // Deletes the signed-in account in the online services, and its progress on this device. As long as it is unknown
    // whether this has succeeded, no account is signed in, even after a restart of the game.
    Platform::Task<> DeleteAccountAsync();

    // The game must call this in every frame, whatever the scene.
    void Tick();
    // Makes the next frame compare the save with the cloud save, instead of waiting for up to half a second.
    void RequestSync() { nextCheck = {}; }
    // Call it when the window closes: uploads the last changes for at most one second.
    void Quit();
    // Whether the window must stay open for the upload that Quit has started.
    bool DelaysQuit() const;

    bool IsWorking() const { return working.IsTaken(); }
    // Whether the game must load the player again, because another save has replaced the player's.
    bool IsOutdated() const {
        const auto& image = save->Synchronization()->Image;
        return losesSave || (image && image->InstallId() != installId) ||
            Status().Status == Core::Application::CloudSyncStatus::ReloadRequired;
    }

    const Core::Application::CloudSyncResult& Status() const;
    // Whether the game may soon ask the player which save to keep. Less important questions must wait.
    bool MayHaveQuestion() const {
        return phase == Phase::Opening || (Status().Conflict && Status().Conflict->Id != putOff);
    }
    // The question which save to keep: the one on this device or the cloud save. Hidden unless the player must choose.
    const Core::Application::CloudConflictWorkflow& Question() const { return question; }
    // Asks the player which save to keep if there is a conflict. Does nothing if the player has put off the same
    // question.
    void ShowQuestion();
    void Choose(Core::Application::CloudConflictChoice side) { question.Choose(side); }
    // Goes back one step in the question which save to keep. From the first step, this puts the question off.
    void Back();
    void Confirm();
    // Replaces a lost or unreadable cloud save with this device's progress.
    void UploadAgain();
    // Sets the next message for the player, by text key. It replaces one that was not shown yet.
    void Tell(std::string_view textKey);
    // Returns the text key of the next message for the player, once; empty if there is none.
    std::string TakeNews() { return std::exchange(news, ""); }
    // Returns the id (PlatformSubject) of an account that must sign in before all others, because some of its progress
    // is only on this device. Empty if there is no such account, or if an earlier call has already returned the id.
    std::string TakeNextToSignIn() { return std::exchange(nextToSignIn, ""); }

    // Set by the home page: returns whether another save may replace the player's save now.
    std::function<bool()> MayReplacePlayer;
    bool CanReplacePlayer() const { return IsSigningIn() || (MayReplacePlayer && MayReplacePlayer()); }
    // Whether progress from the cloud is replacing the player's save.
    bool IsReplacing() const { return phase == Phase::Replacing; }
    // Whether the player must wait: a sign-in, a replacement of the save or the answer to a question is in progress.
    bool MakesPlayerWait() const {
        return IsSigningIn() || IsReplacing() ||
            question.Current() == Core::Application::CloudConflictWorkflow::Step::Saving;
    }

private:
    using Sync = std::shared_ptr<Core::Application::CloudSyncCoordinator>;
    using Clock = std::chrono::steady_clock;
    // The usual orders of phases:
    //     Opening -> Playing -> SigningIn (-> Entering) -> Playing
    //                        -> Replacing -> Playing
    //                        -> Leaving -> Playing
    enum class Phase {
        Opening,  // restoring the last sign-in, if any
        Playing,  // normal play, signed in or not
        SigningIn,  // the player is signing in and can still cancel
        Entering,  // the save is being linked to the account; the player can no longer cancel
        Replacing,  // progress from the cloud is replacing the player's save
        Leaving,  // signing out, deleting the account or quitting
    };

    Platform::Task<> SignInAsync(Platform::CancellationToken token);
    Platform::Task<> EndSignInAsync(Sync session);
    // Continues the last session, if its account owns this save and is still signed in on this device.
    Platform::Task<> RestoreAsync();
    Platform::Task<bool> SettleDeletionAsync(bool isConfirmed = false);
    // A task for the cloud save. `session`: the session when the task starts; null if no account is signed in.
    using Work = Platform::Task<>(Sync session);
    // Starts `work` as soon as the running task has ended.
    void Start(Work PlayerCloud::* work);
    Platform::Task<> StartAsync(Work PlayerCloud::* work);
    // Runs `work`, then tells the player if the status of the cloud save has changed. Also completes a sign-in, or
    // signs out if the save belongs to another account. The caller must hold the lock `working`.
    Platform::Task<> RunAsync(Work PlayerCloud::* work);
    Work CheckAsync, ConfirmAsync, UploadAgainAsync, FinalCheckAsync;
    // Ends the session at once, then signs out of the services. Used if the player cancels a sign-in, or if the save
    // does not belong to the account.
    Platform::Task<> EndAndSignOutAsync();
    // Signs an account out of the services. False if that failed.
    Platform::Task<bool> SignOutAsync(
        Core::Application::PlatformAccount former, Platform::CancellationToken token = {});
    // Whether progress from the cloud may replace the player's save now. If so, changes the phase to Entering during a
    // sign-in, otherwise to Replacing.
    bool AskToReplace();

    const std::shared_ptr<Core::Application::SaveGameRepository> save;
    const std::string installId;
    const std::shared_ptr<Core::Application::IPlatformAccounts> accounts;
    const std::shared_ptr<Core::Application::ICloudProgressStore> store;
    const Core::Application::CloudPlayerHooks::AcceptOffer acceptOffer;

    Core::Application::PlatformAccount account;
    Sync sync;  // the session; null if no account is signed in
    const Platform::AsyncLock working;  // locked while a task for the cloud save or the account is running
    Phase phase = Phase::Opening;
    Platform::CancellationSource attempt;  // cancels the last sign-in
    // Whether the player began to sign in before the game had restored the previous sign-in. If the new sign-in fails,
    // the game continues to restore the previous one.
    bool isRestoreInterrupted = false;
    bool losesSave = false;  // the save is marked for deletion, because its account is deleted
    std::string_view lastProblem;  // text key of the last message about an unfinished account deletion
    std::int64_t lastRevision = -1;  // revision of the save in the last frame
    Clock::time_point nextCheck, quitBy;
    Core::Application::CloudConflictWorkflow question;
    std::string putOff;  // id of the question which save to keep, if the player has closed it without an answer
    std::string news, nextToSignIn;
};

}  // namespace Pelmora::Bootstrap
