#include "Pelmora.Bootstrap/Pages/WalletArea.h"

#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

namespace {

constexpr double RecoverySeconds = 5;

}  // namespace

Task<> WalletArea::RefreshAsync(std::shared_ptr<WalletArea> self) {
    auto& pages = *self->pages;
    try {
        const auto turn = co_await self->reading.Enter(pages.Lifetime());
        auto wallet = co_await pages.Player.LoadWallet(pages.Lifetime());
        if (pages.IsDisposed()) co_return;
        pages.Wallet = std::move(wallet);
        self->unknown = false;
        self->undelivered = self->Changed != nullptr;
        self->Publish();
    } catch (...) {
        if (pages.IsDisposed()) co_return;
        self->unknown = true;
        self->nextRecoveryAt = Platform::Phone::RealTime() + RecoverySeconds;
        throw;
    }
}

Task<> WalletArea::TryRefreshAsync(std::shared_ptr<WalletArea> self) {
    try {
        co_await self->RefreshAsync();
    } catch (const Platform::Exception&) {
        // The next reading may succeed.
    }
}

void WalletArea::Retry() {
    if (!pages->Gates().CanRetryWallet()) return;
    pages->StartOperation([self = shared_from_this()] { return self->RefreshAsync(); });
}

void WalletArea::Report(PageGates& gates) const {
    gates.Working |= reading.IsTaken();
    gates.WalletUnknown |= unknown;
}

void WalletArea::Tick() {
    Publish();
    if (!unknown || pages->Gates().Working || Platform::Phone::RealTime() < nextRecoveryAt) return;
    nextRecoveryAt = Platform::Phone::RealTime() + RecoverySeconds;
    Platform::Forget(TryRefreshAsync(), "wallet recovery");
}

void WalletArea::Publish() {
    if (undelivered && pages->HostReady()) undelivered = !Changed(pages->Wallet);
}

}  // namespace Pelmora::Bootstrap
