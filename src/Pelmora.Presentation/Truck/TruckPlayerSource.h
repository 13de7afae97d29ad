#pragma once

#include <functional>
#include <memory>

#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Application/Travel/ITravelLedger.h"

namespace Pelmora::Presentation {

// The player's save as the screen of one truck reads and changes it.
struct TruckPlayerSource {
    std::function<Platform::Task<Core::Application::TruckProgressSnapshot>(Platform::CancellationToken)> LoadProgress;
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> Ledger;
    // Without travel every run is at home.
    std::shared_ptr<Core::Application::ITravelLedger> Travel;
    // Told where a run takes place, before the ledger is asked to settle it.
    std::function<void(const Core::Domain::TravelRunContext&)> SetTravelRunContext;
};

}  // namespace Pelmora::Presentation
