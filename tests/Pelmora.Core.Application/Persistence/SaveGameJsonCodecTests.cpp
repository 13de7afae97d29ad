/*
 * Pins down the text of a save file from both sides: what the codec writes, and what it reads or
 * refuses. Most tests let Create build an envelope, turn it into text, change that text and hand
 * it to Decode. A refused file must yield the right error code, and Create must throw for a
 * payload that Decode could not read back.
 */
#include <random>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {
namespace {

// The checksum is a fixed literal, so a change to the member order, the spacing or the hashed text
// makes the comparison fail instead of moving along with the code.
const std::string Example = R"({"schemaVersion":1,"revision":0,"installId":"abc","payload":{},"checksum":)"
                            R"("ccf46afa2d32b699ec3f43b44ede9930534364985352139f4df75181e8d43883"})";

// Changes only the first occurrence, in a copy. `from` must occur in the text: otherwise find
// returns npos and replace throws std::out_of_range, which fails the test instead of decoding an
// unchanged file.
std::string Replaced(std::string text, std::string_view from, std::string_view to) {
    return text.replace(text.find(from), from.size(), to);
}

TEST(SaveGameJsonCodec, KeepsTheFormatOfExistingSaves) {
    const auto envelope = SaveGameJsonCodec::Create(0, "abc", "{}");
    EXPECT_EQ(SaveGameJsonCodec::Serialize(*envelope), Example);

    // The checksum is the hash of a text that contains lengths in bytes, not in characters: "dév" has 4 bytes.
    const auto other = SaveGameJsonCodec::Create(7, "dév", R"( {"b":2, "a":[1]} )");
    EXPECT_EQ(other->PayloadCanonicalJson(), R"({"a":[1],"b":2})");
    EXPECT_EQ(other->Checksum(),
        Platform::Sha256Hex("format=save-game.v1\nschemaVersion=1\nrevision=7\ninstallIdBytes=4\ninstallId=dév\n"
                            "payloadBytes=15\npayload={\"a\":[1],\"b\":2}"));
}

TEST(SaveGameJsonCodec, ReportsWhyAFileIsRefused) {
    const std::string sealed = SaveGameJsonCodec::Serialize(*SaveGameJsonCodec::Create(3, "abc", R"({"a":[1],"b":2})"));
    const std::string legacy = R"({"schemaVersion":0,"revision":7,"installId":"abc","payload":{}})";
    // 4294967296 is 2^32: cut to 32 bits it would become 0, the version of the old format, so it
    // has to be refused as a number out of range. The old format has no checksum, and even an
    // empty one is refused there. The last three files are well-formed and fail only because their
    // checksum belongs to other content.
    const std::pair<std::string, std::string_view> cases[] = {
        {"", "empty-envelope"},
        {" \n ", "empty-envelope"},
        {sealed.substr(0, sealed.size() / 2), "invalid-json"},
        {"[]", "invalid-schema-version"},
        {Replaced(sealed, "Version\":1", "Version\":\"1\""), "invalid-schema-version"},
        {Replaced(sealed, "Version\":1", "Version\":1.0"), "invalid-schema-version"},
        {Replaced(sealed, "Version\":1", "Version\":4294967296"), "invalid-schema-version"},
        {Replaced(sealed, "Version\":1", "Version\":2"), "future-schema-version"},
        {Replaced(sealed, "Version\":1", "Version\":-1"), "unsupported-past-schema-version"},
        {Replaced(legacy, "{}", "{},\"checksum\":\"\""), "unexpected-legacy-property"},
        {Replaced(sealed, "{\"schema", "{\"comment\":1,\"schema"), "unexpected-envelope-property"},
        {Replaced(sealed, "revision\":3", "revision\":-1"), "invalid-revision"},
        {Replaced(sealed, "revision\":3", "revision\":1.5"), "invalid-revision"},
        {Replaced(sealed, "abc", std::string(129, 'x')), "invalid-install-id"},
        {Replaced(sealed, "abc", "a\\tc"), "invalid-install-id"},
        {Replaced(sealed, R"({"a":[1],"b":2})", "[]"), "invalid-payload"},
        {Replaced(Example, "ccf4", "CCF4"), "invalid-checksum"},
        {Replaced(sealed, "revision\":3", "revision\":4"), "checksum-mismatch"},
        {Replaced(sealed, "abc", "abd"), "checksum-mismatch"},
        {Replaced(sealed, "[1]", "[2]"), "checksum-mismatch"},
    };
    for (const auto& [text, code] : cases) {
        const auto result = SaveGameJsonCodec::Decode(text);
        EXPECT_EQ(result.ErrorCode, code) << text;
        EXPECT_FALSE(result.IsUsable());
        // Compares both ways: a newer version must have this status, and no other refusal may have
        // it.
        EXPECT_EQ(result.Status == SaveGameDecodeStatus::UnsupportedFutureVersion, code == "future-schema-version");
    }
}

TEST(SaveGameJsonCodec, ReadsUnsortedFilesAndTheOldFormat) {
    const auto canonical = SaveGameJsonCodec::Create(3, "abc", R"({"a":[1],"b":{"x":1,"y":2}})");
    // Order and spaces differ from what Serialize writes, yet the canonical save's checksum is
    // reused, because it covers the content and not the text of the file.
    const std::string loose = "{ \"payload\": {\"b\":{\"y\":2,\"x\":1}, \"a\":[1]}, \"checksum\":\"" +
        canonical->Checksum() + "\", \"installId\":\"abc\", \"revision\":3, \"schemaVersion\":1 }";
    const auto decoded = SaveGameJsonCodec::Decode(loose);
    ASSERT_EQ(decoded.Status, SaveGameDecodeStatus::Valid);
    EXPECT_EQ(SaveGameJsonCodec::Serialize(*decoded.Envelope), SaveGameJsonCodec::Serialize(*canonical));
    EXPECT_EQ(decoded.Envelope->Payload().Root().Find("b")->Members()[0].Name, "x");

    // The old format stores no checksum; migration computes the one that a new save with the same
    // content gets.
    const auto migrated =
        SaveGameJsonCodec::Decode(R"({"schemaVersion":0,"installId":"abc","revision":7,"payload":{}})");
    ASSERT_EQ(migrated.Status, SaveGameDecodeStatus::Migrated);
    EXPECT_EQ(migrated.Envelope->Checksum(), SaveGameJsonCodec::Create(7, "abc", "{}")->Checksum());
}

TEST(SaveGameJsonCodec, CreatesOnlySavesThatItCanRead) {
    const auto nested = [](int levels) {
        return "{\"a\":" + std::string(levels, '[') + std::string(levels, ']') + "}";
    };
    // 62 arrays, the payload object and the envelope around it make 64 levels, which can still be
    // read. With 63 arrays there would be 65, so Create must refuse that payload.
    EXPECT_TRUE(SaveGameJsonCodec::Decode(SaveGameJsonCodec::Create(0, "abc", nested(62))->FileText()).IsUsable());
    const std::pair<std::string, std::string_view> cases[] = {
        {nested(63), "The SaveGame payload must be valid JSON."},
        {"{} {}", "The SaveGame payload must be valid JSON."},
        {"[]", "The SaveGame payload root must be an object."},
        {" ", "A JSON object payload is required."},
    };
    for (const auto& [payload, message] : cases) {
        try {
            SaveGameJsonCodec::Create(0, "abc", payload);
            ADD_FAILURE() << payload;
        } catch (const Platform::ArgumentException& error) {
            EXPECT_EQ(error.what(), message);
        }
    }
    EXPECT_THROW(SaveGameJsonCodec::Create(-1, "abc", "{}"), Platform::ArgumentOutOfRangeException);
}

// Random damage must never crash the game, and a damaged save must never count as valid.
TEST(SaveGameJsonCodec, RefusesRandomlyDamagedFiles) {
    std::mt19937 random(20240501);
    // Returns an index from 0 to size - 1. The size must not be 0, because the subtraction would
    // wrap; the loop below therefore stops once the text is empty.
    const auto pick = [&](std::size_t size) { return std::uniform_int_distribution<std::size_t>(0, size - 1)(random); };
    const std::string good = SaveGameJsonCodec::Serialize(*SaveGameJsonCodec::Create(12, "local-abc",
        R"({"economy":{"entries":{"a.b":{"coins":12,"name":"\u2028é\t"}}},"settings":{"list":[1,2.5,null,true,-3]}})"));
    constexpr std::string_view hostile = "{}[]\",:\\/*0-9.eEu\xF0\x80\xFF\n tfn";
    for (int round = 0; round < 20000; ++round) {
        std::string text = round % 10 ? good : std::string(pick(80), ' ');
        for (auto changes = 1 + pick(4); changes > 0 && !text.empty(); --changes) {
            const auto at = pick(text.size());
            switch (pick(5)) {
                case 0: text[at] = static_cast<char>(random()); break;
                case 1: text[at] = hostile[pick(hostile.size())]; break;
                case 2: text.erase(at, 1 + pick(20)); break;
                case 3: text.insert(at, text.substr(pick(text.size()), pick(30))); break;
                case 4: text.resize(at); break;
            }
        }
        const auto result = SaveGameJsonCodec::Decode(text);
        // Some changes keep the meaning, such as a space added between two members. A usable
        // result is therefore allowed, but only with the content of the good file.
        if (result.IsUsable()) {
            EXPECT_EQ(SaveGameJsonCodec::Serialize(*result.Envelope), good) << text;
        }
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
