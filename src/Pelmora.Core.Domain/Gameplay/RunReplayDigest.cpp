/*
 * Hashes a run's provenance, session id, events and outcome by writing them as named fields into
 * one text. The names and their order go into the writer, so changing either can alter the hash of
 * an unchanged run.
 */
#include "Pelmora.Core.Domain/Gameplay/RunReplayDigest.h"

#include "Pelmora.Core.Domain/Gameplay/CanonicalWriter.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

RunReplayDigest RunReplayDigest::Create(const RunProvenance& provenance, const RunSessionId& sessionId,
    const RunEventList& events, std::string_view outcomeCanonical) {
    CanonicalWriter text;
    text.Field("domain", provenance.DomainProtocolVersion)
        .Field("config", provenance.ConfigFixtureId)
        .Field("fingerprint", provenance.ConfigFingerprint)
        .Field("rng", provenance.RngProtocolVersion)
        .Field("seed", provenance.RunSeed)
        .Field("session", sessionId.Value)
        .Field("event-count", events.size());
    for (std::size_t i = 0; i < events.size(); ++i) {
        const auto& event = events[i];
        // The index starts at 0 but the sequence at 1, so the first event is written as 0 and 1.
        text.Field("event-index", i)
            .Field("event-sequence", event.Sequence)
            .Field("event-time-ms", event.OccurredAt.Milliseconds)
            .Field("event-kind", event.Kind)
            .Field("event-subject", event.SubjectId)
            .Field("event-data", event.Data);
    }
    text.Field("outcome", outcomeCanonical);
    // The size is a std::size_t and has to fit into the 32-bit count.
    return {text.Fingerprint(), Platform::CheckedCast<std::int32_t>(events.size())};
}

}  // namespace Pelmora::Core::Domain
