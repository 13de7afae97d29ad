/*
 * Checks the text format of configuration snapshots and the order in which the repository looks
 * for one. The codec tests damage a good snapshot in one place and compare the error code. The
 * repository tests put texts into a fake source and into real files, refresh, and then compare the
 * origin, the diagnostics and the files left behind. The order is remote, last known good,
 * previous last known good, bundled default.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshotJsonCodec.h"
#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshotRepository.h"
#include "Pelmora.Integrations/Persistence/AtomicFileConfigurationStore.h"
#include "Pelmora.Integrations/Persistence/SaveFolder.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Integrations {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;
using enum ConfigurationSnapshotStatus;

// The modules are passed with "b" before "a" on purpose, as the codec has to sort them.
std::string Snapshot(std::string content, ConfigurationSnapshotStatus status = Approved) {
    return ConfigurationSnapshotJsonCodec::Serialize(
        ConfigurationSnapshotJsonCodec::Create(std::move(content), "balance.1", 1, status, R"({"b":2,"a":1})"));
}

// Changes only the first occurrence. The searched text must be there, because replace throws if
// find gives npos.
std::string Replaced(std::string text, std::string_view from, std::string_view to) {
    return text.replace(text.find(from), from.size(), to);
}

TEST(ConfigurationSnapshotCodec, RefusesEveryDamagedOrChangedSnapshot) {
    const std::string content =
        R"("modules":{"a":1,"b":2},"rngProtocolVersion":1,"schemaVersion":1,"status":"approved"})";
    // The fingerprint covers a format line and the sorted JSON without the fingerprint property
    // itself, which could not contain its own hash.
    const auto fingerprint = Platform::Sha256Hex(
        "format=config-snapshot.v1\n{\"balanceVersion\":\"balance.1\",\"contentVersion\":\"c1\"," + content);
    EXPECT_EQ(Snapshot("c1"),
        "{\"balanceVersion\":\"balance.1\",\"contentVersion\":\"c1\",\"fingerprint\":\"" + fingerprint + "\"," +
            content);

    const auto good = Snapshot("c1");
    // An empty code means that the text is accepted, so spaces and the order of properties do not
    // matter. Identifiers may have 128 characters: that case passes the identifier check and fails
    // only at the fingerprint, while 129 fail earlier. Changing "approved" to "candidate" gives a
    // valid status, but the fingerprint no longer fits.
    const std::pair<std::string, std::string_view> cases[] = {
        {good, ""},
        {Replaced(Replaced(good, "{\"a\":1,\"b\":2}", "{ \"b\":2, \"a\":1 }"), "{", "{ "), ""},
        {" ", "empty-snapshot"},
        {good + "1", "invalid-json"},
        {Replaced(good, "Version\":1,\"status", "Version\":\"1\",\"status"), "invalid-schema-version"},
        {Replaced(good, "schemaVersion\":1", "schemaVersion\":2"), "future-schema-version"},
        {Replaced(good, "schemaVersion\":1", "schemaVersion\":0"), "unsupported-past-schema-version"},
        {Replaced(good, ",\"status\":\"approved\"", ""), "unexpected-snapshot-property"},
        {Replaced(good, "c1", "c 1"), "invalid-version-identifier"},
        {Replaced(good, "c1", std::string(129, 'c')), "invalid-version-identifier"},
        {Replaced(good, "c1", std::string(128, 'c')), "fingerprint-mismatch"},
        {Replaced(good, "rngProtocolVersion\":1", "rngProtocolVersion\":0"), "invalid-rng-protocol-version"},
        {Replaced(good, "approved", "Approved"), "invalid-status"},
        {Replaced(good, "{\"a\":1,\"b\":2}", "[]"), "invalid-modules"},
        {Replaced(good, "fingerprint\":\"", "fingerprint\":\"F"), "invalid-fingerprint"},
        {Replaced(good, "approved", "candidate"), "fingerprint-mismatch"},
    };
    for (const auto& [text, code] : cases)
        EXPECT_EQ(ConfigurationSnapshotJsonCodec::Decode(text).ErrorCode, code) << text;
}

// Stands in for the network and the bundled file. Tests change its fields between calls.
struct Source final : IConfigurationSnapshotSource {
    std::string Remote, Bundled;
    bool Fails = false;

    // An empty string becomes a null pointer, which the repository reports as missing.
    static StoredText TextOf(const std::string& text) {
        return text.empty() ? nullptr : std::make_shared<const std::string>(text);
    }
    Platform::Task<StoredText> ReadRemoteAsync(Platform::CancellationToken) override {
        // The co_return below makes this a coroutine, so the exception goes to the task's promise
        // first. Fails wins over any text in Remote.
        if (Fails) throw Platform::IOException("no network");
        co_return TextOf(Remote);
    }
    Platform::Task<StoredText> ReadBundledDefaultAsync(Platform::CancellationToken) override {
        co_return TextOf(Bundled);
    }
};

TEST(ConfigurationSnapshotRepository, UsesTheFirstSourceWithAnApprovedSnapshot) {
    using enum ConfigurationActivationOrigin;
    // The last string stays empty and stands for a missing file or source.
    const std::string one = Snapshot("one"), two = Snapshot("two"), draft = Snapshot("draft", Candidate), none;
    // A new remote snapshot moves the current one to previous: "two" over "one" leaves two, one.
    // The same snapshot again moves nothing, so "two" stays as previous. A damaged current file is
    // never moved, so it cannot push out a good previous one. If only the previous snapshot is
    // usable, it is copied back to current. The bundled default is used without being written, so
    // the damaged "{" remains.
    struct {
        std::string remote, current, previous, bundled;
        bool fails;
        ConfigurationActivationOrigin origin;
        std::string_view diagnostics, currentAfter, previousAfter;
    } const cases[] = {
        {one, none, none, none, false, Remote, "", one, none},
        {two, one, none, none, false, Remote, "", two, one},
        {one, one, two, none, false, Remote, "", one, two},
        {two, "{", one, none, false, Remote, "", two, one},
        {draft, one, none, none, false, LastKnownGood, "remote-not-approved", one, none},
        {none, none, one, none, true, PreviousLastKnownGood, "remote-read-failed;remote-missing;lkg-missing", one, one},
        {"{", "{", none, two, false, BundledDefault, "remote-invalid-json;lkg-invalid-json;previous-lkg-missing", "{",
            none},
    };
    for (const auto& test : cases) {
        const SaveFolder folder;
        // Each case has its own folder and a new repository, so neither files nor an active
        // snapshot carry over.
        const auto store = std::make_shared<AtomicFileConfigurationStore>(folder.Folder.string(), "config.json");
        if (!test.current.empty()) folder.Put(store->LastKnownGoodPath(), test.current.c_str());
        if (!test.previous.empty()) folder.Put(store->PreviousPath(), test.previous.c_str());
        const auto source = std::make_shared<Source>();
        source->Remote = test.remote;
        source->Bundled = test.bundled;
        source->Fails = test.fails;
        const auto result = Await(std::make_shared<ConfigurationSnapshotRepository>(source, store)->RefreshAsync());
        EXPECT_EQ(result.Origin, test.origin);
        EXPECT_EQ(result.Diagnostics, test.diagnostics);
        const auto after = [](std::string_view text) { return text.empty() ? "(none)" : std::string(text); };
        EXPECT_EQ(SaveFolder::Read(store->LastKnownGoodPath()), after(test.currentAfter));
        EXPECT_EQ(SaveFolder::Read(store->PreviousPath()), after(test.previousAfter));
    }
}

TEST(ConfigurationSnapshotRepository, KeepsTheActiveSnapshotIfAllSourcesAreMissing) {
    const SaveFolder folder;
    const auto source = std::make_shared<Source>();
    const auto repository = std::make_shared<ConfigurationSnapshotRepository>(
        source, std::make_shared<AtomicFileConfigurationStore>(folder.Folder.string(), "config.json"));
    try {
        Await(repository->GetActiveIdentityAsync());
        FAIL();
    } catch (const ConfigurationUnavailableException& error) {
        // Every source that failed leaves its own code, in the order in which the sources were
        // tried.
        EXPECT_EQ(error.Diagnostics, "remote-missing;lkg-missing;previous-lkg-missing;bundled-missing");
        EXPECT_EQ(error.what(), "No approved configuration snapshot is available. " + error.Diagnostics);
    }
    // The failed attempt is not remembered: the next request for the identity looks through the
    // sources again.
    source->Bundled = Snapshot("one");
    EXPECT_EQ(Await(repository->GetActiveIdentityAsync()).ContentVersion, "one");
    source->Bundled = "";
    // The refresh finds nothing in the folder either, so the "one" below can come only from the
    // repository's memory. A failed refresh must not clear it.
    EXPECT_THROW(Await(repository->RefreshAsync()), ConfigurationUnavailableException);
    EXPECT_EQ(Await(repository->GetActiveIdentityAsync()).ContentVersion, "one");
}

}  // namespace
}  // namespace Pelmora::Integrations
