#pragma once

#include <string>

#include "Pelmora.Core.Domain/Travel/TravelProgressState.h"
#include "Pelmora.Ledger/LedgerSnapshot.h"

namespace Pelmora::Bootstrap {

// Our ads show nothing but our own fleet: trucks, places and what its shops sell.
namespace FleetCards {

// The name of the card for the player's next ad, counted from 0. What the player does not have yet comes first, one
// after the other; who has everything sees all of them.
std::string Choose(const Ledger::LedgerSnapshot& wallet, const Core::Domain::TravelProgressState& travel,
    std::string_view currentTruckId, std::size_t ad);

}  // namespace FleetCards

}  // namespace Pelmora::Bootstrap
