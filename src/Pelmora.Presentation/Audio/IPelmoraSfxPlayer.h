#pragma once

#include "Pelmora.Presentation/Audio/PelmoraSfxCatalog.h"

namespace Pelmora::Presentation {

class IPelmoraSfxPlayer {
public:
    virtual ~IPelmoraSfxPlayer() = default;
    // Plays a sound once. Sounds that are already playing continue.
    virtual void Play(PelmoraSfxCue cue) = 0;
    // Plays a sound for exactly this time: repeats a shorter sound and cuts off a longer one.
    virtual void PlayTimed(PelmoraSfxCue cue, float durationSeconds) = 0;
    // Stops all sounds that PlayTimed() has started.
    virtual void StopTimed() = 0;
};

}  // namespace Pelmora::Presentation
