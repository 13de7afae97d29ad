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

// A text file with a backup beside it. A write replaces the whole file or changes nothing, and is safely on the disk
// when it ends. All stores with the same path (in upper or lower case) take turns, and so do other processes. A write
// throws an IOException if another process has changed the file since it was last read here.
class AtomicFileTextStore : public std::enable_shared_from_this<AtomicFileTextStore> {
public:
    // `description` names the purpose of the file in error messages.
    AtomicFileTextStore(const std::string& directoryPath, const std::string& fileName, std::string_view description);

    // The text of the file, or null if there is no file. The same object each time until the file changes.
    Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken token) const {
        return ReadAsync(paths.Primary, std::move(token));
    }
    Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken token) const {
        return ReadAsync(paths.Backup, std::move(token));
    }
    // Writes the file. The old file becomes the backup.
    Platform::Task<> CommitAsync(StoredText text, Platform::CancellationToken token) const {
        return WriteAsync(std::move(text), true, std::move(token));
    }
    // Writes the file and leaves the backup as it is.
    Platform::Task<> RestorePrimaryAsync(StoredText text, Platform::CancellationToken token) const {
        return WriteAsync(std::move(text), false, std::move(token));
    }

    const std::filesystem::path& DirectoryPath() const { return paths.Directory; }
    const std::filesystem::path& PrimaryPath() const { return paths.Primary; }
    const std::filesystem::path& BackupPath() const { return paths.Backup; }
    const std::filesystem::path& TempPath() const { return paths.Temp; }
    const std::shared_ptr<Core::Application::SaveGameSynchronization>& Synchronization() const { return file->Save; }

private:
    struct Paths {
        std::filesystem::path Directory, Primary, Backup, Temp;
    };
    struct Content {
        StoredText Text;  // null if there is no file
        std::optional<Platform::Files::Mark> Mark;  // the file's mark when the text was read
    };
    // Shared by all stores with the same path.
    struct FileSynchronization {
        explicit FileSynchronization(std::filesystem::path lockedFolder)
            : Save(std::make_shared<Core::Application::SaveGameSynchronization>(std::move(lockedFolder))) {}

        Platform::AsyncLock Lock;
        std::optional<Content> Known;  // content of the primary file after the last read or write
        const std::shared_ptr<Core::Application::SaveGameSynchronization> Save;
    };

    // Returns the content of the file: the same text object as in `known` if it has not changed.
    static Content ReadIfChanged(const std::filesystem::path& path, const Content& known);
    static std::shared_ptr<FileSynchronization> SynchronizationOf(const std::filesystem::path& primary);
    Platform::Task<StoredText> ReadAsync(std::filesystem::path path, Platform::CancellationToken token) const;
    Platform::Task<> WriteAsync(StoredText text, bool keepsOld, Platform::CancellationToken token) const;
    void Replace(const std::string& text, bool keepsOld, const Platform::CancellationToken& token) const;

    Paths paths;
    std::shared_ptr<FileSynchronization> file;
};

}  // namespace Pelmora::Integrations
