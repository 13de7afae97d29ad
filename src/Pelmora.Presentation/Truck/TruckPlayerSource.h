#pragma once

#include <memory>

#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Application/Travel/ITravelLedger.h"

namespace Pelmora::Presentation {

// The part of the player's save that the screen of one truck reads and changes.
struct TruckPlayerSource {
    // The truck's progress and the player's wallet when the screen opens.
    Core::Application::TruckProgressSnapshot Progress;
    Core::Application::TruckLedgerSnapshot Wallet;
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> Ledger;
    // Null if the game has no travel: then every run is at home.
    std::shared_ptr<Core::Application::ITravelLedger> Travel;
};

}  // namespace Pelmora::Presentation
