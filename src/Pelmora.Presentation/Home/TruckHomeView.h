#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Home/TruckHomeArtwork.h"

namespace Pelmora::Presentation {

// A button that leads from home to a page.
struct HomeButton {
    std::string_view Id;  // also the key of its text
    std::string_view Picture;
    bool IsSmall = false;  // small ones stand in the corner, without a text
    bool HasNews = false;  // something waits there: the button gets a red dot
};

struct TruckHomeSnapshot {
    int Stars = 0;
    std::int64_t Coins = 0, Gems = 0;
    std::vector<HomeButton> Buttons;  // below PLAY and SHOP; the small ones from the left
};

// The home page of the selected truck.
namespace TruckHomeView {

inline constexpr std::string_view Play = "home.play", Shop = "home.shop", Exchange = "wallet.coin";

// The id of the button that the player pressed, or nothing.
std::string_view Draw(const Canvas& page, const TruckHomeArtwork& artwork, const TruckHomeSnapshot& home);

}  // namespace TruckHomeView

}  // namespace Pelmora::Presentation
