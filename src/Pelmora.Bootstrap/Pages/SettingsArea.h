#pragma once

#include "Pelmora.Bootstrap/Pages/PageLinks.h"
#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Presentation/Settings/SettingsLanguageSelectionView.h"
#include "Pelmora.Presentation/Settings/SettingsPageView.h"

namespace Pelmora::Bootstrap {

// The settings page with its list of languages. A change takes effect when it is saved; only the switches move at once.
class SettingsArea final : public PageArea {
public:
    explicit SettingsArea(std::shared_ptr<PagesContext> pages, const PageLinks& links = PageLinks::Ours(),
        std::function<void(const std::string&)> openLink = {});

    std::optional<Presentation::HomeButton> Button() const override {
        return Presentation::HomeButton{.Id = "home.settings", .Picture = "Shared/UI/btn-setting", .IsSmall = true};
    }
    void DrawPage(const Presentation::Canvas& page) override;
    bool IsSaving() const override { return music || sfx; }

    void Report(PageGates& gates) const override;
    void Tick() override;
    void DrawOverlay(const Presentation::Canvas& screen) override;

private:
    // The account that is signed in; null if there is none.
    Core::Application::PlatformAccount Account() const;
    void Act(const Presentation::SettingsPageAction& action);
    void Switch(std::optional<bool>& which, bool enabled);
    Platform::Task<> SaveSwitchesAsync();
    Platform::Task<> SaveLocaleAsync(std::string locale);
    void Show(const Core::Application::PlayerSettingsCommitResult& result);

    const PageLinks& links;
    std::function<void(const std::string&)> openLink;
    Presentation::SettingsLanguageSelectionView languages;
    bool languagesOpen = false;
    std::optional<bool> music, sfx;  // positions of the two switches until they are saved
    std::optional<Platform::Task<>> saving;
    std::int64_t appliedRevision = -1;
};

}  // namespace Pelmora::Bootstrap
