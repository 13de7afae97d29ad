#pragma once

#include <optional>
#include <string>

#include "Pelmora.Core.Application/Localization/RuntimeLocalizationService.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The popup in which the player chooses a language. Each language is listed by its own name.
class SettingsLanguageSelectionView {
public:
    explicit SettingsLanguageSelectionView(
        const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // Returns the code of the language that the player chooses, such as "de"; empty if the player closes the list; none
    // without a press.
    std::optional<std::string> Draw(
        const Canvas& page, const Core::Application::RuntimeLocalizationService& localization, bool open, bool busy);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
