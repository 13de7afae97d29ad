#pragma once

#include <string>
#include <string_view>

#include "Pelmora.Presentation/Canvas/ArtworkSizes.h"

// The pictures of travel: five backgrounds and five customers for each place, and what all of them share.
namespace Pelmora::Presentation::TravelPageArtwork {

const ArtworkSizes& Sizes();

// Paths. Each fails for a place, a customer or a frame that does not exist.
std::string Common(std::string_view name);
std::string LocationPreview(int location);
std::string LocationBackground(int location, int ordinal);
std::string DefaultCustomer(int frame);
std::string LocationCustomer(int location, int customer, int frame);
// What a day of the calendar brings: a new customer or a new background.
std::string CalendarIcon(int location, bool isCustomer, int ordinal, bool unlocked);

}  // namespace Pelmora::Presentation::TravelPageArtwork
