/*
 * Checks a chain of study results and builds eight playtest scenarios from the last search stage.
 * Each stage must name the evidence hash of the stage before it, and the long simulation must name
 * the hash of the holdout. Only when all of them pass does ReadTemplate turn the holdout's
 * templates into bands. The scenarios carry the adjusted fingerprint and hash, because some
 * figures differ from those in the holdout.
 */
#include "Pelmora.Research/Truck0/Truck0PostCapPlaytestManifest.h"

#include <cmath>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using Core::Application::JsonValue;
using Core::Application::StoredFields;
using Platform::RequireData;

namespace {

constexpr std::size_t Templates = 8;
// Runs after the cap are set up as level 99, so this is both ends of each band and the level of
// each scenario.
constexpr std::int32_t LastLevel = 99;
constexpr auto MismatchMessage = " does not match the reviewed post-cap evidence.";

JsonValue Read(const ReviewedArtifact& artifact, const std::string& name) {
    return artifact.Read("post-cap " + name + " artifact", " bytes do not match the reviewed evidence.");
}

// Returns the result of one of the search's three stages. Throws unless it was reviewed and is based on the result of
// the stage before, which has the hash `sourceEvidenceHash`.
JsonValue RequireStage(const Truck0PostCapEvidence& evidence, const ReviewedArtifact& artifact,
    const std::string& stage, const std::string& awaited, const std::string& sourceEvidenceHash) {
    auto root = Read(artifact, stage);
    // The expected status is put together from the arguments: "discovery" and "confirmation" give
    // "robust-discovery-awaiting-confirmation". A result from another stage therefore fails even
    // if its other fields fit.
    RequireReviewed(root,
        {{"schemaVersion", "truck0-post-cap-robust-template-search.v1"}, {"stage", stage},
            {"status", "robust-" + stage + "-awaiting-" + awaited},
            {"candidateFingerprint", evidence.CandidateFingerprint}, {"evidenceHash", artifact.EvidenceHash},
            {"sourceEvidenceHash", sourceEvidenceHash}, {"activationEligible", false}},
        MismatchMessage);
    return root;
}

// Throws unless 10,000 simulated players, with 256 runs each, earned about as many stars and coins in their late runs
// as in their early ones.
void RequireStability(const Truck0PostCapEvidence& evidence) {
    const auto root = Read(evidence.LongRun, "long-run");
    RequireReviewed(root,
        {{"schemaVersion", "truck0-post-cap-long-run.v1"}, {"status", "long-run-passed-awaiting-human-playtest"},
            {"candidateFingerprint", evidence.CandidateFingerprint},
            {"sourceHoldoutEvidenceHash", evidence.Holdout.EvidenceHash},
            {"evidenceHash", evidence.LongRun.EvidenceHash}, {"activationEligible", false},
            {"allProfilesCoveredRequiredRunsAndCycles", true}, {"overallDifficultyGuardrailsMet", true},
            {"earlyLateStabilityGuardrailsMet", true}, {"noUpgradeLeakageOrOverflow", true}, {"profileCount", 10'000},
            {"runsPerProfile", 256}},
        MismatchMessage);
    // Returns the size of the change without its sign, so a fall counts like a rise: -4 becomes 4
    // and breaks a limit of 3. A missing or non-numeric field throws.
    const auto drift = [&](std::string_view name) {
        const auto* value = root.Find(name);
        RequireData(value && value->AsNumber(), std::string(name) + " must be numeric.");
        return std::abs(*value->AsNumber());
    };
    // The limits themselves still pass: 16 cycles, 3 percentage points and 5 percent are accepted.
    RequireData(StoredFields(root, "Post-cap long-run").Integer("minimumCompletedCycles") >= 16 &&
            drift("atLeastOneStarEarlyToLateDriftPercentagePoints") <= 3 &&
            drift("coinsPerMinuteEarlyToLateDriftPercent") <= 5,
        "Post-cap long-run stability gates are invalid.");
}

Truck0RepresentativePlaytestBand ReadTemplate(const JsonValue& artifact, std::size_t index) {
    RequireData(artifact.IsObject(), "Every post-cap template must be an object.");
    // The ID must fit the position, with index 0 holding "post-cap-1". The replacements below go
    // by index, so templates in another order would receive each other's figures.
    const auto id = "post-cap-" + std::to_string(index + 1);
    const StoredFields fields(artifact, "Post-cap template");
    RequireData(fields.Text("templateId") == id, "Post-cap templates must be ordered and contiguous.");
    auto shortest = fields.Integer("minimumIntervalMilliseconds"),
         longest = fields.Integer("maximumIntervalMilliseconds"), patience = fields.Integer("patienceMilliseconds");
    // Cases count from 0, so case 5 is "post-cap-6". A case replaces only the figures it names:
    // the first template keeps its patience, and the other three keep their intervals.
    switch (index) {  // figures that were changed after a playtest; `artifact` contains the earlier ones
        case 0:
            shortest = 5500;
            longest = 11'500;
            break;
        case 1: patience = 16'750; break;
        case 5: patience = 17'250; break;
        case 7: patience = 16'500; break;
        default: break;
    }
    // The midpoint serves as the mean of the warm-up, main and finale phases alike. The first
    // template gives (5500 + 11500) / 2 = 8500. An odd sum loses half a millisecond.
    const auto mean = Platform::CheckedAdd(shortest, longest) / 2;
    constexpr std::int64_t RecipeBonus = 0, TeaBonus = 0;
    // Truck0RepresentativePlaytestScenario::CreateFixture compares this model name literally. With
    // a name it does not know, it would choose Erlang intervals and ignore the shortest and
    // longest interval given here.
    return {id, LastLevel, LastLevel, "integer-uniform-inclusive",
        {mean, mean, mean, patience, fields.Int32("timeoutPenalty")}, RecipeBonus, TeaBonus, shortest, longest};
}

}  // namespace

Truck0PostCapPlaytestManifest Truck0PostCapPlaytestManifest::Parse(const Truck0PostCapEvidence& evidence,
    std::shared_ptr<const Truck0::Application::Truck0ShopGameplayLoadout> gameplayLoadout) {
    const auto &discovery = evidence.Discovery, &confirmation = evidence.Confirmation;
    // The first two stages are checked only as links in the chain, and their contents are then
    // dropped. The holdout is kept because it holds the templates.
    RequireStage(evidence, discovery, "discovery", "confirmation", "");
    RequireStage(evidence, confirmation, "confirmation", "holdout", discovery.EvidenceHash);
    const auto holdout = RequireStage(evidence, evidence.Holdout, "holdout", "long-run", confirmation.EvidenceHash);
    RequireStability(evidence);

    const auto* selected = holdout.FindArray("selectedTemplates");
    // The exact count is checked first, so that the loop below can index the items.
    RequireData(selected && selected->Items().size() == Templates, "Post-cap holdout must contain eight templates.");
    Truck0PostCapPlaytestManifest manifest;
    // The scenarios all share one loadout. If it is null, the constructor of the first scenario
    // throws an ArgumentNullException.
    for (std::size_t index = 0; index < Templates; ++index)
        manifest.scenarios.emplace_back(LastLevel, ReadTemplate(selected->Items()[index], index), gameplayLoadout,
            evidence.AdjustedCandidateFingerprint, evidence.AdjustedEvidenceHash,
            "manual-feedback-adjusted-awaiting-retest", "P" + std::to_string(index + 1));
    return manifest;
}

const Truck0RepresentativePlaytestScenario& Truck0PostCapPlaytestManifest::CreateScenario(
    std::int32_t templateIndex) const {
    // The index counts from 0 but the labels from 1, so index 0 returns the scenario labelled
    // "P1". The reference is valid only as long as this manifest exists and is not changed.
    return scenarios[Platform::RequireRange(templateIndex, 0, TemplateCount() - 1, "templateIndex")];
}

}  // namespace Pelmora::Research
