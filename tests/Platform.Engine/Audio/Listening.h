#pragma once

#include <algorithm>
#include <fstream>
#include <iterator>
#include <memory>
#include <string>
#include <vector>

#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Audio/Audio.h"
#include "Platform.Engine/Audio/Decoder.h"
#include "Platform.Engine/Resources/Resources.h"

// Lets tests hear the game's sound without an audio device.
namespace Platform {

using Samples = std::vector<float>;

// Loads a clip and waits until it can play without delay.
inline std::shared_ptr<AudioClip> LoadClip(const std::string& path) {
    auto clip = Resources::LoadAudio(path);
    MainQueue::Await(clip->Loaded());
    return clip;
}

// The left channel of a whole sound file.
inline Samples Unpack(const std::string& path) {
    std::ifstream stream(Resources::Root() / (path + ".ogg"), std::ios::binary);
    const std::vector<char> file(std::istreambuf_iterator<char>(stream), {});
    Decoder decoder(file);
    Samples samples;
    for (auto piece = decoder.Read(4096); !piece.Left.empty(); piece = decoder.Read(4096))
        samples.insert(samples.end(), piece.Left.begin(), piece.Left.end());
    return samples;
}

// Mixes the next frames, in pieces of 512 like an audio device, and returns the left channel.
inline Samples Listen(int frames) {
    Samples left;
    for (; frames > 0; frames -= 512) {
        Samples piece(2 * std::min(frames, 512));
        Audio::Mix(piece);
        for (std::size_t i = 0; i < piece.size(); i += 2) left.push_back(piece[i]);
    }
    return left;
}

inline bool IsSilent(const Samples& samples) {
    return std::ranges::all_of(samples, [](float sample) { return sample == 0; });
}

}  // namespace Platform
