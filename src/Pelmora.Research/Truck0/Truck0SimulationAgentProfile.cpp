/*
 * Makes a new player out of an old one and a strategy, and turns a player's settings into one text
 * whose SHA-256 hash is the fingerprint.
 */
#include "Pelmora.Research/Truck0/Truck0SimulationAgentProfile.h"

#include "Platform.Base/Sha256.h"

namespace Pelmora::Research {

using Profile = Truck0SimulationAgentProfile;

Profile Profile::With(const PlayerStrategy& strategy) const {
    auto player = *this;
    // RandomStreamKey is copied as it is. While it is empty, StreamKey() returns AgentId, so a
    // suffix added here also changes the key for random numbers.
    player.AgentId += strategy.IdSuffix();
    player.Version = strategy.Version();
    player.VisibleDemandOnly = true;
    player.Strategy = strategy;
    return player;
}

std::string Profile::CaptureCanonical() const {
    Core::Domain::EventData text("agent", AgentId, "version", Version, "recognition-ms",
        Ability.RecognitionMilliseconds, "click-ms", Ability.ActionIntervalMilliseconds, "lookahead", LookaheadOrders,
        "concurrency", MaximumConcurrentTasks, "error-permille", Ability.ErrorPermille, "attention-permille",
        Ability.AttentionInterruptionPermille, "tip-threshold", Ability.TipCollectThreshold, "random-equivalent",
        RandomizeEquivalentChoices);
    // These three are written only if they differ from false, empty and 1000. Writing them always
    // would change the fingerprint of players who have those values.
    if (VisibleDemandOnly) text.Add("visible-demand-only", true);
    if (!RandomStreamKey.empty()) text.Add("random-stream-key", RandomStreamKey);
    if (Ability.AdditionalStationUtilizationPermille != 1000)
        text.Add("additional-station-utilization-permille", Ability.AdditionalStationUtilizationPermille);
    Strategy.AppendCanonical(text);
    return text.Text();
}

std::string Profile::Fingerprint() const {
    return Platform::Sha256Hex(CaptureCanonical());
}

}  // namespace Pelmora::Research
