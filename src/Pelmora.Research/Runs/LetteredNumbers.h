#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

namespace Pelmora::Research {

// The numbers in a part of an id such as "12.a4500.p28000": each stands behind its letter, or alone where the letter is
// a space. None when the text has another form.
std::optional<std::vector<std::uint64_t>> ReadLetteredNumbers(
    std::string_view text, char separator, std::string_view letters);

}  // namespace Pelmora::Research
