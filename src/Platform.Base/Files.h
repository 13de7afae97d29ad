#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Files that must survive a crash. All functions block until the disk has answered, so call them on worker threads.
// They throw an IOException that names the file and the reason.
namespace Platform::Files {

using Path = std::filesystem::path;

// The content of the file, or none if the file does not exist.
std::optional<std::string> Read(const Path& path);
// Whether the file exists and holds exactly these bytes.
bool Holds(const Path& path, std::string_view bytes);

// Identifies one version of a file, to notice a change without reading it.
struct Mark {
    std::uint64_t Device, Number, Size;
    std::int64_t ChangedNanoseconds;

    bool operator==(const Mark&) const = default;
};
// None if there is no such file, or if it changed in the last 2 seconds: another change might then leave the same mark.
std::optional<Mark> FindMark(const Path& path);

// Creates the folder with its missing parents.
void CreateFolder(const Path& folder);
// Creates a file, which must not exist yet. Returns when its bytes are safely on the disk.
void WriteNew(const Path& path, std::string_view bytes);
// Renames a file in one step. If there is a file `to`, it is replaced.
void Rename(const Path& from, const Path& to);
// Replaces `target` by `source`, in one step if the file system can do that. The old target, if any, becomes `backup`.
void ReplaceKeeping(const Path& source, const Path& target, const Path& backup);
// Returns when all names that were added or changed in this folder are safely on the disk.
void FlushFolder(const Path& folder);
// Deletes the file if it is there.
void Delete(const Path& path);
// Deletes the folder with everything in it, if it is there.
void DeleteFolder(const Path& folder);

// Locks a folder for as long as this object exists, also against other processes that use this class. The constructor
// waits up to 30 seconds for another lock to end, then throws an IOException; it throws earlier if `givesUp` returns
// true. If the folder does not exist or its file system has no locks, nothing is locked.
class FolderLock {
public:
    explicit FolderLock(const Path& folder, bool (*givesUp)() = nullptr);
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;
    ~FolderLock();

private:
    int folder;
};

}  // namespace Platform::Files
