#include "Platform.Base/Files.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <system_error>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "Platform.Base/Errors.h"

namespace Platform::Files {

namespace {

// Files are read in parts that fit into the processor's cache.
constexpr std::size_t PartSize = 1 << 16;
// Some file systems store the time of a change only to the nearest 2 seconds.
constexpr std::chrono::seconds LongestTick{2};
constexpr std::chrono::seconds LongestLockWait{30};  // the other process may be writing to a slow disk

[[noreturn]] void Fail(std::string_view action, const Path& path, int error = errno) {
    throw IOException("Could not " + std::string(action) + " \"" + path.string() +
        "\": " + std::generic_category().message(error) + ".");
}

// An open file, closed by the destructor.
class Handle {
public:
    Handle(const Path& path, int flags) : number(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;
    ~Handle() {
        if (IsOpen()) ::close(number);
    }

    bool IsOpen() const { return number >= 0; }
    int Number() const { return number; }

    // Reads until the buffer is full or the file ends. Returns the number of bytes read.
    std::size_t Read(char* buffer, std::size_t size, const Path& path) const {
        std::size_t filled = 0;
        while (filled < size) {
            const auto count = ::read(number, buffer + filled, size - filled);
            if (count == 0) break;
            if (count < 0 && errno != EINTR) Fail("read", path);
            if (count > 0) filled += static_cast<std::size_t>(count);
        }
        return filled;
    }

private:
    int number;
};

// Whether the file exists. Throws if it exists but cannot be opened. Call this right after `open`, which sets errno.
bool IsThere(const Handle& file, const Path& path) {
    if (!file.IsOpen() && errno != ENOENT && errno != ENOTDIR) Fail("open", path);
    return file.IsOpen();
}

std::size_t Size(const Handle& file, const Path& path) {
    struct stat status;
    if (::fstat(file.Number(), &status)) Fail("read", path);
    return static_cast<std::size_t>(status.st_size);
}

}  // namespace

std::optional<std::string> Read(const Path& path) {
    const Handle file(path, O_RDONLY);
    if (!IsThere(file, path)) return std::nullopt;
    std::string bytes;
    bytes.reserve(Size(file, path));
    std::array<char, PartSize> part;
    while (const auto count = file.Read(part.data(), part.size(), path)) bytes.append(part.data(), count);
    return bytes;
}

bool Holds(const Path& path, std::string_view bytes) {
    const Handle file(path, O_RDONLY);
    if (!IsThere(file, path) || Size(file, path) != bytes.size()) return false;
    std::array<char, PartSize> part;
    while (!bytes.empty()) {
        const auto count = file.Read(part.data(), std::min(part.size(), bytes.size()), path);
        if (count == 0 || std::memcmp(part.data(), bytes.data(), count)) return false;
        bytes.remove_prefix(count);
    }
    return true;
}

std::optional<Mark> FindMark(const Path& path) {
    struct stat status;
    if (::stat(path.c_str(), &status)) return std::nullopt;
    const auto changed = std::chrono::seconds(status.st_ctim.tv_sec) + std::chrono::nanoseconds(status.st_ctim.tv_nsec);
    if (changed + LongestTick > std::chrono::system_clock::now().time_since_epoch()) return std::nullopt;
    return Mark{status.st_dev, status.st_ino, static_cast<std::uint64_t>(status.st_size), changed.count()};
}

void CreateFolder(const Path& folder) {
    std::error_code error;
    if (folder.empty() || std::filesystem::is_directory(folder, error)) return;
    CreateFolder(folder.parent_path());
    if (::mkdir(folder.c_str(), 0700) && errno != EEXIST) Fail("create the folder", folder);
    FlushFolder(folder.has_parent_path() ? folder.parent_path() : Path("."));
}

void WriteNew(const Path& path, std::string_view bytes) {
    const Handle file(path, O_WRONLY | O_CREAT | O_EXCL);
    if (!file.IsOpen()) Fail("create", path);
    while (!bytes.empty()) {
        const auto count = ::write(file.Number(), bytes.data(), bytes.size());
        if (count < 0 && errno != EINTR) Fail("write", path);
        if (count > 0) bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    if (::fsync(file.Number())) Fail("write", path);
}

void Rename(const Path& from, const Path& to) {
    if (::rename(from.c_str(), to.c_str())) Fail("replace", to);
}

void ReplaceKeeping(const Path& source, const Path& target, const Path& backup) {
    // Exchanges the two files in one step, so that `target` is never missing.
    const auto exchange = [&] {
        return ::renameat2(AT_FDCWD, source.c_str(), AT_FDCWD, target.c_str(), RENAME_EXCHANGE) == 0;
    };
    if (exchange()) {
        try {
            return Rename(source, backup);  // the exchange has moved the old target to `source`
        } catch (const IOException&) {
            exchange();  // restores `target`
            throw;
        }
    }
    // Some file systems cannot exchange files. There, `target` is missing for a moment.
    if (::rename(target.c_str(), backup.c_str()) && errno != ENOENT) Fail("replace", target);
    Rename(source, target);
}

void FlushFolder(const Path& folder) {
    const Handle file(folder, O_RDONLY | O_DIRECTORY);
    if (file.IsOpen() && ::fsync(file.Number()) == 0) return;
    // Some file systems cannot flush a folder. That is not an error.
    if (!file.IsOpen() || (errno != EINVAL && errno != ENOTSUP)) Fail("flush the folder", folder);
}

void Delete(const Path& path) {
    if (::unlink(path.c_str()) && errno != ENOENT && errno != ENOTDIR) Fail("delete", path);
}

void DeleteFolder(const Path& folder) {
    std::error_code error;
    std::filesystem::remove_all(folder, error);
    if (error) Fail("delete the folder", folder, error.value());
}

FolderLock::FolderLock(const Path& path, bool (*givesUp)())
    : folder(::open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    const auto end = std::chrono::steady_clock::now() + LongestLockWait;
    // Locks nothing if the folder does not exist (-1), or if flock fails because the file system has no locks.
    while (folder >= 0 && ::flock(folder, LOCK_EX | LOCK_NB) && (errno == EWOULDBLOCK || errno == EINTR)) {
        if (std::chrono::steady_clock::now() > end || (givesUp && givesUp())) {
            ::close(folder);
            throw IOException("Another program does not let go of \"" + path.string() + "\".");
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

FolderLock::~FolderLock() {
    if (folder >= 0) ::close(folder);
}

}  // namespace Platform::Files
