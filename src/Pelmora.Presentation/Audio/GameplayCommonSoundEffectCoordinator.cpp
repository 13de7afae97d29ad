/*
 * Run events, star changes, the remaining time and the settlement are turned into sound cues. The
 * object remembers which stars and which countdown have already been heard, so that repeated calls
 * do not play them again. Reset prepares a run; after EnterSettlement, Tick must be called
 * repeatedly to play the stars, until LeaveSettlement stops it.
 */
#include "Pelmora.Presentation/Audio/GameplayCommonSoundEffectCoordinator.h"

#include <cmath>

#include "Pelmora.Presentation/Settlement/SettlementView.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation {

namespace {

using Cue = PelmoraSfxCue;

void RequireStars(int stars) {
    if (stars < 0 || stars > 3) throw Platform::ArgumentOutOfRangeException("stars");
}

// The reason must be the whole first field, so it has to end with the text or with a semicolon.
// "reason=no-matching-demand;x=1" matches, but "reason=no-matching-demands" does not.
bool IsUnwanted(std::string_view data) {
    constexpr std::string_view Reason = "reason=no-matching-demand";
    return data.starts_with(Reason) && (data.size() == Reason.size() || data[Reason.size()] == ';');
}

// An event without a cue gives none, which OnRunEvent reports to its caller as false.
std::optional<Cue> CueOf(std::string_view kind, std::string_view data) {
    if (kind == "tip-jar.reminder") return Cue::TipJarFull;
    if (kind == "customer.satisfied" || kind.ends_with("order.completed")) return Cue::OrderComplete;
    if (kind == "customer.timed-out" || kind.ends_with(".customer.timedout")) return Cue::OrderMiss;
    if (kind.ends_with(".unmatched")) return Cue::Wrong;  // a dish that no customer ordered
    if ((kind == "tea.discarded" || kind == "plate.discarded") && IsUnwanted(data)) return Cue::Wrong;
    return std::nullopt;
}

}  // namespace

void GameplayCommonSoundEffectCoordinator::Reset(int initialStars) {
    RequireStars(initialStars);
    gameplayStars = initialStars;
    countdownPlayed = false;
    LeaveSettlement();
}

bool GameplayCommonSoundEffectCoordinator::OnRunEvent(std::string_view kind, std::string_view data) {
    if (Platform::IsBlank(kind)) throw Platform::ArgumentException("An event kind is required.", "kind");
    const auto cue = CueOf(kind, data);
    if (cue) player.Play(*cue);
    return cue.has_value();
}

void GameplayCommonSoundEffectCoordinator::OnGameplayStarRatingChanged(int currentStars) {
    RequireStars(currentStars);
    // Going from 1 to 3 stars plays the cues with index 1 and 2, which are Star2 and Star3. A
    // lower rating plays nothing but is remembered, so a star that is won back sounds again.
    for (int star = gameplayStars; star < currentStars; ++star) player.Play(StarCue(star));
    gameplayStars = currentStars;
}

void GameplayCommonSoundEffectCoordinator::OnRemainingTimeChanged(
    std::int64_t previousMilliseconds, std::int64_t currentMilliseconds) {
    if (previousMilliseconds < 0) throw Platform::ArgumentOutOfRangeException("previousMilliseconds");
    if (currentMilliseconds < 0) throw Platform::ArgumentOutOfRangeException("currentMilliseconds");
    const bool isOver = currentMilliseconds == 0;
    // The countdown starts when the time passes the limit between two values, not when it equals
    // it, so a large step cannot miss it. A step directly to 0 stays silent because the run is
    // over.
    const bool begins =
        previousMilliseconds > CountdownStartsAtMilliseconds && currentMilliseconds <= CountdownStartsAtMilliseconds;
    if (!begins || isOver || countdownPlayed) return;
    countdownPlayed = true;
    player.Play(Cue::Countdown);
}

void GameplayCommonSoundEffectCoordinator::EnterSettlement(int earnedStars, double nowSeconds) {
    RequireStars(earnedStars);
    // Tick subtracts this time, and with NaN or infinity it could not work out which stars are
    // due.
    if (!std::isfinite(nowSeconds)) throw Platform::ArgumentOutOfRangeException("nowSeconds");
    settlementStartedAt = nowSeconds;
    settlementStars = earnedStars;
    nextSettlementStar = 0;
    player.Play(earnedStars > 0 ? Cue::LevelComplete : Cue::LevelFail);
}

void GameplayCommonSoundEffectCoordinator::LeaveSettlement() {
    settlementStartedAt.reset();
}

void GameplayCommonSoundEffectCoordinator::Tick(double nowSeconds) {
    if (!settlementStartedAt) return;
    const auto elapsed = static_cast<std::int64_t>((nowSeconds - *settlementStartedAt) * 1000);
    // A loop is needed because several stars may be due after a long pause between two ticks. The
    // index moves on with each cue, so each star sounds once per settlement.
    while (
        nextSettlementStar < settlementStars && elapsed >= SettlementView::StarRevealAtMilliseconds(nextSettlementStar))
        player.Play(StarCue(nextSettlementStar++));
}

// The index counts from 0, so it is the number of stars before the new one: the first star has
// index 0.
PelmoraSfxCue GameplayCommonSoundEffectCoordinator::StarCue(int index) {
    if (index < 0 || index > 2) throw Platform::ArgumentOutOfRangeException("index");
    const Cue cues[] = {Cue::Star1, Cue::Star2, Cue::Star3};
    return cues[index];
}

}  // namespace Pelmora::Presentation
