#pragma once

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Bootstrap {

// The same player on another computer that shares the save's folder. It opens the folder through a symbolic link, so
// that the two computers share only files, no memory.
struct OtherComputer {
    explicit OtherComputer(const std::filesystem::path& dataFolder) {
        std::filesystem::create_directory_symlink(dataFolder, Link);
        Player = Platform::MainQueue::Await(PlayerServices::CreateAsync(Link));
    }

    const Platform::TemporaryPath Link;
    std::shared_ptr<PlayerServices> Player;
};

}  // namespace Pelmora::Bootstrap
