#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Research/Simulation/HumanBehaviorModel.h"

namespace Pelmora::Research {

// How a simulated player decides what to do next. By default, the player sees all orders at once.
struct PlayerStrategy {
    bool UsesSharedResourceSchedule = false;  // does one thing at a time, as people do
    std::int32_t PreproductionAdoptionPermille = -1;
    std::optional<HumanBehaviorProfile> HumanBehavior;
    // The player's own random seed; without it, the run's seed.
    std::optional<std::uint64_t> RandomSeed = {};
    // Returns an action that the player presses instead of the planned one, or none. Not called without HumanBehavior.
    std::function<std::optional<HumanAction>()> UnplannedAction = {};

    static PlayerStrategy Scheduled() { return {.UsesSharedResourceSchedule = true}; }
    // Like Scheduled(), but in `adoptionPermille` of 1000 runs, the player also cooks before a customer has ordered.
    static PlayerStrategy Preproducing(std::int32_t adoptionPermille);
    // The player does one thing at a time and makes mistakes, as people do. If human.UsesPreproduction is true, the
    // player also cooks before customers have ordered.
    static PlayerStrategy Human(const HumanBehaviorProfile& human);

    bool Preproduces(std::uint64_t runSeed) const;

    // Returns the end of a player's id that names this strategy, such as "-scheduled-v2"; empty for the default.
    std::string IdSuffix() const;
    // Removes the strategy at the end of an id such as "typical-scheduled-v2" and returns it; none if there is none.
    static std::optional<PlayerStrategy> TakeFrom(std::string_view& playerId);
    std::string_view Version() const;
    void AppendCanonical(Core::Domain::EventData& text) const;
};

}  // namespace Pelmora::Research
