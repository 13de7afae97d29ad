#include "Pelmora.Research/Truck2/Truck2Research.h"

#include "Pelmora.Research/Runs/QueuedKitchenCheck.h"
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

}  // namespace

Truck2Research::Truck2Research() : ShopTruckResearch(Truck2::Application::Truck2ContentDescriptor::Create()) {}

std::unique_ptr<TruckRun> Truck2Research::Create(RunSessionId id, std::uint64_t seed, PurchasedItems items) const {
    return std::make_unique<BurgerRun>(std::move(id), seed,
        Truck2ShopCatalog::CreateV1()->Resolve(items, BurgerRuntimeParameters::CurrentGameplayDefaults()));
}

void Truck2Research::PlayWell(const TruckRun& run, const Press& press) const {
    BurgerPlayer::Act(RulesOf(run), press);
}

std::span<const char* const> Truck2Research::CommandKinds() const {
    using namespace BurgerCommands;
    static constexpr const char* Kinds[] = {
        Cook, Cheese, Take, Bun, Lettuce, Tomato, Submit, Discard, Fry, ServeFries, CollectTips};
    return Kinds;
}

std::span<const char* const> Truck2Research::Targets() const {
    static constexpr const char* Targets[] = {"", "0", "1", "2", "3", "4"};
    return Targets;
}

void Truck2Research::Check(const TruckRun& run) const {
    const auto& rules = RulesOf(run);
    CheckQueuedKitchen(run, [&](const QueuedCustomer& customer) {
        const auto& truck = rules.Loadout();
        return (customer.DishDelivered ? truck.BurgerPrice(rules.RecipeOf(customer)) : 0) +
            (customer.SideDelivered ? truck.FriesPrice() : 0);
    });
}

}  // namespace Pelmora::Research
