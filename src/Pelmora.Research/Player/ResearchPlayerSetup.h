#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Ledger/EconomyLedger.h"

namespace Pelmora::Research {

// The truck, level and items that a new research player shall have.
struct ResearchPlayerSetup {
    Core::Application::TruckContent Truck;
    std::int32_t Level = 1;
    std::vector<std::string> PurchasedItemIds = {};
    bool IsUnlocked = true;  // a locked truck must have level 1 and no items
    bool CanExchangeGems = false;
};

// Gives a new player 1,000,000 coins and 1000 gems, buys the truck and its items as in the game, and sets the level.
Platform::Task<> SetUpPlayerAsync(ResearchPlayerSetup setup, std::shared_ptr<Ledger::EconomyLedger> ledger,
    std::shared_ptr<const Core::Application::TruckProgressPersistenceService> progress,
    Platform::CancellationToken token = {});

}  // namespace Pelmora::Research
