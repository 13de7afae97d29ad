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
    // Lets go of the sizes that this frame did not show.
    void EndFrame();
    void Clear() { sizes.clear(); }

private:
    struct Size {
        std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> Copy{nullptr, SDL_DestroyTexture};
        int LastFrame;
    };

    std::map<std::tuple<SDL_Texture*, int, int, int, int, int, int>, Size> sizes;  // of a part of a picture
    int frame = 0;
};

}  // namespace Platform
