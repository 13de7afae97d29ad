#pragma once

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Bootstrap {

// The same player in another window. It has a way of its own to the folder, so both windows know of each other only what
// the files tell.
struct OtherWindow {
    explicit OtherWindow(const std::filesystem::path& dataFolder) {
        std::filesystem::create_directory_symlink(dataFolder, Way);
        Player = Platform::MainQueue::Await(PlayerServices::CreateAsync(Way));
    }

    const Platform::TemporaryPath Way;
    std::shared_ptr<PlayerServices> Player;
};

}  // namespace Pelmora::Bootstrap
