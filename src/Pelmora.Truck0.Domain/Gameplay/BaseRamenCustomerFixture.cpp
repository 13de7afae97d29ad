/*
 * Checks the plan of a customer and its dishes while they are built, so that an invalid order
 * never becomes an object. A dish tests its own values; the customer then tests how the dishes fit
 * together. Patience may stay empty, which means that the run supplies it.
 */
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenCustomerFixture.h"

#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Domain {

using Platform::ArgumentException;
using Platform::ArgumentOutOfRangeException;
using Platform::RequireAtLeast;
using Platform::RequireRange;

BaseRamenDemandFixture::BaseRamenDemandFixture(std::string_view itemId, std::int32_t demandSequence,
    std::int32_t revenueCoins, std::optional<Truck0RamenRecipeFixture> recipe)
    : ItemId(itemId), DemandSequence(demandSequence), RevenueCoins(revenueCoins), Recipe(std::move(recipe)) {
    if (itemId != Truck0ItemIds::BaseRamen && itemId != Truck0ItemIds::Tea)
        throw ArgumentException(
            "Only the base ramen maindish and tea smalldish are supported by this milestone fixture.", "itemId");
    RequireAtLeast(demandSequence, 1, "demandSequence");
    RequireAtLeast(revenueCoins, 0, "revenueCoins");
}

BaseRamenCustomerFixture::BaseRamenCustomerFixture(
    std::string id, std::int64_t waitingAt, std::int64_t patience, std::int32_t demandRevenueCoins)
    : BaseRamenCustomerFixture(std::move(id), waitingAt, patience,
          std::vector{BaseRamenDemandFixture(Truck0ItemIds::BaseRamen, 1, demandRevenueCoins)}) {}

BaseRamenCustomerFixture::BaseRamenCustomerFixture(std::string id, std::int64_t waitingAt,
    std::optional<std::int64_t> patience, std::vector<BaseRamenDemandFixture> order)
    : customerId(std::move(id)), waitingAtMs(waitingAt), patienceMs(patience), demands(std::move(order)) {
    if (Platform::IsBlank(customerId)) throw ArgumentException("A customer ID is required.", "customerId");
    RequireRange(waitingAtMs, 0, Core::Domain::RunProtocol::DurationMilliseconds, "waitingAtMs");
    // A missing patience is allowed, but one that is given must be above zero.
    if (patienceMs && *patienceMs <= 0) throw ArgumentOutOfRangeException("patienceMs");
    // Refusing an empty order here is what lets DemandRevenueCoins read the first dish without a
    // test.
    if (demands.empty()) throw ArgumentException("An order requires one maindish demand.", "demands");
    if (demands.size() > 2)
        throw ArgumentException("An order can contain only one maindish and one optional smalldish.", "values");
    for (std::size_t i = 0; i < demands.size(); ++i) {
        // The number must match the place in the list: ramen 1 and tea 2 pass, while ramen 1 and
        // tea 3 fail at the second dish.
        if (demands[i].DemandSequence != static_cast<std::int32_t>(i) + 1)
            throw ArgumentException("Demand sequence must be contiguous and one-based.", "values");
        if (i == 0 && demands[i].ItemId != Truck0ItemIds::BaseRamen)
            throw ArgumentException("The first and only maindish demand must be base ramen.", "values");
        if (i == 1 && demands[i].ItemId != Truck0ItemIds::Tea)
            throw ArgumentException("The optional second demand must be tea.", "values");
    }
}

std::int64_t BaseRamenCustomerFixture::PatienceMs() const {
    // Callers ask UsesRunPatience first, as the constructor of BaseRamenCustomer does, and come
    // here only if it is false.
    if (!patienceMs) throw Platform::InvalidOperationException("This customer reads patience from its run fixture.");
    return *patienceMs;
}

}  // namespace Pelmora::Truck0::Domain
