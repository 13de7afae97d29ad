#pragma once

#include <fstream>
#include <memory>
#include <sstream>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Integrations {

// A save in its own temporary folder, which is deleted together with this object.
struct SaveFolder {
    const Platform::TemporaryPath Folder;
    std::shared_ptr<AtomicFileSaveStore> Store =
        std::make_shared<AtomicFileSaveStore>((Folder / "player-v1").string(), "savegame.json");

    auto Repository(Core::Application::UtcClock clock = {}) const {
        return std::make_shared<Core::Application::SaveGameRepository>(Store, std::move(clock));
    }

    static std::string Read(const std::filesystem::path& path) {
        std::ifstream file(path, std::ios::binary);
        return file ? (std::ostringstream() << file.rdbuf()).str() : "(none)";
    }
    std::string Primary() const { return Read(Store->PrimaryPath()); }
    std::string Backup() const { return Read(Store->BackupPath()); }
    // Changes a file as another program would: writes this text or, if `text` is null, deletes the file.
    void Put(const std::filesystem::path& path, const char* text) const {
        std::filesystem::create_directories(path.parent_path());
        const Platform::Files::FolderLock lock(path.parent_path());
        std::filesystem::remove(path);
        if (text) std::ofstream(path, std::ios::binary) << text;
    }
};

}  // namespace Pelmora::Integrations
