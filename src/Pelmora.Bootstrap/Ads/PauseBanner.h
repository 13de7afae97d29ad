#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "Pelmora.Bootstrap/Ads/AdPermission.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"

namespace Pelmora::Bootstrap {

// The banner of the pause dialog. It comes when the dialog stands still and goes with it.
class PauseBanner final : public Presentation::IPauseMrecSlot {
public:
    // The network's side: it lays the banner over the area, or tells that there is none.
    struct Network {
        std::function<void(const Platform::Rect& area, std::function<void()> failed)> Show;
        std::function<void()> Hide;
    };

    PauseBanner(std::shared_ptr<AdPermission> permission, Network network)
        : permission(std::move(permission)), network(std::move(network)) {}

    bool HasBanner() override;
    void ReportVisible(const Platform::Rect& slot) override;
    // Between frames.
    void Tick();

private:
    void Hide();

    const std::shared_ptr<AdPermission> permission;
    const Network network;
    std::optional<bool> hasBanner;  // for as long as the dialog is open
    std::optional<Platform::Rect> shown;
    bool isOpen = false, isVisible = false;  // since the last tick
    double nextTryAt = 0;
};

}  // namespace Pelmora::Bootstrap
