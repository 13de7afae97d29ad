#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

struct EngineOptions {
    std::string Title;
    std::string Icon;            // resource path of a picture
    Vec2 WindowSize{1280, 853};  // size at the first start; larger on a large screen, smaller on a small one
    // The folder of the player's data and of the window's last size. Only one game at a time can use it. If the path is
    // empty, any number of games can be open.
    std::filesystem::path Folder;
    // Whether everything is saved. After the player has closed the window, the program waits for this up to 30 seconds.
    std::function<bool()> MayQuit = [] { return true; };
};

// Opens the window and runs the game, beginning with `firstScene`, until the player closes it. If the game is already
// open, that window comes to the front instead. Returns the program's exit code; if it is not 0, the log says why.
int RunEngine(const EngineOptions& options, const std::string& firstScene);

}  // namespace Platform
