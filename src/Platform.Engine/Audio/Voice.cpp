#include "Platform.Engine/Audio/Voice.h"

#include <algorithm>
#include <cmath>

namespace Platform {

namespace {

constexpr int FadeFrames = Audio::Rate / 200;
constexpr int LeastRepeatFrames = Audio::Rate / 1000;  // a repeated clip starts again only if more than 1 ms is left
constexpr std::int64_t Endless = std::numeric_limits<std::int64_t>::max();

}  // namespace

Voice::Voice(const AudioClip& clip, std::shared_ptr<AudioSource::Settings> settings, std::optional<double> seconds)
    : clip(clip.data), source(std::move(settings)), stopsBefore(source->stops), repeats(seconds.has_value()),
      framesLeft(seconds && std::isfinite(*seconds) ? std::llround(*seconds * Audio::Rate) : Endless) {}

void Voice::Begin(float volume) {
    if (!clip->ready) return;
    if (clip->file.empty()) {  // AudioClip stores nothing if the sound file is damaged
        ended = true;
        return;
    }
    decoder = std::make_unique<Decoder>(clip->file);
    gain = volume;
}

void Voice::Mix(std::span<float> output, bool gamePaused) {
    const bool stopped = source->stops != stopsBefore;
    const bool halts = stopped || source->paused || (gamePaused && !source->ignoresPause);
    const float volume = source->muted ? 0.0f : source->volume.load();
    if (!decoder && !halts) Begin(volume);
    if (!decoder) {
        ended |= stopped;
        return;
    }
    const float fadeStep = source->fadeStep;
    bool repeated = false;
    while (!output.empty()) {
        const bool isOver = framesLeft <= 0, hasFadedOut = halts && gain == 0;
        if (hasFadedOut || isOver) {
            ended = stopped || isOver;
            return;
        }
        auto frames = static_cast<std::int64_t>(output.size() / 2);
        // Reads only the frames for the fade-out, so that a paused clip later continues after them.
        if (halts) frames = std::min(frames, static_cast<std::int64_t>(std::ceil(gain / fadeStep)));
        // The last 5 ms before a time limit fade out, because a sudden end could click.
        const bool fades = halts || framesLeft <= FadeFrames;
        frames = std::min(frames, fades ? framesLeft : framesLeft - FadeFrames);

        const auto piece = decoder->Read(static_cast<int>(frames));
        if (piece.Left.empty()) {
            ended = !repeats || framesLeft <= LeastRepeatFrames || repeated;
            if (ended) return;
            decoder->Rewind();
            repeated = true;  // so that a clip without any frames ends instead of repeating for ever
            continue;
        }
        repeated = false;
        const float wanted = fades ? 0 : volume;
        // Only a pause or stop may fade out slowly: the end of a clip must fade out within 5 ms.
        const float step = halts ? fadeStep : std::max(fadeStep, 1.f / FadeFrames);
        for (std::size_t i = 0; i < piece.Left.size(); ++i) {
            output[2 * i] += piece.Left[i] * gain;
            output[2 * i + 1] += piece.Right[i] * gain;
            gain = gain < wanted ? std::min(wanted, gain + step) : std::max(wanted, gain - step);
        }
        framesLeft -= static_cast<std::int64_t>(piece.Left.size());
        output = output.subspan(2 * piece.Left.size());
    }
}

}  // namespace Platform
