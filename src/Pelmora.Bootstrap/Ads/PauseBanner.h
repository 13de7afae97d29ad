#pragma once

#include <functional>
#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Ads/AdPermission.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"

namespace Pelmora::Bootstrap {

class ServiceScreens;

// The ad banner in the pause dialog. It appears when the dialog has finished opening, and disappears with it.
class PauseBanner final : public Presentation::IPauseMrecSlot, public std::enable_shared_from_this<PauseBanner> {
public:
    // Returns the name of the ad that the banner will show. Throws if the ad network has none.
    using Load = std::function<Platform::Task<std::string>()>;

    PauseBanner(std::shared_ptr<AdPermission> permission, Load load)
        : permission(std::move(permission)), load(std::move(load)) {}
    ~PauseBanner() override { Hide(); }

    bool HasBanner() override;
    void ReportVisible(const Platform::Rect& slot) override;
    // Must be called once per frame.
    void Tick();

private:
    void Hide();
    Platform::Task<> LoadAsync();

    const std::shared_ptr<AdPermission> permission;
    const Load load;
    bool isDialogOpen = false;
    bool hasBanner = false;  // whether the open dialog has space for a banner
    std::string card;        // name of the ad in the banner; empty until it is loaded
    bool wasAsked = false;   // whether the pause dialog has called HasBanner in this frame
    bool isVisible = false;  // whether the player can see the banner's space in this frame
    bool isLoading = false;
    std::weak_ptr<ServiceScreens> screens;  // draws the visible banner; empty if there is none
    double nextTryAt = 0;
};

}  // namespace Pelmora::Bootstrap
