#include "Pelmora.Bootstrap/Pages/WalletArea.h"

#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

namespace {

constexpr double RetrySeconds = 5;

}  // namespace

Task<> WalletArea::CatchUpAsync() {
    const auto turn = co_await catchingUp.Enter(pages->Lifetime());
    nextTryAt = Platform::Phone::RealTime() + RetrySeconds;  // if loading fails, wait before the next attempt
    auto state = co_await pages->Player->LoadAsync();
    nextTryAt = 0;
    // An operation that runs now may have changed the save already. Tick reads it again later.
    if (pages->IsDisposed() || pages->Gates().Working) co_return;
    pages->SaveReplacements = state.SaveReplacements;
    pages->Profile = std::move(state.Profile);
    pages->Settings = std::move(state.Settings);
    pages->Wallet = std::move(state.Wallet);
    pages->Localization.ApplyCommittedLocale(pages->Settings.Locale);
    co_await pages->LoadAsync();
}

Task<> WalletArea::RefreshAsync() {
    try {
        const auto turn = co_await reading.Enter(pages->Lifetime());
        auto wallet = co_await pages->Player->Ledger->LoadAsync(pages->Lifetime());
        if (pages->IsDisposed()) co_return;
        pages->Wallet = std::move(wallet);
        isWalletUnknown = false;
        // Only a truck's screen must be told about a new wallet. Home reads pages->Wallet in each frame.
        isUndelivered = Changed != nullptr;
        Publish();
    } catch (...) {
        if (pages->IsDisposed()) co_return;
        isWalletUnknown = true;
        nextTryAt = Platform::Phone::RealTime() + RetrySeconds;
        throw;
    }
}

Task<> WalletArea::TryRefreshAsync() {
    try {
        co_await RefreshAsync();
    } catch (const Platform::Exception&) {
        // The wallet could not be loaded. Tick tries again every 5 seconds.
    }
}

void WalletArea::Retry() {
    if (!pages->Gates().CanRetryWallet()) return;
    pages->StartOperation([this] { return RefreshAsync(); });
}

void WalletArea::Report(PageGates& gates) const {
    gates.Working |= reading.IsTaken();
    gates.WalletUnknown |= isWalletUnknown;
}

void WalletArea::Tick() {
    Publish();
    const bool isOutdated = pages->Place == PagesPlace::Home &&
        pages->SaveReplacements != pages->Player->Repository->Synchronization()->Replacements;
    if (!isOutdated && !isWalletUnknown) return;
    if (pages->Gates().Working || Platform::Phone::RealTime() < nextTryAt) return;
    if (isOutdated && !catchingUp.IsTaken()) Platform::Forget(CatchUpAsync(), "wallet");
    if (!isWalletUnknown) return;
    nextTryAt = Platform::Phone::RealTime() + RetrySeconds;
    Platform::Forget(TryRefreshAsync(), "wallet recovery");
}

void WalletArea::Publish() {
    if (isUndelivered && pages->HostReady()) isUndelivered = !Changed(pages->Wallet);
}

}  // namespace Pelmora::Bootstrap
