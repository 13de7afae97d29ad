#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"

namespace Pelmora::Bootstrap {

// Brings the ads to the trucks' screens, and the coins of a reward that came late to the pages.
class AdsArea final : public PageArea {
public:
    explicit AdsArea(std::shared_ptr<PagesContext> context);

    void Tick() override;
    void Equip(Presentation::TruckScreenHooks& hooks) override;

private:
    const std::shared_ptr<const PlayerAds> ads;  // none without online services
};

}  // namespace Pelmora::Bootstrap
