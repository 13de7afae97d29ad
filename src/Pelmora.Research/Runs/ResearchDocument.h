#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

// Balance files are JSON documents with all figures of a run, so that other developers can play the same run. These
// functions read and write the parts that the files of all trucks share.
namespace Pelmora::Research {

struct ResearchSubject {
    std::int32_t Level;  // 1 to 99
    std::int64_t Seed;  // 1 to 2,599,999,999
    std::vector<std::string> PurchasedItemIds;  // sorted

    ResearchSubject(std::int32_t level, std::int64_t seed, std::vector<std::string> purchasedItemIds);

    // Returns a text with all that the run depends on. Balance files contain its hash as "fingerprint".
    std::string Canonical(std::string_view schema, std::string_view catalogFingerprint, std::string_view source,
        std::string_view parameters) const;
};

namespace ResearchDocument {

using Core::Application::JsonMember;
using Core::Application::JsonValue;

inline JsonValue List(const auto& items) {
    return JsonValue::Array({items.begin(), items.end()});
}
// Returns a JSON object with one member per line, in this order.
std::string Write(std::initializer_list<JsonMember> members);

// Throws an InvalidDataException with this message if the text is not a JSON object.
JsonValue Parse(std::string_view json, const char* message);
// Throws an InvalidDataException with this message if the file has a member that is not in `names`.
void RequireNames(const JsonValue& root, std::span<const std::string_view> names, const char* message);
std::vector<std::int32_t> ReadNumbers(const JsonValue& root, std::string_view name, const char* message);
ResearchSubject ReadSubject(const JsonValue& root);
// Throws an InvalidDataException with the text `message` if one of the members `names` differs between the file `root`
// and `current`, a file of this version of the game: the file `root` is then outdated. The exception's cause tells
// developers how to write a new file.
void RequireCurrent(const JsonValue& root, std::string_view current, std::initializer_list<std::string_view> names,
    const char* message);
// Calls `read`. If that fails, throws an InvalidDataException with this message. The original exception is its cause.
void Guard(const char* message, const std::function<void()>& read);

}  // namespace ResearchDocument
}  // namespace Pelmora::Research
