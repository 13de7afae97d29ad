#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Services/ServicePopupView.h"
#include "Pelmora.Presentation/Settings/SettingsAccountDialogView.h"

namespace Pelmora::Bootstrap {

// The player's account. The game offers it once, in a quiet moment at home; from then on the settings lead to it.
class AccountArea final : public PageArea {
public:
    explicit AccountArea(std::shared_ptr<PagesContext> pages)
        : PageArea(std::move(pages)), options(this->pages->Clock) {}

    // `first`: the platform subject of a player who has to sign in before others can.
    void OfferSignIn(std::string first = "");
    void ShowOptions() { dialog = Presentation::SettingsAccountDialog::Options; }

    void Report(PageGates& gates) const override;
    bool IsSaving() const override { return isLeaving; }
    Platform::Task<> LoadAsync() override;
    void Tick() override;
    void DrawOverlay(const Presentation::Canvas& screen) override;

private:
    // Signs out, or deletes the account with all that belongs to it.
    Platform::Task<> LeaveAccountAsync(bool forGood);

    void Act(Presentation::SettingsAccountChoice choice);
    void LeaveAccount(bool forGood);
    void CopyPlayerId();
    void DrawOffer(const Presentation::Canvas& screen);

    std::optional<Presentation::ServicePopupView> offer;  // while it is open, and until somebody is signed in
    std::int64_t waitsSince = 0;
    std::string firstToSignIn;
    Presentation::SettingsAccountDialogView options;
    Presentation::SettingsAccountDialog dialog = Presentation::SettingsAccountDialog::None;
    bool wasOffered = true;  // until the save tells otherwise
    bool isLeaving = false;
};

}  // namespace Pelmora::Bootstrap
