/*
 * Gives the general research tools their access to this truck: one table with its texts, its
 * players, its studies and the functions that examine a run. The examining functions read the
 * rules through RulesOf, and some also evaluate the events of the session. Check compares the
 * results of a run with totals calculated separately. PlayAs and FindPlayer lead to the simulation
 * agent, which takes over the run and plays it.
 */
#include <algorithm>

#include "Pelmora.Research/Runs/RunChecks.h"
#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"
#include "Pelmora.Research/Truck1/Truck1Studies.h"
#include "Pelmora.Research/Trucks.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"
#include "Pelmora.Truck1.Engine/Truck1Description.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck1::Domain;

namespace {

// The cast is not checked at run time, so `run` must be a run of this truck.
const Truck1GameplayRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck1GameplayRules&>(run.Rules());
}

// Calculates the income again from the customers. Each delivered part counts by itself, so
// somebody who got the dish but not the soft serve still adds the price of the dish. With 120
// coins from orders, 15 from tips and 2 stars, the total must be 135 plus twice CoinsPerStar.
// Needs a finished run, because value() throws if there is no settlement.
void CheckSettlement(const Truck1GameplayRules& rules) {
    std::int32_t income = 0;
    for (const auto& customer : rules.Customers()) {
        if (customer.MainDishDelivered) income += rules.Loadout().RecipeRevenue(customer.Order.MainDish);
        if (customer.SoftserveDelivered) income += rules.Loadout().SoftserveRevenue();
    }
    const auto& settlement = rules.Settlement().value();
    Require(settlement.OrderIncomeCoins == income &&
            settlement.TotalCoins == income + rules.Tips().CollectedCoins() + CoinsPerStar * rules.StarRating(),
        "The settlement is not what the customers paid.");
}

EquipmentWorkloadReport EquipmentOf(const TruckRun& run) {
    return RulesOf(run).CaptureEquipmentWorkloadReport(run.Session().Events(), RunProtocol::DurationMilliseconds);
}

void CheckCones(const TruckRun& run) {
    // Makers add cones to the stock, and each soft serve takes one.
    std::int32_t cones = 0;
    // Every unit that is not a cone maker is taken for a soft-serve outlet, so another kind of
    // equipment would need its own case here. With 9 cones stored by the makers and 7 soft serves
    // started, 2 must be left. Cones still in a maker are not stored yet and do not count.
    for (const auto& unit : EquipmentOf(run).Units)
        cones += unit.Kind == "cone-maker" ? unit.StoredCount : -unit.StartedCount;
    Require(cones == RulesOf(run).ConeInventory(), "Cones have come from nowhere or are lost.");
}

void Check(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    CheckQueue(
        rules.Customers(), run.NowMilliseconds(), &Truck1Customer::StationSlot, &Truck1Customer::ArrivalTimeline);
    // The queue must be right at any moment, but the settlement and the sum of cones are compared
    // only at the end.
    if (run.Status() != RunStatus::Finished) return;
    CheckSettlement(rules);
    CheckCones(run);
}

std::string OrderOf(const TruckRun& run, std::string_view customerId) {
    // The result of the search is used without a test, so `customerId` must belong to a customer
    // of this run.
    const auto& order = std::ranges::find(RulesOf(run).Customers(), customerId, &Truck1Customer::CustomerId)->Order;
    const auto& dish = order.MainDish;
    // Each id follows a space, so the text also begins with one, as in " bowl1 main0 main3 side1
    // softserve0".
    std::string text = ' ' + dish.BowlId;
    for (const auto& scoop : dish.Scoops) text += ' ' + scoop;
    if (!dish.SideId.empty()) text += ' ' + dish.SideId;
    for (const auto& addon : dish.Addons) text += ' ' + addon;
    return order.WantsSoftserve() ? text + ' ' + order.SoftserveId : text;
}

// FindPlayer must know each name listed here. It also accepts shared players with a strategy's
// suffix, which are not listed.
constexpr NamedOption Players[] = {
    {"fast", "serves one after the other, reads in 0.3 s and presses every 0.4 s, and never errs"},
    {"central", "the same in 0.5 s and every 0.6 s"},
    {"slow", "the same in 0.8 s and every 0.8 s"},
    {"shared-skilled", "the same with the speed and errors of an expert"},
    {"shared-typical", "the same with the speed and errors of a regular"},
    {"reference", "looks ten times a second, and then serves somebody at once"},
};

SimulatedRun PlayAs(std::unique_ptr<TruckRun> run, const SharedVisibleAbilityProfile& ability,
    const PlayerStrategy& habits, const ObserveRun& observe) {
    // The stock of 6 cones is the one that HumanLatencyProfile::Find uses for shared players, so
    // both ways lead to the same player.
    return Truck1SimulationAgent::RunWithHumanLatency(
        std::move(run), HumanLatencyProfile::CreateFromSharedAbility(ability, 6, habits), observe);
}

PlayRun FindPlayer(const std::string& id) {
    // This player has no latency profile that Find could return, so the name must be handled
    // first.
    if (id == "reference") return Truck1SimulationAgent::Run;
    const auto player = HumanLatencyProfile::Find(id);
    if (!player) return {};
    // The lambda keeps its own copy of the player, because the local one is gone when the function
    // is called later.
    return [player = *player](std::unique_ptr<TruckRun> run, const ObserveRun& observe) {
        return Truck1SimulationAgent::RunWithHumanLatency(std::move(run), player, observe);
    };
}

}  // namespace

const TruckResearch& Truck1Research() {
    using namespace Truck1CommandKinds;
    // Both arrays are static, so that they last as long as the table that is built from them.
    static constexpr const char* Kinds[] = {PlaceBowl, AddScoop, AddSide, AddAddon, SubmitMainDish, DiscardMainDish,
        StartConeMaker, StartSoftserve, SubmitSoftserve, DiscardSoftserve, CollectTipJar};
    static constexpr const char* SampleTargets[] = {"", "bowl0", "bowl1", "main0", "main3", "side1", "addon0",
        "softserve0", "softserve2", "maker-0", "maker-1", "assembly", "tip-jar"};
    // Built at the first call; later calls return the same object, so references to it stay valid
    // until the program ends.
    static const TruckResearch truck{.Truck = Truck1::Engine::Truck1Description(),
        .Name = "ice-cream truck",
        .GallerySample = "truck-ice-cream",
        .FigureFiles =
            "customers Truck1ShopCatalog.h, cooking Truck1GameplayRules.h, dishes Truck1Loadout.cpp, shop "
            "Truck1ShopCatalog.cpp",
        .CommandKinds = Kinds,
        .SampleTargets = SampleTargets,
        .OrderOf = OrderOf,
        .MistakesOf = [](const TruckRun& run) { return RulesOf(run).CaptureMistakeReport(run.Session().Events()); },
        .EquipmentOf = EquipmentOf,
        .Check = Check,
        .PlayAs = PlayAs,
        .Players = Players,
        .FindPlayer = FindPlayer,
        .Balances = Truck1Studies::Balances,
        .BeginStudy = Truck1Studies::Begin,
        .WriteFigures = Truck1Studies::WriteFigures,
        .OpenStudy = Truck1Studies::Open};
    return truck;
}

}  // namespace Pelmora::Research
