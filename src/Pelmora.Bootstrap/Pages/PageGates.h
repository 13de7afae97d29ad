#pragma once

namespace Pelmora::Bootstrap {

// Which pages and popups are open or busy, and what the player may do meanwhile. Each PageArea sets its own fields.
struct PageGates {
    bool Loaded = false;  // the pages have loaded all their data
    bool Disposed = false;
    bool AtHome = true;  // no page is open, or only the trucks page
    bool HostReady = true;  // coins and gems may change now: no run is open, and no purchase or journey is being saved

    bool Working = false;  // the pages are loading or saving something
    bool CloudWorking = false;  // the player must wait for the sign-in or for the cloud save
    bool CloudCovers = false;  // the sign-in or a question about the cloud save covers the screen

    bool SettingsOpen = false;
    bool PanelOpen = false;  // the exchange of gems or the offer to sign in is open
    bool LanguageListOpen = false;
    bool RewardOpen = false;
    bool AccountOpen = false;

    bool ExchangeUnresolved = false;  // the result of an exchange of gems is unknown
    bool ChangeUnresolved = false;  // it is unknown whether a daily reward, a journey or a setting was saved
    bool WalletUnknown = false;  // the last reload of the wallet failed
    bool PageNeedsWallet = false;  // the open page cannot be used without a wallet

    bool IsBusy() const { return Working || CloudWorking; }
    bool IsModalOpen() const { return PanelOpen || LanguageListOpen || RewardOpen || AccountOpen; }

    bool CanLeaveLocalScope() const {
        return !Disposed && !Working && !IsModalOpen() && !ExchangeUnresolved && !ChangeUnresolved && !WalletUnknown;
    }
    bool CanLeaveScope() const { return CanLeaveLocalScope() && !CloudWorking && !CloudCovers; }
    // Whether home may finish an operation that it started, such as the purchase of a truck.
    bool CanResolveHomeSourceOperation() const { return Loaded && CanLeaveScope() && AtHome; }
    bool CanNavigateHome() const { return CanResolveHomeSourceOperation() && HostReady; }

    // Whether a truck's screen must ignore presses: a popup is open, or something is still being loaded or saved.
    bool BlocksWalletCommerceInput() const {
        return IsModalOpen() || IsBusy() || ExchangeUnresolved || WalletUnknown || CloudCovers;
    }
    bool CanOpenWalletCommerce() const {
        return Loaded && !Disposed && !IsBusy() && !IsModalOpen() && !CloudCovers && !ChangeUnresolved &&
            !WalletUnknown && HostReady;
    }

    bool PageTakesInput() const { return !IsModalOpen() && !CloudCovers && !(PageNeedsWallet && WalletUnknown); }
    bool CanActOnSettings() const { return SettingsOpen && Loaded && !Disposed && !IsModalOpen() && !CloudCovers; }
    bool CanUseLanguageList() const { return LanguageListOpen && Loaded && !Disposed && !IsBusy(); }
    bool CanUsePanel() const { return PanelOpen && Loaded && !Disposed && !IsBusy() && !CloudCovers; }
    bool CanUseReward() const {
        return RewardOpen && Loaded && !Disposed && !IsBusy() && !CloudCovers && !WalletUnknown;
    }
    // Whether the player may sign out or delete the account: no change to the save may be pending.
    bool CanLeaveAccount() const {
        return AccountOpen && !IsBusy() && !ExchangeUnresolved && !ChangeUnresolved && !WalletUnknown;
    }
    bool CanRetryWallet() const { return !Disposed && !IsBusy() && !IsModalOpen() && WalletUnknown; }
    // Whether party poppers may start: nothing else needs the player's attention.
    bool CanCelebrate() const { return !IsBusy() && !IsModalOpen() && !CloudCovers; }
};

}  // namespace Pelmora::Bootstrap
