#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// Files that must survive a crash. Every function waits for the device, so call them on worker threads; each failure is
// an IOException that names the file and the reason.
namespace Platform::Files {

using Path = std::filesystem::path;

// The whole file, or none when it does not exist.
std::optional<std::string> Read(const Path& path);
// Whether the file exists and holds exactly these bytes.
bool Holds(const Path& path, std::string_view bytes);

// Tells a file from what was or will be there at another time, without reading it.
struct Mark {
    std::uint64_t Device, Number, Size;
    std::int64_t ChangedNanoseconds;

    bool operator==(const Mark&) const = default;
};
// None when there is no such file, and while it is so new that its next change might leave the same mark.
std::optional<Mark> FindMark(const Path& path);

// Creates the folder with its missing parents.
void CreateFolder(const Path& folder);
// Creates a file, which must not exist yet, and returns once its bytes are on the device.
void WriteNew(const Path& path, std::string_view bytes);
// Moves a file over another or to a new name, in one step.
void Rename(const Path& from, const Path& to);
// Puts `source` in the place of `target`, in one step; what was there, if anything, becomes `backup`.
void ReplaceKeeping(const Path& source, const Path& target, const Path& backup);
// Returns once the folder's entries, that is names made or changed in it, are on the device.
void FlushFolder(const Path& folder);
// Deletes the file if it is there.
void Delete(const Path& path);
// Deletes the folder with everything in it, if it is there.
void DeleteFolder(const Path& folder);

// Keeps other processes out of a folder while it lives, as long as they ask in the same way: they wait, though not for
// one that stands still, nor once `givesUp`; that is an IOException. Where the file system knows no locks, or there is no
// folder yet, nobody waits.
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
