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

// What the cloud save asks of the game, and what it tells the game before it happens.
struct CloudPlayerHooks {
    // The player after accepting support's offer.
    using AcceptOffer = std::function<Platform::Task<SaveGame>(SaveGame player, CloudAdminAdjustment offer)>;
    AcceptOffer AcceptOfferAsync;
    // Whether nobody would notice if the player were replaced this very moment. After a yes the game holds still.
    std::function<bool()> MayReplacePlayer;
    // The save is about to become the account's: whoever is signing in cannot turn back any more.
    std::function<void()> OnTakingOver;
    // It is theirs, and now it is stored in the cloud. Nobody has to wait for that.
    std::function<void()> OnUploading;
};

// Brings device and cloud into step, one pass at a time. A pass looks at both sides and at what they last agreed on, and
// then does one thing: nothing, an upload, a download, or a question. It works on snapshots, so the player plays on; what
// has changed meanwhile is found by the next pass.
class CloudSyncCoordinator : public std::enable_shared_from_this<CloudSyncCoordinator> {
    using Result = Platform::Task<CloudSyncResult>;
    using Token = Platform::CancellationToken;

public:
    CloudSyncCoordinator(PlatformAccount account, std::shared_ptr<const CloudSyncLocalStore> local,
        std::shared_ptr<ICloudProgressStore> remote, CloudPlayerHooks hooks);
    ~CloudSyncCoordinator() { Close(); }

    const CloudSyncResult& Current() const { return current; }

    Result SynchronizeAsync(Token token = {}) { return RunAsync({}, std::move(token)); }
    // A pass that carries out the player's choice between the two sides of a conflict.
    Result ResolveAsync(std::string conflictId, CloudConflictChoice choice, Token token = {});
    // A pass that stores the progress anew where the cloud has lost it, or cannot read it any more.
    Result UploadAgainAsync(Token token = {});
    // Whether the progress on this device is the account's, and not another one's or nobody's yet.
    Platform::Task<bool> OwnsSaveAsync() const { return local->OwnsSaveAsync(); }

    void Close();

private:
    struct Choice {
        std::string ConflictId;
        CloudConflictChoice Side;
    };

    Result RunAsync(std::optional<Choice> choice, Token token);
    Result PassAsync(std::optional<Choice> choice, Token token);
    // The same where another account's progress lies. It stays until that account has all of it. Then whoever signs in gets
    // their own, and who has none yet says how to begin.
    Result ChangePlayersAsync(CloudLocalSnapshot captured, PlatformAccount owner, CloudReadResult read,
        std::optional<Choice> choice, Token token);
    Result UploadAsync(CloudLocalSnapshot sent, CloudReadResult seen, Token token);
    Result AcknowledgeAsync(CloudLocalSnapshot sent, std::string version, Token token);
    // Either side's progress takes the place of the player's and follows what the cloud holds: the cloud's is then opened
    // anew, and the player's own uploaded.
    Result TakeCloudAsync(CloudLocalSnapshot captured, CloudDocument chosen, CloudReadResult read, Token token);
    Result KeepLocalAsync(
        CloudLocalSnapshot captured, std::optional<CloudAdminAdjustment> declined, CloudReadResult read, Token token);
    Platform::Task<CloudDocument> AcceptOfferAsync(CloudDocument cloud, CloudAdminAdjustment offer);

    // A pass that was given up asks for nothing and changes nothing.
    const CloudPlayerHooks& Game(const Token& token) const {
        token.ThrowIfCancellationRequested();
        return hooks;
    }

    bool IsClosed() const { return lifetime.IsCancellationRequested(); }
    CloudSyncResult Set(CloudSyncStatus status, std::string code = "", std::string owner = "");
    // The open question stays where it is about the same.
    CloudSyncResult Ask(
        const CloudLocalSnapshot& captured, CloudDocument cloud, const CloudReadResult& read, std::string owner = "");
    // Whether the open question is about just these.
    bool IsAsked(const CloudDocument& captured, const CloudDocument& cloud, const CloudReadResult& read) const;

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
