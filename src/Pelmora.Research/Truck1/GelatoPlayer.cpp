/*
 * Decides afresh at each call of Act from what the rules show, and sends every command through
 * `press`. Nothing is remembered between calls, so work that takes time, such as filling a soft
 * serve, is started in one call and picked up in a later one. Cones come first, then one customer,
 * then the tips.
 */
#include "Pelmora.Research/Truck1/GelatoPlayer.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"

namespace Pelmora::Research::GelatoPlayer {

using namespace Truck1::Domain;
using namespace Truck1::Domain::Truck1CommandKinds;

namespace {

void BakeCones(const Truck1GameplayRules& rules, const Press& press) {
    const auto& makers = rules.ConeMakers();
    // Makers that are not idle count as one cone each, so that cones on their way are not baked
    // twice. With 2 cones in stock and 1 busy maker, the loop starts one more maker and stops at
    // 4.
    auto stock = rules.ConeInventory() +
        std::ranges::count_if(makers, [](const auto& it) { return it.State != Truck1ConeMakerState::Idle; });
    for (std::size_t maker = 0; maker < makers.size() && stock <= 3; ++maker) {
        if (makers[maker].State != Truck1ConeMakerState::Idle) continue;
        press(StartConeMaker,
            Core::Domain::IndexedId::Make(Truck1TargetIds::MakerPrefix, static_cast<std::int32_t>(maker)));
        ++stock;
    }
}

void Serve(const Truck1GameplayRules& rules, const Truck1Customer& customer, const Press& press) {
    // The order is copied and the need for a cone is settled before the first press, so the part
    // about soft serve does not depend on what serving the dish changes in the customer.
    const auto order = customer.Order;
    const bool needsCone = order.WantsSoftserve() && !customer.SoftserveDelivered;
    if (!customer.MainDishDelivered)
        for (const auto& step : ListAllSteps(order.MainDish, rules.Assembly()))
            press(std::string(step.Kind), step.TargetId);
    if (!needsCone) return;
    // If the outlet is still filling, or is idle while there are no cones, nothing is pressed and
    // a later call tries again.
    const auto outlet = rules.SoftserveOutlets().at(order.SoftserveId).State;
    if (outlet == Truck1SoftserveState::Ready) press(SubmitSoftserve, order.SoftserveId);
    else if (outlet == Truck1SoftserveState::Idle && rules.ConeInventory() > 0)
        press(StartSoftserve, order.SoftserveId);
}

}  // namespace

void Act(const Truck1GameplayRules& rules, const Press& press) {
    BakeCones(rules, press);
    const auto next = std::ranges::find_if(rules.Customers(),
        [](const auto& it) { return it.State == Truck1CustomerState::Waiting && !it.IsOrderComplete(); });
    if (next != rules.Customers().end()) Serve(rules, *next, press);
    if (rules.Tips().IsFull()) press(CollectTipJar, Truck1TargetIds::TipJar);
}

std::vector<HumanAction> ListSteps(const Truck1Recipe& dish, const Truck1Recipe& assembly) {
    std::vector<HumanAction> steps;
    if (!assembly.HasBowl()) steps.push_back({PlaceBowl, dish.BowlId});
    // Continues after the scoops that are already there without comparing flavours, so `assembly`
    // must be a beginning of `dish`. With 1 of 3 scoops done, it adds those at index 1 and 2.
    for (auto scoop = assembly.Scoops.size(); scoop < dish.Scoops.size(); ++scoop)
        steps.push_back({AddScoop, dish.Scoops[scoop]});
    if (!dish.SideId.empty() && assembly.SideId.empty()) steps.push_back({AddSide, dish.SideId});
    for (const auto& addon : dish.Addons)
        if (!assembly.Addons.contains(addon)) steps.push_back({AddAddon, addon});
    steps.push_back({SubmitMainDish, Truck1TargetIds::Assembly});
    return steps;
}

std::vector<HumanAction> ListAllSteps(const Truck1Recipe& dish, const Truck1Recipe& assembly) {
    // Comparing with an empty recipe yields every step. What really stands on the counter only
    // decides whether it must be thrown away, and that has to come before the new bowl.
    auto steps = ListSteps(dish, {});
    if (assembly.HasBowl()) steps.insert(steps.begin(), {DiscardMainDish, Truck1TargetIds::Assembly});
    return steps;
}

}  // namespace Pelmora::Research::GelatoPlayer
