#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"

#include <algorithm>
#include <optional>

#include "Pelmora.Research/Runs/LetteredNumbers.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research::Truck0SimulationAgentRegistry {

using Platform::RequireRange;
using Profile = Truck0SimulationAgentProfile;

namespace {

constexpr std::string_view CalibrationPrefix = "typical-visible-calibration-";

std::optional<Profile> FindCalibrationCandidate(std::string_view agentId) {
    if (!agentId.starts_with(CalibrationPrefix)) return std::nullopt;
    const auto text = agentId.substr(CalibrationPrefix.size());
    auto numbers = ReadLetteredNumbers(text, '-', "rclmeatu");
    if (!numbers) {
        numbers = ReadLetteredNumbers(text, '-', "rclmeat");
        if (!numbers) return std::nullopt;
        numbers->push_back(1000);  // an id without "u" means "u1000": the player always uses extra noodle stations
    }
    if (std::ranges::max(*numbers) > 10'000) return std::nullopt;
    const auto at = [&](std::size_t index) { return static_cast<std::int32_t>((*numbers)[index]); };
    const PlayerAbility ability{.RecognitionMilliseconds = at(0),
        .ActionIntervalMilliseconds = at(1),
        .ErrorPermille = at(4),
        .AttentionInterruptionPermille = at(5),
        .TipCollectThreshold = at(6),
        .AdditionalStationUtilizationPermille = at(7)};
    const auto lookaheadOrders = at(2), concurrentTasks = at(3);
    try {
        auto player = CreateVisibleCalibrationCandidate(ability, lookaheadOrders, concurrentTasks);
        if (player.AgentId == agentId) return player;  // refuses "r0250" instead of "r250"
    } catch (const Platform::ArgumentOutOfRangeException&) {
        // A number in the id is outside its limits, so there is no simulated player with this id.
    }
    return std::nullopt;
}

}  // namespace

std::span<const Profile> All() {
    // Columns: id, version, ability, orders to cook for at once, stations to use at once, whether choices are random.
    // An ability is the time to read an order, the time between presses, the chances in 1000 of a mistake and of a
    // distraction, and the number of tips in the jar before the player collects them.
    static const Profile players[] = {
        {"perfect-pipeline", "perfect-pipeline.v1", {0, 0, 0, 0, 1}, 5, 5},
        {"skilled", "skilled.v1", {100, 150, 5, 10, 2}, 3, 4},
        {"typical", "typical.v1", {500, 600, 30, 80, 3}, 2, 2},
        {"novice", "novice.v1", {2000, 1600, 120, 180, 4}, 1, 1},
        {"legal-random", "legal-random.v1", {0, 0, 0, 0, 4}, 1, 1, true},
    };
    return players;
}

std::span<const Profile> ResearchProfiles() {
    const auto visible = [](Profile player, const char* name) {
        player.AgentId = std::string(name) + "-visible-v2";
        player.Version = std::string(name) + "-visible.v2";
        player.VisibleDemandOnly = true;
        return player;
    };
    static const Profile players[] = {
        visible(All()[0], "perfect"), visible(All()[1], "skilled"), visible(All()[2], "typical")};
    return players;
}

Profile Require(std::string_view agentId) {
    if (Platform::IsBlank(agentId)) throw Platform::ArgumentException("An agent ID is required.", "agentId");
    auto baseId = agentId;
    const auto strategy = PlayerStrategy::TakeFrom(baseId);  // removes the strategy from `baseId`
    if (strategy) return Require(baseId).With(*strategy);
    for (const auto players : {All(), ResearchProfiles()})
        if (const auto found = std::ranges::find(players, agentId, &Profile::AgentId); found != players.end())
            return *found;
    if (auto candidate = FindCalibrationCandidate(agentId)) return *std::move(candidate);
    throw Platform::ArgumentException("Unknown Truck 0 simulation agent: " + std::string(agentId), "agentId");
}

Profile CreateVisibleCalibrationCandidate(
    const PlayerAbility& ability, std::int32_t lookaheadOrders, std::int32_t maximumConcurrentTasks) {
    using Platform::ToText;
    const auto extraStations = ability.AdditionalStationUtilizationPermille;
    auto id = std::string(CalibrationPrefix) + 'r' +
        ToText(RequireRange(ability.RecognitionMilliseconds, 0, 10'000, "recognitionMilliseconds")) + "-c" +
        ToText(RequireRange(ability.ActionIntervalMilliseconds, 0, 10'000, "clickIntervalMilliseconds")) + "-l" +
        ToText(RequireRange(lookaheadOrders, 1, 5, "lookaheadOrders")) + "-m" +
        ToText(RequireRange(maximumConcurrentTasks, 1, 5, "maximumConcurrentTasks")) + "-e" +
        ToText(RequireRange(ability.ErrorPermille, 0, 1000, "errorPermille")) + "-a" +
        ToText(RequireRange(ability.AttentionInterruptionPermille, 0, 1000, "attentionInterruptionPermille")) + "-t" +
        ToText(RequireRange(ability.TipCollectThreshold, 1, 10, "tipCollectThreshold"));
    RequireRange(extraStations, 0, 1000, "additionalStationUtilizationPermille");
    if (extraStations != 1000) id += "-u" + ToText(extraStations);  // an id without "u" means 1000
    const auto* const version = "typical-visible-calibration.v1";
    return {.AgentId = std::move(id),
        .Version = version,
        .Ability = ability,
        .LookaheadOrders = lookaheadOrders,
        .MaximumConcurrentTasks = maximumConcurrentTasks,
        .VisibleDemandOnly = true,
        .RandomStreamKey = version};
}

Profile CreateFromSharedAbility(const SharedVisibleAbilityProfile& ability) {
    const bool isSkilled = ability.Id == "skilled";
    return CreateVisibleCalibrationCandidate(ability.Ability, isSkilled ? 3 : 2, isSkilled ? 4 : 2);
}

}  // namespace Pelmora::Research::Truck0SimulationAgentRegistry
