/*
 * Tests the document that carries a player's progress to the cloud and back. Capturing takes the
 * progress out of a save and binds it to an owner key. On the way back, the text is first verified
 * against its checksum, then read for its owner, and its progress can replace that of a local
 * save. Documents of older games must stay readable, while damaged ones and those of newer games
 * are refused at different steps.
 */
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

// Verify checks only that the text is intact. Read then checks that this game understands it, for
// the given owner.
CloudDocument Open(std::string_view json) {
    return CloudProgressDocument::Read(CloudProgressDocument::Verify(json), Owner);
}

TEST(CloudProgressDocumentTests, OwnerKeysAndChecksumsNeverChange) {
    // These values are fixed on purpose. Stored documents contain the owner key and a checksum, so
    // a change in how either is made would make them unreadable.
    EXPECT_EQ(Owner, "aa8f411bab63cf383a9c35c321f14f01c02c6b7222a2839a7025ec8633f9861d");
    const auto document = Capture("{}");
    EXPECT_EQ(document->Hash(), "6e6a3546d7290c33a538f5b77b47b29afdc119b0a40851bb011b5a43c1f404da");
    const auto offer = CloudAdminAdjustment::Parse(R"({"coins":500})", Owner, "7");
    EXPECT_EQ(document->WithAdminDecision(offer, CloudConflictChoice::Local)->Hash(),
        "0b1faa209339e49faa486c06d51fc5c6377435e550cfc5c5bc7ab1c78e1e75f6");
}

TEST(CloudProgressDocumentTests, ContainsTheProgressButNoSettings) {
    const auto document = Capture(R"({"settings":{"locale":"ja"},"trucks":{"truck0":{}},"cloudSync":{},"travel":{}})");
    EXPECT_EQ(document->Payload().ToCanonicalJson(), R"({"travel":{},"trucks":{"truck0":{}}})");

    const auto read = Open(document->Serialize());
    EXPECT_TRUE(read->HasSamePlayerState(*document));
    EXPECT_FALSE(read->HasSamePlayerState(*Capture(R"({"travel":{},"trucks":{"truck0":{}}})", "xyz")))
        << "somebody else";
    // Progress is replaced as a whole: `economy` goes away because the document has none, `travel`
    // is added, and the local settings stay.
    const auto other = SaveGamePayloadDocument::Parse(R"({"economy":{},"settings":{"locale":"de"},"trucks":{}})");
    EXPECT_EQ(read->ReplacePlayerDomain(other).ToCanonicalJson(),
        R"({"settings":{"locale":"de"},"travel":{},"trucks":{"truck0":{}}})");
}

TEST(CloudProgressDocumentTests, ReadsDocumentsOfOlderGames) {
    // Older documents also hold `truckProfile`. The checksum covers the text as it would be
    // without the checksum member, which is why the closing brace is added before hashing.
    const std::string payload = R"({"truckProfile":{"currentTruckId":"truck1"},"trucks":{}})";
    const auto body = R"({"schemaVersion":1,"ownerKey":")" + Owner + R"(","playerIdentity":"abc","payload":)" + payload;
    const auto text = body + R"(,"checksum":")" + Platform::Sha256Hex(body + "}") + R"("})";
    const auto today = Capture(R"({"trucks":{}})");
    // The document may also arrive as a JSON string that contains the text.
    for (const auto& stored : {text, CanonicalJson::Serialize(text)}) {
        const auto document = Open(stored);
        // The hashes differ because of `truckProfile`, but the comparison of player states leaves
        // it out. A difference in `trucks` still counts.
        EXPECT_NE(document->Hash(), today->Hash());
        EXPECT_TRUE(document->HasSamePlayerState(*today) && today->HasSamePlayerState(*document));
        EXPECT_FALSE(document->HasSamePlayerState(*Capture(R"({"trucks":{"truck0":{}}})")));
        const auto replace = [&](std::string_view local) {
            return document->ReplacePlayerDomain(SaveGamePayloadDocument::Parse(local)).ToCanonicalJson();
        };
        // The stored `truckProfile` is used only if the local save has none. Even an empty local
        // one wins over "truck1".
        EXPECT_EQ(replace("{}"), payload);
        EXPECT_EQ(replace(R"({"truckProfile":{}})"), R"({"truckProfile":{},"trucks":{}})") << "the device knows better";
    }
}

TEST(CloudProgressDocumentTests, DistinguishesDamagedFromNewerDocuments) {
    const auto text = Capture(R"({"trucks":{}})")->Serialize();
    // If `what` no longer occurs in the text, replace throws std::out_of_range, so an outdated
    // pattern cannot pass unnoticed.
    const auto changed = [&](std::string_view what, std::string_view with) {
        auto copy = text;
        return copy.replace(copy.find(what), what.size(), with);
    };
    for (const auto& damaged : {changed(R"({"trucks":{}})", R"({"trucks":{"a":{}}})"), changed(":1,", ":2,"),
             changed("abc", ""), changed("checksum", "checksun"), text.substr(0, 99), text + "x", std::string("{}")})
        EXPECT_THROW(CloudProgressDocument::Verify(damaged), Platform::InvalidDataException) << damaged;

    // Left without its closing brace, so that each case can add its own payload and close the
    // object.
    const std::string known = R"({"schemaVersion":1,"ownerKey":")" + Owner + R"(","playerIdentity":"abc")";
    for (const auto& body : {std::string(R"({"schemaVersion":2,"save":[]})"), known + R"(,"payload":{"bakery":{}}})",
             known + R"(,"payload":{"trucks":5}})", known + R"(,"payload":{"adminAdjustments":{"schemaVersion":2}}})",
             known + R"(,"payload":{},"more":1})"}) {
        // Takes off the closing brace to append the checksum of the whole body. With a correct
        // checksum Verify must succeed, and as that call stands outside EXPECT_THROW, only Read
        // may refuse the document.
        const auto newer = body.substr(0, body.size() - 1) + R"(,"checksum":")" + Platform::Sha256Hex(body) + R"("})";
        const auto verified = CloudProgressDocument::Verify(newer);
        EXPECT_THROW(CloudProgressDocument::Read(verified, Owner), Platform::InvalidDataException) << newer;
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
