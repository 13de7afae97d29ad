#pragma once

#include <span>
#include <string_view>

namespace Pelmora::Core::Application {

// A file of resources/texts, with all texts of one language. The build makes these files part of the program.
struct TextTable {
    std::string_view Locale;
    std::string_view Content;
};

extern const std::span<const TextTable> TextTables;

}  // namespace Pelmora::Core::Application
