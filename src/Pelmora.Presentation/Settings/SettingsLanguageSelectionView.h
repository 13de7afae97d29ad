#pragma once

#include <optional>
#include <string>

#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The list of languages, each by its own name.
class SettingsLanguageSelectionView {
public:
    explicit SettingsLanguageSelectionView(
        const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // The code of the chosen language, an empty one to close the list. Draws nothing while it is not open.
    std::optional<std::string> Draw(
        const Canvas& page, const Core::Application::RuntimeLocalizationService& localization, bool open, bool busy);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
