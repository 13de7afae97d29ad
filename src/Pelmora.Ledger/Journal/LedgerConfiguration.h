#pragma once

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/GemToCoinExchangePolicy.h"
#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

namespace Pelmora::Ledger {

// What a ledger is made for.
struct LedgerOptions {
    using ExchangePolicy = std::shared_ptr<const Core::Application::GemToCoinExchangePolicy>;

    std::vector<Core::Application::TruckContent> Trucks;  // the ramen truck is required
    ExchangePolicy CurrentExchangePolicy = nullptr;
    std::vector<ExchangePolicy> HistoricalExchangePolicies = {};
    bool RecordApprovedInterstitialRounds = false;  // whether rounds count for ads from the first one on
};

// All tables that entries were priced with, today's and older ones. It never changes.
class LedgerConfiguration {
public:
    using Catalog = Core::Application::ITruckShopPurchaseCatalog;

    // Fails with an ArgumentException when a table is missing or of another truck, or a policy registered twice.
    explicit LedgerConfiguration(LedgerOptions options);

    const Core::Domain::TruckRegistry& Trucks() const { return trucks; }
    const std::shared_ptr<const Core::Domain::TravelCatalog>& Travel() const { return travel; }
    bool RecordsApprovedInterstitialRounds() const { return options.RecordApprovedInterstitialRounds; }

    // All tables of a truck's shop, from the oldest to the present one; none for an unknown truck.
    std::span<const std::shared_ptr<const Catalog>> PurchaseCatalogs(std::string_view truckId) const;
    // The table that a recorded entry names. An unknown one fails with an ArgumentException.
    const Catalog& ResolveEntryPurchaseCatalog(std::string_view truckId, std::string_view fingerprint) const;
    // The truck's present table, if that has the fingerprint; new purchases use no other.
    const Catalog& RequireCurrentPurchaseCatalog(std::string_view truckId, std::string_view fingerprint) const;
    // The present table of one of the trucks.
    const Catalog& CurrentPurchaseCatalog(std::string_view truckId) const { return *PurchaseCatalogs(truckId).back(); }
    // The id under which owning the item counts today.
    std::string_view CanonicalOwnedItemId(std::string_view truckId, std::string_view itemId) const {
        return CurrentPurchaseCatalog(truckId).CanonicalOwnedItemId(itemId);
    }

    const LedgerOptions::ExchangePolicy& CurrentExchangePolicy() const { return options.CurrentExchangePolicy; }
    // The policy, present or older, that a recorded exchange names, or null.
    const Core::Application::GemToCoinExchangePolicy* FindExchangePolicy(std::string_view fingerprint) const;

    // Equal for two configurations that judge every save alike.
    const std::string& Identity() const { return identity; }

private:
    std::string Describe() const;

    LedgerOptions options;
    Core::Domain::TruckRegistry trucks;
    std::map<std::string, LedgerOptions::ExchangePolicy, std::less<>> exchangePolicies;
    std::shared_ptr<const Core::Domain::TravelCatalog> travel = Core::Domain::TravelCatalog::CreateConfirmedV1();
    std::string identity;
};

}  // namespace Pelmora::Ledger
