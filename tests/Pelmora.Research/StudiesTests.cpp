/*
 * Writes runs as documents, plays them, and checks that one document gives one outcome and that a
 * changed document is refused with the right reason. Text goes from Studies::Write, through an
 * edit by hand in some tests, to Studies::Play, which judges it before there is a result.
 */
#include "Pelmora.Research/Studies.h"

#include <gtest/gtest.h>

#include "Pelmora.Research/Truck2/Truck2ResearchProfile.h"
#include "Pelmora.Research/Truck3/Truck3ResearchProfile.h"

namespace Pelmora::Research {
namespace {

// The reason why a document is refused, or "".
std::string Refusal(const std::string& json) {
    // Catches only the exception for invalid data. Any other exception leaves the helper and fails
    // the test, so it cannot pass for a refusal.
    try {
        Studies::Play(json);
    } catch (const Platform::InvalidDataException& error) {
        return error.what();
    }
    return "";
}

// Works on a copy and replaces the first match only, so one written document serves all the edits.
std::string Changed(std::string json, std::string_view from, std::string_view to) {
    const auto at = json.find(from);
    EXPECT_NE(at, std::string::npos) << from;
    return json.replace(at, from.size(), to);
}

TEST(Studies, GiveTheSameRunToEverybody) {
    for (const char* truck : {"truck2", "truck3"}) {
        const auto document = Studies::Write(truck, 20, 5);
        // Playing the text twice must give one hash, while seed 6 must give another, which shows
        // that the hash depends on the run. The coins make sure that two runs in which nothing was
        // sold are not what is compared.
        const auto played = Studies::Play(document);
        EXPECT_EQ(played.Recorded.OutcomeHash, Studies::Play(document).Recorded.OutcomeHash);
        EXPECT_NE(played.Recorded.OutcomeHash, Studies::Play(Studies::Write(truck, 20, 6)).Recorded.OutcomeHash);
        EXPECT_GT(played.Settlement.TotalCoins, 0);
    }
}

TEST(Studies, RefuseWhatWasChangedByHand) {
    const auto burger = Studies::Write("truck2", 20, 5), cake = Studies::Write("truck3", 20, 5);
    // A changed value passes as a document and is caught by the fingerprint, whereas a renamed
    // field is refused as a document.
    EXPECT_EQ(Refusal(Changed(burger, "\"seed\": 5", "\"seed\": 6")),
        "Burger research fingerprint does not match its contents.");
    EXPECT_EQ(Refusal(Changed(burger, "\"seed\"", "\"Seed\"")), "Invalid Burger research document.");
    EXPECT_EQ(Refusal(Changed(burger, "\"e2-0\"", "\"e2-1\"")), "Invalid Burger research parameters or ownership.");
    EXPECT_EQ(Refusal(Changed(burger, "profile.v3", "profile.v1")),
        "Burger research source/schema does not match this catalog.");
    // Here the shape of the prices is judged: 2.5 is a number, but not a whole one.
    EXPECT_EQ(Refusal(Changed(cake, "[6,6,0,2", "[6,6,0,2.5")),
        "Bundt Cake prices require fourteen integer half-coin units.");
    EXPECT_EQ(Refusal(Changed(cake, "independent30", "independent40")),
        "Bundt Cake research source or policy does not match.");
    EXPECT_EQ(
        Refusal(Changed(cake, "\"level\": 20", "\"level\": 10")), "Invalid Bundt Cake research values or ownership.")
        << "not for sale yet";
}

TEST(Studies, KnowTheBurgerTruckOfOld) {
    using namespace Truck2::Application;
    using Truck2::Domain::BurgerArrivalMode;
    for (const auto mode : {BurgerArrivalMode::LegacyFixed, BurgerArrivalMode::ConservedTriplet}) {
        // Both arrival modes must survive the way to JSON and back, together with the older
        // economy that the last argument selects. The mode is read from the loadout, so it must
        // also take effect and not just be stored.
        const Truck2ResearchProfile old(
            {30, 9, {"e2", "e0-0"}}, BurgerRuntimeParameters(7500, 20'000, 15, 24, {}, mode, true));
        const auto again = Truck2ResearchProfile::ImportJson(old.ExportJson());
        EXPECT_EQ(again.Fingerprint(), old.Fingerprint());
        EXPECT_EQ(again.EffectiveLoadout().ArrivalMode, mode);
    }
}

}  // namespace
}  // namespace Pelmora::Research
