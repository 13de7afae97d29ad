/*
 * Builds the events for the daily tasks and makes sure that each kind carries only its own data.
 * The factory functions fill the fields that a kind does not use with empty values and pass
 * everything to the one constructor, which does all the checking. DailyRewardPolicy relies on
 * these rules when it counts an event, and uses Matches to recognize a repeated one.
 */
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardEvent.h"

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using namespace Platform;

// The initializers check each value on its own; the body then checks which values fit together for
// this kind. Stars are those of one run (0 to 3), while the truck's permanent rating goes from 0
// to 5.
DailyRewardEvent::DailyRewardEvent(DailyRewardDay day, std::string id, DailyRewardEventKind kind, std::string truckId,
    bool won, std::int32_t stars, std::int32_t previousTruckStars, std::int32_t currentTruckStars)
    : Day(std::move(day)), Id(StableIdentifier::Require(std::move(id), "id")), Kind(RequireDefined(kind, "kind")),
      TruckId(truckId), Won(won), Stars(RequireRange(stars, 0, 3, "stars")),
      PreviousTruckStars(RequireRange(previousTruckStars, 0, MaximumPermanentTruckStars, "previousTruckStars")),
      CurrentTruckStars(RequireRange(currentTruckStars, 0, MaximumPermanentTruckStars, "currentTruckStars")) {
    const auto require = [](bool condition, const char* message) {
        if (!condition) throw ArgumentException(message);
    };
    // Zero and false stand for "no data", so a lost run without stars looks the same as an event
    // without a result.
    const bool hasResult = Won || Stars != 0;
    const bool hasRating = PreviousTruckStars != 0 || CurrentTruckStars != 0;
    if (Kind == DailyRewardEventKind::CheckIn) {
        require(TruckId.empty() && !hasResult && !hasRating, "Check-in cannot contain truck or round data.");
        return;
    }
    StableIdentifier::Require(TruckId, "truckId");
    // Refuses a win with 0 stars as well as a loss with 2 stars. The policy can therefore take 3
    // stars as proof of a win.
    if (Kind == DailyRewardEventKind::RoundCompleted)
        require(Won == (Stars != 0), "A round win must match its nonzero star result.");
    else require(!hasResult, "Only round events can contain round results.");
    // The rating must really rise: 2 to 3 passes, 3 to 3 does not. A rise of several stars at once
    // is also accepted.
    if (Kind == DailyRewardEventKind::PermanentTruckStarUpgrade)
        require(CurrentTruckStars > PreviousTruckStars, "A permanent truck star upgrade must increase its rating.");
    else require(!hasRating, "Only permanent upgrade events can contain truck star ratings.");
}

DailyRewardEvent DailyRewardEvent::CheckIn(DailyRewardDay day, std::string id) {
    return {std::move(day), std::move(id), DailyRewardEventKind::CheckIn, "", false, 0, 0, 0};
}

DailyRewardEvent DailyRewardEvent::RoundCompleted(
    DailyRewardDay day, std::string id, std::string truckId, bool won, std::int32_t stars) {
    return {std::move(day), std::move(id), DailyRewardEventKind::RoundCompleted, std::move(truckId), won, stars, 0, 0};
}

DailyRewardEvent DailyRewardEvent::VerifiedPostGameReward(DailyRewardDay day, std::string id, std::string truckId) {
    return {std::move(day), std::move(id), DailyRewardEventKind::VerifiedPostGameReward, std::move(truckId), false, 0,
        0, 0};
}

DailyRewardEvent DailyRewardEvent::PermanentTruckStarUpgrade(
    DailyRewardDay day, std::string id, std::string truckId, std::int32_t previousStars, std::int32_t currentStars) {
    return {std::move(day), std::move(id), DailyRewardEventKind::PermanentTruckStarUpgrade, std::move(truckId), false,
        0, previousStars, currentStars};
}

// The id is left out because RecordEvent has already found the other event by its id and now asks
// whether the content is the same too. A new field must be added here, or two events that differ
// only in it would count as repeats.
bool DailyRewardEvent::Matches(const DailyRewardEvent& other) const {
    return Day == other.Day && Kind == other.Kind && TruckId == other.TruckId && Won == other.Won &&
        Stars == other.Stars && PreviousTruckStars == other.PreviousTruckStars &&
        CurrentTruckStars == other.CurrentTruckStars;
}

}  // namespace Pelmora::Core::Domain
