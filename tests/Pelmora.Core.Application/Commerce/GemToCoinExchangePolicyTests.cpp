/*
 * Checks how GemToCoinExchangePolicy reads a price from JSON, converts gems into coins and
 * identifies the price by a fingerprint. Document builds small policies for the tests of
 * arithmetic and refusals, while the test of published prices reads the real files from the folder
 * in PELMORA_RESOURCES.
 */
#include <cstdlib>
#include <fstream>
#include <iterator>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Commerce/GemToCoinExchangePolicy.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Application {
namespace {

constexpr const char* Source = "8d76f4feac8e26aef1af288b2d1bbb46f48e8b3921546b8a83c29c0df6316628";

// The caller passes the remaining fields as finished JSON without a leading comma.
std::string Document(const std::string& fields) {
    return "{\"sourceFingerprint\":\"" + std::string(Source) + "\",\"direction\":\"gem-to-coin\"," + fields + "}";
}

TEST(GemToCoinExchangePolicyTests, FingerprintIdentifiesThePrice) {
    const auto policy = GemToCoinExchangePolicy::Parse(
        Document("\"schemaVersion\": 1, \"coinsPerGem\": 50, \"policyId\": \"gem-to-coin.v2\""));
    // The published file below must give this same fingerprint.
    EXPECT_EQ(policy.Fingerprint(), "374ba10b9e8d1fe63d48cf942831a26e094754cea6e35bf65d8a000a955a50ca");
    EXPECT_EQ(policy.GetCoinAmount(7), 350);
    EXPECT_THROW(policy.GetCoinAmount(0), Platform::ArgumentOutOfRangeException);
    // The amount is multiplied by 50 coins, and 50/49 of INT64_MAX is just outside the range. The
    // result must be an error, not a wrapped number.
    EXPECT_THROW(policy.GetCoinAmount(INT64_MAX / 49), Platform::OverflowException);
}

// Saves contain the hashes of the current and the old price of gems, so the files with these prices must never change.
// A new price needs a new file.
TEST(GemToCoinExchangePolicyTests, PublishedPricesNeverChange) {
    const char* resources = std::getenv("PELMORA_RESOURCES");
    // Without the folder the test reports itself as skipped, so that a run that read no files
    // doesn't look like a pass.
    if (!resources) GTEST_SKIP() << "PELMORA_RESOURCES names no folder.";
    const auto load = [&](const std::string& name) {
        std::ifstream file(std::string(resources) + "/GlobalPages/Commerce/" + name + ".json");
        return GemToCoinExchangePolicy::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    };
    const auto current = load("gem-to-coin-exchange.v1"), historical = load("gem-to-coin-exchange.20261004.v1");
    EXPECT_EQ(current.CoinsPerGem(), 50);
    EXPECT_EQ(current.Fingerprint(), "374ba10b9e8d1fe63d48cf942831a26e094754cea6e35bf65d8a000a955a50ca");
    EXPECT_EQ(historical.CoinsPerGem(), 20);
    EXPECT_EQ(historical.Fingerprint(), "907377e5ae3b9ff01d63f812a89edf369a15b7727ce1a8c91a9a39202ee6c481");
}

TEST(GemToCoinExchangePolicyTests, ReportsWhyADocumentIsRefused) {
    // The cases follow the order of the checks. The second document also lacks policyId and
    // coinsPerGem, yet the version is reported, because fields of a future schema can't be judged.
    const std::pair<std::string, const char*> cases[] = {
        {"[]", "Exchange policy is not a valid JSON object."},
        {Document("\"schemaVersion\":2"), "Unsupported future exchange policy schema version: 2"},
        {Document("\"schemaVersion\":1,\"policyId\":\"a\",\"coinsPerGem\":\"50\""),
            "Exchange policy fields are missing or invalid."},
        {Document("\"schemaVersion\":1,\"policyId\":\"a\",\"coinsPerGem\":0"),
            "Exchange policy violates its invariants."},
    };
    for (const auto& [json, message] : cases) {
        try {
            GemToCoinExchangePolicy::Parse(json);
            ADD_FAILURE() << message;
        } catch (const Platform::InvalidDataException& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
