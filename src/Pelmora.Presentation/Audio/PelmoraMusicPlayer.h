#pragma once

#include <memory>
#include <optional>

#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Scenes/World.h"

#include "Pelmora.Presentation/Audio/IPelmoraMusicSession.h"

namespace Pelmora::Presentation {

// Plays the one piece of music of the moment, across scenes, for whoever acquired it last.
class PelmoraMusicPlayer final : public Platform::Component {
public:
    static PelmoraMusicPlayer& GetShared();

    // Without a flag the music stays as loud or silent as it was.
    std::shared_ptr<IPelmoraMusicSession> Acquire(std::optional<bool> musicEnabled, bool initiallySuspended);
    // Keeps the music still until the hold is released, whatever its owner asks for.
    std::shared_ptr<void> SuspendForFullscreenAd();

    PelmoraMusicCue CurrentCue() const { return currentCue; }
    bool MusicEnabled() const { return enabled; }
    bool IsPlaying() const { return source.IsPlaying(); }

private:
    class Session;
    class FullscreenHold;

    void SetCue(PelmoraMusicCue cue);
    void SetEnabled(bool value);
    void SetSuspended(bool value);
    void ApplySuspension();

    Platform::AudioSource source;
    std::weak_ptr<Session> owner;
    PelmoraMusicCue currentCue = PelmoraMusicCue::None;
    bool enabled = true;
    bool ownerSuspended = true;
    int fullscreenHolds = 0;
};

}  // namespace Pelmora::Presentation
