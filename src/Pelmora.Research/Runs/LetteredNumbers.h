#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace Pelmora::Research {

// Reads numbers after letters: "o13.t15" with the `letters` "ot" gives 13 and 15. A space in `letters` stands for a
// number without a letter. None if the text has another form.
std::optional<std::vector<std::uint64_t>> ReadLetteredNumbers(
    std::string_view text, char separator, std::string_view letters);

}  // namespace Pelmora::Research
