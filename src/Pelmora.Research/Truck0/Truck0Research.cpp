/*
 * Builds the one TruckResearch record through which research code handles the ramen truck: texts,
 * lists, and functions that check a run, describe an order or play a run. Truck0Research() at the
 * end hands out the record and is what makes the helpers above it reachable. The helpers that
 * inspect a run go through RulesOf. Playing goes one of two ways: FindPlayer turns an id into a
 * function that plays a run, while PlayAs builds a player from an ability and habits and plays at
 * once.
 */
#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Research/Runs/RunChecks.h"
#include "Pelmora.Research/Truck0/ScriptedRuns.h"
#include "Pelmora.Research/Truck0/Truck0EarlyBalanceSimulator.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgent.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"
#include "Pelmora.Research/Truck0/Truck0Studies.h"
#include "Pelmora.Research/Trucks.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Pelmora.Truck0.Engine/Truck0Description.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck0::Domain;

namespace {

// The cast is unchecked, so `run` must be a ramen run. The run of another truck would be undefined
// behaviour here, not an exception.
const Truck0BaseRamenRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck0BaseRamenRules&>(run.Rules());
}

// The length passed is that of a full run, even when the run has not reached its end.
EquipmentWorkloadReport EquipmentOf(const TruckRun& run) {
    return RulesOf(run).CaptureEquipmentWorkloadReport(run.Session().Events(), RunProtocol::DurationMilliseconds);
}

// Adds up the customers' payments from the events, independently of the total that the rules keep,
// and compares the two. The run must be finished, since value() throws while there is no
// settlement.
void CheckSettlement(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    std::int32_t income = 0;
    for (const auto& event : run.Session().Events())
        if (event.Kind == "income.confirmed")
            income += Platform::ParseInteger<std::int32_t>(EventData::Find(event.Data, "coins").value()).value();
    const auto& settlement = rules.Settlement().value();
    // With payments of 40 coins, tips of 6 and 3 stars, the total must be 46 + 3 * CoinsPerStar.
    // Tips and stars must not leak into OrderIncomeCoins, which has to be exactly 40.
    Require(settlement.OrderIncomeCoins == income &&
            settlement.TotalCoins == income + rules.CollectedTipCoins() + CoinsPerStar * rules.StarRating(),
        "The settlement is not what the customers paid.");
    // This works in one direction: income needs finished kitchen work, but kitchen work without
    // income is allowed, as when a customer leaves before being served.
    Require(income == 0 || EquipmentOf(run).TotalCompletedCount > 0, "Customers paid for what the kitchen never made.");
}

// Can be called at any moment of a run. The queue is checked each time, the settlement just once
// the run is finished.
void Check(const TruckRun& run) {
    CheckQueue(RulesOf(run).Customers(), run.NowMilliseconds(), &BaseRamenCustomer::PositionIndex,
        [](const BaseRamenCustomer& customer) { return customer.ArrivalTimeline.value(); });
    if (run.Status() == RunStatus::Finished) CheckSettlement(run);
}

// Writes a space before each item, so the text starts with one: bowl0 with side1 and addon2, then
// tea, gives " bowl0 side1 addon2 tea". The id must belong to a customer of this run, because the
// search result is used without a test.
std::string OrderOf(const TruckRun& run, std::string_view customerId) {
    const auto& customer = *std::ranges::find(RulesOf(run).Customers(), customerId, &BaseRamenCustomer::CustomerId);
    std::string order;
    for (const auto& demand : customer.Demands) {
        if (demand.ItemId() == Truck0ItemIds::Tea) {
            order += " tea";
            continue;
        }
        // A ramen demand may carry no recipe. It then stands for the basic ramen.
        const auto recipe = demand.Recipe().value_or(Truck0RamenRecipeFixture::CreateBasic());
        order += ' ' + recipe.BowlId + (recipe.SideId.empty() ? "" : ' ' + recipe.SideId);
        for (const auto& addon : recipe.AddonIds) order += ' ' + addon;
    }
    return order;
}

// FindPlayer does not read this list; it asks the registry or looks at the end of the id. A name
// added here must also be understood there, or it cannot be played.
constexpr NamedOption Players[] = {
    {"perfect-pipeline", "sees everything at once, needs no time, and cooks for those who have yet to come"},
    {"skilled", "the same with a quick hand"},
    {"typical", "the same with a slower hand, and without a plan"},
    {"novice", "the same with a very slow hand"},
    {"legal-random", "does whatever is possible, not the best of it"},
    {"perfect-visible-v2", "like perfect-pipeline, but cooks only for customers who wait"},
    {"skilled-visible-v2", "like skilled, but cooks only for customers who wait"},
    {"typical-visible-v2", "like typical, but cooks only for customers who wait"},
    {"typical-by-rote", "repeats one sequence at the speed of typical; NAME-by-rote uses the speed of NAME"},
    {"typical-by-script", "makes the one ramen of the balance recipe-tip-settlement.v1"},
    {"demonstration", "serves the first customer of a small run, such as full-unlock.v2, in the shortest way"},
};

SimulatedRun PlayAs(std::unique_ptr<TruckRun> run, const SharedVisibleAbilityProfile& ability,
    const PlayerStrategy& habits, const ObserveRun& observe) {
    using namespace Truck0SimulationAgentRegistry;
    // Players with the abilities "typical" and "skilled" plan for fewer orders at once than the others.
    const bool plansLess = ability.Id == "typical" || ability.Id == "skilled";
    // These limits apply to the second branch below; CreateFromSharedAbility gets nothing but the
    // ability. The agent also caps the stations it uses at those the truck has unlocked, so a
    // truck with one station is played with one.
    constexpr std::int32_t Orders = 4, Stations = 4;
    const auto player = (plansLess ? CreateFromSharedAbility(ability)
                                   : CreateVisibleCalibrationCandidate(ability.Ability, Orders, Stations))
                            .With(habits);
    return Truck0SimulationAgent::Run(std::move(run), player, observe);
}

// Looks up the player now, not when the run is played, and stores the profile by value in the
// returned function. An unknown id gives an empty function, so callers must test the result before
// calling it.
PlayRun FindPlayer(const std::string& id) {
    // By rote: repeats one sequence of actions during the whole run. By script: makes a single ramen.
    constexpr std::string_view ByRote = "-by-rote", ByScript = "-by-script";
    // Cuts the suffix off and looks up the rest: "skilled-by-rote" has 15 characters and the
    // suffix 8, which leaves the 7 of "skilled".
    const auto requireWithout = [&](std::string_view suffix) {
        return Truck0SimulationAgentRegistry::Require(id.substr(0, id.size() - suffix.size()));
    };
    using Run = std::unique_ptr<TruckRun>;
    // This player needs no profile, so the registry is not asked. Like the two suffix forms below,
    // it ignores the observer.
    if (id == "demonstration")
        return [](Run run, const ObserveRun&) { return ScriptedRuns::PlayDemonstration(std::move(run)); };
    // Covers the lookups, which run while the lambdas are being created. An ArgumentException
    // thrown later, during play, is not caught here and reaches whoever plays the run.
    try {
        if (id.ends_with(ByRote))
            return [player = requireWithout(ByRote)](Run run, const ObserveRun&) {
                // Takes just the ability from the profile; the strategy has no effect on a player
                // by rote. The script below gets the whole profile.
                return Truck0EarlyBalanceSimulator::Play(std::move(run), player.Ability);
            };
        if (id.ends_with(ByScript))
            return [player = requireWithout(ByScript)](
                       Run run, const ObserveRun&) { return ScriptedRuns::PlayBigRamen(std::move(run), player); };
        return [player = Truck0SimulationAgentRegistry::Require(id)](Run run, const ObserveRun& observe) {
            return Truck0SimulationAgent::Run(std::move(run), player, observe);
        };
    } catch (const Platform::ArgumentException&) {
        return {};  // no player has this id
    }
}

}  // namespace

// The record is built on the first call and shared by all later ones, so the returned reference
// stays valid until the program ends.
const TruckResearch& Truck0Research() {
    using namespace Truck0CommandKinds;
    // Static, like the record below, so that the record may refer to these arrays after the call
    // has returned.
    static constexpr const char* Kinds[] = {StartNoodles, PlaceBowl, AddBroth, TakeNoodles, SubmitPlate, DiscardPlate,
        StartTeaBatch, SubmitTea, AddSide, AddAddon, CollectTipJar};
    // Takes the first and last of the stations, tea cups and add-ons, and an empty target. Where
    // fewer are unlocked, the last ones name something that the truck does not have, so a sample
    // can include commands on locked targets.
    static constexpr const char* SampleTargets[] = {"", "station-0", "station-3", "bowl0", "bowl1", "assembly-plate",
        "tea-machine", "tea-cup-0", "tea-cup-2", "side1", "addon0", "addon3", "tip-jar"};
    // C++ requires these fields in the order of their declaration in TruckResearch.
    static const TruckResearch truck{.Truck = Truck0::Engine::Truck0Description(),
        .Name = "ramen truck",
        .GallerySample = "truck-ramen",
        .FigureFiles =
            "customers truck0-runtime-balance.v2.mjs, cooking BaseRamenRunFixture.h, dishes and shop "
            "Truck0ShopCatalog.cpp",
        .AboutLevels =
            "Levels differ by their customers, who are the same for everybody at the same try, by what the shop\n"
            "offers, and by what truck0-runtime-balance.v2.mjs says of each. At level 1 customers wait longer.",
        .HasFixedCustomers = true,
        .CommandKinds = Kinds,
        .SampleTargets = SampleTargets,
        .OrderOf = OrderOf,
        .MistakesOf = [](const TruckRun& run) { return RulesOf(run).CaptureMistakeReport(run.Session().Events()); },
        .EquipmentOf = EquipmentOf,
        .Check = Check,
        .PlayAs = PlayAs,
        .Players = Players,
        .FindPlayer = FindPlayer,
        .Balances = Truck0Studies::Balances,
        .BeginStudy = Truck0Studies::Begin,
        .WriteFigures = Truck0Studies::WriteFigures,
        .OpenStudy = Truck0Studies::Open};
    return truck;
}

}  // namespace Pelmora::Research
