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

// One text file with a backup beside it. A write replaces the file whole or leaves it as it was, and has reached the
// device when it ends. All stores over the same path, in whatever letter case, take turns, and so do other processes: a
// write fails with an IOException when one of them has changed the file since it was last read here.
class AtomicFileTextStore : public std::enable_shared_from_this<AtomicFileTextStore> {
public:
    // The description names the file's purpose in failures.
    AtomicFileTextStore(const std::string& directoryPath, const std::string& fileName, std::string_view description);

    // The whole text, or none when there is no file; the same object while the primary's bytes are unchanged.
    Platform::Task<StoredText> ReadPrimaryAsync(Platform::CancellationToken token) const {
        return ReadAsync(paths.Primary, std::move(token));
    }
    Platform::Task<StoredText> ReadBackupAsync(Platform::CancellationToken token) const {
        return ReadAsync(paths.Backup, std::move(token));
    }
    // The old primary becomes the backup.
    Platform::Task<> CommitAsync(StoredText text, Platform::CancellationToken token) const {
        return WriteAsync(std::move(text), true, std::move(token));
    }
    // The backup stays as it is.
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
        StoredText Text;  // null when there is no file
        std::optional<Platform::Files::Mark> Mark;  // while a file has it, it holds the text
    };
    // What all stores over one path share.
    struct FileSynchronization {
        explicit FileSynchronization(std::filesystem::path meetingFolder)
            : Save(std::make_shared<Core::Application::SaveGameSynchronization>(std::move(meetingFolder))) {}

        Platform::AsyncLock Lock;
        std::optional<Content> Known;  // the primary as it was last read or written
        const std::shared_ptr<Core::Application::SaveGameSynchronization> Save;
    };

    // What a file holds by now, as the known object where that is still the same.
    static Content Look(const std::filesystem::path& path, const Content& known);
    static std::shared_ptr<FileSynchronization> For(const std::filesystem::path& primary);
    Platform::Task<StoredText> ReadAsync(std::filesystem::path path, Platform::CancellationToken token) const;
    Platform::Task<> WriteAsync(StoredText text, bool keepsOld, Platform::CancellationToken token) const;
    void Replace(const std::string& text, bool keepsOld, const Platform::CancellationToken& token) const;

    Paths paths;
    std::shared_ptr<FileSynchronization> file;
};

}  // namespace Pelmora::Integrations
