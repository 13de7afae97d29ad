#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace Pelmora::Core::Domain {

// Writes the data of an event as "key=value" pairs joined by ";":
//     EventData("coins", 2, "reason", "jar-full")  is  "coins=2;reason=jar-full"
// A bool is written as "1" or "0". No characters are escaped.
class EventData {
public:
    EventData() = default;
    template <class Value, class... More>
    explicit EventData(std::string_view key, const Value& value, const More&... more) {
        Add(key, value, more...);
    }

    template <class Value, class... More>
    EventData& Add(std::string_view key, const Value& value, const More&... more) {
        if (!text.empty()) text += ';';
        text.append(key) += '=';
        if constexpr (std::same_as<Value, bool>) text += value ? '1' : '0';
        else if constexpr (std::is_integral_v<Value>) text += std::to_string(value);
        else text += value;
        if constexpr (sizeof...(more) > 0) Add(more...);
        return *this;
    }

    operator std::string() && { return std::move(text); }
    const std::string& Text() const { return text; }

    // Returns the value of a key; none if the key is missing. The value of "recipe" or "data" is the whole rest of the
    // text, even if that contains further pairs.
    static std::optional<std::string_view> Find(std::string_view data, std::string_view key);

private:
    std::string text;
};

}  // namespace Pelmora::Core::Domain
