/*
 * Reduces a cloud document to a few figures. Read decodes wallet, truck levels and travel from the
 * payload; From packs these figures, except travel, into JSON with the document's hash; Matches
 * rebuilds that JSON to compare it with a stored copy.
 */
#include "Pelmora.Core.Application/Cloud/CloudProgressSummary.h"

#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Core.Application/Travel/TravelSaveCodec.h"

namespace Pelmora::Core::Application {

CloudProgressSummary CloudProgressSummary::Read(const CloudProgressDocument& document) {
    const auto& payload = document.Payload();
    CloudProgressSummary summary;
    // Without an economy section both balances stay 0. Within one, a missing balance becomes -1
    // and fails the check: coinBalance 50 without gemBalance gives Gems -1.
    if (const auto* economy = payload.Root().Find("economy")) {
        summary.Coins = economy->ReadInteger("coinBalance").value_or(-1);
        summary.Gems = economy->ReadInteger("gemBalance").value_or(-1);
        Platform::RequireData(summary.Coins >= 0 && summary.Gems >= 0, "Cloud summary requires valid wallet values.");
    }
    constexpr std::int64_t UnusedRevision = 0;  // the summary contains no revisions
    if (const auto* trucks = payload.Root().Find("trucks"))
        for (const auto& [truckId, truck] : trucks->Members())
            summary.TruckLevels[std::string(truckId)] =
                TruckProgressDocumentCodec::Read(payload, truckId, UnusedRevision, TruckProgressReader::Profile)
                    .State.TruckLevel;
    summary.Travel = TravelSaveCodec::Read(payload).State();
    return summary;
}

JsonValue CloudPlayerSummary::From(const CloudProgressDocument& document) {
    const auto summary = CloudProgressSummary::Read(document);
    auto levels = JsonValue::Object();
    for (const auto& [truckId, level] : summary.TruckLevels) levels.Set(truckId, level);
    // Because of the checksum, a summary stored for a document with another hash does not match,
    // even if coins, gems and levels are equal.
    return JsonValue::Object({{"coins", summary.Coins}, {"diamonds", summary.Gems}, {"truckLevels", levels},
        {"sourceSaveChecksum", document.Hash()}, {"schemaVersion", 1}});
}

bool CloudPlayerSummary::Matches(std::string_view storedJson, const CloudProgressDocument& document) {
    try {
        return CanonicalJson::Parse(storedJson) == From(document);
    } catch (const Platform::JsonException&) {
        // Stored text that is not valid JSON counts as outdated instead of failing the caller.
        return false;
    }
}

}  // namespace Pelmora::Core::Application
