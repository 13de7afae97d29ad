#pragma once

#include <filesystem>
#include <fstream>
#include <memory>
#include <sstream>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Integrations {

// A save in a temporary folder of its own, which goes with it.
struct SaveFolder {
    std::filesystem::path Folder = std::filesystem::temp_directory_path() / ("pelmora-save-" + Platform::NewGuid());
    std::shared_ptr<AtomicFileSaveStore> Store =
        std::make_shared<AtomicFileSaveStore>((Folder / "player-v1").string(), "savegame.json");

    SaveFolder() = default;
    SaveFolder(const SaveFolder&) = delete;
    SaveFolder& operator=(const SaveFolder&) = delete;
    ~SaveFolder() {
        // A game that was closed may still be writing.
        std::error_code failure;
        do std::filesystem::remove_all(Folder, failure);
        while (failure);
    }

    auto Repository(Core::Application::UtcClock clock = {}) const {
        return std::make_shared<Core::Application::SaveGameRepository>(Store, std::move(clock));
    }

    static std::string Read(const std::filesystem::path& path) {
        std::ifstream file(path, std::ios::binary);
        return file ? (std::ostringstream() << file.rdbuf()).str() : "(none)";
    }
    std::string Primary() const { return Read(Store->PrimaryPath()); }
    std::string Backup() const { return Read(Store->BackupPath()); }
    // Puts a file there, or takes it away, as another program would.
    void Put(const std::filesystem::path& path, const char* text) const {
        std::filesystem::create_directories(path.parent_path());
        const Platform::Files::FolderLock lock(path.parent_path());
        std::filesystem::remove(path);
        if (text) std::ofstream(path, std::ios::binary) << text;
    }
};

}  // namespace Pelmora::Integrations
