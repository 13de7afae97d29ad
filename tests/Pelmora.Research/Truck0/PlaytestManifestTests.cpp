/*
 * Feeds invented studies to the parsers of two playtest manifests, one for levels 6 to 99 and one
 * for the runs after level 99, and checks the balance that comes out. LevelStudy and PostCapStudy
 * each start as a set of artifacts that the parser accepts. Tests of refusals mostly change a
 * value and then sign the set, so that the content is refused and not a wrong digest. Another test
 * sends the same studies through Truck0Research, each packed into a single document.
 */
#include <functional>

#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Research/Truck0/Truck0PostCapPlaytestManifest.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestManifest.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"
#include "Platform.Base/Sha256.h"

// These tests use invented results of balance studies.
namespace Pelmora::Research {

using Core::Application::CanonicalJson;
using Core::Application::JsonValue;
using Truck0::Application::Truck0ShopCatalog;
using Truck0::Application::Truck0ShopGameplayLoadout;

namespace {

// Returns the study's result with a matching hash, as if a developer had reviewed it.
ReviewedArtifact Sign(const JsonValue& artifact) {
    // The digest covers exactly this canonical text. The evidence hash is not computed: it is the
    // short name that the artifact carries, such as "search", so the artifact must have that
    // field.
    const auto text = CanonicalJson::Serialize(artifact);
    return {text, Platform::Sha256Hex(text), std::string(artifact.ReadText("evidenceHash").value())};
}

// Four artifacts tied together by evidence hashes: Search names Parent and Ownership, Ownership
// names Parent, and Audit names Search as its source. Evidence() signs the artifacts as they are
// at that moment, so a change must be made before calling it.
struct LevelStudy {
    JsonValue Search = JsonValue::Object({{"schemaVersion", "truck0-ownership-band-penalty-search.v1"},
        {"status", "expanded-penalty-grid-finalist-awaiting-human-approval"}, {"candidateFingerprint", "candidate"},
        {"evidenceHash", "search"}, {"parentEvidenceHash", "parent"}, {"ownershipEvidenceHash", "ownership"},
        {"allPurchasingPointTargetsMet", true}, {"allPurchasingConfidenceGuardrailsMet", true},
        {"allSkilledGuardrailsMet", true}, {"activationEligible", false}, {"selectedBands", JsonValue::Array()}});
    // Starts with the fields of Search, so Search must stay declared before it. The constructor
    // then replaces the schema version, status and evidence hash and adds the link to Search.
    JsonValue Audit = Search;
    JsonValue Parent = JsonValue::Object({{"schemaVersion", "truck0-resolved-compensated-search.v1"},
        {"status", "candidate-finalist-awaiting-human-approval"}, {"evidenceHash", "parent"},
        {"activationEligible", false}, {"selectedBands", JsonValue::Array()}});
    // The balanced strategy stands second, so that it has to be found by its id. Of its items, d0
    // is first bought at level 20; d1 has a null median, and the tests expect it in no loadout.
    JsonValue Ownership = JsonValue::Object({{"schemaVersion", "truck0-ownership-journey.v1"},
        {"status", "candidate-evidence-not-approval"}, {"evidenceHash", "ownership"}, {"parentEvidenceHash", "parent"},
        {"activationEligible", false}, {"catalogFingerprint", Truck0ShopCatalog::Newest()->Fingerprint()},
        {"strategies",
            JsonValue::Array({JsonValue::Object({{"strategyId", "hoarder"}}),
                JsonValue::Object({{"strategyId", "balanced"},
                    {"itemTimings",
                        JsonValue::Array({JsonValue::Object({{"itemId", "d0"}, {"firstPurchaseLevelMedian", 20}}),
                            JsonValue::Object({{"itemId", "d1"}, {"firstPurchaseLevelMedian", JsonValue()}})})}})})}});

    LevelStudy() {
        Audit.Set("schemaVersion", "truck0-ownership-band-penalty-audit.v1");
        Audit.Set("status", "expanded-penalty-finalist-audit-passed-awaiting-human-approval");
        Audit.Set("evidenceHash", "audit");
        Audit.Set("sourcePenaltyEvidenceHash", "search");
        // The study `Search` has nine bands (ranges of levels), the earlier study `Parent` has 21.
        for (int band = 0; band < 9; ++band) {
            // Bands are ten levels long (6-15, 16-25 and so on), but the last runs from 86 to 99.
            // The first has even arrivals and no compensation, and the others refer to Parent.
            // Patience and penalty contain the band's number, so that a test can tell which band a
            // value came from.
            const bool isFirst = band == 0;
            Search.Member("selectedBands")
                .Add(JsonValue::Object({{"bandId", "band-" + std::to_string(band)}, {"levelStart", 6 + 10 * band},
                    {"levelEnd", band == 8 ? 99 : 15 + 10 * band},
                    {"arrivalModel", isFirst ? "uniform-5s-10s" : "parent-phased-erlang"},
                    {"basePatienceMilliseconds", 20'000 - band}, {"timeoutPenalty", 20 + band},
                    {"compensationMode", isFirst ? "none" : "parent"}}));
        }
        // Bands of four levels (6-9, 10-13 and so on), the last again from 86 to 99. Their limits
        // differ from those of Search: levels 14 to 17 share a band here, while Search changes
        // bands between 15 and 16.
        for (int band = 0; band < 21; ++band)
            Parent.Member("selectedBands")
                .Add(JsonValue::Object({{"levelStart", 6 + 4 * band}, {"levelEnd", band == 20 ? 99 : 9 + 4 * band},
                    {"warmupMeanIntervalMilliseconds", 9000 + band}, {"mainMeanIntervalMilliseconds", 8000 + band},
                    {"finaleMeanIntervalMilliseconds", 7000 + band},
                    {"recipeComponentPatienceBonusMilliseconds", 1000 + band},
                    {"teaPatienceBonusMilliseconds", 2000}}));
    }
    Truck0PlaytestEvidence Evidence() const {
        return {"candidate", Sign(Search), Sign(Audit), Sign(Parent), Sign(Ownership)};
    }
};

// A chain of three stages and a long run, in which each artifact after the first names the
// evidence hash of the one before it. Stage() builds the three stages, which differ in their names
// and links. The constructor puts the eight templates into Holdout, and the tests expect their
// figures in the manifest's runs.
struct PostCapStudy {
    JsonValue Discovery = Stage("discovery", "confirmation", "");
    JsonValue Confirmation = Stage("confirmation", "holdout", "discovery");
    JsonValue Holdout = Stage("holdout", "long-run", "confirmation");
    // The drift of -3 is still accepted, while a test below expects -3.01 to be refused, and
    // likewise 255 runs per profile.
    JsonValue LongRun = JsonValue::Object({{"schemaVersion", "truck0-post-cap-long-run.v1"},
        {"status", "long-run-passed-awaiting-human-playtest"}, {"candidateFingerprint", "candidate"},
        {"sourceHoldoutEvidenceHash", "holdout"}, {"evidenceHash", "long-run"}, {"activationEligible", false},
        {"allProfilesCoveredRequiredRunsAndCycles", true}, {"overallDifficultyGuardrailsMet", true},
        {"earlyLateStabilityGuardrailsMet", true}, {"noUpgradeLeakageOrOverflow", true}, {"profileCount", 10'000},
        {"runsPerProfile", 256}, {"minimumCompletedCycles", 16}, {"atLeastOneStarEarlyToLateDriftPercentagePoints", -3},
        {"coinsPerMinuteEarlyToLateDriftPercent", CanonicalJson::Parse("4.99")}});

    PostCapStudy() {
        // Ids count from 1, and the penalty is 20 plus the number, so template 3 has 23. The
        // middle of 6000 and 9000 is 7500, the mean interval that the tests expect where a
        // playtest changed nothing.
        for (int number = 1; number <= 8; ++number)
            Holdout.Member("selectedTemplates")
                .Add(JsonValue::Object({{"templateId", "post-cap-" + std::to_string(number)},
                    {"minimumIntervalMilliseconds", 6000}, {"maximumIntervalMilliseconds", 9000},
                    {"patienceMilliseconds", 18'000}, {"timeoutPenalty", 20 + number}}));
    }
    static JsonValue Stage(const std::string& stage, const std::string& next, const std::string& source) {
        return JsonValue::Object({{"schemaVersion", "truck0-post-cap-robust-template-search.v1"}, {"stage", stage},
            {"status", "robust-" + stage + "-awaiting-" + next}, {"candidateFingerprint", "candidate"},
            {"evidenceHash", stage}, {"sourceEvidenceHash", source}, {"activationEligible", false},
            {"selectedTemplates", JsonValue::Array()}});
    }
    Truck0PostCapPlaytestManifest Parse() const {
        return Truck0PostCapPlaytestManifest::Parse(
            {"candidate", Sign(Discovery), Sign(Confirmation), Sign(Holdout), Sign(LongRun), "adjusted", "remarks"},
            std::make_shared<const Truck0ShopGameplayLoadout>(
                *Truck0ShopCatalog::Newest(), std::span<const std::string>()));
    }
};

}  // namespace

TEST(Truck0RepresentativePlaytestManifest, GivesEachLevelItsCustomersAndItems) {
    const auto manifest = Truck0RepresentativePlaytestManifest::Parse(LevelStudy().Evidence());

    // Level 15 is the last of the first band. Its mean of 7500 is the middle of 5 s and 10 s.
    const auto& even = manifest.RequireAuditedBand(15);
    EXPECT_EQ(even.Timing.WarmupMeanIntervalMilliseconds, 7500);
    EXPECT_EQ(even.Timing.PatienceMilliseconds, 20'000);
    // Compensation is "none" in this band, so the bonus of 2000 in Parent does not apply.
    EXPECT_EQ(even.TeaPatienceBonusMilliseconds, 0);
    const auto& phased = manifest.RequireAuditedBand(16);  // in the second band of `Search`, the third of `Parent`
    EXPECT_EQ(phased.BandId, "band-1");
    // The mean interval and the recipe bonus come from band 2 of Parent (8000 + 2 and 1000 + 2),
    // but the penalty comes from band 1 of Search (20 + 1).
    EXPECT_EQ(phased.Timing.MainMeanIntervalMilliseconds, 8002);
    EXPECT_EQ(phased.Timing.TimeoutPenalty, 21);
    EXPECT_EQ(phased.RecipeComponentPatienceBonusMilliseconds, 1002);
    EXPECT_THROW(manifest.RequireAuditedBand(5), Platform::ArgumentOutOfRangeException);

    // An item belongs to the loadout from its median level on: d0 with 20 is absent at level 19
    // and present at 20.
    EXPECT_TRUE(manifest.RequireBalancedLoadout(19)->PurchasedItemIds.empty());
    EXPECT_EQ(manifest.RequireBalancedLoadout(20)->PurchasedItemIds, std::vector<std::string>{"d0"});

    const auto scenario = manifest.CreateScenario(24);
    EXPECT_EQ(scenario.EvidenceHash, "audit");
    // Level 24 lies in band 4 of Parent (22-25), whose main mean is 8004; the minimum interval is
    // half of that.
    EXPECT_EQ(scenario.CreateFixture().DynamicArrival()->MinimumIntervalMilliseconds, 4002);
    // Level 7 lies within the first band, yet has no scenario: CreateScenario accepts fewer levels
    // than RequireAuditedBand.
    EXPECT_THROW(manifest.CreateScenario(7), Platform::ArgumentOutOfRangeException);
}

TEST(Truck0RepresentativePlaytestManifest, RefusesStudiesChangedAfterTheirReview) {
    auto evidence = LevelStudy().Evidence();
    auto& search = evidence.Search;
    search.Text = "{\n" + search.Text.substr(1);
    // The digest is taken while the text has a plain "\n". The "\r" goes in afterwards and the
    // digest must still fit, so the parser has to treat "\r\n" like "\n".
    search.Digest = Platform::Sha256Hex(search.Text);
    search.Text.insert(1, "\r");  // Windows line ends do not matter
    EXPECT_EQ(Platform::FailureOf([&] { Truck0RepresentativePlaytestManifest::Parse(evidence); }), "none");
    // The JSON still means the same, but the digest no longer fits the text.
    search.Text += ' ';
    EXPECT_EQ(Platform::FailureOf([&] { Truck0RepresentativePlaytestManifest::Parse(evidence); }),
        "The penalty search artifact does not match the reviewed canonical content.");

    // Each case makes one change, and the message shows which check caught it. The tenth band is
    // an empty object, yet its number is reported and not its absent fields. Band 3 normally
    // starts at 36, so 37 leaves level 36 without a band.
    const std::pair<const char*, std::function<void(LevelStudy&)>> cases[] = {
        {"activationEligible does not match the reviewed finalist contract.",
            [](LevelStudy& study) { study.Audit.Set("activationEligible", true); }},
        {"parentEvidenceHash does not match the reviewed finalist contract.",
            [](LevelStudy& study) { study.Ownership.Set("parentEvidenceHash", "another"); }},
        {"The penalty finalist must contain exactly nine selected bands.",
            [](LevelStudy& study) { study.Search.Member("selectedBands").Add(JsonValue::Object()); }},
        {"Penalty bands must cover Lv.6-99 contiguously and in order.",
            [](LevelStudy& study) { study.Search.Member("selectedBands").Item(3).Set("levelStart", 37); }},
        {"Compensated parent bands must end at Lv.99.",
            [](LevelStudy& study) { study.Parent.Member("selectedBands").Item(20).Set("levelEnd", 98); }},
        {"The penalty finalist contains an unsupported arrival model.",
            [](LevelStudy& study) { study.Search.Member("selectedBands").Item(8).Set("arrivalModel", "all at once"); }},
        {"The balanced ownership strategy is required.",
            [](LevelStudy& study) { study.Ownership.Member("strategies").Item(1).Set("strategyId", "hoarder"); }},
    };
    for (const auto& [message, change] : cases) {
        // A new study for each case keeps the changes from adding up.
        LevelStudy study;
        change(study);
        EXPECT_EQ(Platform::FailureOf([&] { Truck0RepresentativePlaytestManifest::Parse(study.Evidence()); }), message);
    }
}

TEST(PlaytestEvidence, SetsTheBalanceOfResearchRuns) {
    // Makes the single document that a RunChoice carries, with text, digest and evidence hash
    // under each artifact's name.
    const auto write = [](const std::vector<std::pair<const char*, JsonValue>>& artifacts) {
        auto document = JsonValue::Object({{"candidateFingerprint", "candidate"},
            {"adjustedCandidateFingerprint", "adjusted"}, {"adjustedEvidenceHash", "remarks"}});
        for (const auto& [name, artifact] : artifacts) {
            const auto [text, digest, evidenceHash] = Sign(artifact);
            document.Set(name, JsonValue::Object({{"text", text}, {"digest", digest}, {"evidenceHash", evidenceHash}}));
        }
        return CanonicalJson::Serialize(document);
    };
    const auto play = [](std::int32_t level, std::int64_t passed, const std::string& document) {
        const RunChoice choice{.Level = level, .Passed = passed, .Balance = "evidence.json", .Document = document};
        // The fixture id spells out the figures of the balance, so its beginning is enough to tell
        // which band or template was used.
        return Truck0Research().Begin(choice)->Session().Provenance().ConfigFixtureId;
    };
    const LevelStudy study;
    const auto levels = write(
        {{"search", study.Search}, {"audit", study.Audit}, {"parent", study.Parent}, {"ownership", study.Ownership}});
    EXPECT_TRUE(play(15, 0, levels).starts_with("fixture.truck0.ownership-journey.level-15.w7500.m7500.f7500.p20000."));
    const auto owned = Truck0Research().OpenStudy({.Level = 24, .Balance = "evidence.json", .Document = levels});
    EXPECT_EQ(owned.Subject->PurchasedItemIds, std::vector<std::string>{"d0"});
    const PostCapStudy after;
    const auto ways = write({{"discovery", after.Discovery}, {"confirmation", after.Confirmation},
        {"holdout", after.Holdout}, {"longRun", after.LongRun}});
    // Templates are used in turn and counted from 1: 11 - 8 = 3, which gives template 3 with the
    // penalty 23.
    EXPECT_TRUE(play(99, 11, ways).starts_with("fixture.truck0.runtime-balance.level-99.w7500.m7500.f7500.p18000.d23."))
        << "the third way, for the second time";
    const auto third =
        Truck0Research().OpenStudy({.Passed = 3, .Seed = 2, .Balance = "evidence.json", .Document = ways});
    EXPECT_EQ(third.Label, "P3");
    EXPECT_EQ(third.Subject->Level, 99) << "whatever level was asked for";
}

TEST(Truck0PostCapPlaytestManifest, OffersTestersEightRunsAfterLevel99) {
    const auto manifest = PostCapStudy().Parse();
    ASSERT_EQ(manifest.TemplateCount(), 8);
    // In the study, customers came every 7.5 s. After a playtest, the first run was changed to 8.5 s.
    const auto& first = manifest.CreateScenario(0);
    EXPECT_EQ(first.Band.Timing.MainMeanIntervalMilliseconds, 8500);
    EXPECT_EQ(first.Band.Timing.PatienceMilliseconds, 18'000);
    // The playtest also cut the patience of the sixth run, from 18000 in the study to 17250.
    EXPECT_EQ(manifest.CreateScenario(5).Band.Timing.PatienceMilliseconds, 17'250);
    const auto& third = manifest.CreateScenario(2);  // unchanged by the playtest
    // Scenario numbers count from 0 and labels from 1, so number 2 is "P3". Its fingerprint is the
    // adjusted one although its own figures did not change.
    EXPECT_EQ(third.PlaytestLabel, "P3");
    EXPECT_EQ(third.CandidateFingerprint, "adjusted");
    EXPECT_EQ(third.Band.Timing.MainMeanIntervalMilliseconds, 7500);
    EXPECT_EQ(third.Band.Timing.TimeoutPenalty, 23);
    EXPECT_EQ(third.CreateFixture().DynamicArrival()->MaximumIntervalMilliseconds, 9000);
    EXPECT_THROW(manifest.CreateScenario(8), Platform::ArgumentOutOfRangeException);
}

TEST(Truck0PostCapPlaytestManifest, RefusesStudiesWithMissingOrInvalidResults) {
    // A field that is absent is refused with the same message as a wrong value. Renaming the first
    // template gives two with the id post-cap-2 and none with post-cap-1.
    const std::pair<const char*, std::function<void(PostCapStudy&)>> cases[] = {
        {"sourceEvidenceHash does not match the reviewed post-cap evidence.",
            [](PostCapStudy& study) { study.Discovery.Remove("sourceEvidenceHash"); }},
        {"runsPerProfile does not match the reviewed post-cap evidence.",
            [](PostCapStudy& study) { study.LongRun.Set("runsPerProfile", 255); }},
        {"Post-cap long-run stability gates are invalid.",
            [](PostCapStudy& study) {
                study.LongRun.Set("atLeastOneStarEarlyToLateDriftPercentagePoints", CanonicalJson::Parse("-3.01"));
            }},
        {"Post-cap templates must be ordered and contiguous.",
            [](PostCapStudy& study) {
                study.Holdout.Member("selectedTemplates").Item(0).Set("templateId", "post-cap-2");
            }},
    };
    for (const auto& [message, change] : cases) {
        PostCapStudy study;
        change(study);
        EXPECT_EQ(Platform::FailureOf([&] { study.Parse(); }), message);
    }
}

}  // namespace Pelmora::Research
