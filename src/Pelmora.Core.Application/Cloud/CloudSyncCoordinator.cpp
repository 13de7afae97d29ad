#include "Pelmora.Core.Application/Cloud/CloudSyncCoordinator.h"

#include <algorithm>

#include "Pelmora.Core.Application/Cloud/CloudAdminDecisions.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/Worker.h"

namespace Pelmora::Core::Application {

using Platform::CancellationSource;
using Platform::CancellationToken;
using Platform::Task;
using enum CloudSyncStatus;

namespace {

bool IsAnswered(const CloudDocument& document, const CloudAdminAdjustment& offer) {
    return CloudAdminDecisions::Contains(document->Payload(), offer);
}

// Returns why the synchronization must stop after reading the cloud save; none if it can continue.
std::optional<CloudSyncStatus> FindObstacle(CloudReadStatus read) {
    switch (read) {
        case CloudReadStatus::NewerGame: return RemoteOfNewerGame;
        case CloudReadStatus::Unavailable: return Pending;
        case CloudReadStatus::Unauthorized: return SignedOut;
        default: return std::nullopt;
    }
}

// Returns the status with which the synchronization must stop because the cloud save is missing or damaged; none if it
// can continue.
std::optional<CloudSyncStatus> FindLoss(CloudReadStatus read, const CloudLocalSnapshot& captured) {
    if (read == CloudReadStatus::NotFound && captured.HasBaseline()) return RemoteMissing;
    if (read != CloudReadStatus::Corrupt) return std::nullopt;
    if (!captured.Document->HasProgress()) return RemoteBeyondRepair;
    // If the device's progress may be another player's, the game does not offer to replace the damaged cloud save, but
    // asks which save to keep.
    if (!captured.IsClaimed) return std::nullopt;
    return RemoteUnreadable;
}

// Returns the code of a synchronization that was stopped by this exception.
std::string CodeOf(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const Platform::InvalidDataException&) {
        return "invalid-save-or-cloud-document";
    } catch (const Platform::IOException&) {
        return "storage-or-network-unavailable";
    } catch (...) {
        return "sync-unavailable";
    }
}

}  // namespace

CloudSyncCoordinator::CloudSyncCoordinator(PlatformAccount account, std::shared_ptr<const CloudSyncLocalStore> local,
    std::shared_ptr<ICloudProgressStore> remote, CloudPlayerHooks hooks)
    : account(std::move(account)), ownerKey(CloudProgressDocument::OwnerKeyOf(*this->account)), local(std::move(local)),
      remote(std::move(remote)), hooks(std::move(hooks)) {}

void CloudSyncCoordinator::Close() {
    lifetime.Cancel();
    current = {Closed};
}

CloudSyncResult CloudSyncCoordinator::Set(CloudSyncStatus status, std::string code, std::string owner) {
    if (IsClosed()) status = Closed;
    // An unfinished synchronization must not lose the question which save to keep, or the player's answer.
    else if (status == Pending && current.Conflict) return current;
    else if (status == Pending && current.Status == ConfirmedChoicePending) status = ConfirmedChoicePending;
    return current = {status, std::move(code), nullptr, std::move(owner)};
}

CloudSyncResult CloudSyncCoordinator::Ask(
    const CloudLocalSnapshot& captured, CloudDocument cloud, const CloudReadResult& read, std::string owner) {
    if (IsClosed()) return Set(Closed);
    if (HasAskedAbout(captured.Document, cloud, read)) return current;
    auto conflict = std::make_shared<CloudConflict>(captured.Document, std::move(cloud), read.Version,
        read.Offer.Version, SaveDisplayMetadata::ReadUtc(captured.Save), read.SavedAtUtc);
    conflict->IsLocalUnclaimed = !captured.IsClaimed;
    conflict->IsCloudDamaged = read.Status == CloudReadStatus::Corrupt;
    const auto* const code = current.Conflict ? "reviewed-data-changed" : "";
    current = {ConflictPending, code, std::move(conflict), std::move(owner)};
    return current;
}

bool CloudSyncCoordinator::HasAskedAbout(
    const CloudDocument& captured, const CloudDocument& cloud, const CloudReadResult& read) const {
    const auto& question = current.Conflict;
    return question && captured->HasSamePlayerState(*question->Local) && cloud->HasSamePlayerState(*question->Cloud) &&
        read.Offer.Version == question->AdminVersion;
}

Task<CloudSyncResult> CloudSyncCoordinator::ResolveAsync(
    std::string conflictId, CloudConflictChoice choice, CancellationToken token) {
    return RunAsync(Choice{std::move(conflictId), choice}, std::move(token));
}

Task<CloudSyncResult> CloudSyncCoordinator::RunAsync(std::optional<Choice> choice, CancellationToken token) {
    const CancellationSource pass{token, lifetime.Token()};
    try {
        const auto turn = co_await passes.Enter(pass.Token());
        if (current.Status == ReloadRequired) co_return current;  // the game must load the save first
        co_return co_await PassAsync(std::move(choice), pass.Token());
    } catch (const Platform::OperationCanceledException&) {
        co_return Set(Pending, "sync-cancelled-or-timeout");
    } catch (...) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return Set(Pending, CodeOf(std::current_exception()));
    }
}

Task<CloudSyncResult> CloudSyncCoordinator::PassAsync(std::optional<Choice> choice, CancellationToken token) {
    const auto question = current.Conflict;
    const bool isOutdatedChoice = choice && (!question || question->Id != choice->ConflictId);
    if (isOutdatedChoice) co_return CloudSyncResult{current.Status, "stale-conflict-choice", question, current.Owner};
    const auto read = co_await Platform::WithCancellation(remote->ReadAsync(account, token), token);
    if (const auto obstacle = FindObstacle(read.Status))
        co_return Set(*obstacle, *obstacle == Pending ? "cloud-read-Unavailable" : "", current.Owner);
    auto captured = co_await local->CaptureAsync(token);
    const bool isForeign = captured.Document->OwnerKey() != ownerKey;
    // The progress of a deleted account has no owner, so this account may take it over.
    const auto owner = isForeign ? co_await remote->FindAccountAsync(captured.Document->OwnerKey()) : nullptr;
    if (owner) co_return co_await ChangePlayersAsync(std::move(captured), owner, read, std::move(choice), token);
    const bool takesOver = isForeign || !captured.IsClaimed;
    if (takesOver) {
        Hooks(token).OnTakingOver();
        captured = co_await local->CaptureAsync(token, takesOver);
    }
    if (const auto loss = FindLoss(read.Status, captured))
        co_return Set(*loss, *loss == RemoteMissing ? "remote-deletion-needs-resolution" : "");
    if (read.Status == CloudReadStatus::NotFound) co_return co_await UploadAsync(std::move(captured), read, token);
    const bool isDamaged = read.Status == CloudReadStatus::Corrupt;
    const auto stored = isDamaged ? CloudProgressDocument::Begin(ownerKey) : read.Document;

    const auto& offer = read.Offer.Adjustment;
    const bool isOffered =
        offer && !offer->IsEmpty() && !IsAnswered(stored, *offer) && !IsAnswered(captured.Document, *offer);
    if (!isOffered && captured.Document->Hash() == stored->Hash())
        co_return co_await AcknowledgeAsync(std::move(captured), read.Version, token);
    auto cloud = stored;
    if (isOffered) {
        // The player chooses between this device's progress and the cloud save with the coins, gems and levels that
        // player support offers. If the player is already being asked, question->Cloud is that cloud save.
        const bool isInQuestion =
            question && question->RemoteVersion == read.Version && question->AdminVersion == read.Offer.Version;
        cloud = isInQuestion ? question->Cloud : co_await AcceptOfferAsync(stored, *offer);
    }
    if (choice && HasAskedAbout(captured.Document, cloud, read)) {
        if (choice->Side == CloudConflictChoice::Cloud)
            co_return co_await TakeCloudAsync(std::move(captured), cloud, read, token);
        co_return co_await KeepLocalAsync(std::move(captured), isOffered ? offer : std::nullopt, read, token);
    }

    const bool isBasedOnCloud = captured.Follows(*stored);
    const bool isDeviceNewer = !isOffered && !isDamaged &&
        (isBasedOnCloud || !stored->HasProgress() || captured.Document->HasSamePlayerState(*stored));
    // A device without progress has nothing to lose, so it takes the cloud save without asking. If player support
    // offers coins, gems or levels, the next synchronization asks about them. A device whose save is already based on a
    // cloud save without progress has nothing to take.
    const bool mustTakeCloud = !captured.Document->HasProgress() && (stored->HasProgress() || !isBasedOnCloud);
    if (isDeviceNewer && !mustTakeCloud) co_return co_await UploadAsync(std::move(captured), read, token);
    const auto& common = captured.Baseline.RemoteVersion;
    // Whether only the cloud save has changed since the last synchronization. False if the services have restored an
    // older copy of the cloud save: then the player must choose which progress to keep.
    const bool isCloudNewer =
        !isOffered && !captured.IsDirty() && common != read.Version && co_await remote->StillHasAsync(account, common);
    if (mustTakeCloud || isCloudNewer) co_return co_await TakeCloudAsync(std::move(captured), stored, read, token);
    co_return Ask(captured, cloud, read);
}

Task<CloudSyncResult> CloudSyncCoordinator::ChangePlayersAsync(CloudLocalSnapshot captured, PlatformAccount owner,
    CloudReadResult read, std::optional<Choice> choice, CancellationToken token) {
    const bool isUploaded =
        !captured.IsDirty() && co_await remote->StillHasAsync(owner, captured.Baseline.RemoteVersion);
    if (!isUploaded) co_return Set(ForeignSave, "", owner->PlatformSubject);
    auto chosen = read.Document ? read.Document : CloudProgressDocument::Begin(ownerKey);
    if (!chosen->HasProgress()) {  // the player may copy the device's progress to an account without progress
        if (!choice || !HasAskedAbout(captured.Document, chosen, read))
            co_return Ask(captured, chosen, read, owner->PlatformSubject);
        if (choice->Side == CloudConflictChoice::Local)
            chosen = co_await Platform::RunOnWorker([owner = ownerKey, copied = captured.Document] {
                return CloudProgressDocument::Begin(owner, copied->Payload());
            });
    }
    captured = co_await local->ClaimAsync(std::move(captured));
    co_return co_await TakeCloudAsync(std::move(captured), std::move(chosen), std::move(read), token);
}

Task<CloudSyncResult> CloudSyncCoordinator::UploadAsync(
    CloudLocalSnapshot sent, CloudReadResult seen, CancellationToken token) {
    if (!co_await local->RecordUploadAttemptAsync(sent, token)) co_return Set(Pending, "local-baseline-changed");
    Hooks(token).OnUploading();
    const CloudWriteRequest request{sent.Document,
        seen.Status == CloudReadStatus::Found ? std::optional(seen.Version) : std::nullopt, seen.Offer.Version};
    const auto written = co_await Platform::WithCancellation(remote->WriteAsync(account, request, token), token);
    if (written.Status == CloudWriteStatus::Conflict) co_return Set(Pending, "conditional-write-conflict");
    if (written.Status != CloudWriteStatus::Written) co_return Set(Pending, "cloud-write-unavailable");
    co_return co_await AcknowledgeAsync(std::move(sent), written.Version, token);
}

Task<CloudSyncResult> CloudSyncCoordinator::AcknowledgeAsync(
    CloudLocalSnapshot sent, std::string version, CancellationToken token) {
    if (!sent.IsDirty() && sent.Baseline.RemoteVersion == version) co_return Set(Synchronized);
    if (!co_await local->AcknowledgeAsync(std::move(sent), std::move(version), token))
        co_return Set(Pending, "baseline-changed");
    const auto latest = co_await local->CaptureAsync(token);
    co_return latest.IsDirty() ? Set(Pending, "newer-local-data-pending") : Set(Synchronized);
}

Task<CloudSyncResult> CloudSyncCoordinator::TakeCloudAsync(
    CloudLocalSnapshot captured, CloudDocument chosen, CloudReadResult read, CancellationToken token) {
    // Open screens can continue with newer progress of the same player, but not with another player's progress.
    const bool isSamePlayer = captured.IsClaimed && captured.Document->PlayerIdentity() == chosen->PlayerIdentity();
    if (!isSamePlayer && !Hooks(token).MayReplacePlayer()) co_return Set(Pending, "waiting-for-safe-page-boundary");
    if (!co_await local->AdoptAsync(std::move(captured), std::move(chosen), read.Document, read.Version, token))
        co_return Set(Pending, "local-data-changed");
    co_return Set(isSamePlayer ? Synchronized : ReloadRequired);
}

Task<CloudSyncResult> CloudSyncCoordinator::KeepLocalAsync(CloudLocalSnapshot captured,
    std::optional<CloudAdminAdjustment> declined, CloudReadResult read, CancellationToken token) {
    auto kept = captured.Document;
    if (declined)
        kept = co_await Platform::RunOnWorker([own = captured.Document, offer = std::move(*declined)] {
            return own->WithAdminDecision(offer, CloudConflictChoice::Local);
        });
    // Saves the player's choice on this device first, because the upload may fail and follow only later.
    if (!co_await local->AdoptAsync(std::move(captured), std::move(kept), read.Document, read.Version, token))
        co_return Set(Pending, "local-data-changed");
    Set(ConfirmedChoicePending);
    captured = co_await local->CaptureAsync(token);
    co_return co_await UploadAsync(std::move(captured), std::move(read), token);
}

Task<CloudSyncResult> CloudSyncCoordinator::UploadAgainAsync(CancellationToken token) {
    if (!current.OffersUpload()) co_return current;
    if (current.Status == RemoteUnreadable) {
        // Another device may have replaced the damaged cloud save in the meantime.
        const auto read = co_await remote->ReadAsync(account, token);
        if (read.Status == CloudReadStatus::Corrupt) co_await remote->DeletePlayerDataAsync(account, token);
    }
    co_await local->ForgetCloudAsync(token);
    co_return co_await SynchronizeAsync(token);
}

Task<CloudDocument> CloudSyncCoordinator::AcceptOfferAsync(CloudDocument cloud, CloudAdminAdjustment offer) {
    const auto player = co_await hooks.AcceptOfferAsync(cloud->ToSave(), std::move(offer));
    co_return co_await Platform::RunOnWorker(
        [player, owner = cloud->OwnerKey()] { return CloudProgressDocument::Capture(player, owner); });
}

}  // namespace Pelmora::Core::Application
