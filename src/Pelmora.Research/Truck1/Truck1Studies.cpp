/*
 * Turns the text of a run choice into a complete ice-cream truck setup and starts runs with it.
 * FindTruck decides the setup: a price document comes first, then the name after "game.", which
 * selects older rules, another pace, a soft serve share or other scores. Each of these paths
 * starts from the newest shop catalog with the purchased items applied and then adjusts some
 * values. Prices travel as one line of text on which WritePrices and ReadPrices must agree,
 * because people feed the output of WriteFigures back in as a document.
 */
#include "Pelmora.Research/Truck1/Truck1Studies.h"

#include <algorithm>

#include "Pelmora.Research/Runs/LetteredNumbers.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1GameplayRules.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research::Truck1Studies {

using namespace Truck1::Domain;
using Core::Domain::OrderElementSalePriceTable;
using Truck1::Application::Truck1ShopCatalog;

namespace {

constexpr std::string_view PricesVersion = "truck1-order-element-prices.v1";
struct PriceKey {
    std::string_view Name;
    const char* Element;
    std::int32_t Tier;
};
// The order of these entries is part of the text format: writing and reading both walk the array
// from front to back, so a moved, added or removed entry makes existing price files unreadable.
// Tiers count from 0, so "BowlLv2" is tier 1 of "bowl".
constexpr PriceKey PriceKeys[] = {{"BowlLv1", "bowl", 0}, {"BowlLv2", "bowl", 1}, {"MainLv1", "main", 0},
    {"MainLv2", "main", 1}, {"SideLv1", "side", 0}, {"AddonLv1", "addon", 0}, {"SoftserveConecoverLv1", "softserve", 0},
    {"SoftserveConecoverLv2", "softserve", 1}};

std::string WritePrices(const OrderElementSalePriceTable& prices) {
    std::string text(PricesVersion);
    for (const auto& [name, element, tier] : PriceKeys)
        text.append(";").append(name) += "=" + std::to_string(prices.Price(element, tier));
    return text;
}

// Accepts exactly what WritePrices produces, with the same names in the same order. Trimming comes
// first because WriteFigures ends its line with a newline, which would otherwise stick to the last
// number.
OrderElementSalePriceTable ReadPrices(std::string_view text) {
    const auto parts = Platform::Split(Platform::Trim(text), ';');
    const auto require = [](bool condition) {
        Platform::RequireData(condition, "These are no prices of the ice-cream truck; \"figures\" writes some.");
    };
    // Checking the number of parts here keeps parts[index + 1] in range in the loop below.
    require(parts.size() == 1 + std::size(PriceKeys) && parts.front() == PricesVersion);
    std::vector<OrderElementSalePriceTable::Entry> entries;
    for (std::size_t index = 0; index < std::size(PriceKeys); ++index) {
        const auto& [name, element, tier] = PriceKeys[index];
        const auto part = parts[index + 1];
        // The "=" must follow the name directly, so "BowlLv10=5" does not pass as "BowlLv1".
        require(part.starts_with(name) && part.substr(name.size()).starts_with('='));
        const auto coins = Platform::ParseInteger<std::int32_t>(part.substr(name.size() + 1));
        require(coins.has_value());
        entries.emplace_back(element, tier, *coins);
    }
    constexpr std::int32_t MaximumCoins = 99;
    return {entries, MaximumCoins};
}

// Returns the truck with the older rules of version 1, 2 or 3.
Truck1Loadout Old(std::span<const std::string> purchasedItemIds, int version) {
    // Old rules still use the newest shop. Only the fields set here and below bring back the
    // earlier behaviour, so a new catalog effect also reaches these versions unless it is undone
    // here.
    Truck1LoadoutFields truck = Truck1ShopCatalog::Newest()->Resolve(
        purchasedItemIds, {.PatienceMilliseconds = 15'000, .ArrivalIntervalMilliseconds = 7500});
    const Truck1LoadoutFields defaults;
    truck.CompletedOrderBaseScoreUnits = defaults.CompletedOrderBaseScoreUnits;
    truck.TimeoutScoreDebtUnits = defaults.TimeoutScoreDebtUnits;
    truck.ProductionScoringSource.clear();
    truck.ArrivalTimingMode = Truck1ArrivalTimingMode::FixedInterval;
    // The steps add up going back in time: version 3 takes neither branch, version 2 takes this
    // one, and version 1 takes both.
    if (version < 3) truck.ProductLossDebtMode = Core::Domain::ProductLossDebtMode::LegacyPenalized;
    if (version < 2) {
        truck.OrderRandomMode = Truck1OrderRandomMode::LegacySingleRejection;
        truck.RunEndAccountingMode = Truck1RunEndAccountingMode::LegacyWalkingAndWaiting;
    }
    return truck;
}

std::optional<Truck1Loadout> FindTruck(const RunChoice& choice) {
    constexpr std::string_view Variant = "game.";
    const std::string_view balance = choice.Balance;
    const auto& items = choice.PurchasedItemIds;
    // A document wins over the balance name, which is not looked at in that case. It replaces the
    // prices and leaves the rest as in the newest shop.
    if (choice.HasDocument()) {
        Truck1LoadoutFields truck = Truck1ShopCatalog::Newest()->Resolve(items);
        truck.Prices = ReadPrices(choice.Document);
        return truck;
    }
    if (!balance.starts_with(Variant)) return std::nullopt;
    const auto name = balance.substr(Variant.size());
    const auto version = ReadLetteredNumbers(name, '.', "v");
    if (version && version->front() >= 1 && version->front() <= 3)
        return Old(items, static_cast<int>(version->front()));
    const auto read = [&](std::string_view letters) {
        constexpr std::uint64_t LargestFigure = 120'000;
        auto figures = ReadLetteredNumbers(name, '.', letters);
        // The limit is checked before the figures are cast, so they fit into 32 bits. "s120000"
        // gets through here, while "s120001" counts as unreadable.
        if (figures && std::ranges::max(*figures) > LargestFigure) figures.reset();
        return figures;
    };
    // The figures come in the order of the letters: for "a5000.p12000" the front is 5000, the time
    // between arrivals, and the back is 12000, the patience.
    if (const auto pace = read("ap"))  // such as "a5000.p12000"
        return Truck1ShopCatalog::Newest()->Resolve(items,
            {.PatienceMilliseconds = static_cast<std::int64_t>(pace->back()),
                .ArrivalIntervalMilliseconds = static_cast<std::int64_t>(pace->front())});
    Truck1LoadoutFields truck = Truck1ShopCatalog::Newest()->Resolve(items);
    if (const auto share = read("s")) {  // such as "s700"
        truck.SoftserveOrderPermille = static_cast<std::int32_t>(share->front());
        return truck;
    }
    const auto scores = read("ot");  // such as "o10.t15"
    if (!scores) return std::nullopt;
    truck.CompletedOrderBaseScoreUnits = static_cast<std::int32_t>(scores->front());
    truck.TimeoutScoreDebtUnits = static_cast<std::int32_t>(scores->back());
    truck.ProductionScoringSource.clear();  // must be empty if a run does not use the game's scores
    return truck;
}

}  // namespace

std::unique_ptr<Core::Domain::TruckRun> Begin(const RunChoice& choice) {
    auto truck = FindTruck(choice);
    if (!truck) return nullptr;
    // The seed goes into both the session id and the run, so seed 7 gives "truck1-sim-7" whatever
    // the balance. Ids alone do not tell apart runs with different balances.
    return std::make_unique<Truck1Run>(Core::Domain::RunSessionId("truck1-sim-" + std::to_string(choice.Seed)),
        static_cast<std::uint64_t>(choice.Seed), *std::move(truck));
}

std::string WriteFigures(const RunChoice& choice) {
    // An unknown balance name still gives a full line here, with the production prices, whereas
    // Begin returns null for it.
    const auto truck = FindTruck(choice);
    return WritePrices(truck ? truck->Prices : Truck1LoadoutFields::ProductionPrices()) + '\n';
}

Study Open(const RunChoice& choice) {
    // Reading the document and writing it again checks it and brings it into the standard form.
    // Without a document the text stays empty.
    return {choice.HasDocument() ? WritePrices(ReadPrices(choice.Document)) : "", *Truck1ShopCatalog::Newest()};
}

}  // namespace Pelmora::Research::Truck1Studies
