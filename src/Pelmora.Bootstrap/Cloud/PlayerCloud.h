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

// The player's account, and the cloud save that follows it. It lives with the player, so it works on between scenes.
//
// A player may have the game open on several computers, and go from one to the next. So it looks often: a look that finds
// nothing new is cheap.
class PlayerCloud : public std::enable_shared_from_this<PlayerCloud> {
public:
    static constexpr std::chrono::milliseconds Period = std::chrono::milliseconds(500),
                                               QuitLimit = std::chrono::seconds(1);

    // `save` is the player's.
    PlayerCloud(std::shared_ptr<Core::Application::SaveGameRepository> save, std::string installId,
        std::shared_ptr<Core::Application::IPlatformAccounts> accounts,
        std::shared_ptr<Core::Application::ICloudProgressStore> store,
        Core::Application::CloudPlayerHooks::AcceptOffer acceptOffer);
    ~PlayerCloud() { End(); }

    // Lets the player sign in. That ends with their own progress in view, with a question about it, or as if they had not
    // tried, and the reason. Until then everything holds still.
    void SignIn();
    bool IsSigningIn() const { return phase == Phase::SigningIn || phase == Phase::Entering; }
    // They have not tried, also where the services answer only later. Not once the save is becoming theirs.
    void GiveUp();
    bool MayGiveUp() const { return phase == Phase::SigningIn; }
    // Who is signed in, or null.
    Core::Application::PlatformAccount Account() const { return IsSigningIn() ? nullptr : account; }
    // Keeps the save in step with the account's from now on. `chosen` tells that the player is signing in, and not that an
    // earlier sign-in goes on.
    void Begin(Core::Application::PlatformAccount account, bool chosen);
    // Nobody is signed in any more.
    void End();
    // Signs out, and first brings the last changes to the cloud, if that is quick. Where that fails, the player is told and
    // stays signed in.
    Platform::Task<> SignOutAsync();
    // Deletes the account, and with it the progress that it has here. While the services do not tell whether they did,
    // nobody is signed in, also after the next start.
    Platform::Task<> DeleteAccountAsync();

    // Each frame, in whatever scene.
    void Tick();
    // Does not wait for the next look.
    void RequestSync() { nextLook = {}; }
    // The window closes: brings the last changes to the cloud, if that is quick.
    void Quit();
    bool DelaysQuit() const;

    bool IsWorking() const { return working.IsTaken(); }
    // Whether the save belongs to another player by now, who has to be opened anew.
    bool IsOutdated() const {
        const auto& image = save->Synchronization()->Image;
        return losesSave || (image && image->InstallId() != installId) ||
            Status().Status == Core::Application::CloudSyncStatus::ReloadRequired;
    }

    const Core::Application::CloudSyncResult& Status() const;
    // Whether it has a question, or does not know yet. Less important ones wait.
    bool MayAsk() const { return phase == Phase::Opening || (Status().Conflict && Status().Conflict->Id != putOff); }
    // Which progress to keep, while only the player can say.
    const Core::Application::CloudConflictWorkflow& Question() const { return question; }
    void ShowQuestion();
    void Choose(Core::Application::CloudConflictChoice side) { question.Choose(side); }
    void Back();
    void Confirm();
    // The cloud has lost its save: gives it this one.
    void UploadAgain();
    // The text key of something to tell the player, once.
    void Tell(std::string_view textKey);
    std::string TakeNews() { return std::exchange(news, ""); }
    // The platform subject of somebody who has to sign in first, because only this device has all of their progress; once.
    std::string TakeFirstToSignIn() { return std::exchange(firstToSignIn, ""); }

    // Set by the screen that can do without the player for a moment. Once it has said yes, it holds still while
    // HoldsStill.
    std::function<bool()> MayReplacePlayer;
    bool CanReplacePlayer() const { return IsSigningIn() || (MayReplacePlayer && MayReplacePlayer()); }
    // Whether progress from elsewhere is taking the place of the player's.
    bool IsReplacing() const { return phase == Phase::Replacing; }
    bool HoldsStill() const {
        return IsSigningIn() || IsReplacing() ||
            question.Current() == Core::Application::CloudConflictWorkflow::Step::Saving;
    }

private:
    using Sync = std::shared_ptr<Core::Application::CloudSyncCoordinator>;
    using Clock = std::chrono::steady_clock;
    //     Opening -> Playing -> SigningIn (-> Entering) -> Playing
    //                        -> Replacing -> Playing
    //                        -> Leaving -> Playing
    //
    // As long as nobody knows who is signed in, Opening stands for Playing. Where the player is opened anew, nothing follows.
    enum class Phase {
        Opening,  // whoever was signed in the last time may still be
        Playing,
        SigningIn,  // somebody is, and what lies here may be another player's
        Entering,  // they cannot turn back any more: it is becoming theirs, or their own progress takes its place
        Replacing,  // progress from elsewhere is taking the place of the player's
        Leaving,  // the account, or the game
    };

    Platform::Task<> SignInAsync(Platform::CancellationToken token);
    Platform::Task<> EndSignInAsync(Sync begun);
    // Signs in again whose cloud save this is, if they are still signed in on this computer. Says nothing when that fails:
    // the game goes on without the cloud.
    Platform::Task<> RestoreAsync();
    // What came of the wish to delete an account, if there is one. True when none is gone, and false while nobody knows.
    Platform::Task<bool> SettleDeletionAsync(bool isGone = false);
    // Begins one of these, after what already runs.
    using Work = Platform::Task<>(Sync begun);
    void Start(Work PlayerCloud::* work);
    Platform::Task<> StartAsync(Work PlayerCloud::* work);
    Platform::Task<> RunAsync(Work PlayerCloud::* work);
    Work LookAsync, ConfirmAsync, UploadAgainAsync, LookOnceMoreAsync;
    // Nobody plays on with somebody else's progress.
    Platform::Task<> StepBackAsync();
    // Whether the services have heard of it.
    Platform::Task<bool> SignOutAsync(Core::Application::PlatformAccount left, Platform::CancellationToken token = {});
    bool AskToReplace();

    const std::shared_ptr<Core::Application::SaveGameRepository> save;
    const std::string installId;
    const std::shared_ptr<Core::Application::IPlatformAccounts> accounts;
    const std::shared_ptr<Core::Application::ICloudProgressStore> store;
    const Core::Application::CloudPlayerHooks::AcceptOffer acceptOffer;

    Core::Application::PlatformAccount account;
    Sync sync;
    const Platform::AsyncLock working;
    Phase phase = Phase::Opening;
    Platform::CancellationSource attempt;  // the last one to sign in
    bool wasOpening = false;  // when it began
    bool losesSave = false;  // with the account that the player has deleted
    std::string_view lastDoubt;  // what was said about that already
    std::int64_t lastRevision = -1;  // of the save, at the last frame
    Clock::time_point nextLook, quitBy;
    Core::Application::CloudConflictWorkflow question;
    std::string putOff;  // the question that the player wants to answer later
    std::string news, firstToSignIn;
};

}  // namespace Pelmora::Bootstrap
