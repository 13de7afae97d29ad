#include "Pelmora.Research/Truck2/Truck2Research.h"

#include "Pelmora.Research/Runs/QueuedKitchenCheck.h"
#include "Pelmora.Research/Runs/ShopTruckResearch.h"
#include "Pelmora.Research/Truck2/BurgerPlayer.h"
#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"
#include "Pelmora.Truck2.Application/Truck2ContentDescriptor.h"
#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck2::Domain;
using namespace Truck2::Application;

namespace {

const Truck2GameplayRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck2GameplayRules&>(run.Rules());
}

std::unique_ptr<TruckRun> Create(RunSessionId id, std::uint64_t seed, std::span<const std::string> items) {
    return std::make_unique<BurgerRun>(std::move(id), seed,
        Truck2ShopCatalog::CreateV1()->Resolve(items, BurgerRuntimeParameters::CurrentGameplayDefaults()));
}

void Check(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    CheckQueuedKitchen(run, [&](const QueuedCustomer& customer) {
        const auto& truck = rules.Loadout();
        return (customer.DishDelivered ? truck.BurgerPrice(rules.RecipeOf(customer)) : 0) +
            (customer.SideDelivered ? truck.FriesPrice() : 0);
    });
}

}  // namespace

const ITruckResearch& Truck2Research() {
    using namespace BurgerCommands;
    static constexpr const char* Kinds[] = {
        Cook, Cheese, Take, Bun, Lettuce, Tomato, Submit, Discard, Fry, ServeFries, CollectTips};
    static constexpr const char* Targets[] = {"", "0", "1", "2", "3", "4"};
    static const ShopTruckResearch truck({.Content = Truck2::Application::Truck2ContentDescriptor::Create(),
        .Create = Create,
        .PlayWell = [](const TruckRun& run, const Press& press) { BurgerPlayer::Act(RulesOf(run), press); },
        .CommandKinds = Kinds,
        .Targets = Targets,
        .Check = Check});
    return truck;
}

}  // namespace Pelmora::Research
