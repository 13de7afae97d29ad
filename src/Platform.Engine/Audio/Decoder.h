#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include <vorbis/vorbisfile.h>

namespace Platform {

// Decodes an Ogg Vorbis file in memory, piece by piece. The caller must keep the memory until the decoder is destroyed.
class Decoder {
public:
    explicit Decoder(std::span<const char> file);
    ~Decoder();
    Decoder(const Decoder&) = delete;

    int Rate();
    // A piece of the left and the right channel, both of the same length; empty at the end of the file.
    struct Piece {
        std::span<const float> Left, Right;
    };
    Piece Read(int frames);
    void Rewind();

private:
    static std::size_t ReadFile(void* target, std::size_t size, std::size_t count, void* decoder);
    static int SeekFile(void* decoder, std::int64_t offset, int origin);
    static long TellFile(void* decoder);

    std::span<const char> file;
    std::size_t position = 0;
    OggVorbis_File stream;
};

}  // namespace Platform
