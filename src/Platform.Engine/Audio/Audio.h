#pragma once

#include <filesystem>
#include <memory>
#include <string>

// Sounds and music. Calls come from the main thread; without an audio device everything behaves alike, silently.
namespace Platform {

enum class AudioDataState { Unloaded, Loading, Loaded, Failed };

// A sound file. Its samples are unpacked on a worker thread when asked for, at the latest when it is first played.
class AudioClip {
public:
    AudioClip(std::string path, std::filesystem::path file);
    ~AudioClip();
    AudioClip(const AudioClip&) = delete;

    const std::string& Path() const { return path; }
    double Length() const;  // seconds
    AudioDataState State() const;
    // Starts loading; false when that is not possible.
    bool LoadData();

    struct Samples;
    const std::shared_ptr<Samples>& Data() const { return samples; }

private:
    std::string path;
    std::shared_ptr<Samples> samples;
};

// One voice. It follows the global pause unless told otherwise.
class AudioSource {
public:
    AudioSource();
    ~AudioSource();  // silences it
    AudioSource(const AudioSource&) = delete;

    void SetClip(std::shared_ptr<AudioClip> clip);  // stops what plays
    const std::shared_ptr<AudioClip>& Clip() const { return clip; }
    void SetLoop(bool loop);
    void SetMuted(bool muted);    // goes on silently
    void SetVolume(float volume);
    void SetIgnoresPause(bool ignores);

    void Play();      // from the start; while the global pause is on, when that ends
    void Pause();
    void Unpause();   // where it stopped
    void Stop();      // also its one-shots
    bool IsPlaying() const;
    // Plays a clip once over whatever this source plays already.
    void PlayOneShot(std::shared_ptr<AudioClip> clip);

private:
    struct Voice;
    std::shared_ptr<AudioClip> clip;
    std::shared_ptr<Voice> voice;
};

namespace Audio {

// Opens the output; false when there is no device: the clock then runs on its own.
bool Start();
void Stop();
// Freezes every source that follows the global pause, and the clock.
void SetPaused(bool paused);
bool IsPaused();
// Seconds of sound played so far; stands still during the global pause.
double Time();

}  // namespace Audio

}  // namespace Platform
