/*
 * Reads, checks and writes the common parts of balance files. Parse yields the root object, and
 * the other readers then take fields from it or compare it with a current file. Guard gives
 * failures one message for the user and keeps the detailed exception as the cause. A subject sorts
 * its items when it is made, so the same items in any order give the same canonical text.
 */
#include "Pelmora.Research/Runs/ResearchDocument.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Core::Application::CanonicalJson;
using Core::Application::StoredFields;
using Platform::InvalidDataException;
using Platform::RequireRange;

ResearchSubject::ResearchSubject(std::int32_t level, std::int64_t seed, std::vector<std::string> purchasedItemIds)
    : Level(RequireRange(level, 1, 99, "level")), Seed(RequireRange(seed, 1, 2'599'999'999, "seed")),
      PurchasedItemIds(std::move(purchasedItemIds)) {
    // Must come before the search for duplicates, which only compares neighbours: "d3,e0-0,d3"
    // becomes "d3,d3,e0-0".
    std::ranges::sort(PurchasedItemIds, Platform::OrdinalLess());
    if (std::ranges::adjacent_find(PurchasedItemIds) != PurchasedItemIds.end())
        throw Platform::ArgumentException("Duplicate research ownership.", "purchasedItemIds");
}

std::string ResearchSubject::Canonical(std::string_view schema, std::string_view catalogFingerprint,
    std::string_view source, std::string_view parameters) const {
    // One value per line, in a fixed order and without names. Any change of order or format
    // changes the fingerprint of every file.
    const std::string lines[] = {std::string(schema), std::string(catalogFingerprint), std::string(source),
        std::to_string(Level), std::to_string(Seed), std::string(parameters), Platform::Join(PurchasedItemIds, ",")};
    return Platform::Join(lines, "\n");
}

namespace ResearchDocument {

std::string Write(std::initializer_list<JsonMember> members) {
    std::string text;
    for (const auto& [name, value] : members) {
        // The first member also opens the object; each later one first ends the line before it
        // with a comma.
        text += text.empty() ? "{\n  \"" : ",\n  \"";
        // Only the value is serialized. The name goes in unchanged, so it must not need escaping.
        text.append(name.View()) += "\": " + CanonicalJson::Serialize(value);
    }
    return text + "\n}\n";
}

JsonValue Parse(std::string_view json, const char* message) {
    JsonValue root;
    // Bad JSON and a root that is no object both end in the caller's message.
    Guard(message, [&] {
        root = CanonicalJson::Parse(json);
        Platform::RequireData(root.IsObject(), "It is no object.");
    });
    return root;
}

// Finds only fields that are not expected. A missing field is left to the functions that read it.
void RequireNames(const JsonValue& root, std::span<const std::string_view> names, const char* message) {
    Guard(message, [&] {
        for (const auto& [name, value] : root.Members())
            Platform::RequireData(std::ranges::find(names, name.View()) != names.end(),
                "There is no field \"" + std::string(name) + "\".");
    });
}

// An empty array gives an empty list. A missing array, or one item that is not a 32-bit integer,
// rejects the whole field.
std::vector<std::int32_t> ReadNumbers(const JsonValue& root, std::string_view name, const char* message) {
    const auto* list = root.FindArray(name);
    Platform::RequireData(list, message);
    std::vector<std::int32_t> numbers;
    for (const auto& item : list->Items()) {
        const auto number = item.AsInteger();
        // Makes the cast below lossless: 2,147,483,648 is rejected instead of wrapping to a
        // negative number.
        Platform::RequireData(number && std::in_range<std::int32_t>(*number), message);
        numbers.push_back(static_cast<std::int32_t>(*number));
    }
    return numbers;
}

ResearchSubject ReadSubject(const JsonValue& root) {
    const StoredFields fields(root, "Research profile");
    const auto* list = root.FindArray("purchasedItemIds");
    Platform::RequireData(list, "Research profile purchasedItemIds must be an array.");
    std::vector<std::string> items;
    // An item that is not a text becomes an empty id.
    for (const auto& item : list->Items()) items.emplace_back(item.AsText().value_or(""));
    // The constructor checks the ranges of level and seed and rejects duplicate items.
    return {fields.Int32("level"), fields.Integer("seed"), std::move(items)};
}

void RequireCurrent(const JsonValue& root, std::string_view current, std::initializer_list<std::string_view> names,
    const char* message) {
    // Parsed outside Guard, so an error in the current text is not reported as an outdated file.
    const auto expected = CanonicalJson::Parse(current);
    const auto agrees = [&](std::string_view name) {
        const auto *inFile = root.Find(name), *inCurrent = expected.Find(name);
        // A field that is missing on either side counts as a difference.
        return inFile && inCurrent && *inFile == *inCurrent;
    };
    Guard(message, [&] {
        Platform::RequireData(std::ranges::all_of(names, agrees),
            "The shop or the rules have changed since it was written: let \"figures\" write a new one.");
    });
}

// Translates only exceptions of the platform's own base class. Others, such as a failed
// allocation, pass through unchanged.
void Guard(const char* message, const std::function<void()>& read) {
    try {
        read();
    } catch (const Platform::Exception&) {
        throw InvalidDataException(message, std::current_exception());
    }
}

}  // namespace ResearchDocument
}  // namespace Pelmora::Research
