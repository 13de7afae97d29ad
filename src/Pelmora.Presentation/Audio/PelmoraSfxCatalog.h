#pragma once

#include <span>
#include <string_view>

namespace Pelmora::Presentation {

// A sound effect, named by its file. Those named here serve the whole game; a truck has others of its own.
struct PelmoraSfxCue {
    std::string_view ResourcePath;

    bool operator==(const PelmoraSfxCue&) const = default;

    static const PelmoraSfxCue MoneySpend, MoneyEarn, TapUi, TapGame, TapForbid, OrderComplete, OrderMiss, Countdown,
        LevelComplete, LevelFail, Star1, Star2, Star3, TipJarFull, SellerHappy, Celebrate, ShopEnter, Ding, Wrong;
};

namespace PelmoraSfxCatalog {

// The sounds that serve the whole game.
std::span<const PelmoraSfxCue> All();

}  // namespace PelmoraSfxCatalog

}  // namespace Pelmora::Presentation
