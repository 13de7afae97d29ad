#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Graphics/Geometry.h"

// The phone that the game believes to run on: landscape, one finger, a safe area, links and a clipboard.
namespace Platform::Phone {

// The drawable area in pixels, and the part of it that nothing covers. Both from the upper left corner.
Rect Screen();
Rect SafeArea();
void SetScreen(Vec2 size);
// What a notch or round corners cover, in pixels from each edge.
void SetInsets(float left, float top, float right, float bottom);

// The languages that the player's system speaks, the best first: "pt-BR", "de".
std::vector<std::string> Languages();

bool HasFocus();
void SetFocus(bool focused);

// Opens a web or mail link in the player's own program; false when that is not possible.
bool OpenLink(const std::string& address);
bool CopyToClipboard(const std::string& text);

// Where the player's data lies: $XDG_DATA_HOME/pelmora, else ~/.local/share/pelmora.
std::filesystem::path DataFolder();
void SetDataFolder(std::optional<std::filesystem::path> folder);

// Seconds since the program started; nothing stops or stretches it.
double RealTime();

}  // namespace Platform::Phone
