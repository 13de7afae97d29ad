#pragma once

#include "Pelmora.Core.Application/Persistence/StoredText.h"
#include "Pelmora.Core.Domain/Configuration/ConfigurationSnapshotIdentity.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// Tells which version of its configuration the game uses.
class IConfigurationSnapshotProvider {
public:
    virtual ~IConfigurationSnapshotProvider() = default;
    virtual Platform::Task<Domain::ConfigurationSnapshotIdentity> GetActiveIdentityAsync(
        Platform::CancellationToken token = {}) = 0;
};

// Reads the text of the game's configuration: the server's version, or the one that comes with the game. The functions
// return null if there is none.
class IConfigurationSnapshotSource {
public:
    virtual ~IConfigurationSnapshotSource() = default;
    virtual Platform::Task<StoredText> ReadRemoteAsync(Platform::CancellationToken token) = 0;
    virtual Platform::Task<StoredText> ReadBundledDefaultAsync(Platform::CancellationToken token) = 0;
};

// Stores the last good configuration snapshot on the device and the one before it.
class IAtomicConfigurationStore {
public:
    virtual ~IAtomicConfigurationStore() = default;
    virtual Platform::Task<StoredText> ReadLastKnownGoodAsync(Platform::CancellationToken token) = 0;
    virtual Platform::Task<StoredText> ReadPreviousAsync(Platform::CancellationToken token) = 0;
    // Stores a configuration snapshot that the game has checked and accepted. The snapshot that was stored before
    // becomes the previous one.
    virtual Platform::Task<> CommitAsync(StoredText serializedSnapshot, Platform::CancellationToken token) = 0;
    // Replaces the last good snapshot. Unlike CommitAsync, does not change what ReadPreviousAsync returns.
    virtual Platform::Task<> RestoreLastKnownGoodAsync(
        StoredText serializedSnapshot, Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
