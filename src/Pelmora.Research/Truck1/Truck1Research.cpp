#include "Pelmora.Research/Truck1/Truck1Research.h"

#include "Pelmora.Research/Runs/QueueCheck.h"
#include "Pelmora.Research/Runs/ShopTruckResearch.h"
#include "Pelmora.Research/Truck1/GelatoPlayer.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"
#include "Pelmora.Truck1.Application/Truck1ContentDescriptor.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck1::Domain;
using Truck1::Application::Truck1ShopCatalog;

namespace {

void Require(bool condition, const char* message) {
    if (!condition) throw Platform::InvalidOperationException(message);
}

const Truck1GameplayRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck1GameplayRules&>(run.Rules());
}

void CheckQueue(const Truck1GameplayRules& rules, std::int64_t now) {
    QueueCheck queue;
    for (const auto& customer : rules.Customers()) {
        if (customer.State == Truck1CustomerState::Released) continue;
        const bool walks = customer.State == Truck1CustomerState::WalkingIn;
        queue.Add(customer.StationSlot, walks ? std::optional(customer.ArrivalTimeline.XAt(now)) : std::nullopt);
    }
}

void CheckSettlement(const Truck1GameplayRules& rules) {
    std::int32_t income = 0;
    for (const auto& customer : rules.Customers()) {
        if (customer.MainDishDelivered) income += rules.Loadout().RecipeRevenue(customer.Order.MainDish);
        if (customer.SoftserveDelivered) income += rules.Loadout().SoftserveRevenue();
    }
    const auto& settlement = rules.Settlement().value();
    Require(settlement.OrderIncomeCoins == income &&
            settlement.TotalCoins == income + rules.Tips().CollectedCoins() + 5 * rules.StarRating(),
        "The settlement is not what the customers paid.");
}

void CheckCones(const Truck1GameplayRules& rules, const RunEventList& events) {
    std::int32_t cones = 0;
    for (const auto& unit : rules.CaptureEquipmentWorkloadReport(events, RunProtocol::DurationMilliseconds).Units)
        cones += unit.Kind == "cone-maker" ? unit.StoredCount : -unit.StartedCount;
    Require(cones == rules.ConeInventory(), "Cones have come from nowhere or are lost.");
}

std::unique_ptr<TruckRun> Create(RunSessionId id, std::uint64_t seed, std::span<const std::string> items) {
    return std::make_unique<Truck1Run>(std::move(id), seed,
        Truck1::Application::Truck1ShopGameplayResolver::Resolve(*Truck1ShopCatalog::CreateV1(), items));
}

void Check(const TruckRun& run) {
    const auto& rules = RulesOf(run);
    CheckQueue(rules, run.NowMilliseconds());
    if (run.Status() != RunStatus::Finished) return;
    CheckSettlement(rules);
    CheckCones(rules, run.Session().Events());
}

}  // namespace

const ITruckResearch& Truck1Research() {
    using namespace Truck1CommandKinds;
    static constexpr const char* Kinds[] = {PlaceBowl, AddScoop, AddSide, AddAddon, SubmitMainDish, DiscardMainDish,
        StartConeMaker, StartSoftserve, SubmitSoftserve, DiscardSoftserve, CollectTipJar};
    static constexpr const char* Targets[] = {"", "bowl0", "bowl1", "main0", "main3", "side1", "addon0", "softserve0",
        "softserve2", "maker-0", "maker-1", "assembly", "tip-jar"};
    static const ShopTruckResearch truck({.Content = Truck1::Application::Truck1ContentDescriptor::Create(),
        .Create = Create,
        .PlayWell = [](const TruckRun& run, const Press& press) { GelatoPlayer::Act(RulesOf(run), press); },
        .CommandKinds = Kinds,
        .Targets = Targets,
        .Check = Check});
    return truck;
}

}  // namespace Pelmora::Research
