/*
 * Draws a customer's order from the menus of the loadout, part by part. Two helpers make all the
 * draws: one picks an id, the other decides whether an optional part is included. Both use either
 * a stream named after the part or one shared stream, where the sequence of draws decides which
 * number each part gets.
 */
#include "Pelmora.Truck1.Domain/Gameplay/Truck1OrderGenerator.h"

#include <iterator>

#include "Pelmora.Core.Domain/Random/OrderCompositionPolicy.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"

namespace Pelmora::Truck1::Domain::Truck1OrderGenerator {

using namespace Core::Domain;

// Returns a random order. Never change how random numbers are drawn: recorded runs would get other orders.
Truck1Order Next(const Truck1Loadout& truck, IRunRuleContext& run) {
    const bool hasSeparateStreams = truck.OrderRandomMode == Truck1OrderRandomMode::IndependentModulo;
    const auto sharedStream = [&]() -> IRandomSource& { return run.GetRandomStream("truck1.orders"); };
    const auto choose = [&](const Truck1Menu& menu, std::string_view name) {
        const auto count = static_cast<std::int32_t>(menu.size());
        const auto index = hasSeparateStreams ? OrderRandomSampler::ModuloIndex(run, name, count)
                                              : OrderRandomSampler::RejectionIndex(sharedStream(), count);
        // The index counts in the order of the ids: if the truck owns "main0" and "main2", index 1
        // is "main2".
        return std::next(menu.begin(), index)->first;
    };
    const auto wants = [&](std::int32_t permille, std::string_view name) {
        return OrderCompositionPolicy::IncludeIndependently(permille, name, [&](std::string_view stream) {
            return hasSeparateStreams ? OrderRandomSampler::ModuloPermille(run, stream)
                                      : OrderRandomSampler::RejectionPermille(sharedStream());
        });
    };

    constexpr std::int32_t AddonPermille = 500;
    Truck1Order order;
    auto& dish = order.MainDish;
    dish.BowlId = choose(truck.Bowls, "order.bowl");
    // The bowl must be chosen before this loop, since it sets the number of scoops. A flavor can
    // come up more than once.
    while (!dish.HasAllScoops())
        dish.Scoops.push_back(choose(truck.Mains, "order.main." + std::to_string(dish.Scoops.size())));
    // Sides are not left to chance: once the truck owns one, each order has a side.
    if (!truck.Sides.empty()) dish.SideId = choose(truck.Sides, "order.side");
    for (const auto& [addon, tier] : truck.Addons)
        if (wants(AddonPermille, "order.addon." + addon)) dish.Addons.insert(addon);
    if (wants(*truck.SoftserveOrderPermille, "order.softserve"))
        order.SoftserveId = choose(truck.Softserves, "order.softserve.flavor");
    return order;
}

}  // namespace Pelmora::Truck1::Domain::Truck1OrderGenerator
