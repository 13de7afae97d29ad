/*
 * Checks how a payload document is read and changed through paths of member names. Reading treats
 * a missing or unsuitable value as an ordinary answer, while listing the members of a non-object
 * or writing through one throws. The exact messages are compared, including the path they name.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Application {
namespace {

using Names = std::vector<std::string>;

// Catches only the given exception type; another type leaves the function and fails the test.
template <class Failure, class Function>
std::string MessageOf(Function&& function) {
    try {
        function();
    } catch (const Failure& error) {
        return error.what();
    }
    return "no failure";
}

TEST(SaveGamePayloadDocument, FindsNodesByPath) {
    const auto document = SaveGamePayloadDocument::Parse(
        R"({"trucks":{"truck0":5,"truck1":{"progress":null}},"o":{"b":1,"B":2,"a":3},"t":{"s":"1","d":1.0,"l":9223372036854775808}})");
    using enum SaveGamePayloadNodeKind;
    EXPECT_EQ(document.GetNodeKind({}), Object);
    // truck0 is the number 5, so a path that leads on through it finds nothing and is Missing. A
    // stored null is present and counts as Other.
    EXPECT_EQ(document.GetNodeKind({"trucks", "truck0", "progress"}), Missing);
    EXPECT_EQ(document.GetNodeKind({"trucks", "truck1", "progress"}), Other);
    // Names are sorted by character code, so the capital B comes before a and b.
    EXPECT_EQ(document.GetObjectPropertyNames({"o"}), (Names{"B", "a", "b"}));
    EXPECT_TRUE(document.ObjectHasOnlyProperties({"trucks"}, {"truck0", "truck1"}));
    EXPECT_FALSE(document.ObjectHasOnlyProperties({"trucks", "truck0"}, {}));
    EXPECT_EQ(document.TryGetInt64({"o"}, "a"), 3);
    // A string, a number written with a fraction, 2^63 (one more than the largest int64) and an
    // absent member all give nullopt instead of an exception.
    for (const auto name : {"s", "d", "l", "absent"})
        EXPECT_EQ(document.TryGetInt64({"t"}, name), std::nullopt) << name;
    EXPECT_EQ(document.TryGetString({"t"}, "s"), "1");
    EXPECT_EQ(document.TryGetString({"o"}, "a"), std::nullopt);
    EXPECT_EQ(MessageOf<Platform::InvalidDataException>([&] { document.GetObjectPropertyNames({"trucks", "truck0"}); }),
        "SaveGame payload path 'trucks.truck0' must be an object.");
}

TEST(SaveGamePayloadDocument, SettingAMemberCreatesItsMissingParents) {
    auto document = SaveGamePayloadDocument::Parse(R"({"other":{"z":[1]},"number":3})");
    // The copy must keep the old content when the original is changed afterwards.
    const auto before = document;
    document.SetInt64({"settings"}, "revision", 1);
    document.SetString({"trucks", "truck0"}, "name", "Ramen");
    EXPECT_EQ(document.ToCanonicalJson(),
        R"({"number":3,"other":{"z":[1]},"settings":{"revision":1},"trucks":{"truck0":{"name":"Ramen"}}})");
    EXPECT_EQ(before.ToCanonicalJson(), R"({"number":3,"other":{"z":[1]}})");
    EXPECT_EQ(MessageOf<Platform::InvalidDataException>([&] { document.SetInt64({"number"}, "revision", 1); }),
        "SaveGame payload path 'number' conflicts with a non-object value.");
}

TEST(SaveGamePayloadDocument, RefusesInvalidMemberNames) {
    auto document = SaveGamePayloadDocument::Empty();
    const std::string longest(128, 'n'), tooLong(129, 'n');
    const auto parameterOf = [](auto&& function) {
        try {
            function();
        } catch (const Platform::ArgumentException& error) {
            return error.Parameter();
        }
        return std::string();
    };
    EXPECT_EQ(parameterOf([&] { document.TryGetInt64({longest}, longest); }), "");
    // Path and name are both invalid in the next two calls: reading reports the name, writing
    // reports the path.
    EXPECT_EQ(parameterOf([&] { document.TryGetInt64({""}, tooLong); }), "propertyName");
    EXPECT_EQ(parameterOf([&] { document.SetInt64({""}, tooLong, 1); }), "path");
    EXPECT_EQ(MessageOf<Platform::ArgumentException>([&] { document.SetInt64({}, "a\tb", 1); }),
        "JSON property names cannot contain control characters.");
    // U+3000 is a space outside ASCII, so a name of only such spaces counts as empty, too.
    EXPECT_EQ(MessageOf<Platform::ArgumentException>([&] { document.SetInt64({}, "\u3000", 1); }),
        "A non-empty JSON property name of at most 128 characters is required.");
    EXPECT_EQ(MessageOf<Platform::InvalidDataException>([] { SaveGamePayloadDocument::Parse("[1]"); }),
        "SaveGame payload is not a valid JSON object.");
}

}  // namespace
}  // namespace Pelmora::Core::Application
