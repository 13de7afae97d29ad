#pragma once

#include <array>
#include <optional>
#include <string>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Presentation {

// What the settings page shows. Rows and links that lead nowhere in this game are not drawn.
struct SettingsPageSnapshot {
    bool MusicEnabled = true;
    bool SfxEnabled = true;
    std::string Locale = "en";

    bool HasAccounts = false;
    std::string PlayerName;  // empty: not signed in
    bool IsInCloud = true;   // the cloud has all that this player did
    bool HasHelp = false;
    bool HasLinks = false;  // to the maker's other games and pages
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
    int Index = -1;        // of a game or social link
    bool Enabled = false;  // what a switch shall become
    friend bool operator==(const SettingsPageAction&, const SettingsPageAction&) = default;
};

// Sound, language, account, help, and the way to the maker's other games.
namespace SettingsPageView {

inline constexpr Color TextColor = Color::Bytes(123, 50, 41);

std::optional<SettingsPageAction> Draw(const Canvas& page, const SettingsPageSnapshot& settings);

}  // namespace SettingsPageView

}  // namespace Pelmora::Presentation
