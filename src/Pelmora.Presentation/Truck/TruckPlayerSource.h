#pragma once

#include <memory>

#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Application/Travel/ITravelLedger.h"

namespace Pelmora::Presentation {

// The player's save as the screen of one truck reads and changes it.
struct TruckPlayerSource {
    // How far the truck is when its screen opens, and what the player has.
    Core::Application::TruckProgressSnapshot Progress;
    Core::Application::TruckLedgerSnapshot Wallet;
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> Ledger;
    // Without travel every run is at home.
    std::shared_ptr<Core::Application::ITravelLedger> Travel;
};

}  // namespace Pelmora::Presentation
