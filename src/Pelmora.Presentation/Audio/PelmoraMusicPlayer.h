#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Presentation/Audio/IPelmoraMusicSession.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Presentation {

// Plays one piece of music at a time, also while the scene changes. The scene that last called Acquire controls it.
class PelmoraMusicPlayer final : public Platform::Component, public std::enable_shared_from_this<PelmoraMusicPlayer> {
public:
    static PelmoraMusicPlayer& GetShared();

    // Creates the session that controls the music from now on. If `musicEnabled` is none, the setting does not change.
    std::shared_ptr<IPelmoraMusicSession> Acquire(std::optional<bool> musicEnabled, bool initiallySuspended);
    // Pauses the music until the returned pointer is destroyed.
    std::shared_ptr<void> SuspendForFullscreenAd();

    bool MusicEnabled() const { return enabled; }
    bool IsSuspended() const { return ownerSuspended || minimized || fullscreenHolds > 0; }

    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    class Session;

    void Play(std::string_view path);
    void SetEnabled(bool value);
    void SetSuspended(bool value);
    void ChangeHolds(int by);

    Platform::AudioSource source;
    const Session* owner = nullptr;
    std::string current;  // resource path of the music that is playing or paused
    bool enabled = true;
    bool ownerSuspended = true;
    bool minimized = false;
    int fullscreenHolds = 0;
};

}  // namespace Pelmora::Presentation
