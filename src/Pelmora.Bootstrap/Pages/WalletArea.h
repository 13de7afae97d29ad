#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Bootstrap {

// Keeps the pages' copy of the player's data up to date, and passes every new wallet on to the screen below them.
class WalletArea final : public PageArea {
public:
    using PageArea::PageArea;

    // Set by the screen below the pages: receives every new wallet. If it returns false, the wallet is sent again in
    // the next frame.
    std::function<bool(const Ledger::LedgerSnapshot&)> Changed;

    // Reads the wallet from the save. If this throws, everything that needs coins is blocked until a later reading
    // succeeds.
    Platform::Task<> RefreshAsync();
    // Reads the wallet like RefreshAsync, but does not throw. The page shows by itself that the wallet is missing.
    Platform::Task<> TryRefreshAsync();
    // Reads the wallet again when the player asks for it after a failure.
    void Retry();

    void Report(PageGates& gates) const override;
    void Tick() override;

private:
    void Publish();
    // Updates the open pages after the player has played on another computer.
    Platform::Task<> CatchUpAsync();

    Platform::AsyncLock reading, catchingUp;
    bool unknown = false, undelivered = false;
    double nextRecoveryAt = 0;
};

}  // namespace Pelmora::Bootstrap
