#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck2.Application/Shop/BurgerRuntimeParameters.h"
#include "Pelmora.Truck2.Application/Shop/BurgerShopItem.h"

namespace Pelmora::Truck2::Application {

// The shelf of the burger truck: 15 pieces of equipment and 12 decorations. In the older table, each topping was one
// item instead of two steps.
//
// Saves refer to both tables by their fingerprints: never change one that has been played with, add a new one.
class Truck2ShopCatalog : public Core::Application::TruckShopCatalog<BurgerShopItem> {
public:
    Truck2ShopCatalog(std::vector<BurgerShopItem> items, bool isLegacyCatalog);

    // What the truck sells today, and what it sold before. Both are built once.
    static std::shared_ptr<const Truck2ShopCatalog> CreateV1();
    static std::shared_ptr<const Truck2ShopCatalog> CreatePreRebalanceForReplay();

    bool IsLegacyCatalog() const { return isLegacy; }
    // Names the price list that the table was made from.
    std::string_view SourceSha256() const;
    std::vector<std::shared_ptr<const ITruckShopPurchaseCatalog>> HistoricalCatalogs() const override;
    std::string_view CanonicalOwnedItemId(std::string_view itemId) const override;

    // The truck as the player's purchases have made it. The ids may come in any order and more than once; an unknown one
    // or one without its prerequisite fails, and so do parameters of the other table's economy.
    Domain::BurgerLoadout Resolve(std::span<const std::string> purchasedItemIds,
        const BurgerRuntimeParameters& parameters,
        Domain::BurgerRunPurpose purpose = Domain::BurgerRunPurpose::Gameplay) const;

private:
    bool isLegacy;
};

}  // namespace Pelmora::Truck2::Application
