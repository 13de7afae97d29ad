#pragma once

#include <span>
#include <string>

#include "Pelmora.Truck1.Application/Shop/Truck1ShopCatalog.h"
#include "Pelmora.Truck1.Domain/Gameplay/Truck1Loadout.h"

// The ice-cream truck as the player's purchases have made it. The ids may come in any order and more than once; an
// unknown one or one without its prerequisite fails.
namespace Pelmora::Truck1::Application::Truck1ShopGameplayResolver {

using Ids = std::span<const std::string>;

Domain::Truck1Loadout Resolve(const Truck1ShopCatalog& catalog, Ids purchasedItemIds);

// As earlier versions of the game played it, the latest first: with customers at fixed intervals, with a price for what
// is thrown away, and with all orders drawn from one stream.
Domain::Truck1Loadout ResolveFixedIntervalForReplay(const Truck1ShopCatalog& catalog, Ids purchasedItemIds);
Domain::Truck1Loadout ResolvePreD168ForReplay(const Truck1ShopCatalog& catalog, Ids purchasedItemIds);
Domain::Truck1Loadout ResolveLegacyForReplay(const Truck1ShopCatalog& catalog, Ids purchasedItemIds);

}  // namespace Pelmora::Truck1::Application::Truck1ShopGameplayResolver
