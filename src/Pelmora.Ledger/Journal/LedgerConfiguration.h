#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/GemToCoinExchangePolicy.h"
#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Domain/Ads/InterstitialPolicyConfiguration.h"
#include "Pelmora.Core.Domain/Ads/PostGameRewardPolicy.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardTasks.h"
#include "Pelmora.Core.Domain/Offers/FirstHomeGift.h"
#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Pelmora.Core.Domain/Trucks/TruckRegistry.h"

namespace Pelmora::Ledger {

// What a ledger is made for: all tables by which it judges what happened, and a few choices.
struct LedgerOptions {
    template <class Table>
    using TablesOf = Core::Domain::TablesOf<Table>;

    std::vector<Core::Application::TruckContent> Trucks;  // the ramen truck is required
    TablesOf<Core::Application::GemToCoinExchangePolicy> ExchangePolicies = {};
    TablesOf<Core::Domain::TravelCatalog> Locations = Core::Domain::TravelCatalog::Tables();
    TablesOf<Core::Domain::DailyRewardTasks> DailyTasks = Core::Domain::DailyRewardTasks::Tables();
    TablesOf<Core::Domain::FirstHomeGift> FirstGifts = Core::Domain::FirstHomeGift::Tables();
    TablesOf<Core::Domain::InterstitialPolicyConfiguration> AdPolicies =
        Core::Domain::InterstitialPolicyConfiguration::Tables();
    TablesOf<Core::Domain::PostGameRewardPolicy> AdRewards = Core::Domain::PostGameRewardPolicy::Tables();

    bool ExchangesGems = true;
    bool RecordApprovedInterstitialRounds = false;  // whether rounds count for ads from the first one on
};

// The options, checked. It never changes.
class LedgerConfiguration {
public:
    using Catalog = Core::Application::ITruckShopPurchaseCatalog;

    // Fails with an ArgumentException when a table is missing or of another truck.
    explicit LedgerConfiguration(LedgerOptions options);

    const LedgerOptions& Options() const { return options; }
    const Core::Domain::TruckRegistry& Trucks() const { return trucks; }
    // Today's places.
    std::shared_ptr<const Core::Domain::TravelCatalog> Travel() const { return options.Locations.Today(); }
    bool RecordsApprovedInterstitialRounds() const { return options.RecordApprovedInterstitialRounds; }

    // All tables of a truck's shop. An unknown truck fails with an ArgumentException.
    const Core::Domain::TablesOf<Catalog>& PurchaseCatalogs(std::string_view truckId) const;
    // The table that a recorded entry names. An unknown one fails with an ArgumentException.
    const Catalog& ResolveEntryPurchaseCatalog(std::string_view truckId, std::string_view fingerprint) const;
    // The truck's present table, if that has the fingerprint; new purchases use no other.
    const Catalog& RequireCurrentPurchaseCatalog(std::string_view truckId, std::string_view fingerprint) const;
    // The present table of one of the trucks.
    const Catalog& CurrentPurchaseCatalog(std::string_view truckId) const { return *PurchaseCatalogs(truckId).Today(); }
    // The id under which owning the item counts today.
    std::string_view CanonicalOwnedItemId(std::string_view truckId, std::string_view itemId) const {
        return CurrentPurchaseCatalog(truckId).CanonicalOwnedItemId(itemId);
    }

    // Null where no gems are exchanged.
    std::shared_ptr<const Core::Application::GemToCoinExchangePolicy> CurrentExchangePolicy() const {
        return options.ExchangesGems ? options.ExchangePolicies.Today() : nullptr;
    }

    // Equal for two configurations that judge every save alike.
    const std::string& Identity() const { return identity; }

private:
    std::string Describe() const;

    LedgerOptions options;
    Core::Domain::TruckRegistry trucks;
    std::string identity;
};

}  // namespace Pelmora::Ledger
