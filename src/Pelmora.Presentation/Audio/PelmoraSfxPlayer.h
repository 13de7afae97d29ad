#pragma once

#include <map>
#include <memory>
#include <vector>

#include "Platform.Base/Tasks/Task.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Scenes/World.h"

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"

namespace Pelmora::Presentation {

// Plays all sound effects of the game. It outlives the scenes; their sounds end with them.
class PelmoraSfxPlayer final : public Platform::Component, public IPelmoraSfxPlayer {
public:
    static PelmoraSfxPlayer& GetOrCreate();

    // While the sound is paused only taps on the interface are heard; other sounds of that time are left out.
    void Play(PelmoraSfxCue cue) override;
    void PlayTimed(PelmoraSfxCue cue, float durationSeconds) override;

    // The player's setting. Off ends what plays.
    bool SoundEffectsEnabled() const { return enabled; }
    void SetSoundEffectsEnabled(bool value);
    // Lets a source of the caller's own follow the setting and end with the scene, for as long as it exists.
    void RegisterSfxSource(const std::shared_ptr<Platform::AudioSource>& source);

    // Loads every sound ahead of its first use, one after the other.
    Platform::Task<> PrepareAsync();
    static Platform::Task<> PrepareAudioDataAsync(std::shared_ptr<Platform::AudioClip> clip);

    void OnCreate() override;
    void OnUpdate(double seconds) override;
    void OnDestroy() override;

private:
    struct TimedSound {
        std::unique_ptr<Platform::AudioSource> Source;
        double EndsAt;  // on the audio clock
    };

    void StopAll();

    Platform::AudioSource taps, oneShots;
    std::vector<TimedSound> timedSounds;
    std::vector<std::weak_ptr<Platform::AudioSource>> registeredSources;
    bool enabled = true;
};

}  // namespace Pelmora::Presentation
