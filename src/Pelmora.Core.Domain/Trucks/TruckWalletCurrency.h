#pragma once

#include <array>
#include <cstdint>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// What trucks and their items are paid with. Saves and price lists hold the names.
enum class TruckWalletCurrency : std::int32_t { Coin, Gem };

constexpr auto EnumMembers(TruckWalletCurrency) {
    using enum TruckWalletCurrency;
    return std::array{Platform::EnumMember{Coin, "Coin"}, Platform::EnumMember{Gem, "Gem"}};
}

}  // namespace Pelmora::Core::Domain
