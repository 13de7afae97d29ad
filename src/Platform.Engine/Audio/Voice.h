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

// The content of a sound file, read by a worker thread.
struct AudioClip::Data {
    std::string file;  // the bytes of the file; empty if it is damaged
    std::atomic<bool> ready = false;
};

// The settings of a source. The main thread sets them, the mixing thread reads them.
struct AudioSource::Settings {
    std::atomic<float> volume = 1;
    std::atomic<float> fadeStep =
        200.f / Audio::Rate;  // volume that a paused or stopped clip loses in each audio frame
    std::atomic<bool> muted = false;
    std::atomic<bool> paused = false;
    std::atomic<bool> ignoresPause = false;
    std::atomic<int> stops = 0;  // number of calls of Stop; each ends all voices that began before it
};

// A clip that is playing. Its volume changes gradually, because a sudden change makes a click.
class Voice {
public:
    Voice(const AudioClip& clip, std::shared_ptr<AudioSource::Settings> source, std::optional<double> seconds);

    // Adds the clip's next piece to the output.
    void Mix(std::span<float> output, bool gamePaused);
    bool HasEnded() const { return ended; }

private:
    void Begin(float volume);

    std::shared_ptr<const AudioClip::Data> clip;
    std::shared_ptr<const AudioSource::Settings> source;
    int stopsBefore;
    bool repeats;
    std::int64_t framesLeft;
    std::unique_ptr<Decoder> decoder;  // null until the clip begins to play
    float gain = 0;
    bool ended = false;
};

}  // namespace Platform
