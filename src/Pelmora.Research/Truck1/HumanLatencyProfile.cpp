/*
 * Builds simulated players, finds them by id and describes them as text. Both ways of creating a
 * player end in the constructor, which checks the figures. CreateFromSharedAbility composes the id
 * from the ability and the strategy, and Find takes such an id apart again, so the two must change
 * together.
 */
#include "Pelmora.Research/Truck1/HumanLatencyProfile.h"

#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using Core::Domain::EventData;
using Profile = HumanLatencyProfile;

// The stock of cones must be from 1 to 6. The usual 4 and the 6 of the shared players both lie
// within this range.
Profile::HumanLatencyProfile(std::string id, const PlayerAbility& playerAbility, std::int32_t coneReserveTarget,
    std::string sharedAbilityFingerprint, const PlayerStrategy& strategy)
    : Id(std::move(id)), Ability(playerAbility.RequireHuman()),
      ConeReserveTarget(Platform::RequireRange(coneReserveTarget, 1, 6, "coneReserveTarget")),
      SharedAbilityFingerprint(std::move(sharedAbilityFingerprint)), Strategy(strategy) {}

Profile Profile::CreateFromSharedAbility(
    const SharedVisibleAbilityProfile& ability, std::int32_t coneReserveTarget, const PlayerStrategy& strategy) {
    return {"shared-" + ability.Id + strategy.IdSuffix(), ability.Ability, coneReserveTarget, ability.Fingerprint(),
        strategy};
}

std::optional<Profile> Profile::Find(std::string_view id) {
    // These three are compared with the whole id, before a strategy is taken from it, so "slow"
    // with a strategy's suffix is not found.
    for (auto player : {FastHuman(), CentralHuman(), SlowHuman()})
        if (player.Id == id) return player;
    // Shortens `id` by the strategy's suffix: "shared-typical-scheduled-v2" must become
    // "shared-typical" to match below. An id without a suffix gets the default strategy.
    const auto strategy = PlayerStrategy::TakeFrom(id).value_or(PlayerStrategy());
    for (const auto& ability : {SharedVisibleAbilityProfile::Typical(), SharedVisibleAbilityProfile::Skilled()})
        if (id == "shared-" + ability.Id) return CreateFromSharedAbility(ability, 6, strategy);
    return std::nullopt;
}

std::string Profile::CaptureCanonical() const {
    constexpr std::int32_t UsualTipThreshold = 4, UsualConeReserve = 4;
    // Players who differ only in speed or in their stock of cones have a short text, without the values that are
    // checked here.
    const bool isProfiled = Ability.ErrorPermille != 0 || Ability.AttentionInterruptionPermille != 0 ||
        Ability.TipCollectThreshold != UsualTipThreshold || Ability.AdditionalStationUtilizationPermille != 1000 ||
        !SharedAbilityFingerprint.empty();
    // The order of the cases matters: a profiled player gets the first version whatever the stock
    // of cones. One who differs from the usual only by a stock of 6 gets the last.
    const auto* const version = isProfiled      ? "truck1-agent.typical-bridge.v1"
        : ConeReserveTarget == UsualConeReserve ? "truck1-agent.latency-only.v1"
                                                : "truck1-agent.latency-full-cone.v1";
    // EventData writes only names with a value. Two words here have none, so they follow the value of "tap-ms".
    EventData text("id", Id, "recognition-ms", Ability.RecognitionMilliseconds, "tap-ms",
        std::to_string(Ability.ActionIntervalMilliseconds) + ";one-command-per-tap;visible-waiting-only", "error-rate",
        isProfiled ? "profiled" : "0");
    // Written for profiled players too, because their version does not show that the stock differs
    // from 4.
    if (ConeReserveTarget != UsualConeReserve) text.Add("cone-reserve", ConeReserveTarget);
    if (isProfiled)
        text.Add("error-permille", Ability.ErrorPermille, "attention-permille", Ability.AttentionInterruptionPermille,
            "tip-threshold", Ability.TipCollectThreshold, "additional-maker-utilization-permille",
            Ability.AdditionalStationUtilizationPermille, "shared-ability-fingerprint", SharedAbilityFingerprint);
    Strategy.AppendCanonical(text);
    return std::string(version) + ';' + text.Text();
}

}  // namespace Pelmora::Research
