/*
 * Offers a text file and its backup as the store for the saved game. Reads, commits and restores
 * go straight to one AtomicFileTextStore, so the rules on locking, cancelling and changes by other
 * processes are kept there.
 */
#pragma once

#include <string>

#include "Pelmora.Core.Application/Persistence/IAtomicSaveStore.h"
#include "Pelmora.Integrations/Persistence/AtomicFileTextStore.h"

namespace Pelmora::Integrations {

// Stores the save in a file, with the previous save as its backup.
class AtomicFileSaveStore final : public Core::Application::IAtomicSaveStore {
public:
    AtomicFileSaveStore(const std::string& directoryPath, const std::string& fileName)
        : files(std::make_shared<AtomicFileTextStore>(directoryPath, fileName, "save")) {}

    Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken token) override {
        return files->ReadPrimaryAsync(std::move(token));
    }
    Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken token) override {
        return files->ReadBackupAsync(std::move(token));
    }
    // If the primary holds A, committing B makes A the backup. Committing C then makes B the
    // backup, and A is gone.
    Platform::Task<> CommitAsync(StoredText serializedEnvelope, Platform::CancellationToken token) override {
        return files->CommitAsync(std::move(serializedEnvelope), std::move(token));
    }
    Platform::Task<> RestorePrimaryAsync(StoredText serializedEnvelope, Platform::CancellationToken token) override {
        return files->RestorePrimaryAsync(std::move(serializedEnvelope), std::move(token));
    }
    // Stores with the same path return the same object, because the text store shares it by path.
    const std::shared_ptr<Core::Application::SaveGameSynchronization>& Synchronization() const override {
        return files->Synchronization();
    }

    const std::filesystem::path& DirectoryPath() const { return files->DirectoryPath(); }
    const std::filesystem::path& PrimaryPath() const { return files->PrimaryPath(); }
    // For the file name "save.json", this ends in "save.json.bak" and the temporary path in
    // "save.json.tmp".
    const std::filesystem::path& BackupPath() const { return files->BackupPath(); }
    const std::filesystem::path& TempPath() const { return files->TempPath(); }

private:
    const std::shared_ptr<AtomicFileTextStore> files;
};

}  // namespace Pelmora::Integrations
