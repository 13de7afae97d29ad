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

// The game's prices and rewards, with those of older game versions, because old saves refer to them.
struct LedgerOptions {
    template <class Table>
    using TablesOf = Core::Domain::TablesOf<Table>;

    std::vector<Core::Application::TruckContent> Trucks;  // must contain the ramen truck, which every player owns
    TablesOf<Core::Application::GemToCoinExchangePolicy> ExchangePolicies = {};
    TablesOf<Core::Domain::TravelCatalog> Locations = Core::Domain::TravelCatalog::Tables();
    TablesOf<Core::Domain::DailyRewardTasks> DailyTasks = Core::Domain::DailyRewardTasks::Tables();
    TablesOf<Core::Domain::FirstHomeGift> FirstGifts = Core::Domain::FirstHomeGift::Tables();
    TablesOf<Core::Domain::InterstitialPolicyConfiguration> AdPolicies =
        Core::Domain::InterstitialPolicyConfiguration::Tables();
    TablesOf<Core::Domain::PostGameRewardPolicy> AdRewards = Core::Domain::PostGameRewardPolicy::Tables();

    bool ExchangesGems = true;
    // Whether runs count towards the next ad. Research switches this off, but if runs have counted in a save before,
    // they continue to count there.
    bool RecordApprovedInterstitialRounds = false;
};

// Finds prices and rewards: the newest for new transactions, older ones for the entries of old saves.
class LedgerConfiguration {
public:
    using Catalog = Core::Application::ITruckShopPurchaseCatalog;

    // Throws an ArgumentException if the ramen truck is missing or a truck has a shop table of another truck.
    explicit LedgerConfiguration(LedgerOptions options);

    const LedgerOptions& Options() const { return options; }
    const Core::Domain::TruckRegistry& Trucks() const { return trucks; }
    // The newest version of the table of locations.
    std::shared_ptr<const Core::Domain::TravelCatalog> Travel() const { return options.Locations.Newest(); }
    bool RecordsApprovedInterstitialRounds() const { return options.RecordApprovedInterstitialRounds; }

    // All tables of a truck's shop, from the oldest to the newest. Throws an ArgumentException if the truck is unknown.
    const Core::Domain::TablesOf<Catalog>& PurchaseCatalogs(std::string_view truckId) const;
    // The shop table that a stored entry names. Throws an ArgumentException if the fingerprint is unknown.
    const Catalog& ResolveEntryPurchaseCatalog(std::string_view truckId, std::string_view fingerprint) const;
    // Returns the newest shop table. Throws an ArgumentException if `fingerprint` belongs to another table.
    const Catalog& RequireCurrentPurchaseCatalog(std::string_view truckId, std::string_view fingerprint) const;
    // The newest table of a truck's shop, which applies to new purchases.
    const Catalog& CurrentPurchaseCatalog(std::string_view truckId) const {
        return *PurchaseCatalogs(truckId).Newest();
    }
    // Converts an item's id from an older shop table to its id in the newest table.
    std::string_view CanonicalOwnedItemId(std::string_view truckId, std::string_view itemId) const {
        return CurrentPurchaseCatalog(truckId).CanonicalOwnedItemId(itemId);
    }

    // The rate at which players now exchange gems for coins; null if gems cannot be exchanged.
    std::shared_ptr<const Core::Application::GemToCoinExchangePolicy> CurrentExchangePolicy() const {
        return options.ExchangesGems ? options.ExchangePolicies.Newest() : nullptr;
    }

    // Identifies all tables of prices and rewards. If this text has changed, the ledger checks the whole journal again.
    const std::string& Identity() const { return identity; }

private:
    std::string CreateIdentity() const;

    LedgerOptions options;
    Core::Domain::TruckRegistry trucks;
    std::string identity;
};

}  // namespace Pelmora::Ledger
