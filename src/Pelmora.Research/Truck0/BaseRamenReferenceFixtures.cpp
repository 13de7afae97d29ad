#include "Pelmora.Research/Truck0/BaseRamenReferenceFixtures.h"

namespace Pelmora::Research::BaseRamenReferenceFixtures {

using namespace Truck0::Domain;

namespace {

constexpr std::int32_t Penalty = 20;
constexpr auto Reaction = BaseRamenRunFixture::UsualReactionMilliseconds;
constexpr auto WalkingOut = BaseRamenRunFixture::UsualWalkingOutMilliseconds;

BaseRamenRunFixture CreateFullOrderTea(const char* id, BaseRamenTeaFixture tea) {
    const std::vector<BaseRamenDemandFixture> order{{Truck0ItemIds::BaseRamen, 1, 5}, {Truck0ItemIds::Tea, 2, 2}};
    return {id, Penalty, Reaction, WalkingOut, 1, nullptr, tea,
        {{"customer-0", 1000, 20'000, order}, {"customer-1", 1000, 20'000, order}}};
}

}  // namespace

BaseRamenRunFixture CreateDefault() {
    return {"fixture.m2a.base-ramen.v1", 30, 500, 1000, 1, nullptr, std::nullopt, {{"customer-0", 1000, 10'000, 5}}};
}

BaseRamenRunFixture CreateDynamicTestFixture() {
    return {"fixture.m2b.dynamic-base-ramen.v1", Penalty, Reaction, WalkingOut, 4,
        BaseRamenDynamicArrivalFixture({
            .FirstArrivalAtMs = 0,
            .WalkingInMilliseconds = 250,
            .RefillDelayMilliseconds = BaseRamenRunFixture::UsualRefillDelayMilliseconds,
            .PatienceMilliseconds = 10'000,
            .DemandRevenueCoins = 5,
            .ErlangShape = 3,
            .MinimumIntervalMilliseconds = 300,
            .MaximumIntervalMilliseconds = 2000,
            .WarmupMeanIntervalMilliseconds = 700,
            .MainMeanIntervalMilliseconds = 550,
            .FinaleMeanIntervalMilliseconds = 400,
        })};
}

BaseRamenRunFixture CreateFullOrderTeaTestFixture() {
    return CreateFullOrderTea("fixture.m2b.full-order-tea.v2", BaseRamenTeaFixture(3));
}

BaseRamenRunFixture CreateFullOrderTeaTestFixturePreBR100526ForReplay() {
    return CreateFullOrderTea("fixture.m2b.full-order-tea.v1", BaseRamenTeaFixture::CreatePreBR100526ForReplay(3));
}

BaseRamenRunFixture CreateRecipeTipSettlementTestFixture() {
    using Items = std::vector<Truck0PricedItemFixture>;
    auto loadout = std::make_shared<const Truck0RecipeLoadoutFixture>(
        3, 1, Items{{"bowl0", 1}, {"bowl1", 2}}, Items{{"side0", 1}}, Items{{"addon0", 1}, {"addon2", 1}});
    const BaseRamenDemandFixture ramen(1, {"bowl1", "side0", {"addon0", "addon2"}}, 9);
    return {"fixture.m2b.recipe-tip-settlement.v1", Penalty, Reaction, WalkingOut, 1, std::move(loadout), std::nullopt,
        {{"customer-0", 0, 20'000, std::vector{ramen}}}};
}

}  // namespace Pelmora::Research::BaseRamenReferenceFixtures
