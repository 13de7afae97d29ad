/*
 * Picks the first approved configuration from a fixed order of sources and remembers it in memory.
 * RefreshAsync reads, decodes and checks one candidate at a time, stores it on the device where
 * that is needed, and only then makes it active. A candidate that fails adds a code to the
 * diagnostics, and the next one gets its turn; cancellation ends the whole refresh.
 * GetActiveIdentityAsync starts a refresh only while nothing is active.
 */
#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshotRepository.h"

#include <functional>

#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshotJsonCodec.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::Task;

namespace {

bool IsApproved(const ConfigurationSnapshotDecodeResult& decoded) {
    return decoded.IsUsable() && decoded.Snapshot->Status == ConfigurationSnapshotStatus::Approved;
}

StoredText TextOf(const ConfigurationSnapshot& snapshot) {
    return std::make_shared<const std::string>(ConfigurationSnapshotJsonCodec::Serialize(snapshot));
}

}  // namespace

Task<Domain::ConfigurationSnapshotIdentity> ConfigurationSnapshotRepository::GetActiveIdentityAsync(
    CancellationToken token) {
    if (active) co_return active->Snapshot.Identity;
    co_return (co_await RefreshAsync(std::move(token))).Snapshot.Identity;
}

Task<ConfigurationActivationResult> ConfigurationSnapshotRepository::RefreshAsync(CancellationToken token) {
    using enum ConfigurationActivationOrigin;
    // Held until the coroutine ends, so two refreshes cannot mix their steps, such as the read and
    // the later write in KeepRemote.
    const auto lease = co_await lock.Enter(token);

    struct Candidate {
        ConfigurationActivationOrigin Origin;
        std::string Label;
        std::function<Task<StoredText>()> Read;
        std::string KeepFailure = {};
        // Stores the snapshot as the last good one; empty if that is not necessary.
        std::function<Task<>(const ConfigurationSnapshot&)> Keep = {};
    };
    // The order is the order of preference. Reading is wrapped in functions, so the loop reads a
    // source only after those before it have failed.
    const Candidate candidates[] = {
        {Remote, "remote", [&] { return source->ReadRemoteAsync(token); }, "remote-lkg-commit-failed",
            [&](const auto& snapshot) { return KeepRemote(snapshot, token); }},
        {LastKnownGood, "lkg", [&] { return store->ReadLastKnownGoodAsync(token); }},
        {PreviousLastKnownGood, "previous-lkg", [&] { return store->ReadPreviousAsync(token); },
            "previous-lkg-restore-failed",
            [&](const auto& snapshot) { return store->RestoreLastKnownGoodAsync(TextOf(snapshot), token); }},
        {BundledDefault, "bundled", [&] { return source->ReadBundledDefaultAsync(token); }},
    };
    std::string diagnostics;
    const auto note = [&](const std::string& code) { diagnostics += (diagnostics.empty() ? "" : ";") + code; };

    for (const auto& candidate : candidates) {
        StoredText text;
        // A failed read leaves the text null, so it adds two codes:
        // remote-read-failed;remote-missing.
        try {
            text = co_await candidate.Read();
        } catch (const Platform::OperationCanceledException&) {
            // Without this handler, the one below would treat cancellation as a failed source and
            // go on to the next.
            throw;
        } catch (...) {
            note(candidate.Label + "-read-failed");
        }
        if (!text) {
            note(candidate.Label + "-missing");
            continue;
        }
        const auto decoded = ConfigurationSnapshotJsonCodec::Decode(*text);
        if (!IsApproved(decoded)) {
            // Gives codes such as remote-not-approved or lkg-fingerprint-mismatch.
            note(candidate.Label + "-" + (decoded.IsUsable() ? "not-approved" : decoded.ErrorCode));
            continue;
        }
        try {
            if (candidate.Keep) co_await candidate.Keep(*decoded.Snapshot);
        } catch (const Platform::OperationCanceledException&) {
            throw;
        } catch (...) {
            // A snapshot that cannot be stored is not used: after a restart, the game could have another one.
            note(candidate.KeepFailure);
            continue;
        }
        // Nothing else sets active, so a refresh that throws leaves the earlier choice in place.
        active = ConfigurationActivationResult{candidate.Origin, *decoded.Snapshot, diagnostics};
        co_return *active;
    }
    throw ConfigurationUnavailableException(diagnostics);
}

Task<> ConfigurationSnapshotRepository::KeepRemote(ConfigurationSnapshot remote, CancellationToken token) {
    const auto current = co_await store->ReadLastKnownGoodAsync(token);
    if (current) {
        const auto decoded = ConfigurationSnapshotJsonCodec::Decode(*current);
        if (!IsApproved(decoded)) {
            // Not CommitAsync, because that would replace the previous good snapshot with the bad one.
            co_await store->RestoreLastKnownGoodAsync(TextOf(remote), token);
            co_return;
        }
        // Committing the same snapshot again would also make it the previous one, and the older
        // snapshot there would be lost.
        if (decoded.Snapshot->Identity.Fingerprint == remote.Identity.Fingerprint) co_return;
    }
    co_await store->CommitAsync(TextOf(remote), token);
}

}  // namespace Pelmora::Core::Application
