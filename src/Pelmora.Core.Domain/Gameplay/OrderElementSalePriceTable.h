#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace Pelmora::Core::Domain {

// The price of each part of an order, depending on the tier that the player has bought for this part.
class OrderElementSalePriceTable {
public:
    struct Entry {
        std::string ElementId;
        std::int32_t Tier;
        std::int32_t Coins;

        Entry(std::string elementId, std::int32_t tier, std::int32_t coins);
    };

    OrderElementSalePriceTable(const std::vector<Entry>& entries, std::int32_t maximumCoins);

    // Throws an ArgumentOutOfRangeException if the price is negative or above the maximum.
    static void RequirePrice(std::int32_t price, std::int32_t maximum, std::string_view parameter);

    std::int32_t Price(std::string_view elementId, std::int32_t tier) const;

private:
    std::map<std::string, std::map<std::int32_t, std::int32_t>, std::less<>> coinsByElementAndTier;
};

}  // namespace Pelmora::Core::Domain
