#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Configuration/ConfigurationPorts.h"
#include "Pelmora.Core.Application/Configuration/ConfigurationSnapshot.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Core::Application {

enum class ConfigurationActivationOrigin { Remote, LastKnownGood, PreviousLastKnownGood, BundledDefault };

struct ConfigurationActivationResult {
    ConfigurationActivationOrigin Origin;
    ConfigurationSnapshot Snapshot;
    std::string Diagnostics;  // why the sources that were tried before Origin had no usable snapshot
};

class ConfigurationUnavailableException final : public Platform::InvalidOperationException {
public:
    explicit ConfigurationUnavailableException(std::string diagnostics)
        : InvalidOperationException("No approved configuration snapshot is available. " + diagnostics),
          Diagnostics(std::move(diagnostics)) {}
    std::string_view Name() const noexcept override { return "ConfigurationUnavailableException"; }

    const std::string Diagnostics;
};

// Chooses the configuration that the game uses: from the server or, if none is approved there, the last good one on the
// device, the one before that, or the game's own. Create this object with std::make_shared.
// So far only tests use it.
class ConfigurationSnapshotRepository final :
    public IConfigurationSnapshotProvider,
    public std::enable_shared_from_this<ConfigurationSnapshotRepository> {
public:
    ConfigurationSnapshotRepository(
        std::shared_ptr<IConfigurationSnapshotSource> source, std::shared_ptr<IAtomicConfigurationStore> store)
        : source(std::move(source)), store(std::move(store)) {}

    // Chooses a configuration at the first call, and returns the same one afterwards.
    Platform::Task<Domain::ConfigurationSnapshotIdentity> GetActiveIdentityAsync(
        Platform::CancellationToken token = {}) override;
    // Chooses the game's configuration again. Throws if no approved configuration is found, and keeps the earlier one.
    Platform::Task<ConfigurationActivationResult> RefreshAsync(Platform::CancellationToken token = {});

private:
    Platform::Task<> KeepRemote(ConfigurationSnapshot remote, Platform::CancellationToken token);

    std::shared_ptr<IConfigurationSnapshotSource> source;
    std::shared_ptr<IAtomicConfigurationStore> store;
    Platform::AsyncLock lock;
    std::optional<ConfigurationActivationResult> active;
};

}  // namespace Pelmora::Core::Application
