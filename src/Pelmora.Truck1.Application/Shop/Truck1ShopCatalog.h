#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopItem.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

namespace Pelmora::Truck1::Application {

// How patient customers are and how often they come, on average, before there are decorations.
struct Truck1Pace {
    std::int64_t PatienceMilliseconds = 12'000;
    std::int64_t ArrivalIntervalMilliseconds = 5000;
};

// The shelf of the ice-cream truck: equipment and decorations.
class Truck1ShopCatalog : public Core::Application::TruckShopCatalog<Truck1ShopItem> {
public:
    Truck1ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck1ShopCatalog>& Tables();
    static std::shared_ptr<const Truck1ShopCatalog> Today() { return Tables().Today(); }

    // The truck as the player's purchases have made it. The ids may come in any order and more than once; an unknown one
    // or one without its prerequisite fails.
    Domain::Truck1Loadout Resolve(std::span<const std::string> purchasedItemIds, const Truck1Pace& pace = {}) const;
};

}  // namespace Pelmora::Truck1::Application
