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

// A picture. Its file is read when it is first drawn or prepared. In a small window, a smaller copy is read instead. A
// picture that cannot be read is drawn as a plain area.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // `file` has the full size; copies of half and quarter size are beside it.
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
    // Reads a picture file. With the divisor 2 or 4, reads the copy of half or quarter size beside it.
    static Pixels Read(const std::filesystem::path& file, int divisor = 1);

    int Width() const { return width; }
    int Height() const { return height; }

    // Reads and unpacks the picture on a worker thread, so that drawing it later costs nothing.
    Task<> Prepare(WorkerTurn turn = WorkerTurn::Next) const;
    // Returns the picture in the renderer's memory and loads it if necessary. Null without a renderer. `scale` is the
    // size on the screen divided by the full size, or 0 for the usual scale. A large scale may load a sharper copy.
    SDL_Texture* Handle(float scale = 0) const;
    // Removes the picture from the renderer's memory until it is drawn or prepared again.
    void Release() const;

    // Sets the scale at which most pictures are drawn. It depends on the window's size. Pictures that now need a larger
    // or smaller copy are drawn with the old copy until the new one is loaded.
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
    // Copies of the picture: 1 for full size, 2 for half, 4 for quarter, 0 for none.
    mutable int divisor = 0;  // in memory
    mutable int loadingDivisor = 0;  // being loaded, or failed to load
    mutable float largestScale = 0;  // largest scale at which the picture was drawn since the window changed its size
};

}  // namespace Platform
