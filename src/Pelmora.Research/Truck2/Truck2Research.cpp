#include <algorithm>

#include "Pelmora.Research/Runs/RunChecks.h"
#include "Pelmora.Research/Truck2/BurgerPlayer.h"
#include "Pelmora.Research/Truck2/Truck2ResearchProfile.h"
#include "Pelmora.Research/Trucks.h"
#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"
#include "Pelmora.Truck2.Engine/Truck2Description.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck2::Domain;
using namespace Truck2::Application;

namespace {

const Truck2GameplayRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck2GameplayRules&>(run.Rules());
}

void Check(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    CheckQueuedKitchen(run, [&](const QueuedCustomer& customer) {
        const auto& truck = rules.Loadout();
        return (customer.DishDelivered ? truck.BurgerPrice(rules.RecipeOf(customer)) : 0) +
            (customer.SideDelivered ? truck.FriesPrice() : 0);
    });
}

std::string OrderOf(const TruckRun& run, std::string_view customerId) {
    const auto& customer = *std::ranges::find(RulesOf(run).Customers(), customerId, &QueuedCustomer::Id);
    const auto& burger = RulesOf(run).RecipeOf(customer);
    std::string text = " bun" + std::to_string(burger.Bun);
    if (burger.Addons.Count() > 0) text += ' ' + burger.Addons.Names();
    return customer.WantsSide ? text + " fries" : text;
}

// The run of a study: its document knows the balance, the choice all else.
Truck2ResearchProfile StudyOf(const RunChoice& choice) {
    const auto balance = choice.IsOfTheGame() ? BurgerRuntimeParameters::CurrentGameplayDefaults()
                                              : Truck2ResearchProfile::ImportJson(choice.Document).Parameters();
    return {{choice.Level, choice.Seed, choice.PurchasedItemIds}, balance};
}

}  // namespace

const TruckResearch& Truck2Research() {
    using namespace BurgerCommands;
    static constexpr const char* Kinds[] = {
        Cook, Cheese, Take, Bun, Lettuce, Tomato, Submit, Discard, Fry, ServeFries, CollectTips};
    static constexpr const char* Targets[] = {"", "0", "1", "2", "3", "4"};
    static const TruckResearch truck{.Truck = Truck2::Engine::Truck2Description(),
        .Name = "burger truck",
        .PlayWell = [](const TruckRun& run, const Press& press) { BurgerPlayer::Act(RulesOf(run), press); },
        .CommandKinds = Kinds,
        .Targets = Targets,
        .OrderOf = OrderOf,
        .MistakesOf = [](const TruckRun& run) { return RulesOf(run).MistakeReport(run.Session().Events()); },
        .Check = Check,
        .CreateStudy =
            [](const RunChoice& choice) {
                const auto id = "truck2.run.sim-" + std::to_string(choice.Seed);
                return choice.Document.empty() ? nullptr : StudyOf(choice).CreateRun(id);
            },
        .WriteFigures = [](const RunChoice& choice) { return StudyOf(choice).ExportJson(); }};
    return truck;
}

}  // namespace Pelmora::Research
