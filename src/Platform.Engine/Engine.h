#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

struct EngineOptions {
    std::string Title;
    std::string Icon;            // a picture's resource path
    Vec2 WindowSize{1280, 853};  // where the screen has room for it
    // The player's data. The game opens once for each such folder, in a window that comes back as the player left it, and
    // at first is as large as suits the screen; without one it opens as often as it is started.
    std::filesystem::path Folder;
    // Work that must end before the program may (a save in flight); asked after the player closed the window.
    std::function<bool()> MayQuit = [] { return true; };
};

// Opens the window and runs the game from a scene until the player closes it; one that is already open comes forward
// instead. Returns the program's exit code; the log says why when it is not 0.
int RunEngine(const EngineOptions& options, const std::string& firstScene);

}  // namespace Platform
