#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Home/TruckHomeArtwork.h"

namespace Pelmora::Presentation {

// A button on the home page that opens another page.
struct HomeButton {
    std::string_view Id;  // also the key of the button's text
    std::string_view Picture;
    bool IsSmall = false;  // a small button in the upper left corner, without text
    bool HasNews = false;  // shows a red dot, because the page that this button opens has something new
};

struct TruckHomeSnapshot {
    int Stars = 0;
    std::int64_t Coins = 0, Gems = 0;
    std::vector<HomeButton> Buttons;  // large ones below PLAY and SHOP, small ones in the upper left corner
};

// The home page of the selected truck.
namespace TruckHomeView {

inline constexpr std::string_view Play = "home.play", Shop = "home.shop", Exchange = "wallet.coin";

// Draws the page. Returns the id of the button that the player presses; empty without a press.
std::string_view Draw(const Canvas& page, const TruckHomeArtwork& artwork, const TruckHomeSnapshot& home);

}  // namespace TruckHomeView

}  // namespace Pelmora::Presentation
