#include "Pelmora.Bootstrap/Pages/AccountArea.h"

#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Platform::Task;
using Presentation::SettingsAccountChoice;
using Presentation::SettingsAccountDialog;

void AccountArea::Report(PageGates& gates) const {
    const bool isSigningIn = pages->Player->Cloud->IsSigningIn();
    gates.CloudCovers |= offer && isSigningIn;
    gates.PanelOpen |= offer && !isSigningIn;
    gates.AccountOpen |= dialog != SettingsAccountDialog::None;
}

// Signing in

Task<> AccountArea::LoadAsync() {
    if (pages->Player->Accounts && pages->Place == PagesPlace::Home)
        wasOffered = co_await pages->Player->SignInPrompt->HasBeenOfferedAsync(pages->Lifetime());
}

void AccountArea::Tick() {
    auto& cloud = *pages->Player->Cloud;
    // The player may have opened the offer on the settings page, but only home asks questions about the cloud save.
    if (offer && (cloud.Status().Conflict || cloud.Status().OffersUpload())) pages->Page = nullptr;
    // A signed-in player needs no offer to sign in. A signed-out player has no account options.
    if (cloud.Account()) offer.reset();
    else dialog = SettingsAccountDialog::None;
    if (!wasOffered && pages->IsArrivalQuiet()) OfferSignIn();
    if (pages->Place != PagesPlace::Home) return;
    // A new offer to sign in may replace an open one, but must not cover any other popup.
    const bool canOffer = offer || pages->Gates().CanLeaveLocalScope();
    if (!canOffer) return;
    const auto next = cloud.TakeNextToSignIn();
    if (!next.empty()) OfferSignIn(next);
}

void AccountArea::OfferSignIn(std::string next) {
    nextToSignIn = std::move(next);
    offer.emplace(pages->Clock);
    if (!std::exchange(wasOffered, true))
        Platform::Forget(pages->Player->SignInPrompt->MarkOfferedAsync(), "offer to sign in");
}

// Signing out and deleting the account

void AccountArea::LeaveAccount(bool forGood) {
    if (!pages->Gates().CanLeaveAccount()) return pages->ShowToast("settings.account.unavailable");
    pages->StartOperation([this, forGood] { return LeaveAccountAsync(forGood); });
}

Task<> AccountArea::LeaveAccountAsync(bool forGood) {
    const auto cloud = pages->Player->Cloud;
    isLeaving = true;
    co_await (forGood ? cloud->DeleteAccountAsync() : cloud->SignOutAsync());
    isLeaving = false;
    // After deleting an account, the game starts a new player as soon as no page is open: closes the settings page.
    if (forGood && !cloud->Account()) pages->Page = nullptr;
}

void AccountArea::CopyPlayerId() {
    dialog = SettingsAccountDialog::None;
    const auto account = pages->Player->Cloud->Account();  // null if the session has just ended
    const bool isCopied = account && Platform::Phone::CopyToClipboard(account->GamePlayerId);
    pages->ShowToast(isCopied ? "settings.playerIdCopied" : "globalPages.serviceUnavailable");
}

void AccountArea::Act(SettingsAccountChoice choice) {
    switch (choice) {
        case SettingsAccountChoice::None: return;
        case SettingsAccountChoice::Cancel: dialog = SettingsAccountDialog::None; return;
        case SettingsAccountChoice::CopyPlayerId: return CopyPlayerId();
        case SettingsAccountChoice::SignOut: dialog = SettingsAccountDialog::SignOut; return;
        case SettingsAccountChoice::DeleteAccount: dialog = SettingsAccountDialog::Delete; return;
        case SettingsAccountChoice::Confirm: return LeaveAccount(dialog == SettingsAccountDialog::Delete);
    }
}

void AccountArea::DrawOverlay(const Presentation::Canvas& screen) {
    if (offer) DrawOffer(screen);
    Act(options.Draw(screen, dialog, pages->Gates().IsBusy()));
}

void AccountArea::DrawOffer(const Presentation::Canvas& screen) {
    auto& cloud = *pages->Player->Cloud;
    const auto now = pages->Clock.Now().Milliseconds;
    const bool isCovered = ServiceScreens::Current()->IsOpen();  // the list of accounts covers the offer to sign in
    const bool isSigningIn = cloud.IsSigningIn();
    if (isSigningIn) Presentation::Gui::Await();
    if (!isSigningIn || isCovered) waitsSince = now;
    if (isCovered) return;
    if (isSigningIn) {
        if (offer->DrawSigningIn(screen, cloud.MayCancelSignIn())) cloud.CancelSignIn();
        // The services usually answer within 250 ms. Until then the window keeps its last picture.
        if (now - waitsSince < Presentation::ShowWaitAfterMilliseconds) Platform::Painter::KeepFrame();
        return;
    }
    const auto nextName = nextToSignIn.empty() ? "" : ServiceScreens::NameOf(nextToSignIn);
    const auto wantsToSignIn = offer->DrawOffer(screen, pages->Gates().CanUsePanel(), nextName);
    if (wantsToSignIn == true) {
        pages->Toast.Clear();  // removes the message about an earlier attempt to sign in
        cloud.SignIn();
    }
    if (wantsToSignIn == false) offer.reset();
}

}  // namespace Pelmora::Bootstrap
