#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"
#include "Pelmora.Presentation/Settings/SettingsAccountDialogView.h"

namespace Pelmora::Bootstrap {

// Signing in and out. The game offers to sign in once, when home has just appeared. Later the player can sign in from
// the settings.
class AccountArea final : public PageArea {
public:
    explicit AccountArea(std::shared_ptr<PagesContext> pages)
        : PageArea(std::move(pages)), options(this->pages->Clock) {}

    // Asks whether the player wants to sign in. `next` is the id of an account whose progress is only on this device:
    // this account must sign in before any other. Empty if there is none.
    void OfferSignIn(std::string next = "");
    void ShowOptions() { dialog = Presentation::SettingsAccountDialog::Options; }

    void Report(PageGates& gates) const override;
    bool IsSaving() const override { return isLeaving; }
    Platform::Task<> LoadAsync() override;
    void Tick() override;
    void DrawOverlay(const Presentation::Canvas& screen) override;

private:
    // Signs out. With `forGood`, deletes the account and its progress instead.
    Platform::Task<> LeaveAccountAsync(bool forGood);

    void Act(Presentation::SettingsAccountChoice choice);
    void LeaveAccount(bool forGood);
    void CopyPlayerId();
    void DrawOffer(const Presentation::Canvas& screen);

    std::optional<Presentation::ServicePopupView> offer;  // the popup that offers to sign in; none while it is closed
    std::int64_t waitsSince = 0;  // when the popup began to wait for the services
    std::string nextToSignIn;
    Presentation::SettingsAccountDialogView options;
    Presentation::SettingsAccountDialog dialog = Presentation::SettingsAccountDialog::None;
    bool wasOffered = true;  // whether the game has already offered to sign in; true until the save is read
    bool isLeaving = false;
};

}  // namespace Pelmora::Bootstrap
