#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Presentation/Truck/TruckArtwork.h"

namespace Pelmora::Truck0::Engine {

// The steam over a pot in which noodles cook: two puffs that rise and fade, half a turn apart.
namespace Truck0SteamView {

// A kitchen has several pots, each at its own station.
struct Pot {
    int Station;
    Platform::Rect Area;
    std::int64_t CookingMilliseconds;
};
void Draw(const Presentation::Canvas& screen, const Presentation::TruckArtwork& art, const Pot& pot);

struct Puff {
    std::string_view Art;
    Platform::Rect Area;  // in design units
    float Opacity;
};
// The same for the same station, puff and time.
Puff At(const Presentation::TruckArtwork& art, const Pot& pot, int puff);

}  // namespace Truck0SteamView
}  // namespace Pelmora::Truck0::Engine
