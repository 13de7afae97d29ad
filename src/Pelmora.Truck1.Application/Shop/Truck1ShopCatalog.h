#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopItem.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

namespace Pelmora::Truck1::Application {

// The customers' patience and the mean interval between them, before decorations change both.
struct Truck1Pace {
    std::int64_t PatienceMilliseconds = 12'000;
    std::int64_t ArrivalIntervalMilliseconds = 5000;
};

// The items that the ice-cream truck's shop sells: equipment and decorations.
class Truck1ShopCatalog : public Core::Application::TruckShopCatalog<Truck1ShopItem> {
public:
    Truck1ShopCatalog(const Core::Application::ShopTableName& name, Shelf shelf);

    static const Core::Domain::TablesOf<Truck1ShopCatalog>& Tables();
    static std::shared_ptr<const Truck1ShopCatalog> Newest() { return Tables().Newest(); }

    // Returns the setup of a run for a truck with these purchases. The ids may be in any order and repeated. Throws if
    // an id is unknown or its prerequisite is missing.
    Domain::Truck1Loadout Resolve(std::span<const std::string> purchasedItemIds, const Truck1Pace& pace = {}) const;
};

}  // namespace Pelmora::Truck1::Application
