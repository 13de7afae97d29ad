#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Ledger/EconomyLedger.h"

namespace Pelmora::Research {

// Who a player is to be that research makes.
struct ResearchPlayerSetup {
    Core::Application::TruckContent Truck;
    std::int32_t Level = 1;
    std::vector<std::string> PurchasedItemIds = {};
    bool IsUnlocked = true;  // a locked truck is at level 1 and has nothing
    bool CanExchangeGems = false;
};

// Gives a new player money, which then buys the truck and its items in the usual way.
Platform::Task<> SetUpPlayerAsync(ResearchPlayerSetup setup, std::shared_ptr<Ledger::EconomyLedger> ledger,
    std::shared_ptr<const Core::Application::TruckProgressPersistenceService> progress,
    Platform::CancellationToken token = {});

}  // namespace Pelmora::Research
