#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace Pelmora::Core::Domain {

// "key=value" pairs joined by ";", the form of event data and of most canonical texts:
//     EventData("coins", 2, "reason", "jar-full")  is  "coins=2;reason=jar-full"
// Flags are written "1" and "0". Nothing is escaped.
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

    // The value of a field. A recipe or a command's data holds fields of its own: such a value runs to the end of
    // the text, and nothing is looked for inside it.
    static std::optional<std::string_view> Find(std::string_view data, std::string_view key);

private:
    std::string text;
};

}  // namespace Pelmora::Core::Domain
