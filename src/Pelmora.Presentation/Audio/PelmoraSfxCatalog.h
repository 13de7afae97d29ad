#pragma once

#include <array>
#include <string>

namespace Pelmora::Presentation {

enum class PelmoraSfxCue {
    MoneySpend, MoneyEarn, TapUi, TapGame, TapForbid, OrderComplete, OrderMiss, Countdown, LevelComplete, LevelFail,
    Star1, Star2, Star3, TipJarFull, SellerHappy, Celebrate, ShopEnter,
    Truck0Boil, Truck0Ding, Truck0Noodle, Truck0Soup, Truck0Tea, Wrong,
};

// Which file each sound is.
class PelmoraSfxCatalog {
public:
    static const std::array<PelmoraSfxCue, 23>& All();
    static std::string ResourcePath(PelmoraSfxCue cue);
};

}  // namespace Pelmora::Presentation
