/*
 * Creates, reopens and deletes the temporary folder of a research player. Create makes a new
 * directory and writes the marker into it, while Open accepts an existing one after
 * RequireOwnership has checked its place, name, files and marker. Delete starts with the same
 * check and ends by setting isDeleted, after which RequireOwnership throws.
 */
#include "Pelmora.Research/Player/ResearchFolder.h"

#include <algorithm>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

namespace fs = std::filesystem;
using Platform::InvalidOperationException;
using Platform::IOException;

namespace {

// All files of a research folder. Delete removes them in this order: the marker comes last, so that a failed deletion
// can be repeated.
constexpr std::string_view OwnFiles[] = {
    "savegame.json", "savegame.json.bak", "savegame.json.tmp", ResearchFolder::MarkerName};

// Returns the absolute path without a trailing slash. Does not follow links.
fs::path FullPath(const fs::path& path) {
    // "/tmp/a/../b/" becomes "/tmp/b/", whose file name is empty, so parent_path cuts it to
    // "/tmp/b". RequireRoot compares such paths as they are written, so both sides need this form.
    const auto full = fs::absolute(path).lexically_normal();
    return full.has_filename() ? full : full.parent_path();
}

bool IsScopeId(std::string_view text) {
    return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == std::string_view::npos;
}

}  // namespace

ResearchFolder::ResearchFolder(const fs::path& root, std::string marker)
    : root(FullPath(root)), marker(std::move(marker)) {}

std::shared_ptr<ResearchFolder> ResearchFolder::Create(std::string marker) {
    const auto root = fs::temp_directory_path() / (std::string(Prefix) + Platform::NewGuid());
    const std::shared_ptr<ResearchFolder> folder(new ResearchFolder(root, std::move(marker)));
    // create_directory returns false if the directory exists already. This stands before the try
    // block, so that the cleanup there cannot remove a folder that this call did not create.
    if (!fs::create_directory(folder->root)) throw IOException("Research root already exists.");
    try {
        Platform::Files::WriteNew(folder->root / MarkerName, folder->marker);
    } catch (...) {
        std::error_code failure;  // ignored: the caller gets the exception of WriteNew
        fs::remove(folder->root / MarkerName, failure);
        fs::remove(folder->root, failure);
        throw;
    }
    return folder;
}

std::shared_ptr<ResearchFolder> ResearchFolder::Open(const fs::path& root, std::string marker) {
    const std::shared_ptr<ResearchFolder> folder(new ResearchFolder(root, std::move(marker)));
    folder->RequireOwnership();
    return folder;
}

std::string ResearchFolder::ScopeId() const {
    return root.filename().string().substr(Prefix.size());
}

void ResearchFolder::RequireRoot() const {
    const auto name = root.filename().string();
    // The prefix is tested before substr, which would throw on a shorter name. symlink_status does
    // not follow links, so a link to a directory is refused too.
    if (root.parent_path() != FullPath(fs::temp_directory_path()) || !name.starts_with(Prefix) ||
        !IsScopeId(std::string_view(name).substr(Prefix.size())) || !fs::is_directory(fs::symlink_status(root)))
        throw InvalidOperationException("Only a factory-owned direct temporary research directory is allowed.");
}

void ResearchFolder::RequireOwnership() const {
    if (isDeleted) throw InvalidOperationException("Research scope is closing or disposed.");
    RequireRoot();
    // Links are refused before the marker is read, because reading would follow them. A file that
    // does not exist passes.
    for (const auto name : OwnFiles)
        Platform::RequireData(!fs::is_symlink(root / name), "Research files cannot redirect outside their owned root.");
    Platform::RequireData(Platform::Files::Read(root / MarkerName) == marker,
        "Research root ownership/project/catalog marker does not match.");
}

void ResearchFolder::Delete() {
    RequireOwnership();
    for (const auto& entry : fs::directory_iterator(root))
        if (std::ranges::find(OwnFiles, entry.path().filename().string()) == std::end(OwnFiles))
            throw IOException("Research directory contains unowned outputs; preserve it for review.");
    for (const auto name : OwnFiles) Platform::Files::Delete(root / name);
    // remove throws if the directory is not empty, for example after a file was added since the
    // check above; isDeleted then stays false.
    fs::remove(root);
    isDeleted = true;
}

}  // namespace Pelmora::Research
