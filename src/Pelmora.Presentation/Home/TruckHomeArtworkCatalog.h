#pragma once

#include <string>
#include <string_view>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Pelmora::Presentation {

// What a truck's home page is painted with.
struct TruckHomeArtwork {
    Platform::Color BackgroundColor;
    std::string BackgroundPath;
    std::string TitlePath;
};

// The trucks that have a home page. A truck without one never reaches the player.
class TruckHomeArtworkCatalog {
public:
    static const TruckHomeArtwork* TryGet(std::string_view truckId);
    static const TruckHomeArtwork& Require(std::string_view truckId);
};

}  // namespace Pelmora::Presentation
