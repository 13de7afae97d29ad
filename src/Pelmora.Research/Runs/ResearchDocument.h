#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

// A run for a study as a document: who plays, what they own, and every figure that the run depends on, so that others can
// play the very same. What trucks have in common.
namespace Pelmora::Research {

struct ResearchSubject {
    std::int32_t Level;  // 1 to 99
    std::int64_t Seed;  // 1 to 2,599,999,999
    std::vector<std::string> PurchasedItemIds;  // in ordinal order

    ResearchSubject(std::int32_t level, std::int64_t seed, std::vector<std::string> purchasedItemIds);

    // Names the run: a profile's fingerprint is taken from it.
    std::string Canonical(std::string_view schema, std::string_view catalogFingerprint, std::string_view source,
        std::string_view parameters) const;
};

namespace ResearchDocument {

using Core::Application::JsonMember;
using Core::Application::JsonValue;

inline JsonValue List(const auto& items) {
    return JsonValue::Array({items.begin(), items.end()});
}
// Each member on a line of its own, in this order.
std::string Write(std::initializer_list<JsonMember> members);

// Fails with an InvalidDataException and this message for a text that is no object or has other members than these.
JsonValue Parse(std::string_view json, std::span<const std::string_view> names, const char* message);
std::vector<std::int32_t> ReadNumbers(const JsonValue& root, std::string_view name, const char* message);
ResearchSubject ReadSubject(const JsonValue& root);
// Whether a document says there what the profile that was read from it would write.
bool Agrees(const JsonValue& root, std::string_view written, std::initializer_list<std::string_view> names);
// Fails with an InvalidDataException and this message where it does not, and tells how to get a document that does.
void RequireCurrent(const JsonValue& root, std::string_view written, std::initializer_list<std::string_view> names,
    const char* message);
// Turns whatever breaks a rule on the way into an InvalidDataException with this message.
void Guard(const char* message, const std::function<void()>& read);

}  // namespace ResearchDocument
}  // namespace Pelmora::Research
