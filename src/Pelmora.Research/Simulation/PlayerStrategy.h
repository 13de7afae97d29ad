#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Research/Simulation/HumanBehaviorModel.h"

namespace Pelmora::Research {

// How a simulated player goes about it. Without a strategy they see everything at once.
struct PlayerStrategy {
    bool UsesSharedResourceSchedule = false;  // does one thing after the other as people do
    std::int32_t PreproductionAdoptionPermille = -1;
    std::optional<HumanBehaviorProfile> HumanBehavior;
    // Of somebody who is not as lucky as all others in the same run.
    std::optional<std::uint64_t> Luck = {};
    // What comes to the mind of somebody who errs, and is pressed in place of all that was planned.
    std::function<std::optional<HumanAction>()> Whim = {};

    static PlayerStrategy Scheduled() { return {.UsesSharedResourceSchedule = true}; }
    // Also cooks before anybody has ordered, with such a chance in a thousand runs.
    static PlayerStrategy Preproducing(std::int32_t adoptionPermille);
    // Also errs like a person, and always or never cooks ahead.
    static PlayerStrategy Human(const HumanBehaviorProfile& human);

    bool Preproduces(std::uint64_t runSeed) const;

    // What the id of a player with this strategy ends with.
    std::string IdSuffix() const;
    // Takes the last such ending off an id, as in "typical-scheduled-v2"; none where there is none.
    static std::optional<PlayerStrategy> TakeFrom(std::string_view& playerId);
    std::string_view Version() const;
    void AppendCanonical(Core::Domain::EventData& text) const;
};

}  // namespace Pelmora::Research
