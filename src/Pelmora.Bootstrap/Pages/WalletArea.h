#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Bootstrap {

// Keeps the pages' view of the player up to date, and passes coins, gems and ownership on to the screen around them.
class WalletArea final : public PageArea {
public:
    using PageArea::PageArea;

    // Receives every new wallet; false when it cannot take it now and wants to be asked again.
    std::function<bool(const Ledger::LedgerSnapshot&)> Changed;

    // Reads the wallet anew. After a failure everything that needs coins waits until a later reading succeeds.
    Platform::Task<> RefreshAsync();
    // The same where the player sees that the wallet is missing, and the way to it.
    Platform::Task<> TryRefreshAsync();
    // The player's own attempt after a failure.
    void Retry();

    void Report(PageGates& gates) const override;
    void Tick() override;

private:
    void Publish();
    // The player may have played on elsewhere: open pages take that up.
    Platform::Task<> CatchUpAsync();

    Platform::AsyncLock reading, catchingUp;
    bool unknown = false, undelivered = false;
    double nextRecoveryAt = 0;
};

}  // namespace Pelmora::Bootstrap
