#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopCatalog.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopItem.h"

namespace Pelmora::Truck0::Application {

// The shelf of the ramen truck: 18 pieces of equipment and 12 decorations.
//
// Saves refer to this table by its fingerprint. To change anything in it, prices and descriptions included, keep the
// table as it is among the historical ones and add a new one.
class Truck0ShopCatalog : public Core::Application::TruckShopCatalog<Truck0ShopItem> {
public:
    static constexpr std::string_view SourceCsvSha256 =
        "ad9afcd0d6ab39b1390764a65bc9dd634edd908a0a31e0ca252bcabe5125e064";
    static constexpr std::string_view GeneratedCatalogFingerprint =
        "d2307916ebe6411db98e4d0e0c425dcea8c7d571e32618a6aef3af808d699164";

    // A catalog of any 30 items; the identity names the price list that they come from.
    Truck0ShopCatalog(std::string_view sourceCsvSha256, std::vector<Truck0ShopItem> items);

    // What the truck sells today. It is built once.
    static std::shared_ptr<const Truck0ShopCatalog> CreateV1();
    // The catalog, today's or an older one, that a purchase was made from.
    static std::shared_ptr<const Truck0ShopCatalog> CreateForEvidenceFingerprint(std::string_view fingerprint);

    std::vector<std::shared_ptr<const ITruckShopPurchaseCatalog>> HistoricalCatalogs() const override;
    std::string DescriptionKey(std::string_view itemId) const override {
        return "shop.item." + std::string(itemId) + ".description";
    }
};

}  // namespace Pelmora::Truck0::Application
