#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Presentation/Audio/IPelmoraMusicSession.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Presentation {

// Plays the one piece of music of the moment, across scenes, for whoever acquired it last.
class PelmoraMusicPlayer final : public Platform::Component, public std::enable_shared_from_this<PelmoraMusicPlayer> {
public:
    static PelmoraMusicPlayer& GetShared();

    // Without a flag the music stays as loud or silent as it was.
    std::shared_ptr<IPelmoraMusicSession> Acquire(std::optional<bool> musicEnabled, bool initiallySuspended);
    // Keeps the music still until the hold goes, whatever its owner asks for.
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
    std::string current;  // the resource that plays
    bool enabled = true;
    bool ownerSuspended = true;
    bool minimized = false;
    int fullscreenHolds = 0;
};

}  // namespace Pelmora::Presentation
