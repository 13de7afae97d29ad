/*
 * Connects the cake truck to the general research code through one table of names, lists and
 * functions. The functions receive a general TruckRun or a RunChoice; the former is cast back to
 * the cake rules, the latter is turned into a research profile that creates the run or writes the
 * document. The table is built at the first call of Truck3Research and shared by all later ones.
 */
#include <algorithm>

#include "Pelmora.Research/Runs/RunChecks.h"
#include "Pelmora.Research/Truck3/Truck3Player.h"
#include "Pelmora.Research/Truck3/Truck3ResearchProfile.h"
#include "Pelmora.Research/Trucks.h"
#include "Pelmora.Truck3.Domain/Gameplay/CakeCommands.h"
#include "Pelmora.Truck3.Engine/Truck3Description.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck3::Domain;
using namespace Truck3::Application;

namespace {

// The cast is unchecked: the run must be one of this truck.
const Truck3GameplayRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck3GameplayRules&>(run.Rules());
}

void Check(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    // The function passed in says what a customer's deliveries are worth. Somebody who got the
    // drink but not yet the cake counts with 0 plus the price of the drink, at the add-on and cup
    // tiers of this run's loadout.
    CheckQueuedKitchen(run, [&](const QueuedCustomer& customer) {
        const auto& truck = rules.Loadout();
        const auto& order = rules.OrderOf(customer);
        // All payments in this truck are counted in half coins.
        return (customer.DishDelivered ? truck.SalePrices.CakePriceHalfUnits(order.Recipe, truck.AddonTiers) : 0) +
            (customer.SideDelivered ? truck.SalePrices.DrinkPriceHalfUnits(order.DrinkAddons, truck.CupTier()) : 0);
    });
}

// The id must belong to a customer of this run, because the search result is used without a test.
// Flavor 1 with add-on 0 and a plain drink gives " cake1 addon0 drink"; the leading space lets the
// text follow other text.
std::string OrderOf(const TruckRun& run, std::string_view customerId) {
    const auto& order =
        RulesOf(run).OrderOf(*std::ranges::find(RulesOf(run).Customers(), customerId, &QueuedCustomer::Id));
    std::string text = " cake" + std::to_string(order.Recipe.Flavor);
    if (order.Recipe.Addon >= 0) text += " addon" + std::to_string(order.Recipe.Addon);
    if (order.WantsDrink) text += " drink";
    return order.DrinkAddons.Count() > 0 ? text + ' ' + order.DrinkAddons.Names() : text;
}

// Returns the setup of a run: the chosen level, seed and items, with the times and prices of the game or of a file.
Truck3ResearchProfile StudyOf(const RunChoice& choice) {
    // Only the figures are taken from a file; its level, seed and items give way to those of the
    // choice. ImportJson is called without `wasEdited`, so figures changed by hand are refused
    // here.
    const auto balance = choice.IsOfTheGame() ? CakeRuntimeParameters::DevelopmentDefaults()
                                              : Truck3ResearchProfile::ImportJson(choice.Document).Parameters();
    return {{choice.Level, choice.Seed, choice.PurchasedItemIds}, balance};
}

constexpr NamedOption Balances[] = {{"FILE.json", "a file from \"figures\""}};

Study OpenStudy(const RunChoice& choice) {
    const auto& shop = *Truck3ShopCatalog::Newest();
    if (!choice.HasDocument()) return {"", shop};
    constexpr bool WasEdited = true;
    const auto profile = Truck3ResearchProfile::ImportJson(choice.Document, WasEdited);
    // Writing the profile out again gives the edited figures a fingerprint that fits them, so
    // StudyOf can read the returned text.
    return {profile.ExportJson(), shop, profile.Subject()};
}

}  // namespace

const TruckResearch& Truck3Research() {
    using namespace CakeCommands;
    static constexpr const char* Kinds[] = {
        FillPan, BakePan, TakeCake, Cream, Addon, Submit, Discard, FillCup, DrinkAddon, ServeDrink, CollectTips};
    static constexpr const char* SampleTargets[] = {"", "0", "1", "2", "3"};
    static const TruckResearch truck{.Truck = Truck3::Engine::Truck3Description(),
        .Name = "bundt-cake truck",
        .GallerySample = "truck-cake",
        .FigureFiles =
            "customers CakeRuntimeParameters.cpp, cooking CakeLoadout.h, dishes CakeSalePrices.cpp, shop "
            "Truck3ShopCatalog.cpp",
        .CommandKinds = Kinds,
        .SampleTargets = SampleTargets,
        .OrderOf = OrderOf,
        .MistakesOf = [](const TruckRun& run) { return RulesOf(run).MistakeReport(run.Session().Events()); },
        .Check = Check,
        .PlayAs = Truck3Player::Play,
        .Balances = Balances,
        .BeginStudy =
            [](const RunChoice& choice) {
                // The id depends on the seed alone: seed 7 gives "truck3.run.sim-7", whatever the
                // level and items.
                const auto id = "truck3.run.sim-" + std::to_string(choice.Seed);
                // An empty document means that there is no study to begin, which the caller sees
                // as a null pointer.
                return choice.Document.empty() ? nullptr : StudyOf(choice).CreateRun(id);
            },
        .WriteFigures = [](const RunChoice& choice) { return StudyOf(choice).ExportJson(); },
        .OpenStudy = OpenStudy};
    return truck;
}

}  // namespace Pelmora::Research
