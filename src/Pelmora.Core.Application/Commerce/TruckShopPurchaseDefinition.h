#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Application {

enum class TruckWalletCurrency : std::int32_t { Coin, Gem };

constexpr auto EnumMembers(TruckWalletCurrency) {
    return std::array{
        Platform::EnumMember{TruckWalletCurrency::Coin, "Coin"}, Platform::EnumMember{TruckWalletCurrency::Gem, "Gem"}};
}

// The terms on which a truck's shop sells an item.
struct TruckShopPurchaseDefinition {
    std::string ItemId;
    TruckWalletCurrency Currency;
    std::int64_t Price;
    std::int64_t AvailableAtLevel;   // the truck's level from which it can be bought, 1 to 99
    std::string PrerequisiteItemId;  // to be owned before; empty for none

    TruckShopPurchaseDefinition(std::string itemId, TruckWalletCurrency currency, std::int64_t price,
        std::int64_t availableAtLevel, std::string prerequisiteItemId = {});
};

}  // namespace Pelmora::Core::Application
