#pragma once

#include <span>
#include <string_view>

namespace Pelmora::Core::Application {

// One language's file of resources/texts, word for word. The build makes the list.
struct TextTable {
    std::string_view Locale;
    std::string_view Content;
};

extern const std::span<const TextTable> TextTables;

}  // namespace Pelmora::Core::Application
