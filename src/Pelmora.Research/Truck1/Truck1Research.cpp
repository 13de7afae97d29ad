#include "Pelmora.Research/Truck1/Truck1Research.h"

#include "Pelmora.Research/Runs/QueueCheck.h"
#include "Pelmora.Research/Runs/RandomPurchases.h"
#include "Pelmora.Research/Truck1/GelatoPlayer.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"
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

BeginRun Begin(std::string sessionId, std::uint64_t seed, std::span<const std::string> purchasedItemIds) {
    return [id = RunSessionId(std::move(sessionId)), seed,
               truck = Truck1::Application::Truck1ShopGameplayResolver::Resolve(*Truck1ShopCatalog::CreateV1(),
                   purchasedItemIds)] { return std::make_unique<Truck1Run>(id, seed, truck); };
}

// What the shop has offered so far.
std::vector<std::string> PurchasesAt(std::int32_t level) {
    std::vector<std::string> items;
    for (const auto& item : Truck1ShopCatalog::CreateV1()->Items())
        if (item.AvailableAtLevel <= level) items.push_back(item.ItemId);
    return items;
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

}  // namespace

BeginRun Truck1Research::AtLevel(std::int32_t level, std::uint64_t seed) const {
    return Begin("fuzz-level-" + std::to_string(level) + "-" + std::to_string(seed), seed, PurchasesAt(level));
}

BeginRun Truck1Research::AtRandom(std::uint64_t seed, IRandomSource& random) const {
    return Begin("fuzz-" + std::to_string(seed), seed, PurchaseAtRandom(*Truck1ShopCatalog::CreateV1(), random));
}

// A record names its truck by a fingerprint alone: it is that of one of the levels.
std::unique_ptr<TruckRun> Truck1Research::Rebuild(const RunTrace& trace) const {
    const auto& recorded = trace.Provenance;
    for (std::int32_t level = 1; level <= 99; ++level) {
        auto run = Begin(trace.SessionId, recorded.RunSeed, PurchasesAt(level))();
        const auto& truck = run->Session().Provenance();
        if (recorded.ConfigFixtureId != truck.ConfigFixtureId) return nullptr;
        if (recorded.ConfigFingerprint == truck.ConfigFingerprint) return run;
    }
    return nullptr;
}

void Truck1Research::PlayWell(const TruckRun& run, const Press& press) const {
    GelatoPlayer::Act(RulesOf(run), press);
}

std::span<const char* const> Truck1Research::CommandKinds() const {
    using namespace Truck1CommandKinds;
    static constexpr const char* Kinds[] = {PlaceBowl, AddScoop, AddSide, AddAddon, SubmitMainDish, DiscardMainDish,
        StartConeMaker, StartSoftserve, SubmitSoftserve, DiscardSoftserve, CollectTipJar};
    return Kinds;
}

std::span<const char* const> Truck1Research::Targets() const {
    static constexpr const char* Targets[] = {"", "bowl0", "bowl1", "main0", "main3", "side1", "addon0", "softserve0",
        "softserve2", "maker-0", "maker-1", "assembly", "tip-jar"};
    return Targets;
}

void Truck1Research::Check(const TruckRun& run) const {
    const auto& rules = RulesOf(run);
    CheckQueue(rules, run.NowMilliseconds());
    if (run.Status() != RunStatus::Finished) return;
    CheckSettlement(rules);
    CheckCones(rules, run.Session().Events());
}

}  // namespace Pelmora::Research
