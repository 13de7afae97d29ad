/*
 * Scans event text pair by pair from the left, so the first of two equal keys wins.
 */
#include "Pelmora.Core.Domain/Gameplay/EventData.h"

namespace Pelmora::Core::Domain {

std::optional<std::string_view> EventData::Find(std::string_view data, std::string_view key) {
    while (!data.empty()) {
        const auto nameEnd = data.find('=');
        if (nameEnd == std::string_view::npos) return std::nullopt;
        const auto name = data.substr(0, nameEnd);
        data.remove_prefix(nameEnd + 1);
        const bool containsPairs = name == "recipe" || name == "data";  // such a value extends to the end of the text
        const auto value = containsPairs ? data : data.substr(0, data.find(';'));
        if (name == key) return value;
        // Equal sizes mean that no ";" followed the value; stopping here keeps the next line from
        // removing one character more than `data` holds.
        const bool isLast = value.size() == data.size();
        if (isLast) return std::nullopt;
        data.remove_prefix(value.size() + 1);
    }
    return std::nullopt;
}

}  // namespace Pelmora::Core::Domain
