#pragma once

#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Ads/FullscreenAds.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Platform.Services/AdNetwork.h"

namespace Pelmora::Bootstrap {

// Where others have ads, we show the fleet's own cards: trucks, places and what its shops sell. What the player does not
// have yet comes first, one after the other; who has everything sees all of them.
class FleetCards : public std::enable_shared_from_this<FleetCards> {
public:
    FleetCards(std::shared_ptr<Ledger::EconomyLedger> ledger, Platform::AdNetwork network)
        : ledger(std::move(ledger)), network(std::move(network)) {}

    // The name of the next card for the pause dialog; fails when the network has no ad.
    Platform::Task<std::string> NextAsync();
    // The name of a place's card: its English name, such as "country-fields".
    static std::string CardOf(const Core::Domain::TravelLocationDefinition& place);
    // A card that fills the screen, as an ad.
    std::unique_ptr<IFullscreenAd> CreateAd(AdFormat format);

private:
    class Ad;

    Platform::Task<std::string> ChooseAsync();

    const std::shared_ptr<Ledger::EconomyLedger> ledger;
    const Platform::AdNetwork network;
    std::size_t shown = 0;
};

}  // namespace Pelmora::Bootstrap
