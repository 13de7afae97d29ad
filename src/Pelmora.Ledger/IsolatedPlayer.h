#pragma once

#include <cstdint>
#include <memory>

#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Ledger/TruckLedgerAdapter.h"

namespace Pelmora::Ledger {

// A player of one truck whose save lies in memory and never meets that of the game: for studies, and for trucks that the
// game does not have yet. Its functions wait for their answer, so they are not for frames.
class IsolatedPlayer {
public:
    // Every save begins with the ramen truck.
    IsolatedPlayer(const Core::Application::TruckContent& ramenTruck, const Core::Application::TruckContent& truck);

    // The truck's way to the save, as its screen has it.
    const std::shared_ptr<TruckLedgerAdapter>& Truck() const { return adapter; }
    Core::Application::TruckProgressSnapshot Progress() const;
    Core::Application::TruckLedgerSnapshot Wallet() const;

    void Give(TruckWalletCurrency currency, std::int64_t amount);
    void SetLevel(std::int32_t level);

private:
    std::shared_ptr<EconomyLedger> ledger;
    std::shared_ptr<TruckLedgerAdapter> adapter;
    std::shared_ptr<const Core::Application::TruckProgressPersistenceService> progress;

    IsolatedPlayer(std::shared_ptr<Core::Application::ISaveRepository> save,
        const Core::Application::TruckContent& ramenTruck, const Core::Application::TruckContent& truck);
};

}  // namespace Pelmora::Ledger
