/*
 * Checks that DailyRewardSaveCodec writes a single daily reward event as the JSON of a whole day
 * and reads it back. Damaged texts are made by taking what the codec wrote and changing one part
 * of it, so the rest stays valid. Damage is reported as an exception, whereas a well-formed day
 * that doesn't hold exactly one event gives no result.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSaveCodec.h"

namespace Pelmora::Core::Application {

using Domain::DailyRewardEvent;

namespace {

// Changes the first match and leaves later ones alone. If `part` isn't there, std::string::replace
// throws std::out_of_range, so a case that no longer fits the text can't pass unnoticed.
std::string Replaced(std::string text, std::string_view part, std::string_view by) {
    return text.replace(text.find(part), part.size(), by);
}

}  // namespace

TEST(DailyRewardSaveCodecTests, ReadsTheEventsThatItWrote) {
    // The odd zone name holds quotation marks and a letter outside ASCII, so it survives only if
    // the codec escapes and decodes text correctly.
    const Domain::DailyRewardDay day("2026-03-01", "Europe/Berlin"), odd("2026-03-01", "\"Zürich\"");
    const DailyRewardEvent events[] = {
        DailyRewardEvent::CheckIn(day, "a"),
        DailyRewardEvent::RoundCompleted(day, "b", "truck1", true, 3),
        DailyRewardEvent::RoundCompleted(odd, "c", "truck0", false, 0),
        DailyRewardEvent::VerifiedPostGameReward(day, "d", "truck0"),
        DailyRewardEvent::PermanentTruckStarUpgrade(day, "e", "truck2", 3, 5),
    };
    for (const auto& event : events) {
        const auto text = DailyRewardSaveCodec::WriteSingleEvent(event);
        for (const auto& form : {text, " " + text}) {  // additional white space is allowed
            const auto read = DailyRewardSaveCodec::ReadSingleEvent(form);
            ASSERT_TRUE(read) << form;
            EXPECT_EQ(read->Id, event.Id);
            EXPECT_TRUE(read->Matches(event)) << form;
        }
    }
    // Pins the stored text: keys in alphabetical order, `won` as a number, and the star fields
    // that a completed round doesn't use written as 0.
    EXPECT_EQ(DailyRewardSaveCodec::WriteSingleEvent(events[1]),
        R"({"claims":[],"dayKey":"2026-03-01","events":[{"currentTruckStars":0,"dayKey":"2026-03-01","id":"b",)"
        R"("kind":1,"lockedTimeZoneIdentity":"Europe/Berlin","previousTruckStars":0,"stars":3,"truckId":"truck1",)"
        R"("won":1}],"lockedTimeZoneIdentity":"Europe/Berlin","policyVersion":"daily-rewards.v1","schemaVersion":1})");
}

TEST(DailyRewardSaveCodecTests, RefusesDamagedEvents) {
    const auto text = DailyRewardSaveCodec::WriteSingleEvent(
        DailyRewardEvent::RoundCompleted({"2026-03-01", "Europe/Berlin"}, "b", "truck1", true, 3));
    constexpr auto Invalid = "Daily reward receipts are invalid or unsupported.";
    // Since the first match is replaced, a new date changes the day and not its event, while a new
    // time zone changes the event and not its day. Either way the two disagree. A won round with 0
    // stars is refused, though a lost round with 0 stars is read above. 2147483648 is one more
    // than a 32-bit int can hold.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"{", "[", Invalid},
        {R"("2026-03-01")", R"("2026-03-02")", Invalid},  // the event belongs to another day
        {R"("2026-03-01")", R"("2026-02-30")", Invalid},
        {R"("Europe/Berlin")", R"("Asia/Tokyo")", Invalid},
        {R"("id":"b")", R"("id":"B")", Invalid},
        {R"("kind":1)", R"("kind":4)", Invalid},
        {R"("stars":3)", R"("stars":0)", Invalid},
        {R"("stars":3)", R"("stars":2147483648)", Invalid},
        {R"(rewards.v1)", R"(rewards.v0)", Invalid},
        {R"("schemaVersion":1)", R"("schemaVersion":2)", Invalid},
        {R"("won":1)", R"("won":2)", "Daily event won must be 0 or 1."},
        {R"(,"won":1)", "", "Daily receipt has missing or unknown fields."},
        {R"("claims":[])", R"("claims":{})", "Daily claims must be an array."},
    };
    for (const auto& [part, replacement, message] : cases) {
        const auto changed = Replaced(text, part, replacement);
        try {
            DailyRewardSaveCodec::ReadSingleEvent(changed);
            ADD_FAILURE() << changed;
        } catch (const Platform::InvalidDataException& failure) {
            EXPECT_STREQ(failure.what(), message) << changed;
        }
    }
    // The search starts at "events" because the empty `claims` array has brackets of its own. The
    // event itself contains no ']', so the next one ends the array.
    const auto start = text.find('[', text.find("events")) + 1;
    const auto event = text.substr(start, text.find(']', start) - start);
    // ReadSingleEvent returns none for a day without events, and for a day with two events.
    EXPECT_FALSE(DailyRewardSaveCodec::ReadSingleEvent(Replaced(text, event, "")));
    // The second event gets the id "c", so that the number of events decides here and not a
    // repeated id.
    EXPECT_FALSE(DailyRewardSaveCodec::ReadSingleEvent(
        Replaced(text, event, event + "," + Replaced(event, R"("id":"b")", R"("id":"c")"))));
}

}  // namespace Pelmora::Core::Application
