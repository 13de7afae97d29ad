#pragma once

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Bootstrap {

// The same player on another computer that shares the folder. It has a way of its own there, so both know of each other
// only what the files tell.
struct OtherComputer {
    explicit OtherComputer(const std::filesystem::path& dataFolder) {
        std::filesystem::create_directory_symlink(dataFolder, Way);
        Player = Platform::MainQueue::Await(PlayerServices::CreateAsync(Way));
    }

    const Platform::TemporaryPath Way;
    std::shared_ptr<PlayerServices> Player;
};

}  // namespace Pelmora::Bootstrap
