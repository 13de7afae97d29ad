#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace Pelmora::Research {

// Reads the numbers of a text such as "12.a4500.p28000". `letters` has the letter before each number, or a space for a
// number without one: " ap". None if the text has another form.
std::optional<std::vector<std::uint64_t>> ReadLetteredNumbers(
    std::string_view text, char separator, std::string_view letters);

}  // namespace Pelmora::Research
