#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Bootstrap/Ads/FullscreenAds.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Platform.Services/AdNetwork.h"

namespace Pelmora::Bootstrap {

// The game's own ads: cards for trucks, locations and shop decorations, one after the other. The player sees only cards
// for things that the player can still get. A player who owns everything sees all cards.
class FleetCards : public std::enable_shared_from_this<FleetCards> {
public:
    struct Card {
        std::string_view Name;
        std::string_view TruckId;  // empty: the card shows shop decorations
    };
    // All cards except those for locations. The player sees them in this order.
    static constexpr Card Cards[] = {
        {"ice-cream-summer", "truck1"},
        {"shop-decorations", ""},
        {"burger-picnic", "truck2"},
        {"ramen-night", "truck0"},
    };

    FleetCards(std::shared_ptr<Ledger::EconomyLedger> ledger, Platform::AdNetwork network)
        : ledger(std::move(ledger)), network(std::move(network)) {}

    // Returns the name of the pause dialog's next ad card. Throws if the ad network has no ad.
    Platform::Task<std::string> NextAsync();
    // Returns the name of the ad for a location: the location's English name in lower case, such as "country-fields".
    static std::string CardOf(const Core::Domain::TravelLocationDefinition& location);
    // Creates a full-screen ad for one of the game's trucks, locations or decorations.
    std::unique_ptr<IFullscreenAd> CreateAd(AdFormat format);

private:
    class Ad;

    Platform::Task<std::string> ChooseAsync();

    const std::shared_ptr<Ledger::EconomyLedger> ledger;
    const Platform::AdNetwork network;
    std::size_t shown = 0;
};

}  // namespace Pelmora::Bootstrap
