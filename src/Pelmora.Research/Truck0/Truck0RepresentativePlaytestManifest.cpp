/*
 * Combines four linked studies into a balance and a set of owned items for each level. Parse first
 * reads the studies and checks their statuses and hashes, and only then uses their figures.
 * BandsByLevel spreads the bands of the penalty search and of its parent over the levels, and
 * CreateBand merges the two for each level. The ownership study supplies the purchases from which
 * the loadouts are built. CreateScenario later picks the band and the loadout of one level, with
 * the fingerprint and hash kept from Parse.
 */
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestManifest.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using namespace Truck0::Application;
using Core::Application::JsonValue;
using Core::Application::StoredFields;
using Platform::RequireData;

namespace {

constexpr std::int32_t FirstLevel = 6, LastLevel = 99;
// This status is required of the audit and is also passed on as the status of each scenario.
constexpr auto AuditedStatus = "expanded-penalty-finalist-audit-passed-awaiting-human-approval";

// Owns the parsed studies. BandsByLevel returns pointers into them, so this object must outlive
// those lists.
struct Artifacts {
    JsonValue Search, Audit, Parent, Ownership;

    explicit Artifacts(const Truck0PlaytestEvidence& evidence)
        : Search(Read(evidence.Search, "penalty search")), Audit(Read(evidence.Audit, "penalty audit")),
          Parent(Read(evidence.Parent, "compensated parent")),
          Ownership(Read(evidence.Ownership, "ownership journey")) {}

    static JsonValue Read(const ReviewedArtifact& artifact, const std::string& name) {
        return artifact.Read("The " + name + " artifact", " does not match the reviewed canonical content.");
    }
};

// Throws an InvalidDataException unless the four studies in `artifacts` have the expected results and refer to each
// other by the right hashes.
void RequireContract(const Artifacts& artifacts, const Truck0PlaytestEvidence& evidence) {
    constexpr auto MismatchMessage = " does not match the reviewed finalist contract.";
    // The names bind by position. Reordering the fields of Truck0PlaytestEvidence would silently
    // swap the hashes compared below, since the four artifacts have the same type.
    const auto& [candidate, search, audit, parent, ownership] = evidence;
    // These flags are required of the search and the audit only. The parent and ownership studies
    // are checked for activationEligible alone.
    const auto requireTargets = [&](const JsonValue& artifact) {
        RequireReviewed(artifact,
            {{"allPurchasingPointTargetsMet", true}, {"allPurchasingConfidenceGuardrailsMet", true},
                {"allSkilledGuardrailsMet", true}, {"activationEligible", false}},
            MismatchMessage);
    };
    RequireReviewed(artifacts.Search,
        {{"schemaVersion", "truck0-ownership-band-penalty-search.v1"},
            {"status", "expanded-penalty-grid-finalist-awaiting-human-approval"}, {"candidateFingerprint", candidate},
            {"evidenceHash", search.EvidenceHash}, {"parentEvidenceHash", parent.EvidenceHash},
            {"ownershipEvidenceHash", ownership.EvidenceHash}},
        MismatchMessage);
    requireTargets(artifacts.Search);
    // The audit must name this search as its source, and also the same parent and ownership
    // studies as the search. An audit of another search is refused even if it passed.
    RequireReviewed(artifacts.Audit,
        {{"schemaVersion", "truck0-ownership-band-penalty-audit.v1"}, {"status", AuditedStatus},
            {"candidateFingerprint", candidate}, {"evidenceHash", audit.EvidenceHash},
            {"sourcePenaltyEvidenceHash", search.EvidenceHash}, {"parentEvidenceHash", parent.EvidenceHash},
            {"ownershipEvidenceHash", ownership.EvidenceHash}},
        MismatchMessage);
    requireTargets(artifacts.Audit);
    // The parent names none of the other studies. It is tied in by its own hash, which the other
    // three must quote.
    RequireReviewed(artifacts.Parent,
        {{"schemaVersion", "truck0-resolved-compensated-search.v1"},
            {"status", "candidate-finalist-awaiting-human-approval"}, {"evidenceHash", parent.EvidenceHash},
            {"activationEligible", false}},
        MismatchMessage);
    RequireReviewed(artifacts.Ownership,
        {{"schemaVersion", "truck0-ownership-journey.v1"}, {"status", "candidate-evidence-not-approval"},
            {"evidenceHash", ownership.EvidenceHash}, {"parentEvidenceHash", parent.EvidenceHash},
            {"activationEligible", false}},
        MismatchMessage);
}

// A band is a range of levels with the same balance. Returns the band of each level; the index is the level. Throws an
// InvalidDataException unless the bands cover levels 6 to 99 in order.
std::vector<const JsonValue*> BandsByLevel(
    const JsonValue& artifact, std::size_t count, const std::string& name, const std::string& countRule) {
    const auto* selected = artifact.FindArray("selectedBands");
    RequireData(selected && selected->Items().size() == count, countRule);
    // The list has 100 entries so that the level itself can be the index. Entries 0 to 5 stay null
    // and must not be dereferenced.
    std::vector<const JsonValue*> bands(LastLevel + 1);
    // `next` is the first level without a band. After a band for levels 6 to 14 it is 15, so a
    // following band that starts at 14 or 16 throws.
    std::int32_t next = FirstLevel;
    for (const auto& band : selected->Items()) {
        const StoredFields fields(band, name);
        const auto end = fields.Int32("levelEnd");
        RequireData(fields.Int32("levelStart") == next, name + " bands must cover Lv.6-99 contiguously and in order.");
        // This must come before the loop below, which would write past the end of the list if a
        // band ended after level 99. A band that ends before it starts is refused too.
        RequireData(end >= next && end <= LastLevel, name + " level coverage is invalid.");
        while (next <= end) bands[next++] = &band;
    }
    // The loop accepts bands that stop early. If the last one ended at level 98, `next` would be
    // 99 and this check would throw.
    RequireData(next > LastLevel, name + " bands must end at Lv.99.");
    return bands;
}

// Returns the balance of a range of levels. The customers' patience and the penalty come from the study `found`. If
// `found` says so, the arrival intervals and the patience bonuses come from the earlier study `parent`.
Truck0RepresentativePlaytestBand CreateBand(const StoredFields& found, const StoredFields& parent) {
    const auto arrivals = found.Text("arrivalModel"), compensation = found.Text("compensationMode");
    const bool isUniform = arrivals == "uniform-5s-10s", isCompensated = compensation == "parent";
    // Each flag tests for only one of two names. Without these checks, an unknown name would
    // silently be treated as the other one.
    RequireData(
        isUniform || arrivals == "parent-phased-erlang", "The penalty finalist contains an unsupported arrival model.");
    RequireData(
        isCompensated || compensation == "none", "The penalty finalist contains an unsupported compensation mode.");
    // In the uniform model all three phases get 7500, the midpoint of 5000 and 10000. The parent's
    // intervals are not even read then.
    const auto interval = [&](std::string_view name) { return isUniform ? 7500 : parent.Integer(name); };
    const auto bonus = [&](std::string_view name) { return isCompensated ? parent.Integer(name) : 0; };
    // Zero for both limits tells the scenario to take them from the arrival model: 5000 and 10000
    // if it is uniform, otherwise the limits of the timing profile.
    constexpr std::int64_t SetByArrivalModel = 0;
    return {found.Text("bandId"), found.Int32("levelStart"), found.Int32("levelEnd"), arrivals,
        {interval("warmupMeanIntervalMilliseconds"), interval("mainMeanIntervalMilliseconds"),
            interval("finaleMeanIntervalMilliseconds"), found.Integer("basePatienceMilliseconds"),
            found.Int32("timeoutPenalty")},
        bonus("recipeComponentPatienceBonusMilliseconds"), bonus("teaPatienceBonusMilliseconds"), SetByArrivalModel,
        SetByArrivalModel};
}

struct Purchase {
    std::string ItemId;
    std::int64_t Level;
};

// Returns the level at which players with the "balanced" strategy buy each item.
std::vector<Purchase> BalancedPurchases(const JsonValue& ownership) {
    const auto* strategies = ownership.FindArray("strategies");
    RequireData(strategies, "Ownership strategies are required.");
    const auto isBalanced = [](const JsonValue& strategy) { return strategy.ReadText("strategyId") == "balanced"; };
    // Exactly one match is required, because the search below dereferences its result without
    // comparing it with the end.
    RequireData(
        std::ranges::count_if(strategies->Items(), isBalanced) == 1, "The balanced ownership strategy is required.");
    const auto* timings = std::ranges::find_if(strategies->Items(), isBalanced)->FindArray("itemTimings");
    RequireData(timings, "Balanced ownership item timings are required.");

    std::vector<Purchase> purchases;
    for (const auto& timing : timings->Items()) {
        RequireData(timing.IsObject(), "Every ownership item timing must be an object.");
        const auto* level = timing.Find("firstPurchaseLevelMedian");
        if (!level || level->IsNull()) continue;  // most players never buy this item
        RequireData(level->AsInteger().has_value(), "firstPurchaseLevelMedian must be an integer or null.");
        purchases.push_back({StoredFields(timing, "Ownership").Text("itemId"), *level->AsInteger()});
    }
    return purchases;
}

}  // namespace

Truck0RepresentativePlaytestManifest Truck0RepresentativePlaytestManifest::Parse(
    const Truck0PlaytestEvidence& evidence) {
    const Artifacts artifacts(evidence);
    RequireContract(artifacts, evidence);

    Truck0RepresentativePlaytestManifest manifest;
    manifest.candidateFingerprint = evidence.CandidateFingerprint;
    // Scenarios quote the hash of the audit, although the figures themselves come from the search
    // and the parent.
    manifest.evidenceHash = evidence.Audit.EvidenceHash;

    // The expected count is the number of representative levels. The message states it as a word,
    // so both must change together.
    const auto found = BandsByLevel(artifacts.Search, RepresentativeLevels.size(), "Penalty",
        "The penalty finalist must contain exactly nine selected bands.");
    const auto parents = BandsByLevel(
        artifacts.Parent, 21, "Compensated parent", "The compensated parent must contain exactly 21 selected bands.");
    // The two studies divide the levels differently, into nine and 21 bands, so they are merged
    // level by level. Two levels in the same penalty band may get different arrival intervals,
    // while both carry the ID and the level range of the penalty band.
    for (auto level = FirstLevel; level <= LastLevel; ++level)
        manifest.bands.push_back(CreateBand({*found[level], "Penalty"}, {*parents[level], "Compensated parent"}));

    // The ownership study names the catalog it was made with by fingerprint, and the loadouts
    // below are built from that catalog.
    const auto catalog = Truck0ShopCatalog::CreateForEvidenceFingerprint(
        StoredFields(artifacts.Ownership, "Ownership").Text("catalogFingerprint"));
    const auto purchases = BalancedPurchases(artifacts.Ownership);
    // Items add up from level to level, and an item counts as owned from its purchase level on.
    // One bought at level 12 is missing from the loadout of level 11 and present from level 12 to
    // 99.
    for (std::int32_t level = 1; level <= LastLevel; ++level) {
        std::vector<std::string> owned;
        for (const auto& purchase : purchases)
            if (purchase.Level <= level) owned.push_back(purchase.ItemId);
        manifest.loadouts.push_back(std::make_shared<const Truck0ShopGameplayLoadout>(*catalog, owned));
    }
    return manifest;
}

Truck0RepresentativePlaytestScenario Truck0RepresentativePlaytestManifest::CreateScenario(std::int32_t level) const {
    // The nine levels are a narrower choice than the data allows: RequireAuditedBand accepts any
    // level from 6 to 99.
    if (std::ranges::find(RepresentativeLevels, level) == RepresentativeLevels.end())
        throw Platform::ArgumentOutOfRangeException(
            "level", "Only the reviewed representative levels may enter the Editor playtest.");
    // The scenario gets its own copy of the band and shares ownership of the loadout, so it may
    // outlive the manifest.
    return {level, RequireAuditedBand(level), RequireBalancedLoadout(level), candidateFingerprint, evidenceHash,
        AuditedStatus, ""};
}

const Truck0RepresentativePlaytestBand& Truck0RepresentativePlaytestManifest::RequireAuditedBand(
    std::int32_t level) const {
    // Level 6 is at index 0 and level 99 at index 93.
    return bands[Platform::RequireRange(level, FirstLevel, LastLevel, "level") - FirstLevel];
}

auto Truck0RepresentativePlaytestManifest::RequireBalancedLoadout(std::int32_t level) const -> const Loadout& {
    // The offset differs from that of the bands, because loadouts begin at level 1. Levels 1 to 5
    // have a loadout but no band.
    return loadouts[Platform::RequireRange(level, 1, LastLevel, "level") - 1];
}

}  // namespace Pelmora::Research
