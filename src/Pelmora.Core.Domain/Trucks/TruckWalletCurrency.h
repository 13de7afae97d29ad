#pragma once

#include <array>
#include <cstdint>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// The currencies for trucks and items. Saves and price lists store the names of these values.
enum class TruckWalletCurrency : std::int32_t { Coin, Gem };

constexpr auto EnumMembers(TruckWalletCurrency) {
    using enum TruckWalletCurrency;
    return std::array{Platform::EnumMember{Coin, "Coin"}, Platform::EnumMember{Gem, "Gem"}};
}

}  // namespace Pelmora::Core::Domain
