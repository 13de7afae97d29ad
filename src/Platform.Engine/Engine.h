#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

struct EngineOptions {
    std::string Title;
    std::string Icon;              // a picture's resource path
    Vec2 WindowSize{1280, 853};    // where the screen has room for it
    std::filesystem::path Memory;  // a small file that keeps the window as the player left it; without one it is new
    // Work that must end before the program may (a save in flight); asked after the player closed the window.
    std::function<bool()> MayQuit = [] { return true; };
};

// Opens the window and runs the game from a scene until the player closes it. Returns the program's exit code; the log
// says why when it is not 0.
int RunEngine(const EngineOptions& options, const std::string& firstScene);

}  // namespace Platform
