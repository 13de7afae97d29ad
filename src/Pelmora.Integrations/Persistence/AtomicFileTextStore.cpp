/*
 * Replaces a text file as a whole by writing a temporary file and moving it into place. Reads and
 * writes first take the lock that all stores of the path share in this process, then work on a
 * worker thread under a folder lock against other processes. Both record the primary's content in
 * sync->Known, and a write compares that with the disk before it replaces anything.
 */
#include "Pelmora.Integrations/Persistence/AtomicFileTextStore.h"

#include <map>

#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Integrations {

namespace Files = Platform::Files;
using Platform::CancellationToken;
using Platform::Task;

namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

// The name is appended to the directory, so a slash or ".." could lead out of it, and a null
// character would cut the path short in system calls.
bool IsPlainFileName(const std::string& name) {
    return !Platform::IsBlank(name) && name != "." && name != ".." && name.find('/') == std::string::npos &&
        name.find('\0') == std::string::npos;
}

bool IsSame(const StoredText& a, const StoredText& b) {
    return a == b || (a && b && *a == *b);
}

}  // namespace

AtomicFileTextStore::AtomicFileTextStore(
    const std::string& directoryPath, const std::string& fileName, std::string_view description) {
    const std::string purpose(description);
    if (Platform::IsBlank(directoryPath))
        throw Platform::ArgumentException("A " + purpose + " directory is required.", "directoryPath");
    if (!IsPlainFileName(fileName))
        throw Platform::ArgumentException("A plain valid " + purpose + " file name is required.", "fileName");
    // Different spellings must lead to the same shared lock: "saves/./a/../b" and "saves/b" become
    // one path.
    paths.Directory = std::filesystem::absolute(directoryPath).lexically_normal();
    paths.Primary = paths.Directory / fileName;
    paths.Backup = paths.Primary.string() + ".bak";
    paths.Temp = paths.Primary.string() + ".tmp";
    sync = SynchronizationOf(paths.Primary);
}

std::shared_ptr<AtomicFileTextStore::FileSynchronization> AtomicFileTextStore::SynchronizationOf(
    const Files::Path& primary) {
    static std::map<std::string, std::shared_ptr<FileSynchronization>> files;
    auto& shared = files[Platform::ToLowerAscii(primary.string())];
    // Other processes can use the same save. All lock the parent folder, because the save's own folder may be deleted.
    if (!shared) shared = std::make_shared<FileSynchronization>(primary.parent_path().parent_path());
    return shared;
}

AtomicFileTextStore::Content AtomicFileTextStore::ReadIfChanged(const Files::Path& path, const Content& known) {
    const auto mark = Files::FindMark(path);
    // No mark proves nothing, as the file may be missing or have just changed. Then the content
    // decides.
    if (mark && mark == known.Mark) return known;
    // A new mark with the same text keeps the old text object, so callers get the same pointer.
    if (known.Text && Files::Holds(path, *known.Text)) return {known.Text, mark};
    auto bytes = Files::Read(path);
    if (!bytes) return {};
    if (bytes->starts_with(ByteOrderMark)) bytes->erase(0, ByteOrderMark.size());
    // The mark was taken before the reading. If the file changes in between, the mark is outdated,
    // and the next call looks again.
    return {std::make_shared<const std::string>(std::move(*bytes)), mark};
}

Task<StoredText> AtomicFileTextStore::ReadAsync(Files::Path path, CancellationToken token) const {
    const bool isPrimary = path == paths.Primary;
    const auto lock = co_await sync->Lock.Enter(token);
    const auto known = isPrimary ? sync->Known.value_or(Content()) : Content();
    const auto content = co_await Platform::RunOnWorker([path, known, token] {
        token.ThrowIfCancellationRequested();
        const Files::FolderLock lock(path.parent_path());
        return ReadIfChanged(path, known);
    });
    // Recorded before the check for cancellation, so that a finished read still serves the next
    // caller.
    if (isPrimary) sync->Known = content;
    token.ThrowIfCancellationRequested();
    co_return content.Text;
}

Task<> AtomicFileTextStore::WriteAsync(StoredText text, OldFile oldFile, CancellationToken token) const {
    const auto lock = co_await sync->Lock.Enter(token);
    co_await Platform::RunOnWorker([this, text, oldFile, token, known = sync->Known] {
        token.ThrowIfCancellationRequested();
        Files::CreateFolder(paths.Directory);
        const Files::FolderLock lock(paths.Directory);
        // Before the first read or write of this path in the process, Known is empty and there is
        // nothing to compare.
        const bool hasChanged = known && !IsSame(ReadIfChanged(paths.Primary, *known).Text, known->Text);
        if (hasChanged)
            throw Platform::IOException("Another program has changed \"" + paths.Primary.string() + "\" meanwhile.");
        Replace(*text, oldFile, token);
    });
    sync->Known = Content{text, {}};  // no Mark, because FindMark returns none for a file that has just changed
}

void AtomicFileTextStore::Replace(const std::string& text, OldFile oldFile, const CancellationToken& token) const {
    try {
        Files::Delete(paths.Temp);  // an interrupted write may have left this file
        Files::WriteNew(paths.Temp, text);
        // The last chance to cancel: after the next step, the primary is already replaced.
        token.ThrowIfCancellationRequested();
        if (oldFile == OldFile::BecomesBackup) Files::ReplaceKeeping(paths.Temp, paths.Primary, paths.Backup);
        else Files::Rename(paths.Temp, paths.Primary);
    } catch (...) {
        try {
            Files::Delete(paths.Temp);
        } catch (const Platform::IOException&) {  // ignored: the caller gets the exception that stopped the writing
        }
        throw;
    }
    // Renaming changes the folder, not the file's data, so the folder needs its own flush to
    // survive a power cut.
    Files::FlushFolder(paths.Directory);
}

}  // namespace Pelmora::Integrations
