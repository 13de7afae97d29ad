/*
 * Checks that decoding and unpacking give back the exact text, and refuse damaged input with an
 * exception instead of returning part of it.
 */
#include <gtest/gtest.h>

#include "Platform.Base/Encoding.h"
#include "Platform.Base/Errors.h"

namespace Platform {

namespace {

std::string TextOf(const std::vector<std::uint8_t>& bytes) {
    return {bytes.begin(), bytes.end()};
}

}  // namespace

TEST(Encoding, ReadsBase64WithAnyPadding) {
    EXPECT_EQ(TextOf(DecodeBase64("")), "");
    EXPECT_EQ(TextOf(DecodeBase64("Y29uZQ==")), "cone");
    EXPECT_EQ(TextOf(DecodeBase64("Y29uZXM=")), "cones");
    EXPECT_EQ(TextOf(DecodeBase64("Z2VsYXRv")), "gelato");
    // Missing padding, a foreign character and a line break are all refused.
    for (const char* text : {"Y29uZQ", "Y29u!Q==", "Y29uZQ=\n"}) EXPECT_THROW(DecodeBase64(text), InvalidDataException);
}

TEST(Encoding, UnpacksOnlyUndamagedDataOfTheExpectedSize) {
    const auto packed = DecodeBase64("H4sIAAAAAAACA8tMTlVILkpNzAUAP8nSiAkAAAA=");
    EXPECT_EQ(TextOf(Unzip(packed, 9)), "ice cream");
    // The size must match exactly: one byte too few is refused like one too many.
    EXPECT_THROW(Unzip(packed, 8), InvalidDataException);
    EXPECT_THROW(Unzip(packed, 10), InvalidDataException);
    auto damaged = packed;
    // One flipped bit is enough, even though the expected size is right.
    damaged[12] ^= 1;
    EXPECT_THROW(Unzip(damaged, 9), InvalidDataException);
}

}  // namespace Platform
