#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"

namespace Pelmora::Truck0::Engine {

// The steam above a pot in which noodles cook: two puffs that rise and fade, half a cycle apart.
namespace Truck0SteamView {

struct Pot {
    int Station;  // makes the steam of each pot look different
    Platform::Rect Area;
    std::int64_t CookingMilliseconds;
};
void Draw(const Presentation::Canvas& screen, const Presentation::TruckArtwork& art, const Pot& pot);

struct Puff {
    std::string_view Art;
    Platform::Rect Area;  // in design units
    float Opacity;
};
// Returns how a puff (0 or 1) looks. The same station and time always give the same result.
Puff At(const Presentation::TruckArtwork& art, const Pot& pot, int puff);

}  // namespace Truck0SteamView
}  // namespace Pelmora::Truck0::Engine
