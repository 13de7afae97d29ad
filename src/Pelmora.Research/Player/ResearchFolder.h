#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace Pelmora::Research {

// The folder of a research player: made directly in the system's temporary folder, with the save and a marker that tells
// whose it is. A folder that looks different is left alone, and so is one that holds anything else.
class ResearchFolder {
public:
    static constexpr std::string_view Prefix = "pelmora-research-";
    static constexpr std::string_view SaveName = "savegame.json", MarkerName = "research-owner.txt";

    static std::shared_ptr<ResearchFolder> Create(std::string marker);
    // Fails unless the folder has this marker.
    static std::shared_ptr<ResearchFolder> Open(const std::filesystem::path& root, std::string marker);

    const std::filesystem::path& Root() const { return root; }
    // What tells this folder from all others.
    std::string ScopeId() const;

    // Fails when the folder was deleted, or is no longer what it was.
    void RequireOwnership() const;
    // Fails without deleting anything when there is more in the folder than its own files.
    void Delete();

private:
    ResearchFolder(const std::filesystem::path& root, std::string marker);
    void RequireRoot() const;

    std::filesystem::path root;
    std::string marker;
    bool isDeleted = false;
};

}  // namespace Pelmora::Research
