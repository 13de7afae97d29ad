#pragma once

#include <filesystem>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "Platform.Base/Tasks/Task.h"

// Sounds and music. Call these functions on the main thread; they do not wait for the thread that mixes. Without an
// audio device, everything works the same, but silently.
namespace Platform {

// A sound file. The constructor begins to read it in the background; it is decoded while it plays.
class AudioClip {
public:
    AudioClip(std::string name, std::filesystem::path file);

    // Done when the clip can play without delay. A file that is not a sound is logged and plays nothing.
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

    // Plays a clip together with those that this source already plays. With `seconds`, the clip is repeated or cut to
    // last that long; without, it plays once. If `clip` is null, nothing happens.
    void Play(const std::shared_ptr<AudioClip>& clip, std::optional<double> seconds = {});
    void Stop();
    // Pauses all clips, also those that are started during the pause. Later they continue from the same position.
    void SetPaused(bool paused);
    // Muted clips play on without sound.
    void SetMuted(bool muted);
    void SetVolume(float volume);
    // How long clips fade out when they are muted, paused or stopped. The default is 5 ms, enough to avoid a click.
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
// Call it after the audio device was lost, as when the sound server restarts. Done when there is a device again.
Task<> Recover();
// Pauses all sources except those with SetIgnoresPause(true).
void SetPaused(bool paused);
bool IsPaused();

constexpr int Rate = 44100;  // frames a second; every sound file must have this rate
// Fills `output` with the next piece of sound, left and right values in turn. The audio device calls it; tests call it
// without a device.
void Mix(std::span<float> output);

}  // namespace Audio

}  // namespace Platform
