#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck3.Application/Shop/CakeRuntimeParameters.h"
#include "Pelmora.Truck3.Application/Shop/CakeShopItem.h"

namespace Pelmora::Truck3::Application {

// The shelf of the bundt-cake truck: 15 pieces of equipment and 12 decorations.
class Truck3ShopCatalog : public Core::Application::TruckShopCatalog<CakeShopItem> {
public:
    // Names the price list that the table was made from.
    static constexpr std::string_view SourceCsvSha256 =
        "a2abed04805b8256f2f774f4d827daa88935e36aa3a5ea18bf6d62212bc5f8f5";

    explicit Truck3ShopCatalog(std::vector<CakeShopItem> items);
    // It is built once.
    static std::shared_ptr<const Truck3ShopCatalog> CreateV1();

    // The truck as the player's purchases have made it. The ids may come in any order and more than once; an unknown one
    // or one without its prerequisite fails.
    Domain::CakeLoadout Resolve(std::span<const std::string> purchasedItemIds, const CakeRuntimeParameters& parameters,
        Domain::CakeRunPurpose purpose = Domain::CakeRunPurpose::IsolatedResearch) const;
};

}  // namespace Pelmora::Truck3::Application
