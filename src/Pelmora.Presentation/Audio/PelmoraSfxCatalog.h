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
namespace PelmoraSfxCatalog {

constexpr int Count = 23;
std::array<PelmoraSfxCue, Count> All();
std::string ResourcePath(PelmoraSfxCue cue);

}  // namespace PelmoraSfxCatalog

}  // namespace Pelmora::Presentation
