/*
 * Turns a playtest file into the one scenario that the player should get. The file is parsed once,
 * its studies are copied into ReviewedArtifacts, and one of two manifests parses these and creates
 * the scenario. The kind of file decides which manifest: a "discovery" entry means a file for
 * players past the last level.
 */
#include "Pelmora.Research/Truck0/PlaytestEvidence.h"

#include <algorithm>

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Pelmora.Research/Truck0/Truck0PostCapPlaytestManifest.h"
#include "Pelmora.Research/Truck0/Truck0RepresentativePlaytestManifest.h"

namespace Pelmora::Research::PlaytestEvidence {

using Core::Application::StoredFields;
using Truck0::Application::Truck0ShopCatalog;

// A plain text search, cheap enough to tell kinds of documents apart. It doesn't show that the
// document is valid JSON; that comes out only when FindScenario parses it.
bool IsIn(std::string_view document) {
    return document.find("\"candidateFingerprint\"") != std::string_view::npos;
}

Truck0RepresentativePlaytestScenario FindScenario(const RunChoice& choice) {
    const auto root = Core::Application::CanonicalJson::Parse(choice.Document);
    const StoredFields evidence(root, "Playtest evidence");
    // Copies one study out of the file. If it is missing or not an object, the error names it.
    const auto read = [&](std::string_view name) -> ReviewedArtifact {
        const auto* const artifact = root.FindObject(name);
        Platform::RequireData(artifact, "Playtest evidence " + std::string(name) + " must be an object.");
        const StoredFields fields(*artifact, "Playtest evidence " + std::string(name));
        return {fields.Text("text"), fields.Text("digest"), fields.Text("evidenceHash")};
    };
    const auto candidate = evidence.Text("candidateFingerprint");
    const bool isAfterLastLevel = root.Find("discovery");
    if (!isAfterLastLevel)
        return Truck0RepresentativePlaytestManifest::Parse(
            {candidate, read("search"), read("audit"), read("parent"), read("ownership")})
            .CreateScenario(choice.Level);
    // The loadout contains every item of the newest shop, as if the player had bought them all.
    const auto& shop = *Truck0ShopCatalog::Newest();
    const auto manifest = Truck0PostCapPlaytestManifest::Parse(
        {candidate, read("discovery"), read("confirmation"), read("holdout"), read("longRun"),
            evidence.Text("adjustedCandidateFingerprint"), evidence.Text("adjustedEvidenceHash")},
        std::make_shared<const Truck0::Application::Truck0ShopGameplayLoadout>(shop, shop.ItemIds()));
    // Each time the player passes level 99, the next run there has other customers. The file lists these scenarios, and
    // after the last one, the first is used again.
    const auto passed = std::max<std::int64_t>(choice.Passed, 1);
    // With eight scenarios, a count of 0 or 1 gives index 0, 8 gives 7, and 9 gives 0 again. The
    // remainder is taken before the cast, so a large count still fits.
    return manifest.CreateScenario(static_cast<std::int32_t>((passed - 1) % manifest.TemplateCount()));
}

}  // namespace Pelmora::Research::PlaytestEvidence
