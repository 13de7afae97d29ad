#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include <vorbis/vorbisfile.h>

namespace Platform {

// Unpacks an Ogg Vorbis file that lies in memory, piece by piece.
class Decoder {
public:
    explicit Decoder(std::span<const char> file);
    ~Decoder();
    Decoder(const Decoder&) = delete;

    int Rate();
    // Equally long pieces of the left and the right channel, of at most as many frames as asked for; empty at the end.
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
