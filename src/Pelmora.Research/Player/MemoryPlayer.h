#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Research {

// A player of one truck whose save exists only in memory: for studies, and for trucks that the game does not have yet.
// Its functions block, so never call them in a frame.
class MemoryPlayer {
public:
    // A new player who owns this truck, but no items and no money.
    explicit MemoryPlayer(Core::Application::TruckContent truck);
    // A player at this level who owns these items and has the money for all other items.
    MemoryPlayer(
        const Core::Application::TruckContent& truck, std::int32_t level, std::vector<std::string> purchasedItemIds);

    // The truck's access to the player's save, as the truck's game screen uses it.
    const std::shared_ptr<Ledger::TruckLedgerAdapter>& Truck() const { return adapter; }
    const std::shared_ptr<Ledger::EconomyLedger>& Economy() const { return ledger; }
    // Like Truck(), but without money: runs change only the level, and the player can buy nothing.
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> TruckWithoutWallet() const;
    Core::Application::TruckProgressSnapshot Progress() const;
    Core::Application::TruckLedgerSnapshot Wallet() const;

private:
    std::shared_ptr<Ledger::EconomyLedger> ledger;
    std::shared_ptr<Ledger::TruckLedgerAdapter> adapter;
    std::shared_ptr<const Core::Application::TruckProgressPersistenceService> progress;
};

}  // namespace Pelmora::Research
