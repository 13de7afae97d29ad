/*
 * Builds the complete setup of a run and identifies it by a hash. The customers are either a fixed
 * list or arrive at random, depending on the constructor. The public constructors' work ends with
 * TakeFingerprint(), which hashes the text from CaptureCanonical(). The With... methods leave the
 * object alone and return a changed copy with a new fingerprint. The remaining methods answer
 * questions about patience and score from the stored setup.
 */
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Core.Domain/Gameplay/TipJar.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Domain {

namespace Scoring = Core::Domain::SharedRunScoringPolicy;
using Core::Domain::CustomerArrivalTimeline;
using Core::Domain::EventData;
using Core::Domain::TipJar;
using Core::Domain::RunProtocol::DurationMilliseconds;
using Platform::ArgumentException;
using Platform::InvalidOperationException;
using Platform::RequireAtLeast;
using Platform::RequireRange;

// Sets and checks the values that the other constructors share. It takes no fingerprint, because
// they still have to fill in their own members and must do so first.
BaseRamenRunFixture::BaseRamenRunFixture(std::string id, std::int32_t timeoutPenalty, std::int64_t reaction,
    std::int64_t walkingOut, std::int32_t stationCount)
    : fixtureId(std::move(id)), timeoutSatisfactionPenalty(timeoutPenalty), reactionMilliseconds(reaction),
      walkingOutMilliseconds(walkingOut), unlockedNoodleStationCount(stationCount) {
    if (Platform::IsBlank(fixtureId)) throw ArgumentException("A fixture ID is required.", "fixtureId");
    RequireRange(timeoutPenalty, 0, 100, "timeoutSatisfactionPenalty");
    RequireAtLeast(reaction, 0, "reactionMilliseconds");
    RequireAtLeast(walkingOut, 0, "walkingOutMilliseconds");
    RequireRange(stationCount, 1, MaximumNoodleStationCount, "unlockedNoodleStationCount");
}

BaseRamenRunFixture::BaseRamenRunFixture(std::string id, std::int32_t timeoutPenalty, std::int64_t reaction,
    std::int64_t walkingOut, std::int32_t stationCount, std::shared_ptr<const Truck0RecipeLoadoutFixture> loadout,
    std::optional<BaseRamenTeaFixture> teaMachine, std::vector<BaseRamenCustomerFixture> guests)
    : BaseRamenRunFixture(std::move(id), timeoutPenalty, reaction, walkingOut, stationCount) {
    tea = teaMachine;
    recipeLoadout = std::move(loadout);
    customers = std::move(guests);
    if (customers.empty()) throw ArgumentException("At least one fixture customer is required.", "customers");
    // A fixed list may hold only as many customers as there are slots.
    if (customers.size() > std::size_t{CustomerArrivalTimeline::SlotCount})
        throw ArgumentException("Manual fixtures cannot exceed the five-customer capacity.", "values");
    for (auto customer = customers.begin(); customer != customers.end(); ++customer) {
        const bool repeated = std::any_of(customers.begin(), customer,
            [&](const auto& earlier) { return earlier.CustomerId() == customer->CustomerId(); });
        if (repeated) throw ArgumentException("Fixture customer IDs must be unique.", "values");
        // Equal waiting times are allowed: 1000, 1000, 2500 passes, but 2500 followed by 1000
        // throws. The first customer has no predecessor, so the test for begin() must come before
        // std::prev.
        if (customer != customers.begin() && customer->WaitingAtMs() < std::prev(customer)->WaitingAtMs())
            throw ArgumentException(
                "Fixture customers must be ordered by waiting time and arrival sequence.", "values");
    }
    // With a loadout, the price of each ramen must match what the loadout charges for its recipe;
    // a ramen without a recipe is priced as the basic one. Without a loadout the prices are
    // accepted as given.
    if (recipeLoadout)
        for (const auto& customer : customers) {
            const auto& ramen = customer.Demands().front();
            const auto price =
                recipeLoadout->CalculateRevenue(ramen.Recipe.value_or(Truck0RamenRecipeFixture::CreateBasic()));
            if (price != ramen.RevenueCoins)
                throw ArgumentException(
                    "Maindish demand revenue must equal the snapshotted loadout component total.", "values");
        }
    TakeFingerprint();
}

BaseRamenRunFixture::BaseRamenRunFixture(std::string id, std::int32_t timeoutPenalty, std::int64_t reaction,
    std::int64_t walkingOut, std::int32_t stationCount, BaseRamenDynamicArrivalFixture arrivals)
    : BaseRamenRunFixture(std::move(id), timeoutPenalty, reaction, walkingOut, stationCount) {
    dynamicArrival = std::move(arrivals);
    TakeFingerprint();
}

BaseRamenRunFixture::BaseRamenRunFixture(std::string id, std::int32_t timeoutPenalty, std::int64_t reaction,
    std::int64_t walkingOut, std::int32_t stationCount, BaseRamenDynamicArrivalFixture arrivals,
    std::shared_ptr<const Truck0RecipeLoadoutFixture> loadout, BaseRamenTeaFixture teaMachine,
    BaseRamenDynamicOrderFixture orders)
    : BaseRamenRunFixture(std::move(id), timeoutPenalty, reaction, walkingOut, stationCount) {
    // The checks below dereference the loadout, so this one must come first.
    if (!loadout) throw Platform::ArgumentNullException("recipeLoadout");
    if (loadout->CalculateRevenue(Truck0RamenRecipeFixture::CreateBasic()) != arrivals.DemandRevenueCoins)
        throw ArgumentException("Dynamic maindish revenue must equal the snapshotted basic recipe total.");
    // A frequency of 0 never asks for the bowl, so the loadout may then lack it.
    if (orders.Bowl1Permille > 0 && !loadout->IsBowlUnlocked("bowl1"))
        throw ArgumentException("Dynamic bowl1 orders require bowl1 in the snapshotted loadout.");
    if (!std::ranges::all_of(orders.UnlockedSideIds, [&](const auto& side) { return loadout->IsSideUnlocked(side); }))
        throw ArgumentException("Dynamic side orders must reference the snapshotted loadout.");
    if (!std::ranges::all_of(
            orders.UnlockedAddonIds, [&](const auto& addon) { return loadout->IsAddonUnlocked(addon); }))
        throw ArgumentException("Dynamic addon orders must reference the snapshotted loadout.");
    // The moves come after all the checks, which still read `arrivals`, `orders` and `loadout`.
    dynamicArrival = std::move(arrivals);
    dynamicOrder = std::move(orders);
    tea = teaMachine;
    recipeLoadout = std::move(loadout);
    TakeFingerprint();
}

// The With... methods make their changes through this function, so that no copy keeps the
// fingerprint of the object it came from. `change` must finish all its edits before it returns,
// because the hash is taken right after it.
template <class Change>
BaseRamenRunFixture BaseRamenRunFixture::Changed(Change change) const {
    auto copy = *this;
    change(copy);
    copy.TakeFingerprint();
    return copy;
}

// Only sets a flag: RunCustomerPatienceMilliseconds then returns the tutorial's patience instead
// of the arrival parameter. The parameter itself stays and still appears in the canonical text,
// next to the tutorial entries.
BaseRamenRunFixture BaseRamenRunFixture::WithTutorialPatience() const {
    if (!UsesRunPatienceSnapshot())
        throw InvalidOperationException("Tutorial patience requires a current dynamic run snapshot.");
    return Changed([](auto& copy) { copy.usesTutorialPatience = true; });
}

// The mode shows in the canonical text only for random arrivals and only as SkipAndContinue. A
// fixed list cannot have more customers than slots.
BaseRamenRunFixture BaseRamenRunFixture::WithFullQueueArrivalMode(Core::Domain::FullQueueArrivalMode mode) const {
    Platform::RequireDefined(mode, "mode");
    return Changed([&](auto& copy) { copy.fullQueueArrivalMode = mode; });
}

BaseRamenRunFixture BaseRamenRunFixture::WithProductLossDebtMode(Core::Domain::ProductLossDebtMode mode) const {
    Platform::RequireDefined(mode, "mode");
    return Changed([&](auto& copy) { copy.productLossDebtMode = mode; });
}

// Used on a fixture with production scoring, this turns it back into a research fixture, because
// CaptureCanonical tells the two apart by the source fingerprint.
BaseRamenRunFixture BaseRamenRunFixture::WithResearchScoring(std::int32_t baseUnits, std::int32_t timeoutUnits) const {
    RequireRange(baseUnits, 1, Scoring::MaximumBaseOrderScoreUnits, "baseOrderScoreUnits");
    RequireRange(timeoutUnits, 0, 100, "timeoutScoreDebtUnits");
    return Changed([&](auto& copy) {
        copy.baseOrderScoreUnits = baseUnits;
        copy.timeoutScoreDebtUnits = timeoutUnits;
        copy.productionScoringSourceFingerprint.clear();  // set only by WithProductionScoring
    });
}

BaseRamenRunFixture BaseRamenRunFixture::WithProductionScoring(
    std::int32_t baseUnits, std::int32_t timeoutUnits, std::string sourceFingerprint) const {
    if (Platform::IsBlank(sourceFingerprint))
        throw ArgumentException("Source fingerprint is required.", "sourceFingerprint");
    // The order matters: WithResearchScoring checks the units and clears the source, so the source
    // can only be set afterwards. The fingerprint is taken twice, and the second one includes the
    // source.
    return WithResearchScoring(baseUnits, timeoutUnits).Changed([&](auto& copy) {
        copy.productionScoringSourceFingerprint = std::move(sourceFingerprint);
    });
}

BaseRamenRunFixture BaseRamenRunFixture::WithRandomSizedWaves() const {
    if (!dynamicArrival) throw InvalidOperationException("Dynamic arrivals are required.");
    // The arrival fixture throws if its model is not ConservedTripletWave, so no changed copy is
    // returned then.
    return Changed([](auto& copy) { copy.dynamicArrival = copy.dynamicArrival->WithRandomSizedWaves(); });
}

// True if one patience holds for the whole run. With a patience bonus it depends on the content of
// each order, and in a fixed list each customer has their own, so both cases give false.
bool BaseRamenRunFixture::UsesRunPatienceSnapshot() const {
    return dynamicArrival && !(dynamicOrder && dynamicOrder->HasPatienceBonus());
}

std::int64_t BaseRamenRunFixture::RunCustomerPatienceMilliseconds() const {
    if (!UsesRunPatienceSnapshot())
        throw InvalidOperationException("This fixture uses per-customer historical patience.");
    return usesTutorialPatience ? Truck0Tutorial::CustomerPatienceMilliseconds : dynamicArrival->PatienceMilliseconds;
}

// A ramen with a side and two add-ons, ordered with a tea, counts BaseRamenComponentCount + 1 + 2
// + TeaComponentCount. A ramen without a recipe counts only the base components.
std::int32_t BaseRamenRunFixture::CalculateOrderComponentCount(const BaseRamenCustomerFixture& customer) {
    std::int32_t count = 0;
    for (const auto& demand : customer.Demands()) {
        count += demand.ItemId == Truck0ItemIds::Tea ? TeaComponentCount : BaseRamenComponentCount;
        if (demand.Recipe)
            count += !demand.Recipe->SideId.empty() + static_cast<std::int32_t>(demand.Recipe->AddonIds.size());
    }
    return count;
}

// Uses this fixture's own base units, which WithResearchScoring and WithProductionScoring can set,
// not the shared default.
std::int32_t BaseRamenRunFixture::CalculateOrderScoreUnits(const BaseRamenCustomerFixture& customer) const {
    return Scoring::CompletedOrderScoreUnitsFromComponents(
        CalculateOrderComponentCount(customer), BaseRamenComponentCount, baseOrderScoreUnits);
}

// Must run after the last change to any member that CaptureCanonical reads, or the fingerprint
// describes an older state.
void BaseRamenRunFixture::TakeFingerprint() {
    fingerprint = Platform::Sha256Hex(CaptureCanonical());
}

// The setup of a recorded run is identified by the hash of this text, so the same setup must always give the same text.
std::string BaseRamenRunFixture::CaptureCanonical() const {
    // The keys, their order and the fixed strings are all part of the hash, so even moving an
    // entry changes the fingerprint. The base score units written here are the shared default; the
    // fixture's own value follows below if needed.
    EventData text("fixture-id", fixtureId, "status", "test-only-not-a-balance-candidate", "duration-ms",
        DurationMilliseconds, "noodle-cook-ms", NoodleCookMilliseconds, "satisfaction-model", SatisfactionModelVersion,
        "base-ramen-components", BaseRamenComponentCount, "tea-components", TeaComponentCount,
        "score-units-per-progress", Scoring::ScoreUnitsPerProgressPoint, "base-order-score-units",
        Scoring::BaseOrderScoreUnits);
    // Production scoring writes both values even if they equal the defaults. Research values are
    // written only where they differ, so a fixture with default scoring gets no extra entry, and
    // one with only other timeout units gets just that one.
    if (!productionScoringSourceFingerprint.empty()) {
        text.Add("production-scoring", "manual-human-balance.v1", "production-scoring-source",
            productionScoringSourceFingerprint, "production-base-order-score-units", baseOrderScoreUnits,
            "production-timeout-score-debt-units", timeoutScoreDebtUnits);
    } else {
        if (baseOrderScoreUnits != Scoring::BaseOrderScoreUnits)
            text.Add("research-base-order-score-units", baseOrderScoreUnits);
        if (timeoutScoreDebtUnits != Scoring::TimeoutScoreDebtUnits)
            text.Add("research-timeout-score-debt-units", timeoutScoreDebtUnits);
    }
    text.Add("complexity-score-units", Scoring::ComplexityScoreUnitsPerComponent, "mistake-debt-units",
        Scoring::MistakeScoreDebtUnits, "star-thresholds", "50,75,100", "score-rounding",
        "floor-half-point-units-to-whole-progress", "mistake-tracking", "timeout-or-produced-item-discard.v1");
    // Only this mode leaves a trace in the text; without the entry, the other behavior applies.
    if (productLossDebtMode == Core::Domain::ProductLossDebtMode::TimeoutOnly)
        text.Add("product-loss-debt", "timeout-only.v1");
    if (usesTutorialPatience)
        text.Add("tutorial", Truck0Tutorial::Version, "tutorial-source", Truck0Tutorial::SourceFingerprint,
            "tutorial-patience-ms", Truck0Tutorial::CustomerPatienceMilliseconds);
    text.Add("timeout-penalty", timeoutSatisfactionPenalty, "reaction-ms", reactionMilliseconds, "walking-out-ms",
        walkingOutMilliseconds);
    if (tea)
        text.Add("tea-cups", tea->UnlockedCupCount, "tea-per-cup-ms", tea->PerCupPourMilliseconds, "tea-recovery-ms",
            tea->RecoveryMilliseconds);
    if (recipeLoadout)
        text.Add("recipe-loadout", recipeLoadout->Canonical(), "tip-jar-capacity", TipJar::Capacity, "tip-reminder-ms",
            TipJar::ReminderMilliseconds);
    if (dynamicArrival) {
        if (fullQueueArrivalMode == Core::Domain::FullQueueArrivalMode::SkipAndContinue)
            text.Add("full-queue-arrival", Core::Domain::ArrivalCapacityPolicy::SkipPolicyVersion);
        text.Add("max-customers", CustomerArrivalTimeline::SlotCount, "unlocked-stations", unlockedNoodleStationCount);
        dynamicArrival->AppendCanonical(text);
        if (dynamicOrder) dynamicOrder->AppendCanonical(text);
    }
    for (const auto& customer : customers) {
        // A customer "c1" who waits from 1000 with a patience of 20000 and a ramen for 30 coins
        // gives "c1,1000,20000,30". A further demand for item "x" with sequence 1 and a price of 8
        // adds ",x:1:8".
        auto entry = customer.CustomerId() + "," + std::to_string(customer.WaitingAtMs()) + "," +
            std::to_string(customer.PatienceMs()) + "," + std::to_string(customer.DemandRevenueCoins());
        const auto& demands = customer.Demands();
        // Skips the ramen, which is always the first demand: `entry` already contains the ramen's price.
        for (auto demand = demands.begin() + 1; demand != demands.end(); ++demand)
            entry += "," + demand->ItemId + ":" + std::to_string(demand->DemandSequence) + ":" +
                std::to_string(demand->RevenueCoins);
        // A ramen without a recipe and one with an explicit basic recipe have the same price but
        // give different texts, because only the second one adds a key.
        if (demands.front().Recipe) entry += ",recipe=" + demands.front().Recipe->CanonicalKey;
        text.Add("customer", entry);
    }
    return std::move(text);  // an EventData converts to std::string only if it is moved
}

}  // namespace Pelmora::Truck0::Domain
