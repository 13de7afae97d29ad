#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace Pelmora::Research {

// Reads the numbers of a text such as "o13.t15". `letters` are the letters before the numbers, here "ot". For a number
// without a letter, `letters` has a space. None if the text has another form.
std::optional<std::vector<std::uint64_t>> ReadLetteredNumbers(
    std::string_view text, char separator, std::string_view letters);

}  // namespace Pelmora::Research
