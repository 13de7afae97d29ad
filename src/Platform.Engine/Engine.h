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
    // The folder of the player's data. Only one game can be open for each folder, and the window's size is remembered
    // there. If the path is empty, any number of games can be open, and nothing is remembered.
    std::filesystem::path Folder;
    // Returns false while the program must not end yet, because a save is being written. Called again and again after
    // the player has closed the window, for up to 30 seconds.
    std::function<bool()> MayQuit = [] { return true; };
};

// Opens the window and runs the game, beginning with `firstScene`, until the player closes it. If the game is already
// open, that window comes to the front instead. Returns the program's exit code; if it is not 0, the log says why.
int RunEngine(const EngineOptions& options, const std::string& firstScene);

}  // namespace Platform
