/*
 * Keeps the player's progress in the cloud and reports the outcome of reads and writes as a
 * status; only cancellation is thrown from them. ReadAsync repeats its last answer while the local
 * data is unchanged, and otherwise calls AskAsync, which loads, checks and, if needed, repairs the
 * cloud save. WriteAsync stores a document through Save. Both leave the document and its version
 * in `known`, so a later read need not open it again. The methods that use `known` or `answer`
 * hold `services->AccountLock`, which protects these fields.
 */
#include "Pelmora.Integrations/Services/CloudProgressBridge.h"

#include "Pelmora.Core.Application/Cloud/CloudProgressSummary.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Integrations/Services/CloudAuthenticationBridge.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Integrations {

using namespace Core::Application;
using Platform::CancellationToken;
using Platform::CloudItem;
using Platform::InvalidDataException;
using Platform::InvalidOperationException;

namespace {

template <class T = void>
using Task = Platform::Task<T>;
using Services = std::shared_ptr<Platform::OnlineServices>;

const std::string SummaryKey(CloudPlayerSummary::Key), OfferKey(CloudAdminAdjustment::Key);

// Each owner has a separate key. With another prefix, the game would no longer find the existing
// cloud saves.
std::string ProgressKey(const std::string& ownerKey) {
    return "pelmora_progress_v1_" + ownerKey;
}

CloudAdminOffer ReadOffer(const Platform::CloudItems::Items& items, const PlatformAccount& account) {
    const auto found = items.find(OfferKey);
    if (found == items.end()) return {};
    const auto& [value, version, modified] = found->second;
    // The version is stored before parsing. An unreadable offer thus has no adjustment but still
    // has its version, which a write must expect.
    CloudAdminOffer offer{version, {}};
    try {
        offer.Adjustment = CloudAdminAdjustment::Parse(value, CloudProgressDocument::OwnerKeyOf(*account), version);
    } catch (const InvalidDataException&) {  // a mistake by player support must not block the player's cloud save
        Platform::LogFailureOnce("cloud offer", std::current_exception());
    }
    return offer;
}

// Writes a document with its summary. The caller must hold `services->AccountLock`.
Task<CloudWriteResult> Save(Services services, std::string player, CloudWriteRequest request) {
    const auto key = ProgressKey(request.Document->OwnerKey());
    const auto [progressText, summaryText] = co_await Platform::RunOnWorker([document = request.Document] {
        return std::pair(document->Serialize(), CanonicalJson::Serialize(CloudPlayerSummary::From(*document)));
    });
    // Without an expected version, the caller knows of no cloud save, so the write may only create
    // one and must not replace one.
    const bool mustBeNew = !request.ExpectedVersion;
    // One call writes both items, so the summary needs no expected version of its own. The call
    // also names the offer's version that the caller has seen.
    const auto versions = co_await services->Cloud.SaveAsync(
        {{key, progressText, request.ExpectedVersion, mustBeNew}, {SummaryKey, summaryText}}, std::move(player),
        Platform::CloudProtectedVersion{OfferKey, request.ExpectedAdminVersion});
    const auto progress = versions.find(key), summary = versions.find(SummaryKey);
    // Both items need a version. If only the progress has one, the result is Unavailable, and the
    // caller must not treat the document as written.
    const bool hasBothVersions = progress != versions.end() && summary != versions.end() &&
        !Platform::IsBlank(progress->second) && !Platform::IsBlank(summary->second);
    co_return hasBothVersions ? CloudWriteResult{CloudWriteStatus::Written, progress->second}
                              : CloudWriteResult{CloudWriteStatus::Unavailable};
}

// Writes a cloud save again, because its summary is missing or wrong. Returns the cloud save's new version, or the old
// one if writing fails. The caller must hold `services->AccountLock`.
Task<std::string> RepairSummary(Services services, std::string player, CloudWriteRequest stored) {
    try {
        // Save gets a copy of the request, because the old version is still needed below.
        const auto written = co_await Save(services, std::move(player), stored);
        if (written.Status == CloudWriteStatus::Written) co_return written.Version;
    } catch (...) {  // the document is valid without its summary
        Platform::LogFailureOnce("cloud summary", std::current_exception());
    }
    // The request must therefore have an expected version. AskAsync passes the one it has just
    // loaded.
    co_return *stored.ExpectedVersion;
}

struct Stored {
    CloudDocument Document;
    // Also false if there is a summary but it does not match the document.
    bool HasSummary;
};
// Opens a stored document. Throws an InvalidDataException if it is damaged, or a NotSupportedException if it needs a
// newer game.
Task<Stored> Open(CloudItem item, std::string summary, std::string ownerKey, CloudProgressBridge::Validation validate) {
    // Stays outside the try block: an InvalidDataException from here means damage and must reach
    // the caller unchanged, while the same exception from the steps below means a newer game.
    const auto verified =
        co_await Platform::RunOnWorker([text = std::move(item.Value)] { return CloudProgressDocument::Verify(text); });
    try {
        auto [stored, player] = co_await Platform::RunOnWorker([verified, summary, ownerKey] {
            const auto document = CloudProgressDocument::Read(verified, ownerKey);
            return std::pair(Stored{document, CloudPlayerSummary::Matches(summary, *document)}, document->ToSave());
        });
        // A document that can be read may still hold a save that the game cannot open, so this
        // check also decides whether it is accepted.
        co_await validate(std::move(player));
        co_return stored;
    } catch (const Platform::Exception&) {  // Verify found no damage, so the text is from a newer game
        throw Platform::NotSupportedException("A newer game has stored this progress.", std::current_exception());
    }
}

}  // namespace

// Contains the environment, so that progress from different environments of one project is kept
// apart.
std::string CloudProgressBridge::NamespaceId() const {
    return "cloud/" + services->Project.Id + "/" + services->Project.Environment;
}

Task<CloudReadResult> CloudProgressBridge::ReadAsync(PlatformAccount account, CancellationToken token) {
    const auto lock = co_await services->AccountLock.Enter(token);
    // Read before asking the services. If the data changes in the meantime, `answer` holds the
    // older mark, and the next call asks again.
    const auto mark = co_await services->Store->FindMarkAsync();
    // Without a mark, nothing shows that the data is unchanged, so the services are asked.
    const bool isDataUnchanged = mark && mark == answer.Mark;
    if (isDataUnchanged && account == answer.To) co_return answer.Result;
    // If AskAsync throws because of a cancellation, nothing is assigned and the previous answer
    // stays.
    answer = {account, mark, co_await AskAsync(account, std::move(token))};
    // If the services did not answer, the next call must ask them again.
    if (answer.Result.Status == CloudReadStatus::Unavailable) answer.Mark.reset();
    co_return answer.Result;
}

Task<CloudReadResult> CloudProgressBridge::AskAsync(PlatformAccount account, CancellationToken token) {
    using enum CloudReadStatus;
    try {
        const auto ownerKey = CloudProgressDocument::OwnerKeyOf(*account);
        const auto key = ProgressKey(ownerKey);
        const auto items = co_await services->Cloud.LoadAsync({.Keys = {key, SummaryKey},
            .ProtectedKeys = {OfferKey},
            .KnownVersion = known.Version,
            .Player = account->GamePlayerId});
        // Read before looking for the cloud save, because a player without one can have an offer
        // too.
        auto offer = ReadOffer(items, account);
        const auto item = items.find(key), summary = items.find(SummaryKey);
        token.ThrowIfCancellationRequested();
        if (item == items.end()) co_return CloudReadResult{.Status = NotFound, .Offer = std::move(offer)};
        // `known.Version` is empty at first. A blank version could match it below, and the result
        // would then have no document.
        if (Platform::IsBlank(item->second.Version)) co_return CloudReadResult{Corrupt};
        // If `known` has version "7" and the cloud has "7" too, its document is returned without
        // opening the item. If the cloud has "8", the item is opened and checked first.
        if (item->second.Version != known.Version) {
            const auto stored =
                co_await Open(item->second, summary == items.end() ? "" : summary->second.Value, ownerKey, validate);
            auto version = item->second.Version;
            // Saving fails if player support has changed its offer to the player since `offer` was read.
            if (!stored.HasSummary)
                version =
                    co_await RepairSummary(services, account->GamePlayerId, {stored.Document, version, offer.Version});
            // Stored only after the document has passed all checks. If the repair turned version
            // "7" into "8", this must be "8": a later write that expects "7" would conflict. After
            // a failed repair it is "7", and the repair is not tried again while that version is
            // known.
            known = {version, stored.Document};
        }
        // Opening and repairing can take a while, so the caller may have cancelled since the last
        // check. `known` is already up to date and saves the next read this work.
        token.ThrowIfCancellationRequested();
        co_return CloudReadResult{Found, known.Version, known.Document,
            UtcTime(std::chrono::milliseconds(item->second.ModifiedUtcMilliseconds)), std::move(offer)};
    } catch (const Platform::OperationCanceledException&) {
        throw;
    } catch (const InvalidDataException&) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        // Unlike Unavailable, this status keeps its mark in ReadAsync, so damaged data is not
        // examined again until it changes.
        co_return CloudReadResult{Corrupt};
    } catch (const Platform::NotSupportedException&) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudReadResult{NewerGame};
    } catch (const Platform::ServiceException& failure) {
        if (failure.Code() == Platform::ServiceException::Refused) co_return CloudReadResult{Unauthorized};
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudReadResult{Unavailable};
    } catch (...) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudReadResult{Unavailable};
    }
}

Task<CloudWriteResult> CloudProgressBridge::WriteAsync(
    PlatformAccount account, CloudWriteRequest request, CancellationToken token) {
    using enum CloudWriteStatus;
    // Save takes the key from the document but the player from the account. They must belong
    // together, or one player's progress would be stored with another player's data.
    if (request.Document->OwnerKey() != CloudProgressDocument::OwnerKeyOf(*account))
        co_return CloudWriteResult{Unauthorized};
    const auto lock = co_await services->AccountLock.Enter(token);
    try {
        const auto written = co_await Save(services, account->GamePlayerId, request);
        // After a conflict or failure, `known` keeps the older document. The next read then sees a
        // different version in the cloud and opens that one.
        if (written.Status == Written) known = {written.Version, request.Document};
        co_return written;
    } catch (const Platform::OperationCanceledException&) {
        throw;
    } catch (const Platform::CloudConflictException&) {
        co_return CloudWriteResult{Conflict};
    } catch (const Platform::ServiceException& failure) {
        if (failure.Code() == Platform::ServiceException::Refused) co_return CloudWriteResult{Unauthorized};
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudWriteResult{Unavailable};
    } catch (...) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudWriteResult{Unavailable};
    }
}

Task<PlatformAccount> CloudProgressBridge::FindAccountAsync(std::string ownerKey) {
    // Must be the provider used for signing in, because owner keys and binding ids are derived
    // from it.
    constexpr auto provider = PlatformAccountProvider::Google;
    // Derives the owner key of each listed player and compares it. The account returned is a new
    // object, so CloudAuthenticationBridge does not accept it for signing out.
    for (const auto& player : co_await services->Accounts->ListAsync())
        if (CloudProgressDocument::OwnerKeyOf(provider, player.Id) == ownerKey)
            co_return std::make_shared<const VerifiedPlatformAccount>(provider, player.Subject, player.Id,
                CloudAuthenticationBridge::BindingId(services->Project, provider, player));
    co_return nullptr;
}

Task<bool> CloudProgressBridge::StillHasAsync(PlatformAccount account, std::string version) {
    const auto lock = co_await services->AccountLock.Enter();
    const auto key = ProgressKey(CloudProgressDocument::OwnerKeyOf(*account));
    // The current cloud save; none if `version` is neither its version nor an earlier one.
    auto text = co_await services->Cloud.LoadByVersionAsync(account->GamePlayerId, key, std::move(version));
    if (!text) co_return false;
    try {
        // Checks only for damage, so progress from a newer game still counts as present. Failures
        // of the services are not caught here: the caller must not mistake them for a lost cloud
        // save.
        co_await Platform::RunOnWorker([stored = std::move(*text)] { CloudProgressDocument::Verify(stored); });
        co_return true;
    } catch (const InvalidDataException&) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        known = {};  // otherwise, ReadAsync could return the old document and hide the damage
        co_return false;
    }
}

Task<> CloudProgressBridge::DeletePlayerDataAsync(PlatformAccount account, CancellationToken token) {
    const auto lock = co_await services->AccountLock.Enter(token);
    // DeleteAllAsync is not told whose data to delete, so the current player is checked first. The
    // lock prevents a sign-in between this check and the deletion.
    const auto player = co_await services->Accounts->FetchAsync();
    if (!player || player->Id != account->GamePlayerId)
        throw InvalidOperationException("The verified cloud account changed.");
    // The last chance to cancel, because the deletion does not get the token.
    token.ThrowIfCancellationRequested();
    co_await services->Cloud.DeleteAllAsync();
}

}  // namespace Pelmora::Integrations
