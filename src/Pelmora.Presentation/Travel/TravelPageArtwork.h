#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/ArtworkSizes.h"

// The pictures of the travel page and of the locations. Each location has five backgrounds and five customers.
namespace Pelmora::Presentation::TravelPageArtwork {

const ArtworkSizes& Sizes();

// These functions return the path of a picture. They throw an exception if there is no such picture.
std::string Common(std::string_view name);
std::string LocationPreview(int location);
std::string LocationBackground(int location, int ordinal);
std::string DefaultCustomer(int frame);
std::string LocationCustomer(int location, int customer, int frame);
// The calendar's icon for a day that unlocks a new customer or a new background.
std::string CalendarIcon(int location, bool isCustomer, int ordinal, bool unlocked);

}  // namespace Pelmora::Presentation::TravelPageArtwork
