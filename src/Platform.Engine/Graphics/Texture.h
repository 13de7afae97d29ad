#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Engine/Graphics/Geometry.h"

struct SDL_Texture;

namespace Platform {

// A picture. Width and height are its native size. Memory holds only one copy of it: the smallest of full, half and
// quarter size that is enough for the window. The copy is read when the picture is first drawn or prepared. A picture
// that cannot be read is drawn as a plain area.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // A picture of the resources. `file` has the full size; smaller copies are beside it.
    Texture(std::string path, std::filesystem::path file, int width, int height);
    // Creates a picture from 8-bit RGBA pixels, the bottom row first.
    static std::shared_ptr<Texture> FromPixels(
        std::string name, int width, int height, std::vector<std::uint8_t> rowsFromBottom);
    ~Texture();
    Texture(const Texture&) = delete;

    struct Pixels {
        int width, height, divisor;
        std::vector<std::uint8_t> rows;  // 8-bit RGBA, the top row first
    };
    // Reads a picture file. With the divisor 2 or 4, reads the copy of half or quarter size that is beside it.
    static Pixels Read(const std::filesystem::path& file, int divisor = 1);

    int Width() const { return width; }
    int Height() const { return height; }

    // Reads and unpacks the picture on a worker thread, so that drawing it later costs nothing.
    Task<> Prepare(WorkerTurn turn = WorkerTurn::Next) const;
    // The picture in the renderer's memory, loaded now if necessary; null without a renderer. Pass `scale` (the number
    // of screen pixels per native pixel) only if it is larger than usual, as on a popup in a small window.
    SDL_Texture* Handle(float scale = 0) const;
    // Removes the picture from the renderer's memory until it is drawn or prepared again.
    void Release() const;

    // Sets the usual number of screen pixels per native pixel. A picture that now needs another copy is drawn with the
    // old one until a worker thread has read the new one.
    static void SetDrawnScale(float scale);
    // Removes all pictures from the renderer's memory. Call it before the renderer is destroyed or when it has lost
    // them.
    static void ReleaseAll();

private:
    int WantedDivisor() const;
    void Upload(const Pixels& pixels) const;

    std::string path;
    std::filesystem::path file;
    int width, height;
    std::vector<std::uint8_t> ownPixels;
    mutable SDL_Texture* handle = nullptr;
    mutable int divisor = 0;  // copy in memory: 1 for full size, 2 for half, 4 for quarter, 0 for none
    mutable int awaited = 0;  // `divisor` of the copy that a worker thread is reading or failed to read, else 0
    mutable float largestScale = 0;  // largest scale passed to Handle since the last SetDrawnScale
};

}  // namespace Platform
