/*
 * Checks the text helpers, the checked arithmetic and the SHA-256 digest with fixed inputs and
 * known results. The tests share no state and can run in any order.
 */
#include <gtest/gtest.h>

#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Platform {

TEST(Text, CountsAndOrdersByUtf16Units) {
    // 1 + 1 + 1 + 2 units: the emoji lies above U+FFFF and takes a surrogate pair.
    EXPECT_EQ(Utf16Length("aé漢😀"), 5u);
    EXPECT_EQ(Utf16Length("\xFF\xC3"), 2u) << "each malformed byte counts as one replacement character";
    // Sorted by UTF-16 units: 😀 comes before U+E000, although the UTF-8 bytes of 😀 are larger.
    const std::string ordered[] = {"", "Z", "a", "ab", "é", "漢", "😀", "\uE000", "\uFFFD"};
    // The right side is -1, 0 or 1 by position in the array, so CompareOrdinal must return exactly
    // these values, and 0 for equal texts.
    for (const auto& a : ordered)
        for (const auto& b : ordered) EXPECT_EQ(CompareOrdinal(a, b), (&a > &b) - (&a < &b)) << a << " against " << b;
}

TEST(Text, KnowsWhiteSpaceOfAllScripts) {
    EXPECT_TRUE(IsBlank(" \t\u00A0\u3000\u2028"));
    EXPECT_FALSE(IsBlank("\u3000x"));
    EXPECT_EQ(Trim("\u3000 a b \u00A0"), "a b");
    EXPECT_TRUE(HasControl("a\u0085"));
}

TEST(Text, FillsPlaceholders) {
    // The outer pairs of braces are escapes, so {{{0}}} becomes {10}. The surplus third argument
    // is no error.
    EXPECT_EQ(FormatText("{1} of {0}, {{{0}}}", {"10", "3", "left over"}), "3 of 10, {10}");
    for (const char* malformed : {"{", "}", "{0", "{1}", "{name}", "{}", "{-1}"})
        EXPECT_THROW(FormatText(malformed, {"x"}), FormatException) << malformed;
}

TEST(Text, ParsesOnlyWholeNumbersThatFit) {
    EXPECT_EQ(ParseInteger<std::int32_t>("-12"), -12);
    // The last text is one more than the largest 32-bit number.
    for (const char* bad : {"", "+1", " 1", "1 ", "1.0", "2147483648"})
        EXPECT_FALSE(ParseInteger<std::int32_t>(bad)) << bad;
}

TEST(Checked, ThrowsIfTheResultDoesNotFit) {
    EXPECT_THROW(CheckedAdd(INT64_MAX, 1), OverflowException);
    // Both factors are int, and the product 2^40 needs more than 32 bits.
    EXPECT_THROW(CheckedMultiply(1 << 20, 1 << 20), OverflowException);
    EXPECT_THROW(CheckedCast<std::int32_t>(std::int64_t{1} << 31), OverflowException);
    EXPECT_EQ(CheckedSubtract(5, 7), -2);
}

TEST(Sha256, MatchesKnownDigest) {
    EXPECT_EQ(Sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

}  // namespace Platform
