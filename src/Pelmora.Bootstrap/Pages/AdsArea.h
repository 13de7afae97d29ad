#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"

namespace Pelmora::Bootstrap {

// Provides the ads for the trucks' screens, and lets the player choose to play with or without ads.
class AdsArea final : public PageArea {
public:
    explicit AdsArea(std::shared_ptr<PagesContext> context);

    void AskForConsent();

    void Tick() override;
    void Equip(Presentation::TruckScreenHooks& hooks) override;

private:
    Platform::Task<> AskForConsentAsync();

    const std::shared_ptr<const PlayerAds> ads;  // null in a game without ads
    bool hadFocus = true;
    Platform::CompletionSource<> leftSettings;  // completes when the player leaves the settings page or opens a popup
};

}  // namespace Pelmora::Bootstrap
