#include "Pelmora.Research/Truck0/Truck0Research.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Research/Runs/QueueCheck.h"
#include "Pelmora.Research/Truck0/RamenPlayer.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Research/Truck0/Truck0TraceFixtureRegistry.h"
#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"
#include "Pelmora.Truck0.Application/Truck0ContentDescriptor.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Core::Domain;
using namespace Truck0::Domain;
using namespace Truck0::Application;

namespace {

void Require(bool condition, const char* message) {
    if (!condition) throw Platform::InvalidOperationException(message);
}

BeginRun Begin(std::string sessionId, std::uint64_t seed, BaseRamenRunFixture fixture) {
    return [id = RunSessionId(std::move(sessionId)), seed, fixture = std::move(fixture)] {
        return std::make_unique<Truck0BaseRamenRun>(id, seed, fixture);
    };
}

const Truck0BaseRamenRules& RulesOf(const TruckRun& run) {
    return static_cast<const Truck0BaseRamenRules&>(run.Rules());
}

void CheckQueue(const Truck0BaseRamenRules& rules, std::int64_t now) {
    QueueCheck queue;
    for (const auto& customer : rules.Customers()) {
        if (customer.State == BaseRamenCustomerState::Released) continue;
        const bool walks = customer.State == BaseRamenCustomerState::WalkingIn;
        queue.Add(customer.PositionIndex, walks ? std::optional(customer.ArrivalTimeline->XAt(now)) : std::nullopt);
    }
}

void CheckSettlement(const Truck0BaseRamenRules& rules, const RunEventList& events) {
    std::int32_t income = 0;
    for (const auto& event : events)
        if (event.Kind == "income.confirmed")
            income += Platform::ParseInteger<std::int32_t>(EventData::Find(event.Data, "coins").value()).value();
    const auto& settlement = rules.Settlement().value();
    Require(settlement.OrderIncomeCoins == income &&
            settlement.TotalCoins == income + rules.CollectedTipCoins() + 5 * rules.StarRating(),
        "The settlement is not what the customers paid.");
    Require(rules.CaptureEquipmentWorkloadReport(events, RunProtocol::DurationMilliseconds).TotalCompletedCount > 0,
        "The kitchen made nothing.");
}

}  // namespace

const Core::Application::TruckContent& Truck0Research::Content() const {
    static const auto content = Truck0ContentDescriptor::Create();
    return content;
}

BaseRamenRunFixture Truck0Research::CreateFixture(std::int32_t level, std::span<const std::string> purchasedItemIds) {
    static const auto balance = Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(
        15'000, [](std::int32_t at) { return at < 5 ? 20 : 26; });
    const Truck0ShopGameplayLoadout truck(*Truck0ShopCatalog::CreateV1(), purchasedItemIds);
    return balance.RequireLevel(level).CreateFixture(truck);
}

std::unique_ptr<TruckRun> Truck0Research::Create(
    RunSessionId id, std::uint64_t seed, std::int32_t level, std::span<const std::string> purchasedItemIds) const {
    return std::make_unique<Truck0BaseRamenRun>(std::move(id), seed, CreateFixture(level, purchasedItemIds));
}

BeginRun Truck0Research::AtLevel(std::int32_t level, std::uint64_t seed) const {
    return Begin("fuzz-resolved-level-" + std::to_string(level) + "-" + std::to_string(seed), seed,
        Truck0ResolvedLevelTable::CreateCandidateRow(level).CreateRepresentativeSimulationFixture());
}

std::unique_ptr<TruckRun> Truck0Research::Rebuild(const RunTrace& trace) const {
    auto fixture = Truck0TraceFixtureRegistry::Find(trace.Provenance.ConfigFixtureId);
    return fixture ? Begin(trace.SessionId, trace.Provenance.RunSeed, std::move(*fixture))() : nullptr;
}

void Truck0Research::PlayWell(const TruckRun& run, const Press& press) const {
    RamenPlayer::Act(RulesOf(run), press);
}

std::span<const char* const> Truck0Research::CommandKinds() const {
    using namespace Truck0CommandKinds;
    static constexpr const char* Kinds[] = {StartNoodles, PlaceBowl, AddBroth, TakeNoodles, SubmitPlate, DiscardPlate,
        StartTeaBatch, SubmitTea, AddSide, AddAddon, CollectTipJar};
    return Kinds;
}

std::span<const char* const> Truck0Research::Targets() const {
    static constexpr const char* Targets[] = {"", "station-0", "station-3", "bowl0", "bowl1", "assembly-plate",
        "tea-machine", "tea-cup-0", "tea-cup-2", "side1", "addon0", "addon3", "tip-jar"};
    return Targets;
}

void Truck0Research::Check(const TruckRun& run) const {
    CheckQueue(RulesOf(run), run.NowMilliseconds());
    if (run.Status() == RunStatus::Finished) CheckSettlement(RulesOf(run), run.Session().Events());
}

}  // namespace Pelmora::Research
