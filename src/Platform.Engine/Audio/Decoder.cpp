/*
 * Lets vorbisfile read an Ogg Vorbis file from memory through callbacks that share one read
 * position. The constructor opens the stream; Read then moves forward through the samples, and
 * Rewind returns to the first one.
 */
#include "Platform.Engine/Audio/Decoder.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "Platform.Base/Errors.h"

namespace Platform {

Decoder::Decoder(std::span<const char> file) : file(file) {
    // The null entry is the close function, left out because the decoder does not own the bytes.
    const ov_callbacks memory{&ReadFile, &SeekFile, nullptr, &TellFile};
    if (ov_open_callbacks(this, &stream, nullptr, 0, memory) != 0)
        throw InvalidDataException("This is no Ogg Vorbis file.");
}

std::size_t Decoder::ReadFile(void* target, std::size_t size, std::size_t count, void* decoder) {
    auto& self = *static_cast<Decoder*>(decoder);
    const auto length = std::min(size * count, self.file.size() - self.position);
    std::memcpy(target, self.file.data() + self.position, length);
    self.position += length;
    return length / size;
}

int Decoder::SeekFile(void* decoder, std::int64_t offset, int origin) {
    auto& self = *static_cast<Decoder*>(decoder);
    const auto length = static_cast<std::int64_t>(self.file.size());
    const auto from = origin == SEEK_SET ? 0 : origin == SEEK_CUR ? static_cast<std::int64_t>(self.position) : length;
    // A target equal to `length` is allowed, because vorbisfile seeks to the end to learn the
    // size.
    if (from + offset < 0 || from + offset > length) return -1;
    self.position = static_cast<std::size_t>(from + offset);
    return 0;
}

long Decoder::TellFile(void* decoder) {
    return static_cast<long>(static_cast<Decoder*>(decoder)->position);
}

Decoder::~Decoder() {
    ov_clear(&stream);
}

int Decoder::Rate() {
    return static_cast<int>(ov_info(&stream, -1)->rate);
}

Decoder::Piece Decoder::Read(int frames) {
    float** channels;
    int section;
    const long count = ov_read_float(&stream, &channels, frames, &section);
    // A negative count reports an error such as damaged data; callers see it as the end.
    if (count <= 0) return {};
    const auto length = static_cast<std::size_t>(count);
    const bool mono = ov_info(&stream, -1)->channels == 1;
    // Mono has only channels[0], so both sides share it. The samples belong to vorbisfile and last
    // only until the next call.
    return {{channels[0], length}, {channels[mono ? 0 : 1], length}};
}

void Decoder::Rewind() {
    ov_pcm_seek(&stream, 0);
}

}  // namespace Platform
