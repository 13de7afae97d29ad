#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Truck0.Domain/Gameplay/Truck0RamenRecipeFixture.h"

namespace Pelmora::Truck0::Domain {

namespace Truck0ItemIds {

inline constexpr std::string_view BaseRamen = "base-ramen";
inline constexpr std::string_view Tea = "tea";

}  // namespace Truck0ItemIds

// One dish of a customer's order.
struct BaseRamenDemandFixture {
    std::string ItemId;
    std::int32_t DemandSequence;  // position of the dish in the customer's order, from 1
    std::int32_t RevenueCoins;
    std::optional<Truck0RamenRecipeFixture> Recipe;  // none for tea and for the basic ramen

    BaseRamenDemandFixture(std::string_view itemId, std::int32_t demandSequence, std::int32_t revenueCoins,
        std::optional<Truck0RamenRecipeFixture> recipe = std::nullopt);
    BaseRamenDemandFixture(std::int32_t demandSequence, Truck0RamenRecipeFixture recipe, std::int32_t revenueCoins)
        : BaseRamenDemandFixture(Truck0ItemIds::BaseRamen, demandSequence, revenueCoins, std::move(recipe)) {}

    std::string_view RecipeKey() const {
        return Recipe ? std::string_view(Recipe->CanonicalKey) : Truck0RamenRecipeFixture::BasicCanonicalKey;
    }
};

// The plan for one customer: when the wait begins, the patience, and the order (a ramen, perhaps with a tea).
class BaseRamenCustomerFixture {
public:
    // Without patienceMs, the customer has the patience that applies to the whole run.
    BaseRamenCustomerFixture(std::string customerId, std::int64_t waitingAtMs, std::optional<std::int64_t> patienceMs,
        std::vector<BaseRamenDemandFixture> demands);
    // A customer who orders one basic ramen.
    BaseRamenCustomerFixture(
        std::string customerId, std::int64_t waitingAtMs, std::int64_t patienceMs, std::int32_t demandRevenueCoins);

    const std::string& CustomerId() const { return customerId; }
    std::int64_t WaitingAtMs() const { return waitingAtMs; }
    bool UsesRunPatience() const { return !patienceMs; }
    std::int64_t PatienceMs() const;
    const std::vector<BaseRamenDemandFixture>& Demands() const { return demands; }
    std::int32_t DemandRevenueCoins() const { return demands.front().RevenueCoins; }

private:
    std::string customerId;
    std::int64_t waitingAtMs;
    std::optional<std::int64_t> patienceMs;
    std::vector<BaseRamenDemandFixture> demands;
};

}  // namespace Pelmora::Truck0::Domain
