#pragma once

#include <span>
#include <string_view>

namespace Pelmora::Core::Application {

// The complete file of one language in resources/texts. The build generates the list TextTables from these files.
struct TextTable {
    std::string_view Locale;
    std::string_view Content;
};

extern const std::span<const TextTable> TextTables;

}  // namespace Pelmora::Core::Application
