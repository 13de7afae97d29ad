#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

namespace Pelmora::Gallery {

// A picture of what the game has painted.
struct Picture {
    int Width, Height;
    std::vector<std::uint8_t> Pixels;  // 8-bit RGBA, the top row first

    // Takes a picture of the screen.
    static Picture Take();
    // Reads a PNG file. Throws an InvalidDataException if that fails.
    static Picture Read(const std::filesystem::path& file);
    // Writes a PNG file. Throws an IOException if that fails.
    void Write(const std::filesystem::path& file) const;

    // Returns this picture with 1/divisor of its width and height.
    Picture Shrunk(int divisor) const;
    // Returns the largest difference between two pixels at the same place, in red, green or blue: 0 to 255.
    int DifferenceTo(const Picture& other) const;
};

}  // namespace Pelmora::Gallery
