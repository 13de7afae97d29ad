#pragma once

#include <cstdint>
#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Truck0::Engine {

// The steam over a pot in which noodles cook: two puffs that rise and fade, half a turn apart.
class Truck0SteamView {
public:
    static void Draw(const Presentation::Canvas& screen, int station, std::int64_t cookingMilliseconds);

    struct Puff {
        std::string_view Art;
        Platform::Rect Area;  // in design units
        float Opacity;
    };
    // The same for the same station, puff and time.
    static Puff At(int station, int puff, std::int64_t cookingMilliseconds);
};

}  // namespace Pelmora::Truck0::Engine
