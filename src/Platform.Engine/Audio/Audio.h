#pragma once

#include <filesystem>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "Platform.Base/Tasks/Task.h"

// Sounds and music. Call these functions on the main thread. Without an audio device, they work silently.
namespace Platform {

// A sound file. The constructor begins to read it in the background; it is decoded while it plays.
class AudioClip {
public:
    AudioClip(std::string name, std::filesystem::path file);

    // Ends when the clip can play without delay. A damaged file is logged and plays nothing.
    const Task<>& Loaded() const { return loaded; }

private:
    friend class AudioSource;
    friend class Voice;
    struct Data;

    std::shared_ptr<Data> data;
    Task<> loaded;
};

// Plays clips that are paused, muted and stopped together.
class AudioSource {
public:
    static constexpr double Forever = std::numeric_limits<double>::infinity();

    AudioSource();
    ~AudioSource() { Stop(); }
    AudioSource(const AudioSource&) = delete;

    // Starts a clip, also while others play. With `seconds`, the clip is repeated or cut to last that long. A null clip
    // plays nothing.
    void Play(const std::shared_ptr<AudioClip>& clip, std::optional<double> seconds = {});
    void Stop();
    // After a pause, clips continue from the same position. Clips started during a pause begin after it.
    void SetPaused(bool paused);
    // Muted clips play on without sound.
    void SetMuted(bool muted);
    void SetVolume(float volume);
    // How long a clip at full volume fades out when it is paused or stopped. The default is 5 ms.
    void SetFade(double seconds);
    // Whether this source plays on while the game's sound is paused.
    void SetIgnoresPause(bool ignores);

private:
    friend class Voice;
    struct Settings;
    std::shared_ptr<Settings> settings;
};

namespace Audio {

void Start();
void Stop();
// Reopens the audio device after it was lost. The task ends when the device works again.
Task<> Recover();
// Pauses all sources except those with SetIgnoresPause(true).
void SetPaused(bool paused);
bool IsPaused();

constexpr int Rate = 44100;  // frames a second; every sound file must have this rate
// Fills `output` with the next piece of sound, left and right values in turn. The audio device calls this.
void Mix(std::span<float> output);

}  // namespace Audio

}  // namespace Platform
