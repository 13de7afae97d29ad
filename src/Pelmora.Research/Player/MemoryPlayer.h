#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Research {

// A player of one truck whose save lies in memory and never meets that of the game: for studies, and for trucks that the
// game does not have yet. Its functions wait for their answer, so they are not for frames.
class MemoryPlayer {
public:
    // Owns the truck and nothing else.
    explicit MemoryPlayer(Core::Application::TruckContent truck);
    // Has reached this level, bought these items, and has money for all others.
    MemoryPlayer(
        const Core::Application::TruckContent& truck, std::int32_t level, std::vector<std::string> purchasedItemIds);

    // The truck's way to the save, as its screen has it.
    const std::shared_ptr<Ledger::TruckLedgerAdapter>& Truck() const { return adapter; }
    const std::shared_ptr<Ledger::EconomyLedger>& Economy() const { return ledger; }
    // The same for a truck that earns nothing: its runs move the progress alone, and nothing can be bought.
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> TruckWithoutWallet() const;
    Core::Application::TruckProgressSnapshot Progress() const;
    Core::Application::TruckLedgerSnapshot Wallet() const;

private:
    std::shared_ptr<Ledger::EconomyLedger> ledger;
    std::shared_ptr<Ledger::TruckLedgerAdapter> adapter;
    std::shared_ptr<const Core::Application::TruckProgressPersistenceService> progress;
};

}  // namespace Pelmora::Research
