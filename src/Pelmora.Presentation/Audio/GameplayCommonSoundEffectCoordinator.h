#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"

namespace Pelmora::Presentation {

// The sounds that a run makes on every truck: orders, stars, the last seconds, the stars of the settlement.
class GameplayCommonSoundEffectCoordinator {
public:
    static constexpr int CountdownStartsAtMilliseconds = 5000;

    explicit GameplayCommonSoundEffectCoordinator(IPelmoraSfxPlayer& player) : player(player) {}

    IPelmoraSfxPlayer& Player() const { return player; }

    // A new run begins.
    void Reset(int initialStars);
    // Says whether the event made a sound.
    bool OnRunEvent(std::string_view kind, std::string_view data);
    void OnGameplayStarRatingChanged(int currentStars);
    void OnRemainingTimeChanged(std::int64_t previousMilliseconds, std::int64_t currentMilliseconds);

    // The settlement has a jingle and shows its stars one after the other; `nowSeconds` is the caller's clock in all three.
    void EnterSettlement(int earnedStars, double nowSeconds);
    void LeaveSettlement();
    void Tick(double nowSeconds);

    static PelmoraSfxCue StarCue(int index);

private:
    IPelmoraSfxPlayer& player;
    int gameplayStars = 0;
    bool countdownPlayed = false;
    std::optional<double> settlementStartedAt;
    int settlementStars = 0;
    int nextSettlementStar = 0;
};

}  // namespace Pelmora::Presentation
