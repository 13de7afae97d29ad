#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {
namespace {

const VerifiedPlatformAccount Account(PlatformAccountProvider::Google, "s", "player-1", "b");
const std::string Owner = CloudProgressDocument::OwnerKeyOf(Account);

CloudDocument Capture(std::string_view payload, std::string_view identity = "abc") {
    return CloudProgressDocument::Capture(SaveGameJsonCodec::Create(3, identity, payload), Owner);
}

TEST(CloudProgressDocumentTests, NamesAndChecksumsStayAsTheyAreStored) {
    EXPECT_EQ(Owner, "aa8f411bab63cf383a9c35c321f14f01c02c6b7222a2839a7025ec8633f9861d");
    const auto document = Capture("{}");
    EXPECT_EQ(document->Hash(), "6e6a3546d7290c33a538f5b77b47b29afdc119b0a40851bb011b5a43c1f404da");
    const auto offer = CloudAdminAdjustment::Parse(R"({"coins":500})", Owner, "7");
    EXPECT_EQ(document->WithAdminDecision(offer, CloudConflictChoice::Local)->Hash(),
        "0b1faa209339e49faa486c06d51fc5c6377435e550cfc5c5bc7ab1c78e1e75f6");
}

TEST(CloudProgressDocumentTests, TakesTheProgressAndLeavesTheDevice) {
    const auto document = Capture(R"({"settings":{"locale":"ja"},"trucks":{"truck0":{}},"cloudSync":{},"travel":{}})");
    EXPECT_EQ(document->Payload().ToCanonicalJson(), R"({"travel":{},"trucks":{"truck0":{}}})");

    const auto read = CloudProgressDocument::Parse(document->Serialize(), Owner);
    EXPECT_TRUE(read->HasSamePlayerState(*document));
    EXPECT_FALSE(read->HasSamePlayerState(*Capture(R"({"travel":{},"trucks":{"truck0":{}}})", "xyz")))
        << "somebody else";
    const auto other = SaveGamePayloadDocument::Parse(R"({"economy":{},"settings":{"locale":"de"},"trucks":{}})");
    EXPECT_EQ(read->ReplacePlayerDomain(other).ToCanonicalJson(),
        R"({"settings":{"locale":"de"},"travel":{},"trucks":{"truck0":{}}})");
}

TEST(CloudProgressDocumentTests, ReadsWhatOlderGamesStored) {
    const std::string payload = R"({"truckProfile":{"currentTruckId":"truck1"},"trucks":{}})";
    const auto body = R"({"schemaVersion":1,"ownerKey":")" + Owner + R"(","playerIdentity":"abc","payload":)" + payload;
    const auto text = body + R"(,"checksum":")" + Platform::Sha256Hex(body + "}") + R"("})";
    const auto today = Capture(R"({"trucks":{}})");
    for (const auto& stored : {text, CanonicalJson::Serialize(text)}) {
        const auto document = CloudProgressDocument::Parse(stored, Owner);
        EXPECT_NE(document->Hash(), today->Hash());
        EXPECT_TRUE(document->HasSamePlayerState(*today) && today->HasSamePlayerState(*document));
        EXPECT_FALSE(document->HasSamePlayerState(*Capture(R"({"trucks":{"truck0":{}}})")));
        const auto replace = [&](std::string_view local) {
            return document->ReplacePlayerDomain(SaveGamePayloadDocument::Parse(local)).ToCanonicalJson();
        };
        EXPECT_EQ(replace("{}"), payload);
        EXPECT_EQ(replace(R"({"truckProfile":{}})"), R"({"truckProfile":{},"trucks":{}})") << "the device knows better";
    }
}

TEST(CloudProgressDocumentTests, RefusesWhatIsDamagedOrSomebodyElses) {
    const auto text = Capture(R"({"trucks":{}})")->Serialize();
    const auto changed = [&](std::string_view what, std::string_view with) {
        auto copy = text;
        return copy.replace(copy.find(what), what.size(), with);
    };
    const struct {
        std::string Text, Message;
    } cases[] = {
        {changed(R"({"trucks":{}})", R"({"trucks":{"a":{}}})"), "Cloud checksum mismatch."},
        {changed(R"("trucks")", R"("settings")"), "Unknown or invalid cloud player node: settings"},
        {changed(R"("trucks":{})", R"("trucks":5)"), "Unknown or invalid cloud player node: trucks"},
        {changed(":1,", ":1.0,"), "Invalid or unsupported cloud progress document."},
        {changed(Owner, std::string(64, 'a')), "Invalid or unsupported cloud progress document."},
        {changed("abc", ""), "Cloud document cannot be decoded."},
        {text + "x", "Cloud document cannot be decoded."},
    };
    for (const auto& [json, message] : cases) {
        try {
            CloudProgressDocument::Parse(json, Owner);
            ADD_FAILURE() << json;
        } catch (const Platform::InvalidDataException& failure) {
            EXPECT_EQ(failure.what(), message);
        }
    }
    const auto newer = CloudProgressDocument::Begin(Owner, SaveGamePayloadDocument::Parse(R"({"bakery":{}})"));
    for (const auto& json : {newer->Serialize(), changed(":1,", ":2,")})
        EXPECT_THROW(CloudProgressDocument::Parse(json, Owner), Platform::NotSupportedException);
}

}  // namespace
}  // namespace Pelmora::Core::Application
