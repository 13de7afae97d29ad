#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/SaveGameSynchronization.h"
#include "Pelmora.Core.Application/Persistence/StoredText.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Integrations {

using Core::Application::StoredText;

// A text file with a backup beside it. A write replaces the whole file or changes nothing. When it ends, the text is
// safely on the disk. Stores and processes that use the same file take turns. A write throws an IOException if another
// process has changed the file since this one last read or wrote it.
class AtomicFileTextStore : public std::enable_shared_from_this<AtomicFileTextStore> {
public:
    // `description` names the purpose of the file in error messages.
    AtomicFileTextStore(const std::string& directoryPath, const std::string& fileName, std::string_view description);

    // Returns the file's text, or null if there is no file. Returns the same object until the file changes.
    Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken token) const {
        return ReadAsync(paths.Primary, std::move(token));
    }
    Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken token) const {
        return ReadAsync(paths.Backup, std::move(token));
    }
    // Writes the file. The old file becomes the backup.
    Platform::Task<> CommitAsync(StoredText text, Platform::CancellationToken token) const {
        return WriteAsync(std::move(text), OldFile::BecomesBackup, std::move(token));
    }
    // Writes the file and leaves the backup as it is.
    Platform::Task<> RestorePrimaryAsync(StoredText text, Platform::CancellationToken token) const {
        return WriteAsync(std::move(text), OldFile::IsDeleted, std::move(token));
    }

    const std::filesystem::path& DirectoryPath() const { return paths.Directory; }
    const std::filesystem::path& PrimaryPath() const { return paths.Primary; }
    const std::filesystem::path& BackupPath() const { return paths.Backup; }
    const std::filesystem::path& TempPath() const { return paths.Temp; }
    const std::shared_ptr<Core::Application::SaveGameSynchronization>& Synchronization() const { return sync->Save; }

private:
    enum class OldFile { BecomesBackup, IsDeleted };
    struct Paths {
        std::filesystem::path Directory, Primary, Backup, Temp;
    };
    struct Content {
        StoredText Text;  // null if there is no file
        std::optional<Platform::Files::Mark> Mark;  // changes whenever the file changes; none if unknown
    };
    // Shared by all stores with the same path.
    struct FileSynchronization {
        explicit FileSynchronization(std::filesystem::path lockedFolder)
            : Save(std::make_shared<Core::Application::SaveGameSynchronization>(std::move(lockedFolder))) {}

        Platform::AsyncLock Lock;
        std::optional<Content> Known;  // content of the primary file after the last read or write
        const std::shared_ptr<Core::Application::SaveGameSynchronization> Save;
    };

    // Returns the file's content. If the text is still the same as in `known`, returns the same text object.
    static Content ReadIfChanged(const std::filesystem::path& path, const Content& known);
    static std::shared_ptr<FileSynchronization> SynchronizationOf(const std::filesystem::path& primary);
    Platform::Task<StoredText> ReadAsync(std::filesystem::path path, Platform::CancellationToken token) const;
    Platform::Task<> WriteAsync(StoredText text, OldFile oldFile, Platform::CancellationToken token) const;
    void Replace(const std::string& text, OldFile oldFile, const Platform::CancellationToken& token) const;

    Paths paths;
    std::shared_ptr<FileSynchronization> sync;
};

}  // namespace Pelmora::Integrations
