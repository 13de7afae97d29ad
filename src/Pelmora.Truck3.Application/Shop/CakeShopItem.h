#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Core.Application/Commerce/TruckShopItem.h"

namespace Pelmora::Truck3::Application {

using Core::Domain::TruckWalletCurrency;

enum class CakeShopEffect : std::int32_t {
    FastOven,
    ExtraOven,
    Chocolate,
    ExtraPan,
    ExtraDrinkSlot,
    CakeAddon0,
    CakeAddon1,
    CakeAddon2,
    DrinkAddon0,
    DrinkAddon1,
    ArrivalRatePercent,
    PatienceMilliseconds,
};

constexpr auto EnumMembers(CakeShopEffect) {
    using enum CakeShopEffect;
    using Member = Platform::EnumMember<CakeShopEffect>;
    return std::array{Member{FastOven, "FastOven"}, Member{ExtraOven, "ExtraOven"}, Member{Chocolate, "Chocolate"},
        Member{ExtraPan, "ExtraPan"}, Member{ExtraDrinkSlot, "ExtraDrinkSlot"}, Member{CakeAddon0, "CakeAddon0"},
        Member{CakeAddon1, "CakeAddon1"}, Member{CakeAddon2, "CakeAddon2"}, Member{DrinkAddon0, "DrinkAddon0"},
        Member{DrinkAddon1, "DrinkAddon1"}, Member{ArrivalRatePercent, "ArrivalRatePercent"},
        Member{PatienceMilliseconds, "PatienceMilliseconds"}};
}

struct CakeShopItem : Core::Application::TruckShopItem {
    CakeShopEffect Effect;
    std::int32_t Amount;  // depends on Effect: for example 5 percent, 2000 milliseconds or tier 1
    // Columns of the price list that the game does not use. They stay because the catalog's fingerprint contains them.
    std::int32_t ZIndex;
    std::string ArtworkPath, SourceEffect;

    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Truck3::Application
