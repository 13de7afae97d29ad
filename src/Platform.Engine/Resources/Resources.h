#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Text/Font.h"

// Loads pictures, fonts, sounds and texts by path, without extension, such as "Truck0/UI/btn-back". A missing resource
// is logged and returned as null or none.
namespace Platform::Resources {

std::shared_ptr<Texture> LoadTexture(std::string_view path);
std::shared_ptr<Font> LoadFont(std::string_view path);
// The paths of all fonts, in alphabetical order.
std::vector<std::string> FontPaths();
std::shared_ptr<AudioClip> LoadAudio(std::string_view path);
std::optional<std::string> LoadText(std::string_view path);
// Like LoadText, but logs nothing if the text is missing. Use it for texts that not every build has.
std::optional<std::string> FindText(std::string_view path);

// The folder of the built resources: $PELMORA_RESOURCES, or else "resources" beside the program.
const std::filesystem::path& Root();

}  // namespace Platform::Resources
