#pragma once

// Who may do what on the pages, and when. Every question that a page, a screen or a tap asks is answered here.
namespace Pelmora::Bootstrap {

// What the pages are doing at this moment. Each area reports its own part.
struct PageGates {
    bool Loaded = false;     // the pages are there
    bool Disposed = false;
    bool AtHome = true;      // no page covers home, unless it belongs there
    bool HostReady = true;   // the screen around the pages and the open page can take a changed wallet now

    bool Working = false;          // a save or load of ours runs
    bool CloudWorking = false;     // the cloud's progress is being applied or saved
    bool CloudCovers = false;      // signing in, or a question about the cloud save, lies over everything

    bool SettingsOpen = false;
    bool PanelOpen = false;        // exchange or sign-in
    bool LanguageListOpen = false;
    bool RewardOpen = false;
    bool AccountOpen = false;

    bool ExchangeUnresolved = false;   // an exchange whose result nobody knows yet
    bool ChangeUnresolved = false;     // the same for a daily reward, a journey or a switch
    bool WalletUnknown = false;        // the last reload of the wallet failed
    bool PageNeedsWallet = false;      // the open page can do nothing without one

    bool IsBusy() const { return Working || CloudWorking; }
    bool IsModalOpen() const { return PanelOpen || LanguageListOpen || RewardOpen || AccountOpen; }

    bool CanLeaveLocalScope() const {
        return !Disposed && !Working && !IsModalOpen() && !ExchangeUnresolved && !ChangeUnresolved && !WalletUnknown;
    }
    bool CanLeaveScope() const { return CanLeaveLocalScope() && !CloudWorking && !CloudCovers; }
    // Home may finish what it began itself, such as unlocking a truck.
    bool CanResolveHomeSourceOperation() const { return Loaded && CanLeaveScope() && AtHome; }
    bool CanNavigateHome() const { return CanResolveHomeSourceOperation() && HostReady; }

    // A truck's screen stands still while this holds.
    bool BlocksWalletCommerceInput() const {
        return IsModalOpen() || IsBusy() || ExchangeUnresolved || WalletUnknown || CloudCovers;
    }
    bool CanOpenWalletCommerce() const {
        return Loaded && !Disposed && !IsBusy() && !IsModalOpen() && !CloudCovers && !ChangeUnresolved &&
            !WalletUnknown && HostReady;
    }

    // The open page takes taps.
    bool PageTakesInput() const { return !IsModalOpen() && !CloudCovers && !(PageNeedsWallet && WalletUnknown); }
    bool CanActOnSettings() const { return SettingsOpen && Loaded && !Disposed && !IsModalOpen() && !CloudCovers; }
    bool CanUseLanguageList() const { return LanguageListOpen && Loaded && !Disposed && !IsBusy(); }
    bool CanUsePanel() const { return PanelOpen && Loaded && !Disposed && !IsBusy() && !CloudCovers; }
    bool CanUseReward() const {
        return RewardOpen && Loaded && !Disposed && !IsBusy() && !CloudCovers && !WalletUnknown;
    }
    // Everything that belongs to the account is decided and known.
    bool CanLeaveAccount() const {
        return AccountOpen && !IsBusy() && !ExchangeUnresolved && !ChangeUnresolved && !WalletUnknown;
    }
    bool CanRetryWallet() const { return !Disposed && !IsBusy() && !IsModalOpen() && WalletUnknown; }
    // Nothing else asks for the player's attention.
    bool CanCelebrate() const { return !IsBusy() && !IsModalOpen() && !CloudCovers; }
};

}  // namespace Pelmora::Bootstrap
