#pragma once

// Who may do what on the pages, and when. Every question that a page, a screen or a tap asks is answered here.
namespace Pelmora::Bootstrap {

// The page that covers home.
enum class GlobalPlayerPage { Home, Settings, Daily, Travel, Calendar };

// What the pages are doing at this moment. Each area reports its own part.
struct PageGates {
    GlobalPlayerPage Page = GlobalPlayerPage::Home;
    bool Loaded = false;     // the pages are there
    bool Disposed = false;
    bool HostReady = true;   // the screen around the pages can take a changed wallet now

    bool Working = false;          // a save or load of ours runs
    bool CloudWorking = false;     // the cloud's progress is being applied or saved
    bool CloudCovers = false;      // a question about the cloud save lies over everything

    bool PanelOpen = false;        // exchange or sign-in
    bool LanguageListOpen = false;
    bool RewardOpen = false;
    bool AccountOpen = false;

    bool ExchangeUnresolved = false;   // an exchange whose result nobody knows yet
    bool ChangeUnresolved = false;     // the same for a daily reward or a journey
    bool WalletUnknown = false;        // the last reload of the wallet failed
    bool TravelReady = false;

    bool IsBusy() const { return Working || CloudWorking; }
    bool IsModalOpen() const { return PanelOpen || LanguageListOpen || RewardOpen || AccountOpen; }

    bool CanLeaveLocalScope() const {
        return !Disposed && !Working && !IsModalOpen() && !ExchangeUnresolved && !ChangeUnresolved && !WalletUnknown;
    }
    bool CanLeaveScope() const { return CanLeaveLocalScope() && !CloudWorking && !CloudCovers; }
    // Home may finish what it began itself, such as unlocking a truck.
    bool CanResolveHomeSourceOperation() const { return Loaded && CanLeaveScope() && Page == GlobalPlayerPage::Home; }
    bool CanNavigateHome() const { return CanResolveHomeSourceOperation() && HostReady; }
    bool CoversHome() const { return Page != GlobalPlayerPage::Home; }

    // A truck's screen stands still while this holds.
    bool BlocksWalletCommerceInput() const {
        return IsModalOpen() || IsBusy() || ExchangeUnresolved || WalletUnknown || CloudCovers;
    }
    bool CanOpenWalletCommerce() const {
        const bool travels = Page == GlobalPlayerPage::Travel || Page == GlobalPlayerPage::Calendar;
        return Loaded && !Disposed && !IsBusy() && !IsModalOpen() && !CloudCovers && !ChangeUnresolved &&
            !WalletUnknown && HostReady && (!travels || TravelReady);
    }

    // The open page takes taps. Of all pages only the daily rewards cannot do without a wallet.
    bool PageTakesInput() const {
        return !IsModalOpen() && !CloudCovers && (Page != GlobalPlayerPage::Daily || !WalletUnknown);
    }
    bool CanActOnSettings() const {
        return Page == GlobalPlayerPage::Settings && Loaded && !Disposed && !IsBusy() && !IsModalOpen() && !CloudCovers;
    }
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
