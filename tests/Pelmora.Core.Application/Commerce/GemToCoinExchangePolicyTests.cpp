#include <gtest/gtest.h>

#include "Platform.Base/Errors.h"

#include "Pelmora.Core.Application/Commerce/GemToCoinExchangePolicy.h"

namespace Pelmora::Core::Application {
namespace {

constexpr const char* Source = "8d76f4feac8e26aef1af288b2d1bbb46f48e8b3921546b8a83c29c0df6316628";

std::string Document(const std::string& fields) {
    return "{\"sourceFingerprint\":\"" + std::string(Source) + "\",\"direction\":\"gem-to-coin\"," + fields + "}";
}

TEST(GemToCoinExchangePolicyTests, SavesRecogniseThePriceByItsFingerprint) {
    const auto policy = GemToCoinExchangePolicy::Parse(
        Document("\"schemaVersion\": 1, \"coinsPerGem\": 50, \"policyId\": \"gem-to-coin.v2\""));
    EXPECT_EQ(policy.Fingerprint(), "374ba10b9e8d1fe63d48cf942831a26e094754cea6e35bf65d8a000a955a50ca");
    EXPECT_EQ(policy.GetCoinAmount(7), 350);
    EXPECT_THROW(policy.GetCoinAmount(0), Platform::ArgumentOutOfRangeException);
    EXPECT_THROW(policy.GetCoinAmount(INT64_MAX / 49), Platform::OverflowException);
}

TEST(GemToCoinExchangePolicyTests, ADamagedDocumentSaysWhatIsWrong) {
    const std::pair<std::string, const char*> cases[] = {
        {"[]", "Exchange policy is not a valid JSON object."},
        {Document("\"schemaVersion\":2"), "Unsupported future exchange policy schema version: 2"},
        {Document("\"schemaVersion\":1,\"policyId\":\"a\",\"coinsPerGem\":\"50\""), "Exchange policy fields are missing or invalid."},
        {Document("\"schemaVersion\":1,\"policyId\":\"a\",\"coinsPerGem\":0"), "Exchange policy violates its invariants."},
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
