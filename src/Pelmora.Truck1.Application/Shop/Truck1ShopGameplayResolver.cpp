/*
 * Builds the ice-cream truck's setup for today's game and for three older ways to play it. All
 * four go through FitOut, which starts from a base timing and applies the effects of the owned
 * items. Resolve then adds waves of customers and the scoring values, while the replay functions
 * take the earlier timing and fixed intervals and differ only in the modes they set. A change in
 * FitOut therefore affects replays too.
 */
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck1::Application::Truck1ShopGameplayResolver {

using namespace Domain;

namespace {

// What customers are like on a truck without decorations.
struct BaseTiming {
    std::int64_t PatienceMilliseconds, ArrivalIntervalMilliseconds;
};
// Earlier customers waited 3 seconds longer and came 2.5 seconds further apart. Replays depend on
// the second pair, so balance changes belong in the first.
constexpr BaseTiming CurrentTiming{12'000, 5000}, EarlierTiming{15'000, 7500};

// Names the review of real play that today's scores come from. Recorded runs hold it.
constexpr const char* ScoringSource = "34ff98718a6f080552c6a0a0abef30bf0bf6a9957573a771fd0cbdc7d54a6071";

// Sets no modes or scoring values: they keep the defaults of Truck1LoadoutFields unless the caller
// changes them.
Truck1LoadoutFields FitOut(const Truck1ShopCatalog& catalog, Ids purchasedItemIds, const BaseTiming& timing) {
    Truck1LoadoutFields truck{.CustomerPatienceMilliseconds = timing.PatienceMilliseconds,
        .ArrivalIntervalMilliseconds = timing.ArrivalIntervalMilliseconds};
    const auto apply = [&](const Truck1ShopEffect& effect) {
        using enum Truck1ShopEffectKind;
        switch (effect.Kind) {
            case UnlockMain: truck.Mains.emplace(effect.TargetId, 0); return;
            // at() throws if the flavor is not on the menu, so its unlock must be applied first.
            case UpgradeMain: truck.Mains.at(effect.TargetId) = 1; return;
            case UnlockSoftserve: truck.Softserves.emplace(effect.TargetId, 0); return;
            case UnlockAddon: truck.Addons.emplace(effect.TargetId, 0); return;
            case UnlockSide: truck.Sides.emplace(effect.TargetId, 0); return;
            case AddConeMaker: truck.ConeMakerCount += effect.Amount; return;
            case UpgradeConeMakers: truck.ConeMakersUpgraded = true; return;
            case UnlockBowl1: truck.Bowls.emplace(effect.TargetId, 0); return;
            case UpgradeBowl0:
            case UpgradeBowl1: truck.Bowls.at(effect.TargetId) = 1; return;
            case UpgradeCone: truck.ConeUpgrade = 1; return;
            case CustomerPatienceMillisecondsDelta:
                truck.CustomerPatienceMilliseconds =
                    Platform::CheckedAdd(truck.CustomerPatienceMilliseconds, effect.Amount);
                return;
            case CustomerArrivalRatePercentDelta:
                truck.ArrivalIntervalMilliseconds = Core::Application::TruckShopPolicy::ApplyArrivalRate(
                    truck.ArrivalIntervalMilliseconds, effect.Amount);
                return;
            case Cosmetic: return;
        }
    };
    // With e11-0 and e11-1, for example, bowl1 is added with tier 0 and then set to 1.
    for (const auto* item : catalog.RequireOwned(purchasedItemIds)) apply(item->Effect);
    return truck;
}

// The common base of the replay functions. It leaves the score units and the scoring source at
// their defaults.
Truck1LoadoutFields FitOutForReplay(const Truck1ShopCatalog& catalog, Ids purchasedItemIds) {
    auto truck = FitOut(catalog, purchasedItemIds, EarlierTiming);
    truck.ArrivalTimingMode = Truck1ArrivalTimingMode::FixedInterval;
    return truck;
}

}  // namespace

Truck1Loadout Resolve(const Truck1ShopCatalog& catalog, Ids purchasedItemIds) {
    auto truck = FitOut(catalog, purchasedItemIds, CurrentTiming);
    truck.ArrivalTimingMode = Truck1ArrivalTimingMode::RandomSizedWave;
    truck.CompletedOrderBaseScoreUnits = 10;
    truck.TimeoutScoreDebtUnits = 15;
    truck.ProductionScoringSource = ScoringSource;
    return truck;
}

Truck1Loadout ResolveFixedIntervalForReplay(const Truck1ShopCatalog& catalog, Ids purchasedItemIds) {
    return FitOutForReplay(catalog, purchasedItemIds);
}

Truck1Loadout ResolvePreD168ForReplay(const Truck1ShopCatalog& catalog, Ids purchasedItemIds) {
    auto truck = FitOutForReplay(catalog, purchasedItemIds);
    // The only difference from ResolveFixedIntervalForReplay.
    truck.ProductLossDebtMode = Core::Domain::ProductLossDebtMode::LegacyPenalized;
    return truck;
}

Truck1Loadout ResolveLegacyForReplay(const Truck1ShopCatalog& catalog, Ids purchasedItemIds) {
    auto truck = FitOutForReplay(catalog, purchasedItemIds);
    truck.OrderRandomMode = Truck1OrderRandomMode::LegacySingleRejection;
    truck.RunEndAccountingMode = Truck1RunEndAccountingMode::LegacyWalkingAndWaiting;
    // Needed here as well, because this function starts from FitOutForReplay and not from
    // ResolvePreD168ForReplay.
    truck.ProductLossDebtMode = Core::Domain::ProductLossDebtMode::LegacyPenalized;
    return truck;
}

}  // namespace Pelmora::Truck1::Application::Truck1ShopGameplayResolver
