/*
 * Checks the numbers that describe a player's ability and derives habits and a fingerprint from
 * them. The constructor lets no profile come into being with a blank id or an ability out of
 * range. The canonical text is the only input of the fingerprint.
 */
#include "Pelmora.Research/Simulation/SharedVisibleAbilityProfile.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

const PlayerAbility& PlayerAbility::RequireHuman() const {
    using Platform::RequireRange;
    // Skilled sits exactly on this lower limit of 100, so raising it would make that profile
    // throw.
    RequireRange(RecognitionMilliseconds, 100, 5000, "recognitionMilliseconds");
    RequireRange(ActionIntervalMilliseconds, 100, 5000, "actionIntervalMilliseconds");
    RequireRange(ErrorPermille, 0, 1000, "errorPermille");
    RequireRange(AttentionInterruptionPermille, 0, 1000, "attentionInterruptionPermille");
    RequireRange(TipCollectThreshold, 1, 10, "tipCollectThreshold");
    RequireRange(AdditionalStationUtilizationPermille, 0, 1000, "additionalStationUtilizationPermille");
    return *this;
}

SharedVisibleAbilityProfile::SharedVisibleAbilityProfile(std::string id, const PlayerAbility& ability)
    : Id(std::move(id)), Ability(ability.RequireHuman()) {
    // The ability is checked first, in the initializer list. If both are wrong, the caller hears
    // about the ability.
    if (Platform::IsBlank(Id)) throw Platform::ArgumentException("Ability ID is required.", "id");
}

HumanBehaviorProfile SharedVisibleAbilityProfile::CreateHuman(
    std::uint64_t playerSeed, std::int32_t adoptionPermille) const {
    // The division drops the remainder: 30 gives 10, 5 gives 1, and anything below 3 gives no
    // misread orders at all.
    return {playerSeed, adoptionPermille, Ability.ErrorPermille, Ability.ErrorPermille / 3};
}

std::string SharedVisibleAbilityProfile::CaptureCanonical() const {
    // The text holds the version, the id and all six ability values. Renaming or reordering a
    // field here changes the fingerprint of every profile, even if its numbers stay the same.
    return std::string(Version) + ';' +
        Core::Domain::EventData("id", Id, "visible-only", 1, "recognition-ms", Ability.RecognitionMilliseconds,
            "action-ms", Ability.ActionIntervalMilliseconds, "error-permille", Ability.ErrorPermille,
            "attention-permille", Ability.AttentionInterruptionPermille, "tip-threshold", Ability.TipCollectThreshold,
            "extra-station-utilization-permille", Ability.AdditionalStationUtilizationPermille)
            .Text();
}

std::string SharedVisibleAbilityProfile::Fingerprint() const {
    return Platform::Sha256Hex(CaptureCanonical());
}

}  // namespace Pelmora::Research
