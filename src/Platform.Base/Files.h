#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Reads and writes files that must survive a crash. The functions wait for the disk, so call them on worker threads. If
// they fail, they throw an IOException.
namespace Platform::Files {

using Path = std::filesystem::path;

// The content of the file, or none if the file does not exist.
std::optional<std::string> Read(const Path& path);
// Whether the file exists and holds exactly these bytes.
bool Holds(const Path& path, std::string_view bytes);

// A file has not changed if its mark is still the same. This is faster than reading the file.
struct Mark {
    std::uint64_t Device, Number, Size;
    std::int64_t ChangedNanoseconds;

    bool operator==(const Mark&) const = default;
};
// Returns the file's mark, which differs after each change. Returns none if the file does not exist or has changed in
// the last 2 seconds, because another change could then leave the same mark.
std::optional<Mark> FindMark(const Path& path);

// Creates the folder with its missing parents.
void CreateFolder(const Path& folder);
// Creates a file, which must not exist yet. Returns when its bytes are safely on the disk.
void WriteNew(const Path& path, std::string_view bytes);
// Renames a file in one step. Replaces an existing file `to`.
void Rename(const Path& from, const Path& to);
// Replaces `target` by `source`. An existing target becomes `backup`.
void ReplaceKeeping(const Path& source, const Path& target, const Path& backup);
// Writes the folder's list of files to the disk. Without this, a power failure may undo the creation of a file.
void FlushFolder(const Path& folder);
// Deletes the file if it is there.
void Delete(const Path& path);
// Deletes the folder with everything in it, if it is there.
void DeleteFolder(const Path& folder);

// Locks a folder until this object is destroyed. Other processes that use this class wait for it.
//
// The constructor throws an IOException if it has waited for 30 seconds, or as soon as `givesUp` returns true. It locks
// nothing if the folder does not exist or its file system has no locks.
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
