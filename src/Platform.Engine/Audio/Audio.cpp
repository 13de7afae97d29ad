#include "Platform.Engine/Audio/Audio.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <mutex>
#include <utility>
#include <vector>

#include <SDL.h>

#include "Platform.Base/Files.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Engine/Audio/Voice.h"

namespace Platform {

namespace {

struct Mixer {
    std::mutex lock;
    std::vector<Voice> arriving;  // guarded by the lock
    std::vector<Voice> voices;    // used only by the mixing thread
    std::atomic<bool> paused = false;
};

// Never deleted, because the audio device may still use the mixer when the program ends.
Mixer& TheMixer() {
    static auto& mixer = *new Mixer;
    return mixer;
}

std::string ReadSound(const std::filesystem::path& path) {
    auto file = Files::Read(path).value_or("");
    if (Decoder(file).Rate() != Audio::Rate) throw InvalidDataException("Sounds have 44100 frames a second.");
    return file;
}

// Compresses loud sound smoothly instead of cutting it off at 1.
float Limit(float value) {
    constexpr float Knee = 0.75f;
    const float over = std::abs(value) - Knee;
    return over <= 0 ? value : std::copysign(Knee + (1 - Knee) * std::tanh(over / (1 - Knee)), value);
}

// Closes the current audio device and opens the default one of a driver, or of any driver if `driver` is null. Returns
// false if there is no device then.
bool Open(const char* driver) {
    const SDL_AudioSpec wanted{
        .freq = Audio::Rate,
        .format = AUDIO_F32SYS,
        .channels = 2,
        .samples = 2048,  // with fewer, the sound crackles on a busy computer
        .callback =
            [](void*, Uint8* bytes, int length) {
                Audio::Mix({reinterpret_cast<float*>(bytes), static_cast<std::size_t>(length) / sizeof(float)});
            },
    };
    if (SDL_AudioInit(driver) != 0) return false;  // also closes the current device
    const auto device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device) SDL_PauseAudioDevice(device, 0);
    return device;
}

}  // namespace

AudioClip::AudioClip(std::string name, std::filesystem::path file)
    : data(std::make_shared<Data>()), loaded(RunOnWorker([name = std::move(name), data = data, file = std::move(file)] {
          try {
              data->file = ReadSound(file);
          } catch (...) {
              LogFailure("sound " + name, std::current_exception());
          }
          data->ready = true;
      })) {}

AudioSource::AudioSource() : settings(std::make_shared<Settings>()) {}

void AudioSource::Play(const std::shared_ptr<AudioClip>& clip, std::optional<double> seconds) {
    if (!clip) return;
    Voice voice(*clip, settings, seconds);
    auto& mixer = TheMixer();
    const std::scoped_lock held(mixer.lock);
    mixer.arriving.push_back(std::move(voice));
}

void AudioSource::Stop() {
    ++settings->stops;
}

void AudioSource::SetPaused(bool paused) {
    settings->paused = paused;
}

void AudioSource::SetMuted(bool muted) {
    settings->muted = muted;
}

void AudioSource::SetVolume(float volume) {
    settings->volume = volume;
}

void AudioSource::SetFade(double seconds) {
    settings->fadeStep = static_cast<float>(1 / (seconds * Audio::Rate));
}

void AudioSource::SetIgnoresPause(bool ignores) {
    settings->ignoresPause = ignores;
}

void Audio::Start() {
    if (!Open(nullptr) && !Open("dummy")) Log(LogLevel::Error, "audio", SDL_GetError());
}

Task<> Audio::Recover() {
    // Tries only the same driver, once a second. If the sound server is restarting, another driver could take the sound
    // card away from it. Until the driver works, the "dummy" driver plays the sounds silently.
    const char* const driver = SDL_GetCurrentAudioDriver();
    do {
        co_await MainQueue::Delay(std::chrono::seconds(1));
    } while (!Open(driver) && Open("dummy"));
}

void Audio::Stop() {
    SDL_AudioQuit();
    auto& mixer = TheMixer();
    mixer.arriving.clear();
    mixer.voices.clear();
}

void Audio::SetPaused(bool paused) {
    TheMixer().paused = paused;
}

bool Audio::IsPaused() {
    return TheMixer().paused;
}

void Audio::Mix(std::span<float> output) {
    auto& mixer = TheMixer();
    {
        const std::scoped_lock held(mixer.lock);
        std::ranges::move(mixer.arriving, std::back_inserter(mixer.voices));
        mixer.arriving.clear();
    }
    std::ranges::fill(output, 0.0f);
    for (auto& voice : mixer.voices) voice.Mix(output, mixer.paused);
    std::erase_if(mixer.voices, [](const Voice& voice) { return voice.HasEnded(); });
    std::ranges::transform(output, output.begin(), Limit);
}

}  // namespace Platform
