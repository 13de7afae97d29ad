#pragma once

#include "Pelmora.Core.Application/Persistence/StoredText.h"
#include "Pelmora.Core.Domain/Configuration/ConfigurationSnapshotIdentity.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// Tells which configuration the game runs on.
class IConfigurationSnapshotProvider {
public:
    virtual ~IConfigurationSnapshotProvider() = default;
    virtual Platform::Task<Domain::ConfigurationSnapshotIdentity> GetActiveIdentityAsync(
        Platform::CancellationToken token = {}) = 0;
};

// Where snapshots come from: their text, or none.
class IConfigurationSnapshotSource {
public:
    virtual ~IConfigurationSnapshotSource() = default;
    virtual Platform::Task<StoredText> ReadRemoteAsync(Platform::CancellationToken token) = 0;
    virtual Platform::Task<StoredText> ReadBundledDefaultAsync(Platform::CancellationToken token) = 0;
};

// The last good snapshot on the device and the one before it.
class IAtomicConfigurationStore {
public:
    virtual ~IAtomicConfigurationStore() = default;
    virtual Platform::Task<StoredText> ReadLastKnownGoodAsync(Platform::CancellationToken token) = 0;
    virtual Platform::Task<StoredText> ReadPreviousAsync(Platform::CancellationToken token) = 0;
    // The old last good snapshot becomes the previous one.
    virtual Platform::Task<> CommitAsync(StoredText serializedSnapshot, Platform::CancellationToken token) = 0;
    // The previous snapshot stays as it is.
    virtual Platform::Task<> RestoreLastKnownGoodAsync(
        StoredText serializedSnapshot, Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
