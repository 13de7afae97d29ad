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
    // Returns the name of the card to show. Throws if there is none.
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
    bool hasBanner = false;                    // decided when the dialog opens
    std::string card;                          // name of the card; empty until it is loaded
    bool wasAsked = false, isVisible = false;  // whether the dialog has asked for and shown the banner in this frame
    bool isLoading = false;
    std::weak_ptr<ServiceScreens> screens;  // where the banner is shown; empty while it is hidden
    double nextTryAt = 0;
};

}  // namespace Pelmora::Bootstrap
