#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Cloud/CloudSyncLocalStore.h"
#include "Pelmora.Core.Application/Cloud/CloudSyncResult.h"
#include "Pelmora.Core.Application/Cloud/ICloudProgressStore.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Core::Application {

// Functions of the game that a synchronization calls.
struct CloudPlayerHooks {
    // Returns the save `player` with the coins, gems and truck levels that player support offers.
    using AcceptOffer = std::function<Platform::Task<SaveGame>(SaveGame player, CloudAdminAdjustment offer)>;
    AcceptOffer AcceptOfferAsync;
    // Returns whether another player's progress may replace the save now. After returning true, the game must ignore
    // presses until the synchronization has ended, so that the old save does not change any more.
    std::function<bool()> MayReplacePlayer;
    // Called just before the save is linked to the account. From then on the player cannot cancel the sign-in.
    std::function<void()> OnTakingOver;
    // Called just before an upload. The player is signed in by now and need not wait for the upload.
    std::function<void()> OnUploading;
};

// Synchronizes the device's progress with the cloud save, one pass at a time. A pass uploads, downloads, asks the
// player which progress to keep, or finds nothing to do. The player can continue playing meanwhile.
class CloudSyncCoordinator : public std::enable_shared_from_this<CloudSyncCoordinator> {
    using Result = Platform::Task<CloudSyncResult>;
    using Token = Platform::CancellationToken;

public:
    CloudSyncCoordinator(PlatformAccount account, std::shared_ptr<const CloudSyncLocalStore> local,
        std::shared_ptr<ICloudProgressStore> remote, CloudPlayerHooks hooks);
    ~CloudSyncCoordinator() { Close(); }

    const CloudSyncResult& Current() const { return current; }

    Result SynchronizeAsync(Token token = {}) { return RunAsync({}, std::move(token)); }
    // Synchronizes after the player has chosen which progress to keep: the device's or the cloud save's.
    Result ResolveAsync(std::string conflictId, CloudConflictChoice choice, Token token = {});
    // Uploads the device's progress again if the cloud save is missing or damaged.
    Result UploadAgainAsync(Token token = {});
    // Whether the progress on this device belongs to this account.
    Platform::Task<bool> OwnsSaveAsync() const { return local->OwnsSaveAsync(); }

    void Close();

private:
    struct Choice {
        std::string ConflictId;
        CloudConflictChoice Side;
    };

    Result RunAsync(std::optional<Choice> choice, Token token);
    Result PassAsync(std::optional<Choice> choice, Token token);
    // Switches the device from the account `owner` to the signed-in account. Changes nothing if the progress of `owner`
    // is not completely uploaded.
    Result ChangePlayersAsync(CloudLocalSnapshot captured, PlatformAccount owner, CloudReadResult read,
        std::optional<Choice> choice, Token token);
    Result UploadAsync(CloudLocalSnapshot sent, CloudReadResult seen, Token token);
    Result AcknowledgeAsync(CloudLocalSnapshot sent, std::string version, Token token);
    // Replaces the device's progress with `chosen`. If `chosen` belongs to another player, the game must load the save
    // again.
    Result TakeCloudAsync(CloudLocalSnapshot captured, CloudDocument chosen, CloudReadResult read, Token token);
    // Keeps the device's progress and uploads it. `declined`: the coins, gems and levels that player support has
    // offered and the player has declined; none if there was no such offer.
    Result KeepLocalAsync(
        CloudLocalSnapshot captured, std::optional<CloudAdminAdjustment> declined, CloudReadResult read, Token token);
    Platform::Task<CloudDocument> AcceptOfferAsync(CloudDocument cloud, CloudAdminAdjustment offer);

    // Returns the game's functions that a synchronization calls. Throws if `token` is cancelled: then the
    // synchronization must no longer call them.
    const CloudPlayerHooks& Hooks(const Token& token) const {
        token.ThrowIfCancellationRequested();
        return hooks;
    }

    bool IsClosed() const { return lifetime.IsCancellationRequested(); }
    CloudSyncResult Set(CloudSyncStatus status, std::string code = "", std::string owner = "");
    // Asks the player which progress to keep. Does nothing if this question is already open.
    CloudSyncResult Ask(
        const CloudLocalSnapshot& captured, CloudDocument cloud, const CloudReadResult& read, std::string owner = "");
    // Whether the player was already asked to choose between these two documents.
    bool HasAskedAbout(const CloudDocument& captured, const CloudDocument& cloud, const CloudReadResult& read) const;

    const PlatformAccount account;
    const std::string ownerKey;
    const std::shared_ptr<const CloudSyncLocalStore> local;
    const std::shared_ptr<ICloudProgressStore> remote;
    const CloudPlayerHooks hooks;
    const Platform::AsyncLock passes;
    const Platform::CancellationSource lifetime;
    CloudSyncResult current;
};

}  // namespace Pelmora::Core::Application
