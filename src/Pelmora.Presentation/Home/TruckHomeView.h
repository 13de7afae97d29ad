#pragma once

#include <cstdint>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Home/TruckHomeArtwork.h"

namespace Pelmora::Presentation {

// What home shows. Without a button's area there is no button: the others move together.
struct TruckHomeSnapshot {
    int Stars = 0;
    std::int64_t Coins = 0, Gems = 0;
    bool HasDailyRewards = false;
    bool HasTravel = false;
    bool HasExchange = false;
};

enum class TruckHomeAction { None, Play, Shop, Travel, Trucks, Settings, DailyRewards, Exchange };

// The home page of the selected truck.
class TruckHomeView {
public:
    // What the player pressed.
    static TruckHomeAction Draw(const Canvas& page, const TruckHomeArtwork& artwork, const TruckHomeSnapshot& home);

    static Rect TitleRect(const Canvas& page);
    // The main buttons from the top, the small ones from the left.
    static Rect ButtonRect(const Canvas& page, int index);
    static Rect UtilityRect(const Canvas& page, int index);
};

}  // namespace Pelmora::Presentation
