#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Pelmora::Core::Application {

// The version and the languages of the player's settings.
struct PlayerSettingsSchema {
    static constexpr std::int64_t CurrentVersion = 1;
    static constexpr std::string_view DefaultLocale = "en";
    // All languages of the game, in the order in which the settings page shows them.
    static constexpr auto DefaultSupportedLocales =
        std::to_array<std::string_view>({"en", "zh-Hans", "zh-Hant", "ja", "ko", "es-419", "pt-BR", "fr", "de"});
};

}  // namespace Pelmora::Core::Application
