#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace Pelmora::Research {

// The folder of a research player, directly in the system's temporary folder. It holds the save and a marker file that
// identifies the owner. A folder without this marker is never opened, and a folder with other files is never deleted.
class ResearchFolder {
public:
    static constexpr std::string_view Prefix = "pelmora-research-";
    static constexpr std::string_view SaveName = "savegame.json", MarkerName = "research-owner.txt";

    static std::shared_ptr<ResearchFolder> Create(std::string marker);
    // Throws unless `root` is a research folder and its marker file contains exactly the text `marker`.
    static std::shared_ptr<ResearchFolder> Open(const std::filesystem::path& root, std::string marker);

    const std::filesystem::path& Root() const { return root; }
    // The random part of the folder's name, which no other research folder has.
    std::string ScopeId() const;

    // Throws if the folder was deleted or replaced, or if the marker file that identifies its owner has changed.
    void RequireOwnership() const;
    // Deletes the folder. If it contains files that the research player has not written, throws and deletes nothing.
    void Delete();

private:
    ResearchFolder(const std::filesystem::path& root, std::string marker);
    void RequireRoot() const;

    std::filesystem::path root;
    std::string marker;
    bool isDeleted = false;
};

}  // namespace Pelmora::Research
