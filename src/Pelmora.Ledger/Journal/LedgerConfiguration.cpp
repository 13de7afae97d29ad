#include "Pelmora.Ledger/Journal/LedgerConfiguration.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Ledger {

using Platform::ArgumentException;

namespace {

constexpr const char* UnknownFingerprint = "The purchase catalog fingerprint is stale or unknown.";

}  // namespace

LedgerConfiguration::LedgerConfiguration(LedgerOptions chosen)
    : options(std::move(chosen)), trucks(RegistryOf(options.Trucks)) {
    const auto require = [](bool condition, const char* message, const char* parameter) {
        if (!condition) throw ArgumentException(message, parameter);
    };
    constexpr auto Trucks = "trucks", Policies = "historicalExchangePolicies";

    for (const auto& truck : options.Trucks)
        for (const auto& catalog : truck.ShopTables)
            require(catalog && catalog->TruckId() == truck.Registration.TruckId,
                "Each truck needs purchase catalogs of its own.", Trucks);
    require(this->trucks.TryGet("truck0"), "The Truck 0 catalog is required for historical compatibility.", Trucks);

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
        text += "\n" + truck.TruckId + (truck.InitiallyOwned ? "=owned" : "=locked");
        auto prices = truck.HistoricalUnlockPrices;
        prices.insert(prices.begin(), truck.UnlockPrice);
        for (const auto& price : prices)
            text += ";" + Platform::EnumName(price.Currency) + std::to_string(price.Amount);
        for (const auto& catalog : PurchaseCatalogs(truck.TruckId)) text += "\nshop=" + catalog->Fingerprint();
    }
    for (const auto& [fingerprint, policy] : exchangePolicies) text += "\nexchange=" + fingerprint;
    return text;
}

auto LedgerConfiguration::PurchaseCatalogs(std::string_view truckId) const
    -> std::span<const std::shared_ptr<const Catalog>> {
    for (const auto& truck : options.Trucks)
        if (truck.Registration.TruckId == truckId) return truck.ShopTables;
    return {};
}

const LedgerConfiguration::Catalog& LedgerConfiguration::RequireCurrentPurchaseCatalog(
    std::string_view truckId, std::string_view fingerprint) const {
    const auto catalogs = PurchaseCatalogs(truckId);
    if (catalogs.empty() || catalogs.back()->Fingerprint() != fingerprint)
        throw ArgumentException(UnknownFingerprint, "fingerprint");
    return *catalogs.back();
}

const LedgerConfiguration::Catalog& LedgerConfiguration::ResolveEntryPurchaseCatalog(
    std::string_view truckId, std::string_view fingerprint) const {
    for (const auto& catalog : PurchaseCatalogs(truckId))
        if (catalog->Fingerprint() == fingerprint) return *catalog;
    throw ArgumentException(UnknownFingerprint, "fingerprint");
}

const Core::Application::GemToCoinExchangePolicy* LedgerConfiguration::FindExchangePolicy(
    std::string_view fingerprint) const {
    const auto policy = exchangePolicies.find(fingerprint);
    return policy == exchangePolicies.end() ? nullptr : policy->second.get();
}

}  // namespace Pelmora::Ledger
