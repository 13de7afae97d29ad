#pragma once

#include "Pelmora.Presentation/Audio/PelmoraSfxCatalog.h"

namespace Pelmora::Presentation {

class IPelmoraSfxPlayer {
public:
    virtual ~IPelmoraSfxPlayer() = default;
    // Plays a sound once, over those that play already.
    virtual void Play(PelmoraSfxCue cue) = 0;
    // Plays a sound for as long as something takes: repeated when it is shorter, cut when it is longer.
    virtual void PlayTimed(PelmoraSfxCue cue, float durationSeconds) = 0;
    // Whatever took that time has ended early.
    virtual void StopTimed() = 0;
};

}  // namespace Pelmora::Presentation
