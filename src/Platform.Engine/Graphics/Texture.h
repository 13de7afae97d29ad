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

// A picture. Width and height are its native size; what lies in memory is the smallest of the full, half and quarter
// copy that the window needs, read when it is first drawn or prepared. One that cannot be read is drawn as a plain area.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // From the rendered files of a resource path.
    Texture(std::string path, std::filesystem::path file, int width, int height);
    // Made at run time from 8-bit RGBA rows, the bottom row first.
    static std::shared_ptr<Texture> FromPixels(
        std::string name, int width, int height, std::vector<std::uint8_t> rowsFromBottom);
    ~Texture();
    Texture(const Texture&) = delete;

    struct Pixels {
        int width, height, divisor;
        std::vector<std::uint8_t> rows;  // 8-bit RGBA, from the top
    };
    // The picture in a file, or its copy of half or quarter size.
    static Pixels Read(const std::filesystem::path& file, int divisor = 1);

    int Width() const { return width; }
    int Height() const { return height; }

    // Reads and unpacks the picture on a worker thread, so that drawing it later costs nothing.
    Task<> Prepare(WorkerTurn turn = WorkerTurn::Next) const;
    // For the painter: what lies in the renderer's memory, loaded now if need be; none without a renderer. `scale` tells
    // of a picture that is drawn larger than the others, as on a popup in a small window.
    SDL_Texture* Handle(float scale = 0) const;
    // Empties the renderer's memory of it, until it is drawn or prepared again.
    void Release() const;

    // Pixels on the screen per native pixel at which pictures are drawn. Where that takes another copy, the present one
    // serves until a worker thread has read it.
    static void SetDrawnScale(float scale);
    // Empties the renderer's memory, before the renderer goes or after it has lost what it held.
    static void ReleaseAll();

private:
    int WantedDivisor() const;
    void Upload(const Pixels& pixels) const;

    std::string path;
    std::filesystem::path file;
    int width, height;
    std::vector<std::uint8_t> ownPixels;
    mutable SDL_Texture* handle = nullptr;
    mutable int divisor = 0;  // of the copy that it shows: 1, 2 or 4
    mutable int awaited = 0;  // the copy that a worker thread reads
    mutable float largestScale = 0;  // at which it was drawn
};

}  // namespace Platform
