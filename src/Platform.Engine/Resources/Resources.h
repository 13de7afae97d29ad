#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Text/Font.h"

// What the game loads by path, without extension: "Truck0/UI/btn-back". The same object comes back on every call; a
// resource that does not exist is none, and the log says so once.
namespace Platform::Resources {

std::shared_ptr<Texture> LoadTexture(std::string_view path);
std::shared_ptr<Font> LoadFont(std::string_view path);
std::shared_ptr<AudioClip> LoadAudio(std::string_view path);
std::optional<std::string> LoadText(std::string_view path);
// A text that not every build has: nobody hears of one that is missing.
std::optional<std::string> FindText(std::string_view path);

// The folder of the built resources: $PELMORA_RESOURCES, else the one beside the program.
const std::filesystem::path& Root();

}  // namespace Platform::Resources
