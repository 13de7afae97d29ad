/*
 * Runs CloudSyncLocalStore on a save kept in memory and checks what the sync steps write into it.
 * Open builds a fresh save with a store on it, and Reopen puts another store on the same save,
 * which plays another account, namespace or program. CaptureAsync returns a snapshot that the
 * tests hand on to RecordUploadAttemptAsync, AcknowledgeAsync and AdoptAsync; these answer false
 * when the save no longer fits the snapshot. Saved and Play bypass the store and use the
 * repository, so they show and change what is really stored.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Cloud/CloudSyncLocalStore.h"
#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Core::Application {
namespace {

using Platform::MainQueue::Await;

constexpr bool TakesOver = true;         // for CaptureAsync
constexpr bool MayJoinNamespace = true;  // for Binding

class CloudSyncLocalStoreTests : public testing::Test {
protected:
    // Open signs in with this account when a test passes no Binding.
    const std::string owner =
        CloudProgressDocument::OwnerKeyOf({PlatformAccountProvider::Google, "s", "player-1", "b"});
    std::shared_ptr<SaveGameRepository> save;

    // Replaces `save`, so after a second call Saved, Play and ReadOwnerAsync work on the newer
    // save.
    std::shared_ptr<CloudSyncLocalStore> Open(
        std::string_view payload = "{}", CloudSyncLocalStore::Binding binding = {}) {
        // The save starts at revision 0, so a test can tell from Saved()->Revision() whether a
        // call wrote anything.
        const auto first = SaveGameJsonCodec::Create(0, "abc", payload);
        save = std::make_shared<SaveGameRepository>(std::make_shared<MemorySaveStore>(first->FileText()));
        // An empty OwnerKey means that the test gave no binding, so the usual account and
        // namespace are used.
        return Reopen(binding.OwnerKey.empty() ? CloudSyncLocalStore::Binding{owner, "cloud/p/e"} : binding);
    }
    std::shared_ptr<CloudSyncLocalStore> Reopen(CloudSyncLocalStore::Binding binding) {
        return std::make_shared<CloudSyncLocalStore>(save, "abc", std::move(binding));
    }
    SaveGame Saved() { return Await(save->LoadAsync()).Envelope; }
    void Play(std::string_view root) {
        // Starts from the stored payload, so the sync records in it are carried along to the next
        // revision. Without them the store would see an unlinked save and not new progress in a
        // linked one.
        auto payload = Saved()->Payload();
        payload.Set({}, root, JsonValue::Object());
        Await(save->SaveAsync(SaveGameJsonCodec::Create(Saved()->Revision() + 1, "abc", payload)));
    }
};

// The literal checksums pin what is stored after each step. A renamed field or another value in
// the sync records changes them, even if the store can still read its own output.
TEST_F(CloudSyncLocalStoreTests, SyncRecordsKeepTheirStoredFormat) {
    const auto store = Open();
    const auto seen = Await(store->CaptureAsync({}, TakesOver));
    EXPECT_EQ(Saved()->Checksum(), "6634553c949f8eebc25eed2cce7c4c71f4ce3cdc917859ab6a95b1d1602e67c1");
    // The first capture raised the revision from 0 to 1. Repeating it for the same owner must not
    // write again.
    Await(store->CaptureAsync({}));
    EXPECT_EQ(Saved()->Revision(), 1) << "is noted already";
    EXPECT_TRUE(Await(store->RecordUploadAttemptAsync(seen, {})));
    EXPECT_EQ(Saved()->Checksum(), "58ec5f0995b1f9503884dc218aea2a7f9b3498a27c304d98c21c8c7a88fb237f");
    EXPECT_TRUE(Await(store->AcknowledgeAsync(seen, "7", {})));
    EXPECT_EQ(Saved()->Checksum(), "01130ba85e353f9c0134e75e259cd78f0659b669e4b05b7417fb216cc11dbe17");
    // Nothing was played since the snapshot, so the acknowledged content is still the local
    // content.
    EXPECT_FALSE(Await(store->CaptureAsync({})).IsDirty());
}

// The cloud document comes from an install named "xyz". Adopting it replaces the install id "abc"
// too, not just the progress.
TEST_F(CloudSyncLocalStoreTests, ReplacesTheLocalPlayerWithTheCloudSave) {
    const auto store = Open(R"({"settings":{"locale":"ja"}})");
    const auto seen = Await(store->CaptureAsync({}, TakesOver));
    const auto cloud = CloudProgressDocument::Capture(SaveGameJsonCodec::Create(0, "xyz", R"({"trucks":{}})"), owner);
    EXPECT_TRUE(Await(store->AdoptAsync(seen, cloud, cloud, "7", {})));
    EXPECT_EQ(Saved()->Checksum(), "523c7168457abbb5515d79305e050ceecd9d9549e1cea1d251a5b5c24937863b");
    EXPECT_EQ(Saved()->InstallId(), "xyz");
}

TEST_F(CloudSyncLocalStoreTests, KeepsProgressMadeDuringASynchronization) {
    const auto store = Open();
    const auto seen = Await(store->CaptureAsync({}, TakesOver));
    Play("trucks");
    // Adopting would overwrite the progress that Play saved after the snapshot, so it is refused.
    // Acknowledging the same snapshot is still allowed, because it notes what was sent and leaves
    // the newer progress dirty.
    EXPECT_FALSE(Await(store->AdoptAsync(seen, seen.Document, seen.Document, "7", {})));
    EXPECT_TRUE(Await(store->AcknowledgeAsync(seen, "7", {}))) << "what was sent was stored";
    EXPECT_TRUE(Await(store->CaptureAsync({})).IsDirty()) << "and more has to be";
    EXPECT_FALSE(Await(store->AcknowledgeAsync(seen, "8", {}))) << "that answer comes too late";
}

TEST_F(CloudSyncLocalStoreTests, LinksTheSaveToOtherAccountsOrServicesOnlyOnRequest) {
    const auto first = Open();
    Await(first->AcknowledgeAsync(Await(first->CaptureAsync({}, TakesOver)), "7", {}));
    // The save is linked to the online services "cloud/p/e". Other online services may use the save only with the flag
    // MayJoinNamespace.
    EXPECT_THROW(Await(Reopen({owner, "cloud/p/f"})->CaptureAsync({})), Platform::InvalidDataException);
    const auto otherServices = Reopen({owner, "cloud/p/f", MayJoinNamespace});
    // Capturing with the flag is enough to link the save to "cloud/p/f". The new namespace starts
    // without a baseline, since version "7" means something only in "cloud/p/e".
    EXPECT_FALSE(Await(otherServices->CaptureAsync({})).HasBaseline());
    // A snapshot taken for one namespace can't be acknowledged by a store of another, so version
    // "8" must not replace "7".
    EXPECT_FALSE(Await(first->AcknowledgeAsync(Await(otherServices->CaptureAsync({})), "8", {})));
    EXPECT_EQ(Await(first->CaptureAsync({})).Baseline.RemoteVersion, "7") << "as it was left";
    EXPECT_EQ(Await(CloudSyncLocalStore::ReadOwnerAsync(save, "cloud/p/f")), owner);
    // A namespace that the save never joined has no owner, which differs from having another
    // owner.
    EXPECT_EQ(Await(CloudSyncLocalStore::ReadOwnerAsync(save, "cloud/p/g")), std::nullopt);

    // The player makes progress, then signs in with another account. The save belongs to `owner` until AdoptAsync is
    // called.
    Play("economy");
    const std::string otherOwner(64, 'a');
    const auto otherAccount = Reopen({otherOwner, "cloud/p/e"});
    const auto revision = Saved()->Revision();
    // ClaimAsync puts the new owner's key on the snapshot in hand and writes nothing. That is why
    // the revision stays the same and the upload attempt below is refused until AdoptAsync has
    // stored the new owner.
    const auto foreign = Await(otherAccount->CaptureAsync({})), claimed = Await(otherAccount->ClaimAsync(foreign));
    EXPECT_EQ(foreign.Document->OwnerKey(), owner);
    EXPECT_EQ(claimed.Document->OwnerKey(), otherOwner);
    EXPECT_EQ(Saved()->Revision(), revision) << "left as it was";
    EXPECT_FALSE(Await(otherAccount->RecordUploadAttemptAsync(claimed, {}))) << "before it is taken over";
    EXPECT_TRUE(Await(otherAccount->AdoptAsync(claimed, claimed.Document, nullptr, "", {})));
    EXPECT_EQ(Await(CloudSyncLocalStore::ReadOwnerAsync(save, "cloud/p/e")), otherOwner);
}

// An owner noted by CaptureAsync is provisional: another account may still capture the progress as
// its own. The recorded upload attempt makes the claim final, and from then on the other account
// sees a document of `owner`.
TEST_F(CloudSyncLocalStoreTests, ProgressBelongsToTheAccountThatFirstUploadsIt) {
    const auto store = Open(R"({"economy":{}})");
    const std::string other(64, 'a');
    // Without TakesOver the unlinked save is just read, so its revision stays 0.
    EXPECT_FALSE(Await(store->CaptureAsync({})).IsClaimed);
    EXPECT_EQ(Saved()->Revision(), 0);
    EXPECT_FALSE(Await(store->CaptureAsync({}, TakesOver)).IsClaimed);
    EXPECT_EQ(Await(CloudSyncLocalStore::ReadOwnerAsync(save, "cloud/p/e")), owner) << "who may go on choosing";
    EXPECT_EQ(Await(Reopen({other, "cloud/p/e"})->CaptureAsync({})).Document->OwnerKey(), other);
    EXPECT_TRUE(Await(store->RecordUploadAttemptAsync(Await(store->CaptureAsync({})), {})));
    EXPECT_TRUE(Await(store->CaptureAsync({})).IsClaimed);
    EXPECT_EQ(Await(Reopen({other, "cloud/p/e"})->CaptureAsync({})).Document->OwnerKey(), owner);
}

TEST_F(CloudSyncLocalStoreTests, RecordsNothingInAnotherAccountsSave) {
    const auto store = Open();
    const auto seen = Await(store->CaptureAsync({}, TakesOver));
    const std::string other(64, 'a');
    // This takeover succeeds because `store` has captured but not yet recorded an upload. The
    // snapshot `seen` is now out of date, and the calls below must not write with it.
    Await(Reopen({other, "cloud/p/e"})->CaptureAsync({}, TakesOver));  // another program signs in with another account
    EXPECT_FALSE(Await(store->RecordUploadAttemptAsync(seen, {})));
    EXPECT_FALSE(Await(store->AcknowledgeAsync(seen, "7", {})));
    // Forgetting the cloud must leave the link of the other account in place.
    Await(store->ForgetCloudAsync({}));
    EXPECT_EQ(Await(CloudSyncLocalStore::ReadOwnerAsync(save, "cloud/p/e")), other);
}

// Old saves contain no id of their online services.
TEST_F(CloudSyncLocalStoreTests, ReadsSyncRecordsOfOldSaves) {
    // A record with schemaVersion 1 has no namespaceId, so nothing tells which services its
    // version "7" came from.
    const auto payload = R"({"cloudSync":{"acknowledgedLocalRevision":0,"baseHash":")" + std::string(64, 'b') +
        R"(","ownerKey":")" + owner + R"(","remoteVersion":"7","schemaVersion":1},"economy":{}})";
    EXPECT_THROW(Await(Open(payload)->CaptureAsync({})), Platform::InvalidDataException) << "until the player signs in";
    EXPECT_EQ(Await(CloudSyncLocalStore::ReadOwnerAsync(save, "cloud/p/e")), std::nullopt);
    // Open builds the old save anew. Joining a namespace doesn't trust the old version as a
    // baseline; it is set aside under "legacy-unscoped" instead of being lost.
    EXPECT_FALSE(Await(Open(payload, {owner, "cloud/p/e", MayJoinNamespace})->CaptureAsync({})).HasBaseline());
    EXPECT_EQ(
        Saved()->Payload().Find({"cloudSync", "previousBaselines", "legacy-unscoped"})->ReadText("remoteVersion"), "7");
}

TEST_F(CloudSyncLocalStoreTests, RefusesDamagedSyncRecords) {
    const std::string hash(64, 'b');
    // Builds a record that is valid with the arguments ("7", hash, 0). The check below proves this
    // first, so that a refusal comes from the changed argument and not from the rest of the text.
    const auto note = [&](std::string version, std::string base, int revision, std::string more = "{}") {
        return R"({"cloudSync":{"acknowledgedLocalRevision":)" + std::to_string(revision) + R"(,"baseHash":")" + base +
            R"(","namespaceId":"cloud/p/e","ownerKey":")" + owner + R"(","previousBaselines":)" + more +
            R"(,"remoteVersion":")" + version + R"(","schemaVersion":2}})";
    };
    EXPECT_NO_THROW(Await(Open(note("7", hash, 0))->CaptureAsync({})));
    // The cases are a version without its hash, neither of them, revision 1 although the save is
    // at revision 0, a negative revision, and a list of previous baselines that names the current
    // namespace.
    for (const auto& payload : {note("7", "", 0), note("", "", 0), note("7", hash, 1), note("7", hash, -2),
             note("7", hash, 0, R"({"cloud/p/e":{}})")})
        EXPECT_THROW(Await(Open(payload)->CaptureAsync({})), Platform::InvalidDataException) << payload;
}

}  // namespace
}  // namespace Pelmora::Core::Application
