#pragma once

#include <map>
#include <memory>
#include <span>
#include <tuple>

#include <SDL.h>

namespace Platform {

// Paints pictures without a graphics card. SDL's own renderer would scale a picture anew whenever some of it is painted,
// and shift that part by a pixel. So it gets every picture in the size in which it is seen, and only has to copy it.
class ScaledPictures {
public:
    // Paints quads of one picture as far as they reach into an area. Each has four corners, from the upper left one on.
    void Render(
        SDL_Renderer* renderer, SDL_Texture* picture, std::span<const SDL_Vertex> corners, const SDL_Rect& area);
    // Lets go of sizes that are no longer seen. Each is kept for as long again as it was seen, up to a second: the steps
    // of a guest come back, but the sizes of a growing picture do not.
    void EndFrame();
    void Clear() { sizes.clear(); }

private:
    struct Size {
        int FirstFrame, LastFrame;
        std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> Copy{nullptr, SDL_DestroyTexture};
    };

    std::map<std::tuple<SDL_Texture*, int, int, int, int, int, int>, Size> sizes;  // of a part of a picture
    int frame = 0;
};

}  // namespace Platform
