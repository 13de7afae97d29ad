#pragma once

#include <string>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Pelmora::Presentation {

// What a truck's home page is painted with.
struct TruckHomeArtwork {
    Platform::Color BackgroundColor;
    std::string BackgroundPath;
    std::string TitlePath;
};

}  // namespace Pelmora::Presentation
