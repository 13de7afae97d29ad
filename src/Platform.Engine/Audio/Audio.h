#pragma once

#include <filesystem>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "Platform.Base/Tasks/Task.h"

// Sounds and music. Calls come from the main thread and never wait for the one that mixes; without an audio device
// everything behaves alike, silently.
namespace Platform {

// A sound file. It is read in the background as soon as it is made, and unpacked while it plays.
class AudioClip {
public:
    AudioClip(std::string name, std::filesystem::path file);

    // Done when the clip plays without delay. A file that is no sound is logged and stays silent.
    const Task<>& Loaded() const { return loaded; }

private:
    friend class AudioSource;
    friend class Voice;
    struct Data;

    std::shared_ptr<Data> data;
    Task<> loaded;
};

// Clips that are paused, silenced and ended together.
class AudioSource {
public:
    static constexpr double Forever = std::numeric_limits<double>::infinity();

    AudioSource();
    ~AudioSource() { Stop(); }
    AudioSource(const AudioSource&) = delete;

    // Starts a clip over what this source plays already, once to its end or for some seconds: repeated when it is
    // shorter, cut when it is longer. No clip, no sound.
    void Play(const std::shared_ptr<AudioClip>& clip, std::optional<double> seconds = {});
    void Stop();
    // Clips stand still, also those that are started meanwhile, and go on where they were.
    void SetPaused(bool paused);
    // Clips go on silently.
    void SetMuted(bool muted);
    void SetVolume(float volume);
    // How long clips take to fade when something silences or stops them. Without it just long enough not to click.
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
// After the device was lost, as when its sound server starts anew: done when there is one again.
Task<> Recover();
// Pauses every source that does not ignore it.
void SetPaused(bool paused);
bool IsPaused();

constexpr int Rate = 44100;  // frames a second, also of every sound file
// Makes the next piece of what the player hears, left and right by turns. The device calls it; so do tests that run
// without one.
void Mix(std::span<float> output);

}  // namespace Audio

}  // namespace Platform
