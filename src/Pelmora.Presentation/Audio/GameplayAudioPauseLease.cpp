/*
 * All leases share one count, so sound continues only when the last paused lease has ended its
 * pause.
 */
#include "Pelmora.Presentation/Audio/GameplayAudioPauseLease.h"

#include "Platform.Engine/Audio/Audio.h"

namespace Pelmora::Presentation {

namespace {

int pausedLeases = 0;

}  // namespace

void GameplayAudioPauseLease::SetPaused(bool value) {
    if (paused == value) return;
    paused = value;
    pausedLeases += paused ? 1 : -1;
    Platform::Audio::SetPaused(pausedLeases > 0);
}

}  // namespace Pelmora::Presentation
