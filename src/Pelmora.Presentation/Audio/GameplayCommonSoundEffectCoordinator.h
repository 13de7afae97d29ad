#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"

namespace Pelmora::Presentation {

// The sounds that the runs of all trucks share: orders, new stars, the last five seconds and the result page.
class GameplayCommonSoundEffectCoordinator {
public:
    static constexpr int CountdownStartsAtMilliseconds = 5000;

    explicit GameplayCommonSoundEffectCoordinator(IPelmoraSfxPlayer& player) : player(player) {}

    IPelmoraSfxPlayer& Player() const { return player; }

    // Call this when a new run begins. Only stars beyond `initialStars` will play a sound.
    void Reset(int initialStars);
    // Plays the sound of an event. Returns false if the event has no sound.
    bool OnRunEvent(std::string_view kind, std::string_view data);
    void OnGameplayStarRatingChanged(int currentStars);
    void OnRemainingTimeChanged(std::int64_t previousMilliseconds, std::int64_t currentMilliseconds);

    // Plays a jingle. After that, Tick() plays a sound for each star when it appears.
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
