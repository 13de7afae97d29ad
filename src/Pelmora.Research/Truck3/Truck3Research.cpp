#include "Pelmora.Research/Truck3/Truck3Research.h"

#include "Pelmora.Research/Runs/QueuedKitchenCheck.h"
#include "Pelmora.Research/Runs/ShopTruckResearch.h"
#include "Pelmora.Research/Truck3/CakePlayer.h"
#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"
#include "Pelmora.Truck3.Application/Truck3ContentDescriptor.h"
#include "Pelmora.Truck3.Domain/Gameplay/CakeCommands.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck3::Domain;
using namespace Truck3::Application;

namespace {

const Truck3GameplayRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck3GameplayRules&>(run.Rules());
}

std::unique_ptr<TruckRun> Create(RunSessionId id, std::uint64_t seed, std::span<const std::string> items) {
    return std::make_unique<CakeRun>(std::move(id), seed,
        Truck3ShopCatalog::CreateV1()->Resolve(items, CakeRuntimeParameters::DevelopmentDefaults()));
}

void Check(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    CheckQueuedKitchen(run, [&](const QueuedCustomer& customer) {
        const auto& truck = rules.Loadout();
        const auto& order = rules.OrderOf(customer);
        return (customer.DishDelivered ? truck.SalePrices.CakePriceHalfUnits(order.Recipe, truck.AddonTiers) : 0) +
            (customer.SideDelivered ? truck.SalePrices.DrinkPriceHalfUnits(order.DrinkAddons, truck.CupTier()) : 0);
    });
}

}  // namespace

const ITruckResearch& Truck3Research() {
    using namespace CakeCommands;
    static constexpr const char* Kinds[] = {
        FillPan, BakePan, TakeCake, Cream, Addon, Submit, Discard, FillCup, DrinkAddon, ServeDrink, CollectTips};
    static constexpr const char* Targets[] = {"", "0", "1", "2", "3"};
    static const ShopTruckResearch truck({.Content = Truck3::Application::Truck3ContentDescriptor::Create(),
        .Create = Create,
        .PlayWell = [](const TruckRun& run, const Press& press) { CakePlayer::Act(RulesOf(run), press); },
        .CommandKinds = Kinds,
        .Targets = Targets,
        .Check = Check});
    return truck;
}

}  // namespace Pelmora::Research
