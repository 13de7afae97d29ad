#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"
#include "Platform.Base/Tasks/Task.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Presentation {

// Plays all sound effects of the game. When the scene changes, they stop; only the sound of a tapped button plays on.
class PelmoraSfxPlayer final : public Platform::Component, public IPelmoraSfxPlayer {
public:
    static PelmoraSfxPlayer& GetOrCreate();

    // While the game's audio is paused, plays only the sound of tapped buttons and drops all others.
    void Play(PelmoraSfxCue cue) override;
    void PlayTimed(PelmoraSfxCue cue, float durationSeconds) override;
    void StopTimed() override { timed.Stop(); }

    // Applies the player's sound setting. Turning it off stops all sound effects.
    void SetSoundEffectsEnabled(bool value);
    // So far only tests use it.
    bool SoundEffectsEnabled() const { return enabled; }
    // Makes an audio source of the caller follow the player's sound setting and stop when the scene ends.
    // So far only tests use it.
    void RegisterSfxSource(const std::shared_ptr<Platform::AudioSource>& source);

    // Loads `ofTrucks` and the game's shared sounds. The task ends when all of them can be played without delay.
    Platform::Task<> PrepareAsync(std::vector<PelmoraSfxCue> ofTrucks = {});

    void OnCreate() override;
    void OnUpdate(double) override { begun.clear(); }

private:
    void Start(PelmoraSfxCue cue, std::optional<double> seconds);
    void EndScene();

    Platform::AudioSource taps, effects, timed;
    std::vector<std::weak_ptr<Platform::AudioSource>> registeredSources;
    std::vector<std::string_view> begun;  // resource paths of the sounds that have started in this frame
    bool enabled = true;
};

}  // namespace Pelmora::Presentation
