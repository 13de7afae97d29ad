#include "Pelmora.Ledger/Journal/LedgerConfiguration.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Ledger {

using Platform::ArgumentException;

namespace {

std::string KeyOf(std::string_view truckId, std::string_view fingerprint) {
    return std::string(truckId) + "|" + std::string(fingerprint);
}

constexpr const char* UnknownFingerprint = "The purchase catalog fingerprint is stale or unknown.";

}  // namespace

LedgerConfiguration::LedgerConfiguration(LedgerOptions chosen)
    : options(std::move(chosen)), trucks(RegistryOf(options.Trucks)) {
    const auto require = [](bool condition, const char* message, const char* parameter) {
        if (!condition) throw ArgumentException(message, parameter);
    };
    constexpr auto Trucks = "trucks", Policies = "historicalExchangePolicies";

    for (const auto& [truck, catalog] : options.Trucks) {
        require(
            catalog && catalog->TruckId() == truck.TruckId, "Each truck needs a purchase catalog of its own.", Trucks);
        current.emplace(truck.TruckId, catalog);
    }
    require(current.contains("truck0"), "The Truck 0 catalog is required for historical compatibility.", Trucks);
    for (const auto& [truckId, catalog] : current)
        for (const auto& older : catalog->HistoricalCatalogs()) {
            require(older && older->TruckId() == truckId && older->Fingerprint() != catalog->Fingerprint(),
                "Declared history must identify an older catalog for the same truck.", Trucks);
            historical.emplace(KeyOf(truckId, older->Fingerprint()), older);
        }

    if (const auto& policy = CurrentExchangePolicy()) exchangePolicies.emplace(policy->Fingerprint(), policy);
    for (const auto& policy : options.HistoricalExchangePolicies) {
        require(policy != nullptr, "Historical exchange policies cannot contain null.", Policies);
        require(exchangePolicies.emplace(policy->Fingerprint(), policy).second,
            "Duplicate exchange policy fingerprint.", Policies);
    }
    identity = Describe();
}

std::string LedgerConfiguration::Describe() const {
    std::string text = RecordsApprovedInterstitialRounds() ? "rounds=all" : "rounds=later";
    for (const auto& truck : Trucks().Trucks()) {
        text += "\n" + truck.TruckId + (truck.InitiallyOwned ? "=owned;" : "=locked;") +
            std::to_string(truck.CatalogItemCount);
        auto prices = truck.HistoricalUnlockPrices;
        prices.insert(prices.begin(), truck.UnlockPrice);
        for (const auto& price : prices)
            text += ";" + Platform::EnumName(price.Currency) + std::to_string(price.Amount);
    }
    for (const auto& [truckId, catalog] : current) text += "\ncurrent=" + KeyOf(truckId, catalog->Fingerprint());
    for (const auto& [key, catalog] : historical) text += "\nhistorical=" + key;
    for (const auto& [fingerprint, policy] : exchangePolicies) text += "\nexchange=" + fingerprint;
    return text;
}

const LedgerConfiguration::Catalog* LedgerConfiguration::FindCurrentPurchaseCatalog(std::string_view truckId) const {
    const auto catalog = current.find(truckId);
    return catalog == current.end() ? nullptr : catalog->second.get();
}

const LedgerConfiguration::Catalog& LedgerConfiguration::RequireCurrentPurchaseCatalog(
    std::string_view truckId, std::string_view fingerprint) const {
    const auto* catalog = FindCurrentPurchaseCatalog(truckId);
    if (!catalog || catalog->Fingerprint() != fingerprint) throw ArgumentException(UnknownFingerprint, "fingerprint");
    return *catalog;
}

const LedgerConfiguration::Catalog& LedgerConfiguration::ResolveEntryPurchaseCatalog(
    std::string_view truckId, std::string_view fingerprint) const {
    if (const auto* catalog = FindCurrentPurchaseCatalog(truckId); catalog && catalog->Fingerprint() == fingerprint)
        return *catalog;
    const auto older = historical.find(KeyOf(truckId, fingerprint));
    if (older == historical.end()) throw ArgumentException(UnknownFingerprint, "fingerprint");
    return *older->second;
}

std::string_view LedgerConfiguration::CanonicalOwnedItemId(std::string_view truckId, std::string_view itemId) const {
    const auto* catalog = FindCurrentPurchaseCatalog(truckId);
    return catalog ? catalog->CanonicalOwnedItemId(itemId) : itemId;
}

const Core::Application::GemToCoinExchangePolicy* LedgerConfiguration::FindExchangePolicy(
    std::string_view fingerprint) const {
    const auto policy = exchangePolicies.find(fingerprint);
    return policy == exchangePolicies.end() ? nullptr : policy->second.get();
}

}  // namespace Pelmora::Ledger
