/*
 * Tests the journal from which the ad policy's state is read back, and the small classes that
 * guard rewarded ads. The helpers build records step by step through the codec: a finished run,
 * then a reservation for an ad, then its outcome or a reward. Each step returns a new record with
 * one more action and a revision higher by one. Tests of damage write a good journal into a
 * payload, change one part and expect a certain message from reading. The messages are compared
 * word for word, so they show which check refused the input.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Ads/InterstitialSaveCodec.h"
#include "Pelmora.Core.Application/Ads/RewardedAdSession.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Core::Application {

using Platform::FailureOf;

namespace {

using Codec = InterstitialSaveCodec;
using Outcome = Domain::InterstitialOutcome;

// Has the form that the codec accepts. The same length in capital letters is refused in a test
// below.
const std::string Identity(64, 'a');
// The first version of the ad policy. The expected numbers in these tests depend on it.
const InterstitialSaveRecord::Tables Tables{*Domain::InterstitialPolicyConfiguration::Tables()[0]};

// Reading a payload without a journal gives a record without actions, to which the first run can
// be added.
InterstitialSaveRecord Empty() {
    return Codec::Read(SaveGamePayloadDocument::Empty(), Tables);
}

// The defaults describe a run that opens the milestone: level 30, one star, truck0. The record is
// taken by value, so a caller that passes a variable keeps it unchanged and can try several next
// steps from it.
InterstitialSaveRecord Round(InterstitialSaveRecord record, const char* id, std::int64_t sequence,
    std::int32_t level = 30, std::int32_t stars = 1, const char* truck = "truck0") {
    return Codec::Round(std::move(record), id, sequence, Identity, truck, level, stars);
}

// Goes through text, so that tests read what a stored save would hold and not the objects that
// were just written.
SaveGamePayloadDocument Saved(const InterstitialSaveRecord& record) {
    auto document = SaveGamePayloadDocument::Empty();
    Codec::Write(document, record);
    return SaveGamePayloadDocument::Parse(document.ToCanonicalJson());
}

// A journal with one action of each kind: a finished run, the decision to show an ad after the run, the ad's outcome,
// and the coins for watching a rewarded ad.
InterstitialSaveRecord Example() {
    // Other tests address these actions by their index, 0 to 3 in this order, and expect revision
    // 4. Inserting an action here would shift the indexes they use.
    auto record = Round(Empty(), "run-1", 5);
    record = Codec::Reserve(std::move(record), "ad-1", "run-1", true);
    record = Codec::Resolve(std::move(record), {"proof-1", "ad-1", Outcome::Shown});
    return Codec::Reward(
        std::move(record), "run-1.rewarded-match", 6, Identity, {"proof-2", "run-1", "truck0", "v1"}, "half");
}

// Changes one member of an action in a stored journal and returns the message with which reading fails.
std::string FailureWith(std::size_t action, const char* member, JsonValue value) {
    // The journal is a string inside the payload, so it is parsed, changed and put back on its
    // own. The number of actions and the stored revision still agree, which leaves the changed
    // member as the only cause of a failure.
    auto journal = CanonicalJson::Parse(Example().JournalJson());
    journal.Member("actions").Item(action).Set(member, std::move(value));
    auto document = Saved(Example());
    document.SetString({"interstitialPolicy"}, "journalJson", CanonicalJson::Serialize(journal));
    return FailureOf([&] { Codec::Read(document, Tables); });
}

}  // namespace

TEST(InterstitialSaveCodec, ReadsTheJournalThatItWrote) {
    const auto record = Example();
    const auto document = Saved(record);
    const auto read = Codec::Read(document, Tables);
    EXPECT_EQ(read.Revision(), 4);
    EXPECT_TRUE(read.MilestoneOpen());
    EXPECT_EQ(read.State()->ConsumedThrough(), 1);
    EXPECT_EQ(read.Sources().Last().ParentId, "run-1");
    EXPECT_TRUE(Codec::HasReservationForRound(read, "run-1"));
    EXPECT_EQ(read.JournalJson(), record.JournalJson());
    // A record without actions cannot be written: a save has either no journal or one with at
    // least one action.
    EXPECT_EQ(FailureOf([] { Saved(Empty()); }), "A recorded transition is required.");
}

TEST(InterstitialSaveCodec, KeepsTheFormatOfExistingSaves) {
    // Sequence, level and stars have different values, so that swapped fields would show. The
    // configuration is stored with the actions, and a journal whose configuration differs is
    // refused on reading.
    EXPECT_EQ(Round(Empty(), "run-1", 5, 7, 2, "truck1").JournalJson(),
        R"({"actions":[{"identity":")" + Identity +
            R"(","kind":"round","level":7,"operationId":"run-1","sequence":5,"stars":2,"truckId":"truck1"}],)"
            R"("configuration":{"cancelled":0,"failed":1,"failure":0,"first":0,"id":"interstitial.op5.confirmed.v1",)"
            R"("milestone":1,"rewarded":1,"scope":0,"unavailable":0},"policyVersion":"interstitial-policy.v2",)"
            R"("schemaVersion":1})");
}

TEST(InterstitialSaveCodec, AdsNeedAWinAtLevel30InTheFirstTruck) {
    // Ads do not begin after these runs: one without a star, one at level 31 and one in another truck.
    EXPECT_FALSE(Round(Empty(), "run", 1, 30, 0).MilestoneOpen());
    EXPECT_FALSE(Round(Empty(), "run", 1, 31, 3).MilestoneOpen());
    EXPECT_FALSE(Round(Empty(), "run", 1, 30, 3, "truck1").MilestoneOpen());
    // The second run is at level 3 without a star, yet the milestone stays open once the first has
    // opened it. Only one of the two runs enters the count.
    const auto open = Round(Round(Empty(), "run", 1, 30, 1), "next", 2, 3, 0);
    EXPECT_TRUE(open.MilestoneOpen());
    EXPECT_EQ(open.State()->CountedRoundsTotal(), 1);
    EXPECT_TRUE(Codec::Eligibility(open, "run").FirstTruckMilestoneOpen);
    EXPECT_EQ(FailureOf([&] { Codec::Eligibility(open, "other"); }),
        "The actual completed round needs its atomic source receipt.");
}

TEST(InterstitialSaveCodec, RefusesActionsThatBreakThePolicy) {
    // These records serve as starting points for many attempts. An attempt that fails works on a
    // copy and leaves them as they are.
    const auto one = Round(Empty(), "run-1", 5);
    const auto two = Round(one, "run-2", 6);
    const auto reserved = Codec::Reserve(two, "ad", "run-2", true);
    const auto reserve = [](const InterstitialSaveRecord& record, const char* decision, const char* round,
                             bool remote) {
        return FailureOf([&] { Codec::Reserve(record, decision, round, remote); });
    };
    // A reservation must name the latest run. "run-1" is known but followed by "run-2", while
    // "run-3" was never recorded, hence the two different messages.
    EXPECT_EQ(reserve(two, "ad", "run-1", true), "Reservation uses an old round.");
    EXPECT_EQ(reserve(two, "ad", "run-3", true), "Reservation references an unknown completed round.");
    EXPECT_EQ(reserve(two, "ad", "run-2", false), "Stored reservation was not eligible and due.");
    EXPECT_EQ(reserve(reserved, "ad-2", "run-2", true), "A completed round already has its one reservation.");

    const std::string badSource = "Source identity or sequence is invalid.";
    // After "run-1" with sequence 5, the next run needs both a higher sequence and a new id. The
    // first attempt repeats the 5, the second the id, and the third has an identity in capital
    // letters.
    EXPECT_EQ(FailureOf([&] { Round(one, "run-2", 5); }), badSource);
    EXPECT_EQ(FailureOf([&] { Round(one, "run-1", 6); }), badSource);
    EXPECT_EQ(FailureOf([&] { Codec::Round(one, "run-2", 6, std::string(64, 'A'), "truck0", 1, 1); }), badSource);
    EXPECT_EQ(FailureOf([&] { Round(one, "run-2", 6, 1, 4); }), "Round stars are outside the actual settlement range.");
    EXPECT_EQ(FailureOf([&] { Round(one, "run-2", 6, 100); }), "Interstitial receipts are invalid or unsupported.");

    const auto ended = Codec::Resolve(reserved, {"proof", "ad", Outcome::Failed});
    // Two runs, the reservation and its failure make revision 4. An outcome that comes later with
    // a new proof is still recorded, as revision 5, but the same proof is refused a second time.
    EXPECT_EQ(Codec::Resolve(ended, {"late", "ad", Outcome::Shown}).Revision(), 5);
    EXPECT_EQ(FailureOf([&] { Codec::Resolve(ended, {"proof", "ad", Outcome::Failed}); }),
        "Interstitial receipt is duplicate, conflicting or orphaned.");

    const auto reward = [](const InterstitialSaveRecord& record, const char* proof, const char* truck) {
        return FailureOf(
            [&] { Codec::Reward(record, "reward-2", 9, Identity, {proof, "run-1", truck, "v1"}, "half"); });
    };
    // `one` holds "run-1" for truck0, so a reward that names truck1 matches no run. In the example
    // that run already has its reward, so a fresh proof does not earn another.
    EXPECT_EQ(reward(one, "proof", "truck1"), "Verified reward needs its actual atomic round source.");
    EXPECT_EQ(reward(Example(), "new-proof", "truck0"), "A Rewarded proof or settled round is already granted.");
    EXPECT_EQ(one.Revision(), 1) << "the earlier record stays as it was";
}

TEST(InterstitialSaveCodec, RefusesDamagedJournals) {
    const std::string invalid = "Interstitial receipts are invalid or unsupported.";
    EXPECT_EQ(FailureWith(0, "extra", 1), "Interstitial receipt has missing or unknown fields.");
    EXPECT_EQ(FailureWith(0, "kind", "party"), "Unknown interstitial journal action.");
    EXPECT_EQ(FailureWith(0, "truckId", 1), "Interstitial truckId must be a string.");
    // 2^31 is one more than a 32-bit integer can hold. It must be refused and not wrap around to a
    // negative level.
    EXPECT_EQ(FailureWith(0, "level", std::int64_t{1} << 31), invalid);
    // Reading applies the policy to the stored actions again. A reservation that is well formed
    // but was not allowed fails with the same message as in Codec::Reserve, while a flag of 2
    // already fails as a value.
    EXPECT_EQ(FailureWith(1, "remote", 0), "Stored reservation was not eligible and due.");
    EXPECT_EQ(FailureWith(1, "adFree", 1), "Stored reservation was not eligible and due.");
    EXPECT_EQ(FailureWith(1, "adFree", 2), "Boolean flag must be 0 or 1.");
    EXPECT_EQ(FailureWith(2, "outcome", 4), invalid);

    // Changes the object around the journal, not the actions inside it.
    const auto failure = [](const char* member, JsonValue value) {
        auto document = Saved(Example());
        document.EditObject({"interstitialPolicy"}).Set(member, value);
        return FailureOf([&] { Codec::Read(document, Tables); });
    };
    const std::string inexact = "Interstitial policy requires an exact supported versioned object.";
    EXPECT_EQ(failure("revision", 0), inexact);
    EXPECT_EQ(failure("schemaVersion", 2), inexact);
    EXPECT_EQ(failure("extra", 1), inexact);
    // The example has four actions, so a stored revision of 3 contradicts them.
    EXPECT_EQ(failure("revision", 3), "Interstitial revision differs from its ordered receipts.");
    EXPECT_EQ(failure("journalJson", "["), invalid);
    std::string journal(Example().JournalJson());
    journal.replace(journal.find("\"first\":0"), 9, "\"first\":1");
    EXPECT_EQ(failure("journalJson", journal), "Interstitial policy/configuration version is unsupported.");
}

TEST(InterstitialSaveCodec, ReadsOldRewardsAndExtraWhiteSpace) {
    auto journal = CanonicalJson::Parse(Example().JournalJson());
    // Without the member, reading assumes the full reward, although the example was made with
    // "half". The member is not added to the journal, and only the white space around it
    // disappears.
    journal.Member("actions").Item(3).Remove("rewardPolicy");
    const auto canonical = CanonicalJson::Serialize(journal);
    auto document = Saved(Example());
    document.SetString({"interstitialPolicy"}, "journalJson", " " + canonical + "\n");
    const auto read = Codec::Read(document, Tables);
    EXPECT_EQ(read.JournalJson(), canonical);
    EXPECT_EQ(read.Sources().Last().RewardPolicy, "post-game-reward.full.v1");
}

TEST(RewardedAdSession, EarnsItsRewardOnce) {
    RewardedAdSession session;
    // A reward counts only after the show has begun. It may still arrive after the ad was closed,
    // and a later failure does not take it back.
    EXPECT_FALSE(session.OnRewarded());
    EXPECT_TRUE(session.BeginShow());
    EXPECT_FALSE(session.BeginShow());
    session.OnClosed();
    EXPECT_FALSE(session.IsRewarded());
    EXPECT_TRUE(session.OnRewarded());
    EXPECT_FALSE(session.OnRewarded());
    session.OnFailed();
    EXPECT_TRUE(session.IsRewarded());
}

TEST(VerifiedPostGameRewardProof, RefusesInvalidIds) {
    // 128 characters are accepted and 129 are not. A blank id and one with a line break are
    // refused too.
    EXPECT_NO_THROW(VerifiedPostGameRewardProof("proof", "run", "truck0", std::string(128, 'v')));
    for (const auto& bad : {std::string(" "), std::string("a\nb"), std::string(129, 'v')})
        EXPECT_THROW(VerifiedPostGameRewardProof(bad, "run", "truck0", "v1"), Platform::ArgumentException);
}

}  // namespace Pelmora::Core::Application
