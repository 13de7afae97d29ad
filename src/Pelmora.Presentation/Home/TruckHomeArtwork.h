#pragma once

#include <string>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Pelmora::Presentation {

// The background and title of a truck's home page.
struct TruckHomeArtwork {
    Platform::Color BackgroundColor;
    std::string BackgroundPath;
    std::string TitlePath;
};

}  // namespace Pelmora::Presentation
