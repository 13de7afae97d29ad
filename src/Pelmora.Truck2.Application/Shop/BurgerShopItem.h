/*
 * Extends the shared shop item with what a purchase does in the burger truck: an effect and its
 * amount. The catalog applies both to a run's loadout, and the canonical text contains them too.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Core.Application/Commerce/TruckShopItem.h"

namespace Pelmora::Truck2::Application {

using Core::Domain::TruckWalletCurrency;

enum class BurgerShopEffect : std::int32_t {
    AddCookingSlot,
    FastFryer,
    Cheese,
    ShelfTier,
    Lettuce,
    Tomato,
    UpgradeBun,
    PotatoBun,
    UpgradeFries,
    ArrivalRatePercent,
    PatienceMilliseconds,
};

// An effect added to the enum needs an entry here as well. Names and numbers are paired by hand,
// and the names end up in the canonical text, so renaming one changes that text.
constexpr auto EnumMembers(BurgerShopEffect) {
    using enum BurgerShopEffect;
    using Member = Platform::EnumMember<BurgerShopEffect>;
    return std::array{Member{AddCookingSlot, "AddCookingSlot"}, Member{FastFryer, "FastFryer"},
        Member{Cheese, "Cheese"}, Member{ShelfTier, "ShelfTier"}, Member{Lettuce, "Lettuce"}, Member{Tomato, "Tomato"},
        Member{UpgradeBun, "UpgradeBun"}, Member{PotatoBun, "PotatoBun"}, Member{UpgradeFries, "UpgradeFries"},
        Member{ArrivalRatePercent, "ArrivalRatePercent"}, Member{PatienceMilliseconds, "PatienceMilliseconds"}};
}

struct BurgerShopItem : Core::Application::TruckShopItem {
    BurgerShopEffect Effect;
    std::int32_t Amount;  // depends on Effect: for example 5 percent, 2000 milliseconds or tier 1

    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Truck2::Application
