#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"
#include "Platform.Base/Tasks/Task.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Presentation {

// Plays all sound effects of the game. It outlives the scenes; their sounds end with them, but for the tap that led on.
class PelmoraSfxPlayer final : public Platform::Component, public IPelmoraSfxPlayer {
public:
    static PelmoraSfxPlayer& GetOrCreate();

    // While the game's sound is paused only taps on the interface are heard. Other sounds of that time are left out:
    // they would all come at once when it goes on.
    void Play(PelmoraSfxCue cue) override;
    void PlayTimed(PelmoraSfxCue cue, float durationSeconds) override;
    void StopTimed() override { timed.Stop(); }

    // The player's setting. Off ends what plays.
    void SetSoundEffectsEnabled(bool value);
    // So far nobody uses it.
    bool SoundEffectsEnabled() const { return enabled; }
    // Lets a source of the caller's own follow the setting and end with the scene, for as long as it exists.
    // So far only tests use it.
    void RegisterSfxSource(const std::shared_ptr<Platform::AudioSource>& source);

    // Completes when the sounds of the whole game and these are ready to play without delay.
    Platform::Task<> PrepareAsync(std::vector<PelmoraSfxCue> ofTrucks = {});

    void OnCreate() override;
    void OnUpdate(double) override { begun.clear(); }

private:
    void Start(PelmoraSfxCue cue, std::optional<double> seconds);
    void EndScene();

    Platform::AudioSource taps, effects, timed;
    std::vector<std::weak_ptr<Platform::AudioSource>> registeredSources;
    std::vector<std::string_view> begun;  // in this frame: twice the same at once is only louder
    bool enabled = true;
};

}  // namespace Pelmora::Presentation
