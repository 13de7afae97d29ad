/*
 * Tests offers from support that change a player's coins, diamonds or truck levels, and the
 * journal of the player's answers. An offer is parsed from JSON into canonical values, from which
 * its id and receipt are made. The journal files each answer under the offer's id, together with
 * the receipt, so that an entry can be checked against its key.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Cloud/CloudAdminDecisions.h"
#include "Platform.Base/Failure.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

using Platform::FailureOf;

namespace {

const std::string Owner(64, '0');

CloudAdminAdjustment Parse(std::string_view json, const char* version = "1") {
    return CloudAdminAdjustment::Parse(json, Owner, version);
}

}  // namespace

TEST(CloudAdminAdjustment, RequestIdDependsOnOwnerVersionAndValues) {
    // The input has its members out of order and a null level. In the canonical values the trucks
    // without a level are left out, but a currency that is not set stays as null. The id is the
    // hash of owner, version and these values, so the order in the input does not matter, while
    // version "2" makes a new offer of the same values.
    const auto request = Parse(R"({"truckLevels":{"truck1":5,"truck0":null},"coins":7})");
    const std::string values = R"({"coins":7,"diamonds":null,"truckLevels":{"truck1":5}})";
    EXPECT_EQ(request.ValuesJson(), values);
    EXPECT_EQ(request.RequestId(), Platform::Sha256Hex(Owner + "\n1\n" + values));
    EXPECT_EQ(request.ReceiptJson(), R"({"requestId":")" + request.RequestId() + R"(","values":)" + values + "}");
    EXPECT_EQ(CloudAdminAdjustment::ParseReceipt(request.ReceiptJson()).OperationId(), request.OperationId());
    EXPECT_NE(Parse(values, "2").RequestId(), request.RequestId()) << "written anew, asked anew";

    EXPECT_TRUE(Parse("{}").IsEmpty());
    EXPECT_TRUE(
        Parse(R"({"coins":null,"diamonds":null,"truckLevels":{"truck0":null,"truck1":null,"truck2":null}})").IsEmpty())
        << "as the help of tools/services shows it";
    // A receipt must match its canonical text exactly, so even one space at the end is refused.
    const std::string strict = "Admin receipt must be a canonical nonempty command.";
    EXPECT_EQ(FailureOf([] { CloudAdminAdjustment::ParseReceipt(Parse("{}").ReceiptJson()); }), strict);
    EXPECT_EQ(FailureOf([&] { CloudAdminAdjustment::ParseReceipt(request.ReceiptJson() + " "); }), strict);
}

TEST(CloudAdminAdjustment, RefusesInvalidValues) {
    const std::string currency = "Admin currency must be a nonnegative exact JSON integer.";
    const std::string level = "Admin level must be an integer from1 to99.";
    // "none" is what FailureOf returns if nothing is thrown. 9007199254740991 is 2^53 - 1, the end
    // of the range in which a double holds every integer exactly. The case with two mistakes shows
    // that the currency is checked before unknown fields. The last case is an empty object with
    // 16,383 spaces, 16,385 characters in all: white space is valid there in JSON, so it is the
    // length that is refused.
    const std::vector<std::pair<std::string, std::string>> cases{
        {R"({"coins":9007199254740991})", "none"},
        {R"({"coins":9007199254740992})", currency},
        {R"({"diamonds":1.0})", currency},
        {R"({"coins":"5","extra":1})", currency},
        {R"({"extra":1})", "Unknown admin adjustment field."},
        {R"({"truckLevels":[]})", "Admin truckLevels must be an object."},
        {R"({"truckLevels":{"truck3":5}})", "Unknown admin truck."},
        {R"({"truckLevels":{"truck0":0}})", level},
        {R"({"truckLevels":{"truck0":100}})", level},
        {"[]", "Invalid admin JSON object."},
        {"{", "Invalid admin JSON."},
        {"{}" + std::string(16'383, ' '), "Invalid admin JSON object."},
    };
    for (const auto& [json, message] : cases) EXPECT_EQ(FailureOf([&] { Parse(json); }), message) << json.substr(0, 50);
    EXPECT_EQ(
        FailureOf([] { Parse("{}", " "); }), "Admin command requires a verified owner and protected server version.");
}

TEST(CloudAdminDecisions, KeepThePlayersLastAnswerToAnOfferFromSupport) {
    const auto request = Parse(R"({"coins":7})");
    const auto empty = SaveGamePayloadDocument::Empty();
    // Each call returns a new document and leaves its input alone, so `empty` still has no answer
    // afterwards. The second answer replaces the first, because both are filed under the same
    // request id.
    const auto declined = CloudAdminDecisions::Record(empty, request, CloudConflictChoice::Local);
    const auto accepted = CloudAdminDecisions::Record(declined, request, CloudConflictChoice::Cloud);
    EXPECT_FALSE(CloudAdminDecisions::Contains(empty, request));
    EXPECT_TRUE(CloudAdminDecisions::Contains(declined, request));
    EXPECT_EQ(accepted.ToCanonicalJson(),
        R"({"adminAdjustments":{"decisions":{")" + request.RequestId() + R"(":{"choice":"cloud","request":)" +
            request.ReceiptJson() + R"(}},"schemaVersion":1}})");

    auto damaged = accepted;
    auto decision = *accepted.Find({"adminAdjustments", "decisions"})->Find(request.RequestId());
    // Files a valid answer under a key that is not its request's id.
    damaged.Set({"adminAdjustments", "decisions"}, std::string(64, '1'), decision);
    EXPECT_EQ(FailureOf([&] { CloudAdminDecisions::Validate(damaged); }), "Admin request identity mismatch.");
    damaged.SetInt64({"adminAdjustments"}, "decisions", 1);
    EXPECT_EQ(FailureOf([&] { CloudAdminDecisions::Validate(damaged); }), "Invalid admin decision journal.");
}

}  // namespace Pelmora::Core::Application
