#pragma once

#include <array>

#include "Pelmora.Presentation/Canvas/Popup.h"
#include "Pelmora.Presentation/Settings/SettingsPageView.h"

namespace Pelmora::Presentation {

enum class SettingsAccountDialog { None, Options, SignOut, Delete };

constexpr auto EnumMembers(SettingsAccountDialog) {
    using Platform::EnumMember;
    using enum SettingsAccountDialog;
    return std::array{EnumMember{None, "None"}, EnumMember{Options, "Options"}, EnumMember{SignOut, "SignOut"},
        EnumMember{Delete, "Delete"}};
}

enum class SettingsAccountChoice { None, Cancel, Confirm, CopyPlayerId, SignOut, DeleteAccount };

// The popups that open from the player id: the account's options, and the confirmation of sign-out and deletion.
class SettingsAccountDialogView {
public:
    explicit SettingsAccountDialogView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // Draws nothing if `dialog` is None. While `busy`, the player can neither confirm nor close the popup.
    SettingsAccountChoice Draw(const Canvas& page, SettingsAccountDialog dialog, bool busy);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
