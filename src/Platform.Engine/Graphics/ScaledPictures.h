#pragma once

#include <map>
#include <memory>
#include <span>
#include <tuple>

#include <SDL.h>

namespace Platform {

// Paints pictures without a graphics card. SDL's software renderer would scale a picture again each time a part of it
// is repainted, and shift that part by a pixel. This class keeps each picture in the size in which it is drawn, so that
// SDL only has to copy it.
class ScaledPictures {
public:
    // Paints those quads of a picture that touch `area`. Each quad has four corners, clockwise from the upper left.
    void Render(
        SDL_Renderer* renderer, SDL_Texture* picture, std::span<const SDL_Vertex> corners, const SDL_Rect& area);
    // Deletes scaled copies that are no longer drawn: after a second, or earlier if they were drawn only briefly. A
    // walking customer soon needs the same sizes again, a growing picture does not.
    void EndFrame();
    void Clear() { sizes.clear(); }

private:
    struct Size {
        int FirstFrame, LastFrame;
        std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> Copy{nullptr, SDL_DestroyTexture};
    };

    // Scaled copies by picture, part of the picture (x, y, width, height), and width and height on the screen.
    std::map<std::tuple<SDL_Texture*, int, int, int, int, int, int>, Size> sizes;
    int frame = 0;
};

}  // namespace Platform
