#pragma once

#include <span>
#include <string_view>

namespace Pelmora::Presentation {

// A sound effect, identified by its resource path. The whole game uses the constants below; trucks define more.
struct PelmoraSfxCue {
    std::string_view ResourcePath;

    bool operator==(const PelmoraSfxCue&) const = default;

    static const PelmoraSfxCue MoneySpend, MoneyEarn, TapUi, TapGame, TapForbid, OrderComplete, OrderMiss, Countdown,
        LevelComplete, LevelFail, Star1, Star2, Star3, TipJarFull, SellerHappy, Celebrate, ShopEnter, Ding, Wrong;
};

namespace PelmoraSfxCatalog {

std::span<const PelmoraSfxCue> All();

}  // namespace PelmoraSfxCatalog

}  // namespace Pelmora::Presentation
