#pragma once

#include <functional>
#include <string>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

struct EngineOptions {
    std::string Title;
    Vec2 WindowSize{1280, 853};
    // Work that must end before the program may (a save in flight); asked after the player closed the window.
    std::function<bool()> MayQuit = [] { return true; };
};

// Opens the window and runs the game from a scene until the player closes it. Returns the program's exit code; the log
// says why when it is not 0.
int RunEngine(const EngineOptions& options, const std::string& firstScene);

}  // namespace Platform
