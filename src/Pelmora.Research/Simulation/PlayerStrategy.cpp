/*
 * Translates between a player's strategy and the suffix of the player's id. TakeFrom cuts the
 * suffix off and builds the strategy through the same factories that other callers use, while
 * IdSuffix writes it back. HumanBehavior takes precedence over the preproduction chance wherever
 * both could apply.
 */
#include "Pelmora.Research/Simulation/PlayerStrategy.h"

#include "Pelmora.Research/Runs/LetteredNumbers.h"
#include "Pelmora.Research/Simulation/ResourceAwareOrderScheduler.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using Platform::CheckedCast;

namespace {

constexpr std::string_view ScheduledSuffix = "-scheduled-v2", PreproductionMarker = "-preproduction-v3-p";

// Removes the marker and the text after it from the id. Returns that text; none if the id has no marker.
std::optional<std::string_view> CutAt(std::string_view& id, std::string_view marker) {
    // Searches from the end, so an earlier occurrence of the marker stays in the id. The returned
    // text is a view into the caller's string and must not outlive it.
    const auto markerAt = id.rfind(marker);
    if (markerAt == std::string_view::npos) return std::nullopt;
    const auto rest = id.substr(markerAt + marker.size());
    id = id.substr(0, markerAt);
    return rest;
}

}  // namespace

// A chance of 0 is still this strategy, with its own suffix; only a negative value means that
// there is none.
PlayerStrategy PlayerStrategy::Preproducing(std::int32_t adoptionPermille) {
    return {.UsesSharedResourceSchedule = true,
        .PreproductionAdoptionPermille = Platform::RequireRange(adoptionPermille, 0, 1000, "adoptionPermille")};
}

// The adoption chance stays inside the habits, and PreproductionAdoptionPermille keeps its -1.
PlayerStrategy PlayerStrategy::Human(const HumanBehaviorProfile& human) {
    return {.UsesSharedResourceSchedule = true, .HumanBehavior = human};
}

// A human player's choice was fixed by the player's seed; otherwise each run's seed decides anew.
// The test for a negative chance keeps -1 away from the range check in Adopts.
bool PlayerStrategy::Preproduces(std::uint64_t runSeed) const {
    if (HumanBehavior) return HumanBehavior->UsesPreproduction;
    return PreproductionAdoptionPermille >= 0 && PreproductionStrategy::Adopts(runSeed, PreproductionAdoptionPermille);
}

std::string PlayerStrategy::IdSuffix() const {
    if (HumanBehavior) return HumanBehavior->IdSuffix();
    if (PreproductionAdoptionPermille >= 0)
        return std::string(PreproductionMarker) + std::to_string(PreproductionAdoptionPermille);
    return std::string(UsesSharedResourceSchedule ? ScheduledSuffix : "");
}

std::optional<PlayerStrategy> PlayerStrategy::TakeFrom(std::string_view& playerId) {
    // From "typical-human-v4-p7-a900-e30-r10" this leaves "typical" in `playerId` and yields 7,
    // 900, 30 and 10. The id is already cut when bad numbers cause the exception.
    if (const auto text = CutAt(playerId, HumanBehaviorProfile::IdMarker)) {
        const auto numbers = ReadLetteredNumbers(*text, '-', " aer");  // such as "7-a500-e20-r10"
        if (!numbers) throw Platform::ArgumentException("Invalid human Agent ID.", "agentId");
        const auto permille = [&](std::size_t index) { return CheckedCast<std::int32_t>((*numbers)[index]); };
        const auto playerSeed = numbers->front();
        const auto adoption = permille(1), actionError = permille(2), readError = permille(3);
        return Human({playerSeed, adoption, actionError, readError});
    }
    auto shortId = playerId;  // a copy, because playerId must stay complete if no number follows the marker
    // A number too big for 32 bits, such as 5000000000, counts as no match and leaves the id
    // whole, but 1500 gets through to the range check in Preproducing.
    if (const auto text = CutAt(shortId, PreproductionMarker))
        if (const auto permille = Platform::ParseInteger<std::uint64_t>(*text);
            permille && std::in_range<std::int32_t>(*permille)) {
            playerId = shortId;
            return Preproducing(static_cast<std::int32_t>(*permille));
        }
    if (!playerId.ends_with(ScheduledSuffix)) return std::nullopt;
    playerId.remove_suffix(ScheduledSuffix.size());
    return Scheduled();
}

// Without habits or a preproduction chance, the scheduler's version is returned, even if the
// shared schedule is not used.
std::string_view PlayerStrategy::Version() const {
    if (HumanBehavior) return HumanBehaviorProfile::Version;
    return PreproductionAdoptionPermille >= 0 ? PreproductionStrategy::Version : ResourceAwareOrderScheduler::Version;
}

void PlayerStrategy::AppendCanonical(Core::Domain::EventData& text) const {
    if (UsesSharedResourceSchedule) text.Add("schedule", ResourceAwareOrderScheduler::Version);
    // Not written for human players, whose adoption chance is part of their canonical habits
    // below.
    if (PreproductionAdoptionPermille >= 0)
        text.Add("strategy", PreproductionStrategy::Version, "preproduction-adoption-permille",
            PreproductionAdoptionPermille);
    if (HumanBehavior) text.Add("human", HumanBehavior->CaptureCanonical());
}

}  // namespace Pelmora::Research
