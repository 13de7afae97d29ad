#include "Pelmora.Bootstrap/Pages/AccountArea.h"

#include "Pelmora.Bootstrap/Loading/OperationLoadingPresenter.h"
#include "Pelmora.Bootstrap/Player/PlayerKeeper.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

using Core::Application::PlatformSignInStatus;
using Platform::Task;
using Presentation::SettingsAccountChoice;
using Presentation::SettingsAccountDialog;

namespace {

constexpr std::chrono::seconds LongestSignOut{15};

std::string MessageFor(PlatformSignInStatus status) {
    switch (status) {
        case PlatformSignInStatus::Verified: return "commerce.signIn.succeeded";
        case PlatformSignInStatus::Cancelled: return "commerce.signIn.cancelled";
        case PlatformSignInStatus::Unavailable: return "commerce.signIn.unavailable";
        case PlatformSignInStatus::Failed: return "commerce.signIn.failed";
    }
    throw Platform::ArgumentOutOfRangeException("status");
}

}  // namespace

void AccountArea::Report(PageGates& gates) const {
    gates.PanelOpen |= offer.has_value();
    gates.AccountOpen |= dialog != SettingsAccountDialog::None;
}

// Signing in

Task<> AccountArea::LoadAsync() {
    if (pages->Player->Accounts && pages->Place == PagesPlace::Home)
        wasOffered = co_await pages->Player->SignInPrompt->HasBeenOfferedAsync(pages->Lifetime());
}

void AccountArea::Tick() {
    if (offer && pages->Player->Cloud->Account()) offer.reset();  // somebody has signed in elsewhere
    if (!wasOffered && pages->IsArrivalQuiet()) OfferSignIn();
    if (pages->Place != PagesPlace::Home || !pages->Gates().CanLeaveLocalScope()) return;
    if (const auto owner = pages->Player->Cloud->TakeFirstToSignIn(); !owner.empty()) OfferSignIn(owner);
}

void AccountArea::OfferSignIn(std::string first) {
    firstToSignIn = std::move(first);
    offer.emplace(pages->Clock);
    if (!std::exchange(wasOffered, true))
        Platform::Forget(pages->Player->SignInPrompt->MarkOfferedAsync(), "offer to sign in");
}

Task<> AccountArea::SignInAsync() {
    const auto accounts = pages->Player->Accounts;
    const auto cloud = pages->Player->Cloud;
    const auto wait = OperationLoadingPresenter::Begin(true);
    // The services may still know somebody whose save is not here, and would refuse everybody else.
    const auto last = co_await accounts->RestoreAsync(pages->Lifetime());
    if (last.Account && !cloud->Account()) co_await accounts->SignOutAsync(last.Account, pages->Lifetime());

    const auto answer = co_await accounts->SignInAsync(pages->Lifetime());
    if (answer.Account) {
        cloud->Begin(answer.Account, true);
        co_await cloud->LookNowAsync();
        if (!cloud->Account()) co_return;  // the cloud save tells why
        if (cloud->IsHeldUp()) co_return cloud->RequestSync();  // home is about to open anew, and tells it there
        if (cloud->Status().Conflict || cloud->Status().OffersUpload()) {
            pages->Page =
                nullptr;  // home asks at once which progress to go on with, or whether the cloud shall have it again
            co_return;
        }
    }
    if (pages->IsDisposed()) co_return;
    pages->ShowToast(MessageFor(answer.Status));
    if (!answer.Account) OfferSignIn(firstToSignIn);
}

// Leaving

void AccountArea::Leave(bool forGood) {
    if (!pages->Gates().CanLeaveAccount()) return pages->ShowToast("settings.account.unavailable");
    pages->StartOperation([this, forGood] { return LeaveAsync(forGood); });
}

Task<> AccountArea::LeaveAsync(bool forGood) {
    const auto accounts = pages->Player->Accounts;
    const auto cloud = pages->Player->Cloud;
    const auto wait = OperationLoadingPresenter::Begin(false);
    const Platform::CancellationSource limit({pages->Lifetime()});
    if (!forGood) limit.CancelAfter(LongestSignOut);
    std::string failure = forGood ? "settings.account.delete.failed" : "settings.account.signOut.failed";
    isLeaving = true;
    try {
        // Without an account only the save is left of one that was deleted before.
        bool deletesSave = forGood;
        if (const auto account = cloud->Account()) {
            co_await cloud->RestAsync(limit.Token());
            deletesSave = forGood && co_await cloud->OwnsSaveAsync();
            if (forGood) co_await cloud->DeleteDataAsync(limit.Token());
            co_await (forGood ? accounts->DeleteAccountAsync(account, limit.Token())
                              : accounts->SignOutAsync(account, limit.Token()));
            cloud->End();
        }
        if (deletesSave) {
            failure = "settings.account.delete.localFailed";
            co_await PlayerKeeper::DeleteAsync();
        } else {
            pages->ShowToast("settings.account.signedOut");
        }
        dialog = SettingsAccountDialog::None;
    } catch (...) {
        Platform::LogFailure("account", std::current_exception());
        if (const auto account = cloud->Account()) cloud->Begin(account, false);
        pages->ShowToast(failure);
    }
    isLeaving = false;
}

void AccountArea::CopyPlayerId() {
    dialog = SettingsAccountDialog::None;
    const auto account = pages->Player->Cloud->Account();  // none when it was left elsewhere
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
        case SettingsAccountChoice::Confirm: return Leave(dialog == SettingsAccountDialog::Delete);
    }
}

void AccountArea::DrawOverlay(const Presentation::Canvas& screen) {
    const auto gates = pages->Gates();
    const auto first = firstToSignIn.empty() ? "" : ServiceScreens::NameOf(firstToSignIn);
    // It stays until the list of players takes its place.
    if (gates.Working && ServiceScreens::Current()->IsOpen()) offer.reset();
    if (const auto answer = offer ? offer->DrawOffer(screen, gates.CanUsePanel(), first) : std::nullopt) {
        if (*answer) pages->StartOperation([this] { return SignInAsync(); });
        else offer.reset();
    }
    Act(options.Draw(screen, dialog, gates.IsBusy()));
}

}  // namespace Pelmora::Bootstrap
