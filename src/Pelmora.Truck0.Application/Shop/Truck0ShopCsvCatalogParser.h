#pragma once

#include <string_view>
#include <vector>

#include "Pelmora.Truck0.Application/Shop/Truck0ShopItem.h"

namespace Pelmora::Truck0::Application {

// Reads a price list of the ramen truck. The numbers of an item's effect are read from its description, so that the
// description is always true:
//
//     name,description,price,unlock,z-index,effects
//     e4-1,Unlock a noodle-cooking slot,c880,24,,a second pot
//     d5,[Decoration] Customer arrival rate +5%,g3,24,0,
//
// The price is in coins (c) or gems (g).
namespace Truck0ShopCsvCatalogParser {

// Throws a FormatException that names the line if the text is invalid.
std::vector<Truck0ShopItem> Parse(std::string_view csv);

}  // namespace Truck0ShopCsvCatalogParser

}  // namespace Pelmora::Truck0::Application
