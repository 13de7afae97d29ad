#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>

#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Audio/Decoder.h"

namespace Platform {

// What the worker thread has read.
struct AudioClip::Data {
    std::string file;  // empty when it is no sound
    std::atomic<bool> ready = false;
};

// What the main thread wants and the mixing thread reads.
struct AudioSource::Settings {
    std::atomic<float> volume = 1;
    std::atomic<float> fadeStep = 200.f / Audio::Rate;  // the most by which loudness changes from frame to frame
    std::atomic<bool> muted = false;
    std::atomic<bool> paused = false;
    std::atomic<bool> ignoresPause = false;
    std::atomic<int> stops = 0;  // ends the voices that began before
};

// One clip that plays. Every change of loudness takes some milliseconds, so that nothing clicks.
class Voice {
public:
    Voice(const AudioClip& clip, std::shared_ptr<AudioSource::Settings> source, std::optional<double> seconds);

    // Adds the next piece to the output.
    void Mix(std::span<float> output, bool gamePaused);
    bool HasEnded() const { return ended; }

private:
    bool Begin(float volume);

    std::shared_ptr<const AudioClip::Data> clip;
    std::shared_ptr<const AudioSource::Settings> source;
    int stopsBefore;
    bool repeats;
    std::int64_t framesLeft;
    std::unique_ptr<Decoder> decoder;  // from its first piece on
    float gain = 0;
    bool ended = false;
};

}  // namespace Platform
