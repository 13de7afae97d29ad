#include "Pelmora.Research/Truck1/GelatoPlayer.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"

namespace Pelmora::Research::GelatoPlayer {

using namespace Truck1::Domain;
using namespace Truck1::Domain::Truck1CommandKinds;

namespace {

void BakeCones(const Truck1GameplayRules& rules, const Press& press) {
    auto cones = rules.ConeInventory();
    for (std::size_t maker = 0; maker < rules.ConeMakers().size(); ++maker, ++cones)
        if (rules.ConeMakers()[maker].State == Truck1ConeMakerState::Idle &&
            cones < Truck1GameplayRules::ConeStackCapacity)
            press(StartConeMaker,
                Core::Domain::IndexedId::Make(Truck1TargetIds::MakerPrefix, static_cast<std::int32_t>(maker)));
}

void ServeCones(const Truck1GameplayRules& rules, const Press& press) {
    for (const auto& [flavor, outlet] : rules.SoftserveOutlets()) {
        const bool isWanted = std::ranges::any_of(rules.Customers(), [&](const auto& customer) {
            return customer.State == Truck1CustomerState::Waiting && customer.Order.SoftserveId == flavor &&
                !customer.SoftserveDelivered;
        });
        if (!isWanted) continue;
        if (outlet.State == Truck1SoftserveState::Ready) press(SubmitSoftserve, flavor);
        else if (outlet.State == Truck1SoftserveState::Idle && rules.ConeInventory() > 0) press(StartSoftserve, flavor);
    }
}

void ServeBowl(const Truck1GameplayRules& rules, const Press& press) {
    const auto next = std::ranges::find_if(rules.Customers(), [](const auto& customer) {
        return customer.State == Truck1CustomerState::Waiting && !customer.MainDishDelivered;
    });
    if (next == rules.Customers().end()) return;
    if (rules.Assembly().HasBowl()) press(DiscardMainDish, Truck1TargetIds::Assembly);
    const auto dish = next->Order.MainDish;
    press(PlaceBowl, dish.BowlId);
    for (const auto& scoop : dish.Scoops) press(AddScoop, scoop);
    if (!dish.SideId.empty()) press(AddSide, dish.SideId);
    for (const auto& addon : dish.Addons) press(AddAddon, addon);
    press(SubmitMainDish, Truck1TargetIds::Assembly);
}

}  // namespace

void Act(const Truck1GameplayRules& rules, const Press& press) {
    BakeCones(rules, press);
    if (rules.Tips().PendingCount() >= 3) press(CollectTipJar, Truck1TargetIds::TipJar);
    ServeCones(rules, press);
    ServeBowl(rules, press);
}

}  // namespace Pelmora::Research::GelatoPlayer
