#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"

namespace Pelmora::Bootstrap {

// Brings the ads to the trucks' screens, and the coins of a reward that came late to the pages. Players who do not want
// ads say so here.
class AdsArea final : public PageArea {
public:
    explicit AdsArea(std::shared_ptr<PagesContext> context);

    void AskForConsent();

    void Tick() override;
    void Equip(Presentation::TruckScreenHooks& hooks) override;

private:
    Platform::Task<> AskForConsentAsync();

    const std::shared_ptr<const PlayerAds> ads;  // none in a game without ads
    bool hadFocus = true;
    Platform::CompletionSource<> goneOn;  // from the settings, where the player asked
};

}  // namespace Pelmora::Bootstrap
