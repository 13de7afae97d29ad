#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace Pelmora::Core::Application {

// What the player's settings can hold.
struct PlayerSettingsSchema {
    static constexpr std::int64_t CurrentVersion = 1;
    static constexpr std::string_view DefaultLocale = "en";
    // The languages of the game, in the order in which they are offered.
    static constexpr std::array<std::string_view, 9> DefaultSupportedLocales{
        "en", "zh-Hans", "zh-Hant", "ja", "ko", "es-419", "pt-BR", "fr", "de"};
};

}  // namespace Pelmora::Core::Application
