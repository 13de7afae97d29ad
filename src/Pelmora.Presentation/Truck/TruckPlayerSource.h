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
};

}  // namespace Pelmora::Presentation
