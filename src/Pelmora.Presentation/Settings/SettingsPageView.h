#pragma once

#include <array>
#include <optional>
#include <string>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Presentation {

// The content of the settings page. Rows and links for features that this game does not have are hidden.
struct SettingsPageSnapshot {
    bool MusicEnabled = true;
    bool SfxEnabled = true;
    std::string Locale = "en";

    bool HasAccounts = false;
    std::string PlayerName;  // empty if the player is not signed in
    bool IsInCloud = true;   // all progress of this player is in the cloud save
    bool HasHelp = false;
    bool HasLinks = false;  // links to our other games and social pages
    bool ShowPrivacyChoices = false;
};

enum class SettingsPageActionKind {
    Back,
    SignIn,
    AccountOptions,
    SetMusic,
    SetSfx,
    ChooseLanguage,
    ContactHelp,
    PrivacyChoices,
    OpenGame,
    OpenSocial,
};

constexpr auto EnumMembers(SettingsPageActionKind) {
    using Platform::EnumMember;
    using enum SettingsPageActionKind;
    return std::array{EnumMember{Back, "Back"}, EnumMember{SignIn, "SignIn"},
        EnumMember{AccountOptions, "AccountOptions"}, EnumMember{SetMusic, "SetMusic"}, EnumMember{SetSfx, "SetSfx"},
        EnumMember{ChooseLanguage, "ChooseLanguage"}, EnumMember{ContactHelp, "ContactHelp"},
        EnumMember{PrivacyChoices, "PrivacyChoices"}, EnumMember{OpenGame, "OpenGame"},
        EnumMember{OpenSocial, "OpenSocial"}};
}

struct SettingsPageAction {
    SettingsPageActionKind Kind;
    int Index = -1;        // index of the link to open; -1 for all other actions
    bool Enabled = false;  // the new state of a switch
    friend bool operator==(const SettingsPageAction&, const SettingsPageAction&) = default;
};

// The settings page: sound, language, account, help and links to our other games.
namespace SettingsPageView {

inline constexpr Color TextColor = Color::Bytes(123, 50, 41);

std::optional<SettingsPageAction> Draw(const Canvas& page, const SettingsPageSnapshot& settings);

}  // namespace SettingsPageView

}  // namespace Pelmora::Presentation
