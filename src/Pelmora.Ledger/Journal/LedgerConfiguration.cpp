/*
 * Holds the price and reward tables, checks them once at construction and sums them up in an
 * identity text. Shop lookups all go through PurchaseCatalogs, which picks the truck; the two
 * functions after it then pick a table by fingerprint. Failed lookups share one message, whether
 * the truck or the fingerprint is unknown.
 */
#include "Pelmora.Ledger/Journal/LedgerConfiguration.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Ledger {

using Platform::ArgumentException;

namespace {

constexpr const char* UnknownFingerprint = "The purchase catalog fingerprint is stale or unknown.";

}  // namespace

// `trucks` must be built from `options`, since `chosen` has been moved from by then. This relies
// on `options` being declared first in the class.
LedgerConfiguration::LedgerConfiguration(LedgerOptions chosen)
    : options(std::move(chosen)), trucks(RegistryOf(options.Trucks)) {
    const auto require = [](bool condition, const char* message, const char* parameter) {
        if (!condition) throw ArgumentException(message, parameter);
    };
    for (const auto& truck : options.Trucks)
        for (const auto& catalog : truck.ShopTables)
            require(catalog->TruckId() == truck.Registration.TruckId, "Each truck needs purchase catalogs of its own.",
                "trucks");
    // Ledger entries without a truck id count as truck0, so its tables must be there to check
    // them.
    require(trucks.TryGet("truck0"), "The Truck 0 catalog is required for historical compatibility.", "trucks");
    identity = CreateIdentity();
}

// Order counts as well as content: swapping two trucks or tables gives a different text. A locked
// truck adds "=locked", then its prices, each after a semicolon, then one "shop=" line for each
// table.
std::string LedgerConfiguration::CreateIdentity() const {
    // "all": every run counts towards the next ad. "later": only in saves that already have an ad journal.
    std::string text = RecordsApprovedInterstitialRounds() ? "rounds=all" : "rounds=later";
    for (const auto& truck : Trucks().Trucks()) {
        text += "\n" + truck.TruckId + (truck.InitiallyOwned ? "=owned" : "=locked");
        for (const auto& price : truck.UnlockPrices)
            text += ";" + Platform::EnumName(price.Currency) + std::to_string(price.Amount);
        for (const auto& catalog : PurchaseCatalogs(truck.TruckId)) text += "\nshop=" + catalog->Fingerprint();
    }
    // The kind before each name keeps equal names from different groups of tables apart.
    const auto add = [&](std::string_view kind, const auto& tables) {
        for (const auto& name : tables.Names()) text += "\n" + std::string(kind) + "=" + std::string(name);
    };
    add("exchange", options.ExchangePolicies);
    add("places", options.Locations);
    add("daily", options.DailyTasks);
    add("gift", options.FirstGifts);
    add("ads", options.AdPolicies);
    add("rewards", options.AdRewards);
    return text;
}

// The result refers into `options`, so it lives only as long as this configuration.
auto LedgerConfiguration::PurchaseCatalogs(std::string_view truckId) const -> const Core::Domain::TablesOf<Catalog>& {
    for (const auto& truck : options.Trucks)
        if (truck.Registration.TruckId == truckId) return truck.ShopTables;
    throw ArgumentException(UnknownFingerprint, "fingerprint");
}

const LedgerConfiguration::Catalog& LedgerConfiguration::RequireCurrentPurchaseCatalog(
    std::string_view truckId, std::string_view fingerprint) const {
    // With tables A and B, B being the newest, A is refused here although
    // ResolveEntryPurchaseCatalog still finds it.
    const auto& newest = CurrentPurchaseCatalog(truckId);
    if (newest.Fingerprint() != fingerprint) throw ArgumentException(UnknownFingerprint, "fingerprint");
    return newest;
}

const LedgerConfiguration::Catalog& LedgerConfiguration::ResolveEntryPurchaseCatalog(
    std::string_view truckId, std::string_view fingerprint) const {
    if (const auto table = PurchaseCatalogs(truckId).Find(fingerprint)) return *table;
    throw ArgumentException(UnknownFingerprint, "fingerprint");
}

}  // namespace Pelmora::Ledger
