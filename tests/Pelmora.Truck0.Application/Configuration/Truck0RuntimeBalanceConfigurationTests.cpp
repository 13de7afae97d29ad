/*
 * Builds a balance for levels 1 to 99 in code, turns it into text and parses it back, then damages
 * that text in one place at a time to see which check of Parse answers. Parse goes from JSON
 * syntax over property names and value ranges to the fingerprint, so a changed value that passes
 * the earlier checks is still caught by the last. The fingerprints of fixtures made from the
 * balance are pinned as well, because recorded runs are tied to them.
 */
#include <cstdlib>
#include <fstream>
#include <iterator>

#include <gtest/gtest.h>

#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Truck0::Application {

namespace {

// The pinned fingerprints depend on both arguments: levels 1 to 4 get 20 and the later ones 26.
Truck0RuntimeBalanceConfiguration Current() {
    return Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(
        15000, [](std::int32_t level) { return level < 5 ? 20 : 26; });
}

// Changes one part of a valid text and returns the error message of Parse.
std::string Refusal(std::string_view replaced, std::string_view by) {
    std::string text = Current().Serialize();
    // Replaces the first occurrence only, so a part that many levels share is changed in the first
    // of them. If the part does not occur, replace throws outside FailureOf and the test fails
    // instead of comparing an unchanged text.
    text.replace(text.find(replaced), replaced.size(), by);
    return Platform::FailureOf([&] { Truck0RuntimeBalanceConfiguration::Parse(text); });
}

}  // namespace

TEST(Truck0RuntimeBalance, AcceptsTheGamesBalanceFile) {
    const char* resources = std::getenv("PELMORA_RESOURCES");
    if (!resources) GTEST_SKIP() << "run by hand, without the game's resources";
    std::ifstream file(std::string(resources) + "/Truck0/Configuration/truck0-runtime-balance.v2.json");
    const std::string text(std::istreambuf_iterator<char>(file), {});
    EXPECT_EQ(Platform::FailureOf([&] { Truck0RuntimeBalanceConfiguration::Parse(text); }), "none");
}

TEST(Truck0RuntimeBalance, ParsesItsOwnSerializedText) {
    const auto balance = Current();
    EXPECT_EQ(balance.Fingerprint(), "4dbe6012381cd824e9aa70a35df5b8ac3efd4509ad7724642b35a2b41161adf6");
    const auto text = balance.Serialize();
    // A comment after the JSON is accepted, and it is gone when the result is serialized again.
    EXPECT_EQ(Truck0RuntimeBalanceConfiguration::Parse(text + " // approved").Serialize(), text);
    EXPECT_TRUE(text.ends_with("      \"teaPatienceBonusMilliseconds\": 0\n    }\n  ]\n}\n"));
    EXPECT_THROW(balance.RequireLevel(100), Platform::ArgumentOutOfRangeException);
}

TEST(Truck0RuntimeBalance, RefusesInvalidOrEditedBalanceFiles) {
    const std::string reordered = "Runtime balance properties are missing, reordered, or unknown.";
    const std::string noJson = "Runtime balance is not valid strict JSON.";
    EXPECT_EQ(Refusal("\"status\"", "\"state\""), reordered);
    EXPECT_EQ(Refusal("\"level\": 1,", "\"level\": 1, \"more\": 1,"), reordered);
    // A repeated key is refused as bad JSON, before the property names are compared; an unknown
    // key gets as far as that comparison.
    EXPECT_EQ(Refusal("\"level\": 1,", "\"level\": 1, \"level\": 1,"), noJson);
    // The inner closing braces are indented, so this part matches the end of the text alone and
    // puts a second JSON value after the first.
    EXPECT_EQ(Refusal("\n}\n", "\n}{}"), noJson);
    EXPECT_EQ(Refusal("true", "\"true\""), "activationEligible does not match the approved runtime contract.");
    EXPECT_EQ(
        Refusal("\"" + Current().Fingerprint() + "\"", "\"\""), "configurationFingerprint must be a non-empty string.");
    EXPECT_EQ(Refusal("\"truck0-runtime-balance.v2\"", "2"), "schemaVersion must be a non-empty string.");
    EXPECT_EQ(Refusal("\"conserved-triplet-wave\"", "\" \""), "arrivalModel must be a non-empty string.");
    // A fraction is refused even when it is zero.
    EXPECT_EQ(Refusal("15000", "15000.0"), "patienceMilliseconds must be an integer.");
    EXPECT_EQ(Refusal("\"level\": 1,", "\"level\": 2147483648,"), "level is outside Int32 range.");
    EXPECT_EQ(
        Refusal("\"level\": 3,", "\"level\": 4,"), "Runtime balance levels must be contiguous and ordered Lv.1-99.");
    EXPECT_EQ(Refusal("19500", "7800"), "baseWaveBudgetMilliseconds");
    // The means are a third of the budget: 19503 / 3 = 6501 no longer fits the stored 6500. With
    // 19501 the third still rounds to 6500, so that change, tried last below, is left to the
    // fingerprint.
    EXPECT_EQ(Refusal("19500", "19503"), "Runtime triplet-wave means must be derived from the conserved budget.");
    EXPECT_EQ(Refusal("\"timeoutPenalty\": 20", "\"timeoutPenalty\": 101"), "TimeoutPenalty");
    // Zero is within the range of the penalty, unlike 101, so nothing but the fingerprint notices
    // the edit.
    EXPECT_EQ(Refusal("\"timeoutPenalty\": 20", "\"timeoutPenalty\": 0"),
        "Runtime balance fingerprint does not match its canonical level data.");
    EXPECT_EQ(Refusal("19500", "19501"), "Runtime balance fingerprint does not match its canonical level data.");
}

TEST(Truck0RuntimeBalance, KeepsTheConfigurationOfRecordedRuns) {
    const auto balance = Current();
    const auto& catalog = Truck0ShopCatalog::Tables()[2];
    const Truck0ShopGameplayLoadout nothing(*catalog, {}), everything(*catalog, catalog->ItemIds());
    const auto first = balance.RequireLevel(1).CreateFixture(nothing);
    EXPECT_EQ(first.Fingerprint(), "503f14083527fb679811ee3e7d0cd430c3c680253e6e2526f3d4a369b3146a6b");
    EXPECT_EQ(
        first.WithTutorialPatience().Fingerprint(), "dad24330becb8de969c56baf7af3ac261097fe943fc818578b34d2f8d3c7b651");
    // The first and last level, with an empty and a full loadout, cover the corners; building the
    // interval sequence must succeed in all four.
    for (const std::int32_t level : {1, 99})
        for (const auto* loadout : {&nothing, &everything}) {
            const auto fixture = balance.RequireLevel(level).CreateFixture(*loadout);
            EXPECT_NO_THROW(fixture.DynamicArrival()->CreateIntervalSequence()) << "waves of every size fit";
        }

    // The older rules must stay selectable, with their own id and tea recovery time, since a run
    // recorded under them needs the same fixture again.
    const auto older = balance.RequireLevel(1).CreateFixture(nothing, Truck0RunRules::PreBR100526);
    EXPECT_TRUE(older.FixtureId().ends_with(".wave3.v1"));
    EXPECT_EQ(older.Tea()->RecoveryMilliseconds, 1000);
}

}  // namespace Pelmora::Truck0::Application
