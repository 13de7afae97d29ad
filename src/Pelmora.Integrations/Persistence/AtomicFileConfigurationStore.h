/*
 * Offers a text file and its backup as the store for configuration snapshots. Calls go straight to
 * one AtomicFileTextStore, which does the locking, the replacing and the check for changes by
 * others. Its primary file is the last known good snapshot, its backup the previous one.
 */
#pragma once

#include <string>

#include "Pelmora.Core.Application/Configuration/ConfigurationPorts.h"
#include "Pelmora.Integrations/Persistence/AtomicFileTextStore.h"

namespace Pelmora::Integrations {

// Stores configuration snapshots in a file, with the previous one as its backup.
// So far only tests use it.
class AtomicFileConfigurationStore final : public Core::Application::IAtomicConfigurationStore {
public:
    // The last argument only words the errors: a blank directory gives "A configuration directory
    // is required."
    AtomicFileConfigurationStore(const std::string& directoryPath, const std::string& fileName)
        : files(std::make_shared<AtomicFileTextStore>(directoryPath, fileName, "configuration")) {}

    Platform::Task<StoredText> ReadLastKnownGoodAsync(Platform::CancellationToken token) override {
        return files->ReadPrimaryAsync(std::move(token));
    }
    Platform::Task<StoredText> ReadPreviousAsync(Platform::CancellationToken token) override {
        return files->ReadBackupAsync(std::move(token));
    }
    Platform::Task<> CommitAsync(StoredText serializedSnapshot, Platform::CancellationToken token) override {
        return files->CommitAsync(std::move(serializedSnapshot), std::move(token));
    }
    // Unlike a commit, this leaves the previous snapshot alone, so a bad file that is being
    // replaced does not push out the backup.
    Platform::Task<> RestoreLastKnownGoodAsync(
        StoredText serializedSnapshot, Platform::CancellationToken token) override {
        return files->RestorePrimaryAsync(std::move(serializedSnapshot), std::move(token));
    }

    const std::filesystem::path& DirectoryPath() const { return files->DirectoryPath(); }
    const std::filesystem::path& LastKnownGoodPath() const { return files->PrimaryPath(); }
    const std::filesystem::path& PreviousPath() const { return files->BackupPath(); }
    const std::filesystem::path& TempPath() const { return files->TempPath(); }

private:
    const std::shared_ptr<AtomicFileTextStore> files;
};

}  // namespace Pelmora::Integrations
