/*
 * Builds small fixed setups for ramen runs, each under its own id. Two private builders hold what
 * several setups share: one gives two customers the same ramen and tea order, the other gives one
 * customer a large ramen made from priced ingredients. The public functions pass in what differs,
 * such as the id, the stations, the ingredients on offer and the tea cups. Nothing is kept between
 * calls, so a change to a builder or a shared constant reaches each setup that uses it.
 */
#include "Pelmora.Research/Truck0/BaseRamenReferenceFixtures.h"

namespace Pelmora::Research::BaseRamenReferenceFixtures {

using namespace Truck0::Domain;

namespace {

constexpr std::int32_t Penalty = 20;
constexpr std::int32_t NoodlesPrice = 3, BrothPrice = 1;
constexpr std::int32_t BasicRamenPrice = 5, BigRamenPrice = 9, TeaPrice = 2;
constexpr std::int64_t PatienceMs = 20'000;
constexpr auto Reaction = BaseRamenRunFixture::UsualReactionMilliseconds;
constexpr auto WalkingOut = BaseRamenRunFixture::UsualWalkingOutMilliseconds;

// Both customers get the same times and the same order while there is only one station, so their
// ramens compete for it. The 1 and 2 in the order number the demands; they are not amounts.
BaseRamenRunFixture CreateFullOrderTea(const char* id, BaseRamenTeaFixture tea) {
    const std::vector<BaseRamenDemandFixture> order{
        {Truck0ItemIds::BaseRamen, 1, BasicRamenPrice}, {Truck0ItemIds::Tea, 2, TeaPrice}};
    return {id, Penalty, Reaction, WalkingOut, 1, nullptr, tea,
        {{"customer-0", 1000, PatienceMs, order}, {"customer-1", 1000, PatienceMs, order}}};
}

// One customer, who orders a large ramen with a side and two add-ons.
BaseRamenRunFixture CreateForOneBigRamen(const char* id, std::int32_t stationCount,
    std::vector<Truck0PricedItemFixture> sides, std::vector<Truck0PricedItemFixture> addons,
    std::optional<BaseRamenTeaFixture> tea) {
    const std::vector<Truck0PricedItemFixture> bowls{{"bowl0", 1}, {"bowl1", 2}};
    auto loadout = std::make_shared<const Truck0RecipeLoadoutFixture>(
        NoodlesPrice, BrothPrice, bowls, std::move(sides), std::move(addons));
    constexpr std::int32_t FirstDemand = 1;
    // The price is the sum of the parts: noodles 3, broth 1, bowl1 2, side0 1, addon0 1 and addon2
    // 1 make 9. Whoever changes one of these prices, here or in a caller's lists, has to change
    // BigRamenPrice too.
    const BaseRamenDemandFixture ramen(FirstDemand, {"bowl1", "side0", {"addon0", "addon2"}}, BigRamenPrice);
    return {id, Penalty, Reaction, WalkingOut, stationCount, std::move(loadout), std::move(tea),
        {{"customer-0", 0, PatienceMs, std::vector{ramen}}}};
}

// Offers more sides and add-ons than the order uses: the customer still wants only side0, addon0
// and addon2, so the price of 9 holds here as well.
BaseRamenRunFixture CreateFullUnlock(const char* id, BaseRamenTeaFixture tea) {
    return CreateForOneBigRamen(id, 4, {{"side0", 1}, {"side1", 2}, {"side2", 2}},
        {{"addon0", 1}, {"addon1", 1}, {"addon2", 1}, {"addon3", 1}}, tea);
}

}  // namespace

// Has its own penalty, reaction and walking-out time, so changes to the shared constants leave
// this setup as it is, except for the price of the ramen.
BaseRamenRunFixture CreateDefault() {
    constexpr std::int32_t HigherPenalty = 30, StationCount = 1;
    constexpr std::int64_t LongReaction = 500, SlowWalkingOut = 1000;
    return {"fixture.m2a.base-ramen.v1", HigherPenalty, LongReaction, SlowWalkingOut, StationCount, nullptr,
        std::nullopt, {{"customer-0", 1000, 10'000, BasicRamenPrice}}};
}

// The mean interval falls from 700 to 550 to 400 ms, so the rush grows towards the end. Each mean
// lies between the minimum of 300 and the maximum of 2000 ms.
BaseRamenRunFixture CreateDynamicTestFixture() {
    constexpr std::int32_t StationCount = 4;
    return {"fixture.m2b.dynamic-base-ramen.v1", Penalty, Reaction, WalkingOut, StationCount,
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

// Differs from the v2 setup only in its id and its tea cups. The ids must stay distinct, or a
// recorded run would find the wrong cups.
BaseRamenRunFixture CreateFullOrderTeaTestFixturePreBR100526ForReplay() {
    return CreateFullOrderTea("fixture.m2b.full-order-tea.v1", BaseRamenTeaFixture::CreatePreBR100526ForReplay(3));
}

// Offers just the side and the two add-ons that are ordered, with one station and no tea.
BaseRamenRunFixture CreateRecipeTipSettlementTestFixture() {
    return CreateForOneBigRamen(
        "fixture.m2b.recipe-tip-settlement.v1", 1, {{"side0", 1}}, {{"addon0", 1}, {"addon2", 1}}, std::nullopt);
}

BaseRamenRunFixture CreateFullUnlockAcceptanceFixture() {
    return CreateFullUnlock("fixture.m3ch.full-unlock.v2", BaseRamenTeaFixture(3));
}

BaseRamenRunFixture CreateFullUnlockAcceptanceFixturePreBR100526ForReplay() {
    return CreateFullUnlock("fixture.m3ch.full-unlock.v1", BaseRamenTeaFixture::CreatePreBR100526ForReplay(3));
}

}  // namespace Pelmora::Research::BaseRamenReferenceFixtures
