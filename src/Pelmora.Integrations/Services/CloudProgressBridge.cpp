#include "Pelmora.Integrations/Services/CloudProgressBridge.h"

#include "Pelmora.Core.Application/Cloud/CloudProgressSummary.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Integrations/Services/DayScript.h"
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

const std::string Summary(CloudPlayerSummary::Key);

std::string ProgressKey(const std::string& ownerKey) {
    return "pelmora_progress_v1_" + ownerKey;
}

// Whose cloud save has this owner key.
Task<std::optional<Platform::ServicePlayer>> FindPlayer(Services services, std::string ownerKey) {
    for (auto& player : co_await services->Accounts->ListAsync())
        if (CloudProgressDocument::OwnerKeyOf(PlatformAccountProvider::Google, player.Id) == ownerKey)
            co_return std::move(player);
    co_return std::nullopt;
}

// Whether the account is the one that is signed in, also by what the services say now. This and all that follow are called
// by a holder of the account gate.
Task<bool> IsSignedIn(Services services, PlatformAccount account) {
    const auto player = co_await services->Accounts->FetchAsync();
    co_return player && player->Id == account->GamePlayerId && player->Subject == account->PlatformSubject;
}

Task<CloudAdminOffer> LoadOffer(Services services, PlatformAccount account) {
    const std::string key(CloudAdminAdjustment::Key);
    const auto items = co_await services->Cloud.LoadAsync({key}, true);
    const auto found = items.find(key);
    if (found == items.end()) co_return CloudAdminOffer();
    const auto& [value, version, modified] = found->second;
    CloudAdminOffer offer{version, {}};
    try {
        offer.Adjustment = CloudAdminAdjustment::Parse(value, CloudProgressDocument::OwnerKeyOf(*account), version);
    } catch (const InvalidDataException&) {  // a slip of player support must not stop the cloud save
        Platform::LogFailureOnce("cloud offer", std::current_exception());
    }
    co_return offer;
}

// Writes a document with its summary; `expectedVersion` as in a CloudWriteRequest.
Task<CloudWriteResult> Save(Services services, CloudDocument document, std::optional<std::string> expectedVersion) {
    const auto key = ProgressKey(document->OwnerKey());
    const auto texts = co_await Platform::RunOnWorker([document] {
        return std::pair(document->Serialize(), CanonicalJson::Serialize(CloudPlayerSummary::From(*document)));
    });
    const auto versions = co_await services->Cloud.SaveAsync(
        {{key, texts.first, expectedVersion, !expectedVersion}, {Summary, texts.second}});
    const auto progress = versions.find(key), summary = versions.find(Summary);
    const bool isWhole = progress != versions.end() && summary != versions.end() &&
        !Platform::IsBlank(progress->second) && !Platform::IsBlank(summary->second);
    co_return isWhole ? CloudWriteResult{CloudWriteStatus::Written, progress->second}
                      : CloudWriteResult{CloudWriteStatus::Unavailable};
}

// A summary that is missing or says something else is written anew. Gives the version that the document has then.
Task<std::string> RepairSummary(Services services, CloudDocument document, std::string version) {
    try {
        const auto written = co_await Save(services, document, version);
        if (written.Status == CloudWriteStatus::Written) co_return written.Version;
    } catch (...) {  // the document is good without it
        Platform::LogFailureOnce("cloud summary", std::current_exception());
    }
    co_return version;
}

struct Stored {
    CloudDocument Document;
    bool HasSummary;
};
// Damage is an InvalidDataException. What is undamaged, but not understood, belongs to a newer game, and is a
// NotSupportedException.
Task<Stored> Open(CloudItem item, std::string summary, std::string ownerKey, CloudProgressBridge::Validation validate) {
    const auto verified =
        co_await Platform::RunOnWorker([text = std::move(item.Value)] { return CloudProgressDocument::Verify(text); });
    try {
        auto [stored, player] = co_await Platform::RunOnWorker([verified, summary, ownerKey] {
            const auto document = CloudProgressDocument::Read(verified, ownerKey);
            return std::pair(Stored{document, CloudPlayerSummary::Matches(summary, *document)}, document->ToSave());
        });
        co_await validate(std::move(player));
        co_return stored;
    } catch (const Platform::Exception&) {
        throw Platform::NotSupportedException("A newer game has stored this progress.", std::current_exception());
    }
}

}  // namespace

std::string CloudProgressBridge::NamespaceId() const {
    return "cloud/" + services->Project.Id + "/" + services->Project.Environment;
}

Task<CloudReadResult> CloudProgressBridge::ReadAsync(PlatformAccount account, CancellationToken token) {
    const auto gate = co_await services->AccountGate.Enter(token);
    const auto mark = co_await services->Store->FindMarkAsync();
    if (mark && mark == answer.Mark && account == answer.To) co_return answer.Result;
    answer = {account, mark, co_await AskAsync(account, std::move(token))};
    if (answer.Result.Status == CloudReadStatus::Unavailable) answer.Mark.reset();  // that may pass by itself
    co_return answer.Result;
}

Task<CloudReadResult> CloudProgressBridge::AskAsync(PlatformAccount account, CancellationToken token) {
    using enum CloudReadStatus;
    try {
        if (!co_await IsSignedIn(services, account)) co_return CloudReadResult{Unauthorized};
        const auto ownerKey = CloudProgressDocument::OwnerKeyOf(*account);
        const auto key = ProgressKey(ownerKey);
        auto offer = co_await LoadOffer(services, account);
        const auto items = co_await services->Cloud.LoadAsync({key, Summary}, false, last.Version);
        const auto item = items.find(key), summary = items.find(Summary);
        token.ThrowIfCancellationRequested();
        if (item == items.end()) co_return CloudReadResult{.Status = NotFound, .Offer = std::move(offer)};
        if (Platform::IsBlank(item->second.Version)) co_return CloudReadResult{Corrupt};
        if (item->second.Version != last.Version) {
            const auto stored =
                co_await Open(item->second, summary == items.end() ? "" : summary->second.Value, ownerKey, validate);
            const auto version = item->second.Version;
            last = {stored.HasSummary ? version : co_await RepairSummary(services, stored.Document, version),
                stored.Document};
        }
        if (!co_await IsSignedIn(services, account)) co_return CloudReadResult{Unauthorized};
        token.ThrowIfCancellationRequested();
        co_return CloudReadResult{Found, last.Version, last.Document,
            UtcTime(std::chrono::milliseconds(item->second.ModifiedUtcMilliseconds)), std::move(offer)};
    } catch (const Platform::OperationCanceledException&) {
        throw;
    } catch (const InvalidDataException&) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudReadResult{Corrupt};
    } catch (const Platform::NotSupportedException&) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudReadResult{NewerGame};
    } catch (...) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudReadResult{Unavailable};
    }
}

Task<CloudWriteResult> CloudProgressBridge::WriteAsync(
    PlatformAccount account, CloudWriteRequest request, CancellationToken token) {
    using enum CloudWriteStatus;
    if (request.Document->OwnerKey() != CloudProgressDocument::OwnerKeyOf(*account))
        co_return CloudWriteResult{Unauthorized};
    const auto gate = co_await services->AccountGate.Enter(token);
    try {
        if (!co_await IsSignedIn(services, account)) co_return CloudWriteResult{Unauthorized};
        if ((co_await LoadOffer(services, account)).Version != request.ExpectedAdminVersion)
            co_return CloudWriteResult{Conflict};
        token.ThrowIfCancellationRequested();
        const auto written = co_await Save(services, request.Document, request.ExpectedVersion);
        if (!co_await IsSignedIn(services, account)) co_return CloudWriteResult{Unauthorized};
        // An offer that came in between is to be answered before anything counts as agreed.
        if ((co_await LoadOffer(services, account)).Version != request.ExpectedAdminVersion)
            co_return CloudWriteResult{Conflict};
        if (written.Status == Written) last = {written.Version, request.Document};
        co_return written;
    } catch (const Platform::OperationCanceledException&) {
        throw;
    } catch (const Platform::CloudConflictException&) {
        co_return CloudWriteResult{Conflict};
    } catch (...) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        co_return CloudWriteResult{Unavailable};
    }
}

Task<bool> CloudProgressBridge::KeepsAsync(std::string ownerKey, std::string version) {
    const auto gate = co_await services->AccountGate.Enter();
    const auto player = co_await FindPlayer(services, ownerKey);
    if (!player) co_return false;
    auto text = co_await services->Cloud.FollowAsync(player->Id, ProgressKey(ownerKey), std::move(version));
    if (!text) co_return false;
    try {
        co_await Platform::RunOnWorker([stored = std::move(*text)] { CloudProgressDocument::Verify(stored); });
        co_return true;
    } catch (const InvalidDataException&) {
        Platform::LogFailureOnce("cloud save", std::current_exception());
        last = {};  // its owner has to see the damage, too
        co_return false;
    }
}

Task<std::optional<std::string>> CloudProgressBridge::FindAccountAsync(std::string ownerKey) {
    const auto player = co_await FindPlayer(services, std::move(ownerKey));
    co_return player ? std::optional(player->Subject) : std::nullopt;
}

Task<> CloudProgressBridge::DeletePlayerDataAsync(PlatformAccount account, CancellationToken token) {
    const auto gate = co_await services->AccountGate.Enter(token);
    const bool isCurrent = co_await IsSignedIn(services, account);
    if (!isCurrent) throw InvalidOperationException("The verified cloud account changed.");
    token.ThrowIfCancellationRequested();
    const bool isForgotten = co_await DayScript::ForgetPlayerAsync(services);
    if (!isForgotten) throw InvalidOperationException("Technical day profile deletion remains pending.");
    co_await services->Cloud.DeleteAllAsync();
}

}  // namespace Pelmora::Integrations
