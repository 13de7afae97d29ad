/*
 * Pins down the canonical text form of JSON and the behaviour of the JsonValue tree that stands
 * between reading and writing. A text goes through CanonicalJson::Parse into a JsonValue and back
 * through Serialize, so many checks simply compare one text with another. The others cover
 * refusals, typed lookups, changes to copies, equality, and member lookup in larger objects. The
 * tests share no state and can run in any order.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Application {
namespace {

std::string Canonical(std::string_view json) {
    return CanonicalJson::Serialize(CanonicalJson::Parse(json));
}

// Builds arrays inside one another, so Nested(2) is "[[]]". The text is well formed at any depth,
// which leaves the depth itself as the reason for a refusal.
std::string Nested(int levels) {
    return std::string(levels, '[') + std::string(levels, ']');
}

TEST(CanonicalJson, SameDataGivesTheSameText) {
    // Each pair holds an input and its canonical text. Names that differ in case stay separate
    // members, and "A" (0x41) sorts before "a" (0x61), while array items keep their order.
    // Comments and a leading byte order mark are accepted but not written again. A number given
    // with a fraction or exponent keeps a decimal point, so 2e3 becomes 2000.0, and an integer too
    // long for 64 bits keeps its digits.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {R"({"b":1,"a":[3,{"d":true,"c":null}],"A":"x"})", R"({"A":"x","a":[3,{"c":null,"d":true}],"b":1})"},
        {R"({"a":1,"A":2})", R"({"A":2,"a":1})"},
        {" /* one */ { \"a\" : [ ] , // two\n \"b\" : { } } // three", R"({"a":[],"b":{}})"},
        // Sorted as UTF-16, where U+1F600 begins with the unit 0xD83D and so comes before U+E000.
        {"{\"\uE000\":1,\"\U0001F600\":2}", "{\"\U0001F600\":2,\"\uE000\":1}"},
        {R"("\u0009\u0001\u2028\u0085\/\u00e9\ud83d\ude00\"\\\u007f")",
            "\"\\t\\u0001\\u2028\\u0085/é\U0001F600\\\"\\\\\x7F\""},
        {R"("\ud800x")", "\"\uFFFDx\""},
        {"\"2024-05-01T12:00:00.0000000+00:00\"", "\"2024-05-01T12:00:00.0000000+00:00\""},
        {"-9223372036854775808", "-9223372036854775808"},
        {"123456789012345678901234567890", "123456789012345678901234567890"},
        {"[1.5,2e3,-0.50,0.0,1E-3,12.5e1]", "[1.5,2000.0,-0.5,0.0,0.001,125.0]"},
        {"\xEF\xBB\xBF[]", "[]"},
    };
    for (const auto& [json, canonical] : cases) {
        EXPECT_EQ(Canonical(json), canonical);
        // Canonical text must come back unchanged when it is read and written again. Otherwise a
        // save would change each time it passes through.
        EXPECT_EQ(Canonical(canonical), canonical);
    }
}

// Saves contain journals that are JSON texts in a long string.
TEST(CanonicalJson, KeepsLongTextsWithEscapes) {
    std::string text, escaped;
    // The run of 0 to 18 plain characters moves the escapes to changing offsets, and the number
    // makes the repetitions differ. Both strings grow in step until the raw one reaches 2,097,152
    // bytes.
    for (int i = 0; text.size() < (1 << 21); ++i) {
        text += std::string(static_cast<std::size_t>(i % 19), 'x') + "\"é\n\x01\\" + std::to_string(i);
        escaped += std::string(static_cast<std::size_t>(i % 19), 'x') + "\\\"é\\n\\u0001\\\\" + std::to_string(i);
    }
    // Writing and reading are compared separately with texts built by hand, so a mistake in one
    // direction cannot be cancelled by the same mistake in the other.
    EXPECT_EQ(CanonicalJson::Serialize(JsonValue(text)), "\"" + escaped + "\"");
    EXPECT_EQ(CanonicalJson::Parse("\"" + escaped + "\"").AsText(), text);
}

TEST(CanonicalJson, RefusesInvalidJson) {
    // Duplicate names are refused even when another member stands between them, as in b, a, b.
    // 1e999 is well formed but exceeds the range of a double, and a raw tab inside a string must
    // be escaped.
    for (const std::string json : {"", "  ", "{", "[1,]", "{\"a\":1,\"a\":2}", "{\"b\":1,\"a\":2,\"b\":3}", "{a:1}",
             "'x'", "01", "1.", "-", "NaN", "1e999", "\"\\x\"", "\"\t\"", "\"open", "/* open", "tru", "[1 2]"})
        EXPECT_THROW(CanonicalJson::Parse(json), Platform::JsonException) << json;
    try {
        CanonicalJson::Parse("{} {}");
        FAIL();
    } catch (const Platform::JsonException& error) {
        EXPECT_STREQ(error.what(), "Additional JSON content is not allowed.");
    }
    // The limit is inclusive: 64 open arrays are accepted and the 65th is refused.
    EXPECT_NO_THROW(CanonicalJson::Parse(Nested(64)));
    EXPECT_THROW(CanonicalJson::Parse(Nested(65)), Platform::JsonException);
}

TEST(CanonicalJson, ReportsWhyATextIsNotAnObject) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"   ", "SaveGame payload must be a JSON object."},
        {"{", "SaveGame payload must be valid JSON."},
        {"[1]", "SaveGame payload root must be an object."},
    };
    for (const auto& [json, message] : cases) {
        try {
            // The last argument becomes the start of the message, and the one before it comes back
            // as the exception's Parameter. Blank, malformed and non-object texts each have their
            // own message.
            CanonicalJson::ParseObject(json, "payloadJson", "SaveGame payload");
            // ADD_FAILURE notes the missing exception and lets the loop go on to the other cases,
            // whereas FAIL would leave the test.
            ADD_FAILURE() << json;
        } catch (const Platform::ArgumentException& error) {
            EXPECT_EQ(error.what(), message);
            EXPECT_EQ(error.Parameter(), "payloadJson");
        }
    }
}

TEST(JsonValue, ReturnsNoneForValuesOfAnotherType) {
    const auto value = CanonicalJson::Parse(
        R"({"whole":-9223372036854775808,"large":9223372036854775808,"point":7.0,"text":"7","yes":true,"none":null})");
    EXPECT_EQ(value.ReadInteger("whole"), std::numeric_limits<std::int64_t>::min());
    // "large" is 2^63, one more than a 64-bit integer can hold, and "point" is refused for being
    // written as 7.0 although its value is whole. A null and an absent member give the same
    // result.
    for (const auto name : {"large", "point", "text", "yes", "none", "absent"})
        EXPECT_EQ(value.ReadInteger(name), std::nullopt) << name;
    EXPECT_EQ(value.ReadText("text"), "7");
    EXPECT_EQ(value.ReadText("whole"), std::nullopt);
    EXPECT_EQ(value.Find("point")->AsNumber(), 7.0);
    // 2^63 is a power of two, which a double holds exactly, so an exact comparison is possible.
    EXPECT_EQ(value.Find("large")->AsNumber(), 9223372036854775808.0);

    const auto pair = CanonicalJson::Parse(R"({"a":1,"b":2})");
    // The order of the listed names and repeats among them do not matter. The object must have
    // exactly these names: {"a"} fails because b is extra, and {"a", "b", "c"} because c is
    // missing.
    EXPECT_TRUE(CanonicalJson::HasOnlyProperties(pair, {"b", "a", "a"}));
    EXPECT_FALSE(CanonicalJson::HasOnlyProperties(pair, {"a"}));
    EXPECT_FALSE(CanonicalJson::HasOnlyProperties(pair, {"a", "b", "c"}));
}

TEST(JsonValue, ChangingACopyKeepsTheOriginal) {
    const auto first = CanonicalJson::Parse(R"({"deep":{"list":[1,2]},"other":{"text":"a long text that is shared"}})");
    auto second = first;
    // The change is made two levels down, where a shallow copy would alter the original as well.
    second.Member("deep").Member("list").Add("three");
    second.Set("added", JsonValue::Object({{"z", 1}, {"a", false}}));
    EXPECT_TRUE(second.Remove("missing") == false && second.Remove("other"));

    EXPECT_EQ(
        CanonicalJson::Serialize(first), R"({"deep":{"list":[1,2]},"other":{"text":"a long text that is shared"}})");
    EXPECT_EQ(CanonicalJson::Serialize(second), R"({"added":{"a":false,"z":1},"deep":{"list":[1,2,"three"]}})");
}

TEST(JsonValue, EqualityIgnoresTheOrderOfMembers) {
    const auto value = CanonicalJson::Parse(R"({"a":[1,{"x":null}],"b":1.50})");
    EXPECT_EQ(value, CanonicalJson::Parse(R"({"b":1.5,"a":[1,{"x":null}]})"));
    for (const auto json : {R"({"a":[1,{"x":null}],"b":1})", R"({"a":[{"x":null},1],"b":1.5})",
             R"({"a":[1,{"x":null}],"c":1.5})", R"({"a":[1,{"x":0}],"b":1.5})", R"([])"})
        EXPECT_FALSE(value == CanonicalJson::Parse(json)) << json;

    // A JsonValue keeps integers of up to 61 bits as numbers, and larger ones as text.
    constexpr auto largest = std::numeric_limits<std::int64_t>::max(), limit = std::int64_t(1) << 60;
    // With 61 bits the range is -2^60 to 2^60 - 1. So limit - 1 and -limit are the last values
    // kept as numbers, and limit and -limit - 1 the first kept as text.
    for (const std::int64_t number : {limit - 1, limit, -limit, -limit - 1, largest}) {
        const auto read = CanonicalJson::Parse(std::to_string(number));
        EXPECT_EQ(read, JsonValue(number));
        EXPECT_EQ(read.AsInteger(), number);
        // For limit and -limit the neighbour is stored in the other form, so this also compares
        // across the two.
        EXPECT_FALSE(read == JsonValue(number - 1));
    }
}

TEST(JsonValue, FindsMembersOfLargeObjectsInAnyOrder) {
    std::string ordered = "{", reversed = "{";
    for (int i = 0; i < 100; ++i) {
        // Both texts hold the same pairs, k100 with 0 up to k199 with 99, in opposite order. The
        // closing brace is added where they are used.
        ordered += (i ? ",\"k" : "\"k") + std::to_string(100 + i) + "\":" + std::to_string(i);
        reversed += (i ? ",\"k" : "\"k") + std::to_string(199 - i) + "\":" + std::to_string(99 - i);
    }
    for (const auto& text : {ordered + "}", reversed + "}"}) {
        auto value = CanonicalJson::Parse(text);
        for (int i = 0; i < 100; ++i) EXPECT_EQ(value.ReadInteger("k" + std::to_string(100 + i)), i);
        // "k2" sorts after "k199", so the search runs past the last name. "k150x" below falls
        // between two existing names.
        EXPECT_EQ(value.Find("k2"), nullptr);
        value.Set("k150x", -1);
        EXPECT_EQ(value.ReadInteger("k150x"), -1);
    }
    EXPECT_EQ(CanonicalJson::Parse(reversed + "}").Members().front().Name, "k199") << "the text's order is kept";
}

}  // namespace
}  // namespace Pelmora::Core::Application
