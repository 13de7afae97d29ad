#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Geometry.h"

// The player's device: its screen, languages, links, clipboard and data folder.
namespace Platform::Phone {

// Screen is the area of the pages, in pixels. SafeArea is the part of it that no notch or round corner covers.
Rect Screen();
Rect SafeArea();
void SetScreen(Vec2 size);
// Sets how far a notch or round corners reach into the screen, in pixels from each edge.
void SetInsets(float left, float top, float right, float bottom);

// The languages of the player's system, the preferred one first: "pt-BR", "de".
std::vector<std::string> Languages();

bool HasFocus();
void SetFocus(bool focused);

// Opens a web or mail link in the player's browser or mail program. False if that fails.
bool OpenLink(const std::string& address);
bool CopyToClipboard(const std::string& text);

// The folder of the player's data: that of SetDataFolder, else $XDG_DATA_HOME/pelmora, else ~/.local/share/pelmora.
std::filesystem::path DataFolder();
void SetDataFolder(std::optional<std::filesystem::path> folder);

// Seconds since the program started, including the time when the game was paused.
double RealTime();

}  // namespace Platform::Phone
