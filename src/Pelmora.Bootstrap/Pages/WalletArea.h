#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Bootstrap {

// Keeps the pages' copy of the player's data up to date, and tells an open truck's screen when coins or gems change.
class WalletArea final : public PageArea {
public:
    using PageArea::PageArea;

    // Set by the screen below the pages: receives every new wallet. If it returns false, the wallet is sent again in
    // the next frame.
    std::function<bool(const Ledger::LedgerSnapshot&)> Changed;

    // Reads the wallet from the save. If this throws, the player can buy nothing until it succeeds later.
    Platform::Task<> RefreshAsync();
    // Like RefreshAsync, but does not throw.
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
    bool isWalletUnknown = false;  // the last reading has failed
    bool isUndelivered = false;  // the open screen does not show the latest coins and gems yet
    double nextTryAt = 0;
};

}  // namespace Pelmora::Bootstrap
