/*
 * Connects the burger truck to the research tools through one table of functions and options,
 * which Truck2Research returns. A run choice goes through FindStudy, which turns a document or a
 * balance name into a profile that can start a run or export its figures. The preview takes its
 * own path, because it builds a loadout from a resource instead of a profile. The remaining
 * functions inspect a run and expect it to be one of the burger truck.
 */
#include <algorithm>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Pelmora.Research/Runs/RunChecks.h"
#include "Pelmora.Research/Truck2/Truck2Player.h"
#include "Pelmora.Research/Truck2/Truck2ResearchProfile.h"
#include "Pelmora.Research/Trucks.h"
#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"
#include "Pelmora.Truck2.Engine/Truck2Description.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck2::Domain;
using namespace Truck2::Application;

namespace {

// The cast is unchecked, so a run of another truck must never get here.
const Truck2GameplayRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck2GameplayRules&>(run.Rules());
}

void Check(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    // The function prices what a customer has received so far: with the burger delivered and the
    // fries still missing, it gives the burger price alone.
    CheckQueuedKitchen(run, [&](const QueuedCustomer& customer) {
        const auto& truck = rules.Loadout();
        return (customer.DishDelivered ? truck.BurgerPrice(rules.RecipeOf(customer)) : 0) +
            (customer.SideDelivered ? truck.FriesPrice() : 0);
    });
}

// The id must belong to a customer of this run, since the search result is used without a check.
// The text begins with a space so that it can follow other words, as in " bun0 fries" for a plain
// burger with a side.
std::string OrderOf(const TruckRun& run, std::string_view customerId) {
    const auto& customer = *std::ranges::find(RulesOf(run).Customers(), customerId, &QueuedCustomer::Id);
    const auto& burger = RulesOf(run).RecipeOf(customer);
    std::string text = " bun" + std::to_string(burger.Bun);
    if (burger.Addons.Count() > 0) text += ' ' + burger.Addons.Names();
    return customer.WantsSide ? text + " fries" : text;
}

// These names are matched as plain text in FindStudy and BeginStudy, so a new entry here also
// needs a branch there.
constexpr NamedOption Balances[] = {
    {"game.v3", "the game's, with customers in waves of three"},
    {"FILE.json", "a file from \"figures\""},
    {.Name = "game.v2", .About = "an earlier version with the shop of that time", .IsOld = true},
    {.Name = "preview", .About = "the first preview: all toppings, one spot on the grill, no pay", .IsOld = true},
};

// Returns all figures of the run that `choice` describes; none if there is no game balance with the chosen name.
std::optional<Truck2ResearchProfile> FindStudy(const RunChoice& choice) {
    using Parameters = BurgerRuntimeParameters;
    // Level, seed and purchased items come from the choice on each path, and just the balance
    // differs.
    const auto with = [&](const Parameters& balance) {
        return Truck2ResearchProfile({choice.Level, choice.Seed, choice.PurchasedItemIds}, balance);
    };
    // Of an imported profile only the parameters are used. The level, seed and items stored with
    // it give way to those of the choice.
    if (choice.HasDocument()) return with(Truck2ResearchProfile::ImportJson(choice.Document).Parameters());
    if (choice.IsOfTheGame()) return with(Parameters::CurrentGameplayDefaults());
    if (choice.Balance == "game.v3") return with(Parameters::DevelopmentDefaults());
    if (choice.Balance == "game.v2") return with(Parameters::LegacyDevelopmentDefaults());
    return std::nullopt;
}

// Returns the setup of runs with the balance "preview": all ingredients, one spot on the grill, no coins to earn.
BurgerLoadout ReadPreview() {
    using Core::Application::JsonValue;
    const auto root = Core::Application::CanonicalJson::Parse(
        Platform::Resources::LoadText("Truck2/Configuration/preview.v1").value());
    // The loadout below does not take over these values, so they have to match what is listed
    // here. BurgerPreview::ReadLoadout keeps the same list, and a change to one belongs in the
    // other too.
    const auto supported = JsonValue::Object({{"schemaVersion", "truck2-burger.preview.v4"},
        {"arrivalPolicyVersion", ConservedTripletArrivalSequence::PolicyVersion}, {"activationEligible", false},
        {"previewAllIngredientsAvailable", true}, {"pattyMilliseconds", 6000}, {"cheeseMilliseconds", 1000},
        {"bunRefillMilliseconds", 500}, {"fryMilliseconds", JsonValue::Array({6000, 4000})}});
    for (const auto& [name, value] : supported.Members()) {
        const auto* const configured = root.Find(name);
        Platform::RequireData(configured && *configured == value, "Unsupported Burger preview configuration.");
    }
    const Core::Application::StoredFields fields(root, "Burger preview");
    // These four figures are the ones that the resource can really change. The rest is set here.
    return BurgerLoadoutFields{.CookingSlots = fields.Int32("initialCookingSlots"),
        .ShelfTier = fields.Int32("shelfTier"),
        .ArrivalInterval = fields.Integer("arrivalIntervalMilliseconds"),
        .Patience = fields.Integer("patienceMilliseconds"),
        .AvailableAddons = BurgerAddons::All(),
        .PotatoBunUnlocked = true,
        .Production = false};
}

std::unique_ptr<TruckRun> BeginStudy(const RunChoice& choice) {
    const auto seed = std::to_string(choice.Seed);
    // Must come before FindStudy, which has no branch for "preview" and would not find it by that
    // name.
    if (choice.Balance == "preview")
        return std::make_unique<BurgerRun>(
            RunSessionId("burger-preview-" + seed), static_cast<std::uint64_t>(choice.Seed), ReadPreview());
    const auto study = FindStudy(choice);
    // An unknown balance gives null instead of a run. Otherwise seed 7 leads to the id
    // "truck2.run.sim-7".
    return study ? study->CreateRun("truck2.run.sim-" + seed) : nullptr;
}

std::string WriteFigures(const RunChoice& choice) {
    // Gives an empty text if FindStudy finds nothing, unlike the ice-cream truck, which falls back
    // to its production prices.
    const auto study = FindStudy(choice);
    return study ? study->ExportJson() : "";
}

Study OpenStudy(const RunChoice& choice) {
    if (choice.HasDocument()) {
        // Accepts a wrong fingerprint, because people change the figures in a balance file by hand.
        constexpr bool WasEdited = true;
        const auto profile = Truck2ResearchProfile::ImportJson(choice.Document, WasEdited);
        // The text is exported anew from the imported profile, so the caller goes on with this
        // version and not with the file as it was typed. The catalog and the subject come from the
        // profile as well.
        return {profile.ExportJson(), *profile.Catalog(), profile.Subject()};
    }
    const bool isOld = choice.Balance == "game.v2";
    // Only "game.v2" gets the first shop table. The other names, "preview" among them, get the
    // newest shop.
    return {"", *(isOld ? Truck2ShopCatalog::Tables()[0] : Truck2ShopCatalog::Newest())};
}

}  // namespace

const TruckResearch& Truck2Research() {
    using namespace BurgerCommands;
    // Lists the command kinds that BurgerCommands offers to the players here. A new command has to
    // be added by hand.
    static constexpr const char* Kinds[] = {
        Cook, Cheese, Take, Bun, Lettuce, Tomato, Submit, Discard, Fry, ServeFries, CollectTips};
    // The empty target suits commands such as Cook or Submit, and the numbers suit those that name
    // a place on the grill or a bun.
    static constexpr const char* SampleTargets[] = {"", "0", "1", "2", "3", "4"};
    // Built on the first call and kept until the program ends, so callers may hold on to the
    // returned reference. The two arrays above are static for the same reason, in case the table
    // merely points to them.
    static const TruckResearch truck{.Truck = Truck2::Engine::Truck2Description(),
        .Name = "burger truck",
        .GallerySample = "truck-burger",
        .FigureFiles =
            "customers BurgerRuntimeParameters.cpp, cooking Truck2GameplayRules.h, dishes BurgerSalePrices.cpp, shop "
            "Truck2ShopCatalog.cpp",
        .CommandKinds = Kinds,
        .SampleTargets = SampleTargets,
        .OrderOf = OrderOf,
        .MistakesOf = [](const TruckRun& run) { return RulesOf(run).MistakeReport(run.Session().Events()); },
        .Check = Check,
        .PlayAs = Truck2Player::Play,
        .Balances = Balances,
        .BeginStudy = BeginStudy,
        .WriteFigures = WriteFigures,
        .OpenStudy = OpenStudy};
    return truck;
}

}  // namespace Pelmora::Research
