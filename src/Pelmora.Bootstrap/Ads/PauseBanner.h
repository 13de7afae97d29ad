#pragma once

#include <functional>
#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Ads/AdPermission.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"

namespace Pelmora::Bootstrap {

class ServiceScreens;

// The banner of the pause dialog. It comes when the dialog stands still and goes with it.
class PauseBanner final : public Presentation::IPauseMrecSlot, public std::enable_shared_from_this<PauseBanner> {
public:
    // Gives the card to show, or fails when there is none.
    using Load = std::function<Platform::Task<std::string>()>;

    PauseBanner(std::shared_ptr<AdPermission> permission, Load load)
        : permission(std::move(permission)), load(std::move(load)) {}
    ~PauseBanner() override { Hide(); }

    bool HasBanner() override;
    void ReportVisible(const Platform::Rect& slot) override;
    // Once for each frame.
    void Tick();

private:
    void Hide();
    Platform::Task<> LoadAsync();

    const std::shared_ptr<AdPermission> permission;
    const Load load;
    bool isOpen = false;                       // the dialog
    bool hasBanner = false;                    // decided for as long as it is open
    std::string card;                          // empty until it is loaded
    bool wasAsked = false, isVisible = false;  // since the last tick
    bool loads = false;
    std::weak_ptr<ServiceScreens> screens;  // while it is there
    double nextTryAt = 0;
};

}  // namespace Pelmora::Bootstrap
